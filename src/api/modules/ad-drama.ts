import type { Id, PagedList, PageQuery } from '@/api/types'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'

export interface DramaRecord {
  id: number
  drama_name?: string
  title?: string
  name?: string
  description?: string
  intro?: string
  /** On our own site. */
  cover?: string
  /** With its host. */
  cover_image?: string
  /** Colours in its place. */
  cover_bg?: string
  tag_bg?: string
  tag_color?: string
  /** The key, and the word for it. */
  category?: string
  category_key?: string
  category_name?: string
  update_status?: string
  /** When new episodes come. */
  update_time?: string
  total_episodes?: number
  free_episodes?: number
  play_count?: number
  like_count?: number
  rating?: number
  quality?: string
  director?: string
  actors?: string
  region?: string
  year?: number | string
  /** What the button on its advertisement says. */
  action_text?: string
}

/** One part of a drama or a novel. What it holds comes only once it is open. */
export interface EpisodeRecord {
  id: number
  episode_no?: number
  episode_number?: number
  episode?: number
  episode_name?: string
  title?: string
  /** Open for everybody. */
  is_free?: boolean | number
  /** Open for this member; so are the free ones. */
  is_unlocked?: boolean | number
  /** See OPENS_BY; "ad" where a video is needed first. */
  unlock_type?: number | string
  /** In gold eggs. */
  unlock_points?: number
  /** Seconds of a film, signs of a text. */
  duration?: number | string
  is_new?: boolean | number
  content?: string
  video_url?: string
  media_url?: string
  play_url?: string
  file_url?: string
  url?: string
}

/** What a video is shown with. */
export interface AdConfig {
  campaign_id: number
  /** This one attempt. */
  ad_session: string
  ad_unit_id?: string
  app_ad_unit_id?: string
  min_watch_seconds?: number
  /** In ad coins. */
  reward_points?: number
}

export interface UnlockAnswer {
  is_unlocked: boolean
  /** "ad" when a video has to be watched first. */
  unlock_type?: number | string
  ad_config?: AdConfig
  message?: string
}

export interface ConversionAnswer {
  episode_unlocked?: boolean
  /** In ad coins. */
  reward_points?: number | null
}

export interface DramaProduct {
  id: number
  name?: string
  title?: string
  image?: string
  cover_image?: string
  integral_price?: number
  cash_price?: number
  points?: number
}
export interface DramaReview {
  id: number
  avatar?: string
  nickname?: string
  name?: string
  created_at?: string
  content?: string
  images?: string[]
}
export interface DramaDetail {
  drama: DramaRecord
  episodes: EpisodeRecord[]
  related: DramaRecord[]
  /** A member's, on whatever phone. */
  user_progress?: { last_episode_no?: number; seen_episodes?: number[] }
  products: DramaProduct[]
  reviews: DramaReview[]
}

export interface DramaProgressRecord {
  content_id?: number
  drama_id?: number
  content_name?: string
  drama_title?: string
  cover?: string
  total_episodes?: number
  last_episode_no?: number
  /** The episodes that are open. */
  unlocked_list?: number[]
  updated_at?: string
}

export interface NovelRecord {
  id: number
  novel_name?: string
  author?: string
  category?: string
  cover_image?: string
  description?: string
  total_chapters?: number
  chapter_count?: number
}
export interface NovelDetail {
  novel: NovelRecord
  chapters: EpisodeRecord[]
}

interface Conversion {
  campaign_id: number
  episode_id: number
  ad_session: string
  event_type: 'video_complete'
  watch_duration: number
}

/** Short dramas and novels whose episodes open after an ad. */
export const adDramaApi = {
  getDramaList: (query?: PageQuery & { category?: string }) => requestClient.get<PagedList<DramaRecord>>('/ad/dramas', query),
  getDramaDetail: (dramaId: Id) => requestClient.get<DramaDetail>(encodePath`/ad/dramas/${dramaId}`),
  getNovelList: (query?: PageQuery) => requestClient.get<PagedList<NovelRecord>>('/ad/novels', query),
  getNovelDetail: (novelId: Id) => requestClient.get<NovelDetail>(encodePath`/ad/novels/${novelId}`),
  getEpisodeDetail: (episodeId: Id) => requestClient.get<{ episode: EpisodeRecord }>(encodePath`/ad/episodes/${episodeId}`),
  /** By eggs with `unlock_via` "points"; otherwise it asks for the video that opens it. */
  unlockEpisode: (episodeId: Id, body?: { unlock_via?: 'ad' | 'points' }) =>
    requestClient.post<UnlockAnswer>(encodePath`/ad/episodes/${episodeId}/unlock`, body),
  adConversionCallback: (body: Conversion) => requestClient.post<ConversionAnswer>('/ad/callback/conversion', body),
  getUserProgress: (query?: { limit?: number }) => requestClient.get<{ list: DramaProgressRecord[] }>('/ad/user/progress', query),
  /** Runs beside the film: nobody waits for it, nor hears that it failed. */
  reportPlayProgress: (episodeId: Id, fields?: { progress_seconds: number; completed: 0 | 1 }) =>
    requestClient.request<{ success: boolean }>({
      url: '/ad/user/progress',
      method: 'POST',
      data: { episode_id: episodeId, ...fields },
      showLoading: false,
      silent401: true,
      silentBizError: true,
      silentFail: true,
    }),
  getUserStats: () => requestClient.get('/ad/user/stats'),
}

export const { getEpisodeDetail, unlockEpisode, adConversionCallback } = adDramaApi
