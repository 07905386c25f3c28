/** Dramas and their episodes as pages show them, whatever names the server uses. What it does not say is left out. */
import { OPENS_BY, opensBy } from '@/api/codes/episode'
import type { DramaRecord, DramaReview, EpisodeRecord } from '@/api/modules/ad-drama'
import { tokenizeEmoji } from '@/utils/emoji'
import { numberIn, textIn, type Foreign, flagIn } from '@/utils/fields'
import { t, textsOf } from '@/utils/i18n'
import { sayMoment } from '@/utils/say-time'
import { siteRoot } from '@/utils/server-address'
import { twoDigits } from '@/utils/server-time'
import { shortCount } from '@/utils/short-count'
import { capital, isOneOf } from '@/utils/tables'

const say = textsOf('dramaPages')

export const DRAMA_KINDS = ['sweet', 'urban', 'ancient', 'suspense', 'comedy'] as const
export const kindName = (kind: (typeof DRAMA_KINDS)[number]) => t(`dramaIndexPage.cat${capital(kind)}`)
/** Some servers send only the key of a kind, others only its word. */
const wordFor = (kind: string) => (isOneOf(DRAMA_KINDS, kind) ? kindName(kind) : kind)

/** Colours in place of a cover. */
const GROUNDS = [
  ['#F2F7FF', '#CFD8FF'],
  ['#FB9DD7', '#B655FC'],
  ['#EDAA45', '#00B6F5'],
  ['#4B3FE3', '#6A6FFF'],
  ['#15A877', '#5FC000'],
  ['#E8463A', '#FF6B6B'],
]
const groundOf = (id: number) => `linear-gradient(135deg, ${(GROUNDS[id % GROUNDS.length] ?? GROUNDS[0]!).join(', ')})`

export interface DramaView {
  id: number
  title: string
  description: string
  /** The word, and the key by which it is chosen. */
  category: string
  categoryKey: string
  /** "全36集", or that more are coming. */
  episodes: string
  /** Empty when nobody has counted. */
  plays: string
  cover: string
  ground: string
  /** The colours of its kind, where the server has some. */
  tag: string
}

export function dramaView(drama: Foreign<DramaRecord>): DramaView {
  const id = numberIn(drama, 'id')
  const total = numberIn(drama, 'total_episodes')
  const cover = textIn(drama, 'cover_image')
  return {
    id,
    title: textIn(drama, 'drama_name', 'title', 'name'),
    description: textIn(drama, 'description', 'intro'),
    category: textIn(drama, 'category_name') || wordFor(textIn(drama, 'category')),
    categoryKey: textIn(drama, 'category', 'category_key'),
    episodes: total ? say('allEpisodes', { n: total }) : textIn(drama, 'update_status'),
    plays: numberIn(drama, 'play_count') ? shortCount(drama.play_count) : '',
    cover: /^https?:\/\//i.test(cover) ? cover : '',
    ground: textIn(drama, 'cover_bg') || groundOf(id),
    tag: [drama.tag_bg && `background:${drama.tag_bg}`, drama.tag_color && `color:${drama.tag_color}`].filter(Boolean).join(';'),
  }
}

/** What a viewer says, as `ReviewRow` shows it. */
export const reviewView = (review: Foreign<DramaReview>) => ({
  id: numberIn(review, 'id'),
  name: textIn(review, 'nickname', 'name') || t('communityPage.anonymous'),
  avatar: textIn(review, 'avatar'),
  time: review.created_at ? sayMoment(review.created_at) : '',
  segs: tokenizeEmoji(textIn(review, 'content')),
  images: Array.isArray(review.images) ? review.images.map(String) : [],
})

export interface Episode {
  id: number
  no: number
  name: string
  isFree: boolean
  isOpen: boolean
  /** The ways that open it. */
  byVideo: boolean
  byEggs: boolean
  /** In gold eggs; nothing while the server doesn't say it. */
  price?: number
  media: string
  seconds: number
  /** 01:15, or what the server says of it. */
  length: string
  isNew: boolean
}

/** Seconds, also as a text; what is no number is shown as it came. */
function lengthOf(duration: unknown): Pick<Episode, 'seconds' | 'length'> {
  const text = String(duration ?? '').trim()
  const seconds = Number.parseFloat(text)
  if (text && !(seconds >= 0)) return { seconds: 0, length: text }
  const whole = Math.floor(seconds || 0)
  return { seconds: seconds || 0, length: `${twoDigits(Math.floor(whole / 60))}:${twoDigits(whole % 60)}` }
}

/** Hosts that exist only in manuals: whoever typed one in had no film. */
const NO_HOST = /^https?:\/\/(?:[^/?#]*@)?(?:www\.)?example\.(?:com|org|net)(?::\d*)?(?:[/?#]|$)/i

/** Where a film lies; empty for what is no address. */
export function mediaOf(episode: Foreign<EpisodeRecord>): string {
  const sent = textIn(episode, 'video_url', 'media_url', 'play_url', 'file_url', 'url')
  const address = sent.startsWith('//') ? `https:${sent}` : sent
  if (address.startsWith('/')) return siteRoot + address
  return /^https?:\/\//i.test(address) && !NO_HOST.test(address) ? address : ''
}

/** The last ones of a list are new, unless the server says which are. */
const NEWEST = 3

export function episodeView(episode: Foreign<EpisodeRecord>, index: number, all: unknown[]): Episode {
  const opens = opensBy(episode.unlock_type)
  const isFree = flagIn(episode, 'is_free') || opens === OPENS_BY.itself
  return {
    id: numberIn(episode, 'id'),
    no: numberIn(episode, 'episode_no', 'episode_number', 'episode') || index + 1,
    name: textIn(episode, 'episode_name', 'title'),
    isFree,
    isOpen: isFree || flagIn(episode, 'is_unlocked'),
    byVideo: opens === OPENS_BY.video || opens === OPENS_BY.anyWay,
    byEggs: opens === OPENS_BY.eggs || opens === OPENS_BY.anyWay,
    price: numberIn(episode, 'unlock_points') || undefined,
    media: mediaOf(episode),
    ...lengthOf(episode.duration),
    isNew: !!(episode.is_new ?? index >= all.length - NEWEST),
  }
}
