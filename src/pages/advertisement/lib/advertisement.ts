/** What stands on the advertisement of a drama: all of it from the server, or all of it an example. */
import { OPENS_BY, opensBy } from '@/api/codes/episode'
import type { DramaDetail, DramaRecord, EpisodeRecord } from '@/api/modules/ad-drama'
import { tokenizeEmoji } from '@/utils/emoji'
import { countIn, flagIn, isPlainObject, numberIn, rowsOf, textIn, type Foreign } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { sayMoment } from '@/utils/say-time'
import { shortCount } from '@/utils/short-count'
import { keysOf } from '@/utils/tables'

const say = textsOf('advertisementDetailPage')

export interface Good {
  /** Examples lead nowhere. */
  id?: number
  name: string
  image: string
  eggs: number
  cash: number
}

const SAMPLE_PICTURE = '/static/images/default_product.webp'
const SAMPLE_GOODS = { giftSet: 888, giftBag: 128, limitedEdition: 368, membersBox: 588 }

/** What stands there when nothing came, and is called an example. */
export const sampleAdvertisement = () => ({
  title: '',
  cover: '',
  facts: '',
  body: say('sampleBody'),
  action: say('joinNow'),
  views: 0,
  likes: 0,
  goods: keysOf(SAMPLE_GOODS).map((key): Good => ({ name: say(key), image: SAMPLE_PICTURE, eggs: SAMPLE_GOODS[key], cash: 0 })),
  reviews: [
    { id: 1, avatar: '', name: say('userA'), time: say('hoursAgo', { n: 2 }), segs: tokenizeEmoji(say('joined')), images: [] as string[] },
    {
      id: 2,
      avatar: '',
      name: say('userB'),
      time: say('hoursAgo', { n: 5 }),
      segs: tokenizeEmoji(say('waited')),
      images: [SAMPLE_PICTURE],
    },
  ],
  next: undefined as { id: number; no: number } | undefined,
})
export type Advertisement = ReturnType<typeof sampleAdvertisement>

/** The first closed episode, where nothing but a video opens it. */
function nextByVideo(episodes: Foreign<EpisodeRecord>[]): Advertisement['next'] {
  const place = episodes.findIndex((episode) => !flagIn(episode, 'is_free', 'is_unlocked'))
  const next = episodes[place]
  return next && opensBy(next.unlock_type) === OPENS_BY.video
    ? { id: numberIn(next, 'id'), no: numberIn(next, 'episode_no', 'episode_number', 'episode') || place + 1 }
    : undefined
}

export function readAdvertisement(detail: Foreign<DramaDetail & DramaRecord>): Advertisement {
  const drama: Foreign<DramaRecord> = isPlainObject(detail.drama) ? detail.drama : detail
  const [views, total] = [numberIn(drama, 'play_count'), numberIn(drama, 'total_episodes')]
  return {
    title: textIn(drama, 'drama_name', 'title', 'name'),
    cover: textIn(drama, 'cover_image', 'cover'),
    facts: [textIn(drama, 'category_name'), total && say('episodes', { n: total }), views && say('plays', { n: shortCount(views) })]
      .filter(Boolean)
      .join(' · '),
    body: textIn(drama, 'description', 'intro'),
    action: textIn(drama, 'action_text') || say('watchNow'),
    views,
    likes: numberIn(drama, 'like_count'),
    goods: rowsOf(detail.products).map((good) => ({
      id: numberIn(good, 'id'),
      name: textIn(good, 'name', 'title'),
      image: textIn(good, 'image', 'cover_image'),
      eggs: countIn(good, 'integral_price', 'points'),
      cash: numberIn(good, 'cash_price'),
    })),
    reviews: rowsOf(detail.reviews).map((review) => ({
      id: numberIn(review, 'id'),
      avatar: textIn(review, 'avatar'),
      name: textIn(review, 'nickname', 'name') || say('user'),
      time: review.created_at ? sayMoment(review.created_at) : '',
      segs: tokenizeEmoji(textIn(review, 'content')),
      images: Array.isArray(review.images) ? review.images.map(String) : [],
    })),
    next: nextByVideo(rowsOf(detail.episodes)),
  }
}
