/** Short dramas as the page shows them. What the server does not say is left out. */
import type { DramaProgressRecord, DramaRecord } from '@/api/modules/ad-drama'
import { t, textsOf } from '@/utils/i18n'
import { sayMoment } from '@/utils/say-time'
import { shortCount } from '@/utils/short-count'

export const DRAMA_CATEGORY_TABS = [
  ['all', 'common.all'],
  ['urban', 'activityDramaPage.catUrban'],
  ['romance', 'activityDramaPage.catRomance'],
  ['rebirth', 'activityDramaPage.catRebirth'],
  ['revenge', 'activityDramaPage.catRevenge'],
  ['comedy', 'activityDramaPage.catComedy'],
  ['suspense', 'activityDramaPage.catSuspense'],
  ['ancient', 'activityDramaPage.catAncient'],
] as const

const say = textsOf('activityDramaPage')
const filled = (...words: (string | false | 0 | undefined)[]) => words.filter(Boolean).join(' · ')

interface DramaRankItem {
  id: number
  rank: number
  title: string
  cover?: string
  status: string
  views: string
}

interface DramaCardItem {
  id: number
  title: string
  cover?: string
  badge?: string
  episodes: string
  facts: string
  free: string
}

interface DramaProgressItem {
  id: number
  title: string
  cover?: string
  episode: number
  /** In per cent: how many of all episodes are open. */
  progress: number
  lastWatch: string
}

export const hotDrama = (drama: DramaRecord, index: number): DramaRankItem => ({
  id: drama.id,
  rank: index + 1,
  title: drama.drama_name || drama.title || drama.name || '',
  cover: drama.cover || drama.cover_image,
  status: drama.update_status || t('activityDramaPage.updating'),
  views: drama.play_count ? say('viewsUnit', { n: shortCount(drama.play_count) }) : '',
})

/** Some servers send only the key of a kind. */
function kindOf({ category_name, category }: DramaRecord): string | undefined {
  const [, word] = DRAMA_CATEGORY_TABS.find(([key]) => key === category) ?? []
  return category_name || (word ? t(word) : category)
}

/** The first is what most people watch, the third is new here. */
const BADGES: Record<number, string> = { 0: 'HOT', 2: 'NEW' }

export const dramaCard = (drama: DramaRecord, index: number): DramaCardItem => ({
  id: drama.id,
  title: drama.drama_name || drama.title || drama.name || '',
  cover: drama.cover || drama.cover_image,
  badge: BADGES[index],
  episodes: drama.total_episodes ? say('episodesUnit', { n: drama.total_episodes }) : '',
  facts: filled(kindOf(drama), drama.rating && say('scoreUnit', { n: drama.rating })),
  free: drama.free_episodes ? say('freeEpisodesUnit', { n: drama.free_episodes }) : '',
})

export function watchedDrama(record: DramaProgressRecord): DramaProgressItem {
  const open = Array.isArray(record.unlocked_list) ? record.unlocked_list.length : 0
  return {
    id: record.content_id || record.drama_id || 0,
    title: record.content_name || record.drama_title || t('activityDramaPage.drama'),
    cover: record.cover,
    episode: record.last_episode_no || open || 1,
    // Where nobody says how many there are, each counts for one of a hundred.
    progress: Math.min(100, Math.round((open / (record.total_episodes || 100)) * 100)),
    lastWatch: record.updated_at ? sayMoment(record.updated_at) : t('activityDramaPage.recently'),
  }
}
