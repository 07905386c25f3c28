/** One place of the walks, and what members say of it. */
import { REFUSED } from '@/api/codes'
import type { citywalkApi, SpotReview } from '@/api/modules/citywalk'
import { needOpen } from '../../members/publishing'
import { answers, defineFamily, listPage, refuse, type Call, type Database, type RowOf } from '../../family'
import { cardOf, memberById } from '../../members/members'
import { SAMPLE_PLACES, SAMPLE_TICKETS } from '../../samples/walk-places'
import { HOUR, timeText } from '../../time'
import { marksOf } from '../marks'
import { placeById, placesNear, quarterBy, type Place, type PlaceKind } from '../../places/places'
import { eventsAt } from '../spot-record'
import { coverOf } from '../zone-record'
import { notBlocked } from '../../friends/blocks'

/** As far as one goes on from a place on foot. */
const NEAR_M = 1200
/**
 * Applied after the place itself has been filtered out, so up to 16 others remain. The list comes
 * nearest first, so the farthest are the ones dropped.
 */
const MOST_NEAR = 16
const KINDS: Record<PlaceKind, string> = {
  sight: '景点',
  street: '街区',
  mall: '商场',
  hotel: '酒店',
  metro: '地铁站',
  parking: '停车场',
  restroom: '公共厕所',
}
/**
 * A bus stop is told by its `lines` being exactly 公交, whatever its kind; any other place takes the
 * label of its kind.
 */
const labelOf = ({ kind, lines }: Place) => (lines === '公交' ? '公交站' : KINDS[kind])

/**
 * Read by the type checker out of the text of `TABLES`, so a column changed there changes this
 * type too.
 */
type Review = RowOf<typeof TABLES, 'spot_review'>

/** What all that reviewed it gave on average, without a figure where nobody has. */
function summaryOf(db: Database, spotId: number) {
  // `field` goes into the SQL as it stands, so pass fixed column names and never input. Ratings of
  // 4, 4 and 5 come out as 4.3.
  const average = (field: string) => `ROUND(AVG(${field}), 1) AS ${field}`
  // An aggregate without GROUP BY gives one row even where nothing matches, which is why the `!`
  // holds. Without reviews that row has a count of 0 and null for each average.
  const { count, ...averages } = db.one<Record<'count' | 'rating' | 'dim1_score' | 'dim2_score' | 'dim3_score', number>>(
    `SELECT COUNT(*) AS count, ${['rating', 'dim1_score', 'dim2_score', 'dim3_score'].map(average).join(', ')} FROM spot_review WHERE spot_id = :spotId`,
    { spotId },
  )!
  return count ? { count, ...averages } : {}
}

function page({ db, input, visitorId, now }: Call) {
  const place = placeById(db, input.id())
  const { id, name, kind, latitude, longitude, address, intro, hours, picture, themes } = place
  const quarter = quarterBy(place.zone_key)
  // `summaryOf` gives an empty object where nobody has reviewed. The default turns that into 0,
  // and spreading `count && …` below then adds neither `rating` nor `user_rating_count`.
  const { count = 0, rating } = summaryOf(db, id) as { count?: number; rating?: number }
  return {
    spot: {
      id,
      name,
      kind,
      address,
      kind_label: labelOf(place),
      lat: latitude,
      lng: longitude,
      themes: themes.split(' ').filter(Boolean),
      events: eventsAt(db, place.city, [place], now),
      interactions: marksOf(db, 'spot', id, visitorId),
      ticket: SAMPLE_TICKETS.find(({ spot_name }) => spot_name === name),
      enrichment: {
        photos: picture ? [{ url: picture }] : [],
        ...(count && { rating, user_rating_count: count }),
        ...(hours && { business_status: 'OPERATIONAL', opening_hours: { raw: hours } }),
        formatted_address: [place.city, quarter.district, address].join(' '),
        summary: intro,
      },
    },
    zone: { zone_key: quarter.zone_key, name: quarter.name, cover_image: coverOf(db, quarter) },
    nearby: placesNear(db, place, NEAR_M)
      .filter((other) => other.id !== id)
      .slice(0, MOST_NEAR)
      .map(({ id: other, kind: sort, name: title, distance_m, picture: image }) => ({
        id: other,
        kind: sort,
        name: title,
        distance_m,
        image,
      })),
  }
}

/**
 * The author's nickname and avatar aren't kept with the review but looked up for each row.
 * `images` is stored as JSON text, so whatever writes the column must leave text that parses.
 */
function reviewRecord(
  db: Database,
  { id, member_id, created_at, images, rating, dim1_score, dim2_score, dim3_score, content }: Review,
): SpotReview {
  const { nickname, avatar } = cardOf(memberById(db, member_id))
  return {
    id,
    user_id: member_id,
    nickname,
    avatar,
    time: timeText(created_at),
    rating,
    dim1_score,
    dim2_score,
    dim3_score,
    content,
    images: JSON.parse(images) as string[],
  }
}

function reviews({ db, input, visitorId }: Call) {
  const { id } = placeById(db, input.id())
  // Without a visitor this is 0, so that `:me` always has a number to bind in the queries below.
  const me = visitorId ?? 0
  // UNIQUE (spot_id, member_id) lets at most one row match. It is fetched apart from the list, so
  // members get their own review whichever page they ask for.
  const ownReview = db.one<Review>('SELECT * FROM spot_review WHERE spot_id = :id AND member_id = :me', { id, me })
  // Reviews of the same moment are ordered by id; without that, one could show up on two pages or
  // on none.
  const list = listPage<Review, SpotReview>(
    db,
    `SELECT * FROM spot_review r WHERE spot_id = :id AND ${notBlocked('r.member_id')} ORDER BY created_at DESC, id DESC`,
    { id, me },
    input.page(),
    (row) => reviewRecord(db, row),
  )
  // The summary is worked out over all reviews of the place, without the `notBlocked` condition of
  // the list, so its figures are the same for each visitor.
  return { ...list, summary: summaryOf(db, id), my_review: ownReview ? reviewRecord(db, ownReview) : null }
}

const LEAST_LETTERS = 5
/** A thousand letters, with room for emoji, which come as tokens. */
const LONGEST = 4000
/** In halves, from one half to five. */
function score({ input }: Call, name: string): number {
  const value = input.number(name)
  // Doubling makes halves whole: 3.5 becomes 7 and passes, 3.7 becomes 7.4 and is refused. 0 and
  // 5.5 fail by the range.
  return value >= 0.5 && value <= 5 && Number.isInteger(value * 2) ? value : refuse(REFUSED.badRequest, `参数不正确：${name}`)
}

/** Each member has one, which they may change. */
function review(call: Call) {
  const { db, memberId, input, now } = call
  // Has to stand before the write: nothing it returns is used, so it can stop the call only by
  // throwing.
  needOpen(db, 'community')
  const { id } = placeById(db, input.id())
  const content = input.text('content', undefined, LONGEST)
  // Spreading counts code points, so an emoji of two UTF-16 units is one letter where `length`
  // would say two. 太短了 has 3 and is refused.
  if ([...content].length < LEAST_LETTERS) refuse(REFUSED.badRequest, '评价内容至少 5 个字')
  // The scores are checked while the row is built, before the transaction opens, so a refused one
  // leaves an earlier review as it was.
  const row = {
    spot_id: id,
    member_id: memberId,
    content,
    images: input.pictures('images', 9),
    rating: score(call, 'rating'),
    dim1_score: score(call, 'dim1_score'),
    dim2_score: score(call, 'dim2_score'),
    dim3_score: score(call, 'dim3_score'),
  }
  // Looking up and writing belong together, or two posts at once could both find nothing and the
  // second insert would break the UNIQUE rule. `row` has no `created_at`, so a changed review
  // keeps its first time and with it its place in the list.
  db.transaction(() => {
    const ownReviewId = db.value<number>('SELECT id FROM spot_review WHERE spot_id = :id AND member_id = :memberId', { id, memberId })
    if (ownReviewId) db.update('spot_review', ownReviewId, row)
    else db.insert('spot_review', { ...row, created_at: now })
  })
  return {}
}

const SAID = [
  '早上来最舒服，人少，光线也好。',
  '比照片里安静，坐了一个下午。',
  '带着孩子来的，路很平，推车方便。',
  '指示牌清楚，不会走错。',
  '傍晚的时候最好看，记得带一件外套。',
]
/**
 * The keys also choose places: a kind named here gets reviews at all its sample places, while
 * sights and streets get them only for some ids.
 */
const SAID_INSIDE: Record<string, string[]> = {
  hotel: ['房间不大，很安静，早上推窗就是街。', '前台帮忙存了行李，走路去哪儿都近。', '床很舒服，记得要里面的房间。'],
  mall: ['下雨天来最合适，能逛一下午。', '洗手间干净，有地方给孩子换衣服。', '楼上吃饭的地方不用排队。'],
}
const sampleReviews = (now: number) =>
  SAMPLE_PLACES.filter(({ id, kind }) => kind in SAID_INSIDE || (['sight', 'street'].includes(kind) && (id % 3 === 1 || id < 19))).flatMap(
    ({ id, kind }) => {
      const samples = SAID_INSIDE[kind] ?? SAID
      // All follows from the id, without chance. Sight 7 gets 1 + 7 % 3 = 2 reviews, by members 2
      // and 3: texts 2 and 3 of `SAID`, ratings 5 and 4, written 35 and 66 hours before `now`. No
      // score can pass five, the highest being 3.5 + 3 / 2.
      return [2, 3, 5, 7].slice(0, 1 + (id % 3)).map((member_id, index) => ({
        spot_id: id,
        member_id,
        content: samples[(id + index) % samples.length]!,
        images: [],
        rating: 4 + ((id + index) % 2),
        dim1_score: 4 + ((id + index) % 3) / 2,
        dim2_score: 4,
        dim3_score: 3.5 + ((id + index) % 4) / 2,
        created_at: now - (id * 5 + index * 31) * HOUR,
      }))
    },
  )

/**
 * The scores are REAL since they come in halves.
 */
const TABLES = `
  CREATE TABLE spot_review (
    id INTEGER PRIMARY KEY, spot_id INTEGER NOT NULL, member_id INTEGER NOT NULL, rating REAL NOT NULL, dim1_score REAL NOT NULL,
    dim2_score REAL NOT NULL, dim3_score REAL NOT NULL, content TEXT NOT NULL, images TEXT NOT NULL, created_at INTEGER NOT NULL,
    UNIQUE (spot_id, member_id))`

export default defineFamily({
  tables: TABLES,
  personal: { spot_review: 'delete' },
  firstData: (now) => ({ spot_review: sampleReviews(now) }),
  spoken: { '/citywalk/spot/': 'kind_label themes ticket.text opening_hours.raw events.title' },
  routes: {
    'GET /citywalk/spot/:id': answers<typeof citywalkApi.getSpot>(page),
    'GET /citywalk/spot/:id/reviews': answers<typeof citywalkApi.getSpotReviews>(reviews),
    'POST /citywalk/spot/:id/review': answers<typeof citywalkApi.reviewSpot>(review),
  },
})
