import type { Id, PagedList, PageQuery } from '@/api/types'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'

export interface DramaRecord {
  id: number
  drama_name?: string
  title?: string
  cover?: string
  category?: string
  update_status?: string
  total_episodes?: number
  free_episodes?: number
  play_count?: number
  rating?: number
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

/** Short dramas and novels whose episodes open after an ad. */
export const adDramaApi = {
  getDramaList: (query?: PageQuery & { category?: string }) => requestClient.get<PagedList<DramaRecord>>('/ad/dramas', query),
  getDramaDetail: (dramaId: Id) => requestClient.get(encodePath`/ad/dramas/${dramaId}`),
  getNovelList: (query?: object) => requestClient.get('/ad/novels', query),
  getNovelDetail: (novelId: Id) => requestClient.get(encodePath`/ad/novels/${novelId}`),
  getEpisodeDetail: (episodeId: Id) => requestClient.get(encodePath`/ad/episodes/${episodeId}`),
  unlockEpisode: (episodeId: Id, body?: object) => requestClient.post(encodePath`/ad/episodes/${episodeId}/unlock`, body),
  adConversionCallback: (body: object) => requestClient.post('/ad/callback/conversion', body),
  getUserProgress: (query?: { limit?: number }) => requestClient.get<{ list: DramaProgressRecord[] }>('/ad/user/progress', query),
  reportPlayProgress: (episodeId: Id, fields?: object) => requestClient.post('/ad/user/progress', { episode_id: episodeId, ...fields }),
  getUserStats: () => requestClient.get('/ad/user/stats'),
}

export const { getEpisodeDetail, unlockEpisode, adConversionCallback } = adDramaApi
