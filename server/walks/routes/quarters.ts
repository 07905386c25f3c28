/** One quarter of the walks: what there is, how to get there, and what members do there. */
import { REFUSED } from '@/api/codes'
import type { citywalkApi, CitywalkZoneDetail, ZoneFeedItem } from '@/api/modules/citywalk'
import type { RelatedItem } from '@/api/modules/content'
import { degrees, writePost } from '../../community/new-post'
import { relatedItem, type Related } from '../../community/post-record'
import { POSTS, SEEN, type Post } from '../../community/posts'
import { answers, defineFamily, listPage, refuse, type Call, type Database } from '../../family'
import { cardOf, memberById } from '../../members/members'
import { answerOnce } from '../../eggs/requests'
import { IS_SOLD } from '../../orders/order'
import { SAMPLE_TICKETS } from '../../samples/walk-places'
import { DAY, startOfDay, timeText } from '../../time'
import { linesThrough } from '../lines'
import { MARKS, marksOf, toggleMark, type MarkTarget } from '../marks'
import { placeById, PLACE_KINDS, placesIn, quarterBy, QUARTERS, type Quarter } from '../../places/places'
import { checkinsOf, checkInAt, isWithin, payPost, postStep, suggestCover } from '../quarter-life'
import { eventsAt, spotRecord } from '../spot-record'
import { tells } from '../telling'
import { planTransit } from '../transit'
import { zoneRecord } from '../zone-record'
import { notBlocked } from '../../friends/blocks'

const quarterIn = ({ input }: Call): Quarter => quarterBy(input.text('key'))

function detail(call: Call): CitywalkZoneDetail {
  const { db, visitorId, now } = call
  const quarter = quarterIn(call)
  const places = placesIn(db, quarter.zone_key)
  const names = new Set(places.map(({ name }) => name))
  return {
    ...zoneRecord(db, quarter),
    interactions: marksOf(db, 'zone', quarter.id, visitorId),
    venue_info: {
      events: eventsAt(db, quarter.city, places, now),
      tickets: SAMPLE_TICKETS.filter(({ spot_name }) => names.has(spot_name)),
    },
    post_step: postStep(db, visitorId, quarter, now),
    lines: linesThrough(places),
    spots: PLACE_KINDS.map((kind) => ({ kind, list: places.filter((place) => place.kind === kind).map(spotRecord) })).filter(
      ({ list }) => list.length,
    ),
  }
}

interface Row {
  type: ZoneFeedItem['feedType']
  id: number
  member_id: number
  created_at: number
}

/** How often members took a product. */
const salesOf = (db: Database, { type, target_id }: Related, now: number): Partial<RelatedItem> =>
  type !== 'product'
    ? {}
    : db.one<{ sales: number; orders_today: number; orders_week: number }>(
        `SELECT (SELECT sales FROM product WHERE id = :target_id) AS sales, COUNT(*) AS orders_week, COALESCE(SUM(paid_at >= :today), 0) AS orders_today
        FROM purchase WHERE product_id = :target_id AND ${IS_SOLD} AND paid_at >= :week`,
        { target_id, today: startOfDay(now), week: now - 7 * DAY },
      )!

/** Posts, and check-ins of members who let others see them. */
function feed(call: Call) {
  const { db, visitorId, input, now } = call
  const quarter = quarterIn(call)
  const me = visitorId ?? 0
  const shape = ({ type, id, member_id, created_at }: Row): ZoneFeedItem => {
    const post = type === 'post' ? db.one<Post>(`${POSTS} WHERE p.id = :id`, { id, me }) : undefined
    const { nickname, avatar } = cardOf(memberById(db, member_id))
    return {
      feedType: type,
      id,
      user_id: member_id,
      nickname,
      avatar,
      time: timeText(created_at),
      content: [post?.title, post?.content].filter(Boolean).join('\n'),
      location: post?.location ?? '',
      images: post ? (JSON.parse(post.images) as string[]) : [],
      related: post
        ? (JSON.parse(post.related) as Related[]).flatMap((item) => {
            const found = relatedItem(db, item, visitorId)
            return found ? { ...found, ...salesOf(db, item, now) } : []
          })
        : [],
      likes: post?.likes ?? 0,
      comments: post?.comments ?? 0,
    }
  }
  return listPage<Row, ZoneFeedItem>(
    db,
    `SELECT 'post' AS type, p.id, p.member_id, p.created_at FROM post p WHERE p.source = 'citywalk_zone' AND p.subject = :id AND ${SEEN}
    UNION ALL SELECT 'checkin', c.id, c.member_id, c.created_at FROM zone_checkin c
      WHERE c.zone_key = :key AND (c.member_id = :me OR ${tells('c.member_id')}) AND ${notBlocked('c.member_id')}
    ORDER BY created_at DESC`,
    { id: quarter.id, key: quarter.zone_key, me },
    input.page(),
    shape,
  )
}

const LEAST_LETTERS = 10
const LONG_POST = 50

const looked = new WeakSet<Database>()
/** Older posts may have the place of the phone, often a home, behind a typed name. Once after each start: most are right by then. */
function hideWriters(db: Database): void {
  if (looked.has(db)) return
  looked.add(db)
  for (const { id, latitude, longitude } of QUARTERS)
    db.run(
      `UPDATE post SET latitude = :latitude, longitude = :longitude
        WHERE subject = :id AND source = 'citywalk_zone' AND NOT on_map AND (latitude, longitude) <> (:latitude, :longitude)`,
      { id, latitude, longitude },
    )
}

/** Who writes on the spot is paid, and more for a picture, a place, a few more words and a thing that it is about. */
function post(call: Call) {
  const { db, memberId, input, now } = call
  const quarter = quarterIn(call)
  const letters = [...input.text('content')].length
  if (letters < LEAST_LETTERS) refuse(REFUSED.badRequest, '内容太短了，至少写 10 个字')
  const here = { latitude: degrees(call, 'lat', 90), longitude: degrees(call, 'lng', 180) }
  const usual = [quarter.city, quarter.district, quarter.name].join(' · ')
  const location = input.text('location_text', usual, 100)
  const chosen = { latitude: degrees(call, 'location_lat', 90), longitude: degrees(call, 'location_lng', 180) }
  // Apps send where the phone is when no place was chosen on a map: that is nobody else's business.
  const on_map = chosen.latitude !== here.latitude || chosen.longitude !== here.longitude
  const { latitude, longitude } = on_map ? chosen : quarter
  const id = writePost(call, {
    location,
    latitude,
    longitude,
    on_map,
    source: 'citywalk_zone',
    subject: quarter.id,
  })
  const steps = [
    true,
    input.list('images', []).length > 0,
    location !== usual,
    letters >= LONG_POST,
    input.text('related_content', '') !== '',
  ]
  const reward = isWithin(quarter, here) ? payPost(db, memberId, quarter, id, steps.filter(Boolean).length, now) : 0
  return { id, reward, message: '已发布' }
}

const TARGETS = ['zone', 'spot'] as const
function interact({ db, memberId, input, now }: Call) {
  const target: MarkTarget = input.oneOf('target_type', [...TARGETS])
  const targetId = input.id('target_id')
  if (target === 'spot') placeById(db, targetId)
  else if (!QUARTERS.some(({ id }) => id === targetId)) refuse(REFUSED.notThere, '没有找到这个商圈')
  toggleMark(db, { memberId, target, targetId, kind: input.oneOf('action', [...MARKS]) }, now)
  return marksOf(db, target, targetId, memberId)
}

export default defineFamily({
  passTime: hideWriters,
  spoken: { '/citywalk/zone/': 'themes note line hint spots.themes spots.open_hours tickets.text events.title list.open_hours' },
  routes: {
    'GET /citywalk/zone/:key': answers<typeof citywalkApi.getZone>(detail),
    'GET /citywalk/zone/:key/transit': answers<typeof citywalkApi.getZoneTransit>((call) => {
      const { latitude, longitude } = quarterIn(call)
      const from = { latitude: degrees(call, 'from_lat', 90), longitude: degrees(call, 'from_lng', 180) }
      return planTransit(call.db, from, call.input.place('to_lat', 'to_lng') ?? { latitude, longitude })
    }),
    'GET /citywalk/zone/:key/checkin': answers<typeof citywalkApi.getZoneCheckin>((call) =>
      checkinsOf(call.db, call.memberId, quarterIn(call).zone_key, call.now),
    ),
    'POST /citywalk/zone/:key/checkin': answers<typeof citywalkApi.checkInAtZone>((call) => {
      const quarter = quarterIn(call)
      const here = { latitude: degrees(call, 'lat', 90), longitude: degrees(call, 'lng', 180) }
      checkInAt(call.db, call.memberId, quarter, here, call.now)
      return { message: `在${quarter.name}打卡成功` }
    }),
    'GET /citywalk/zone/:key/feed': answers<typeof citywalkApi.getZoneFeed>(feed),
    'POST /citywalk/zone/:key/post': answers<typeof citywalkApi.postInZone>((call) =>
      answerOnce(
        call,
        () => post(call),
        // What was deleted since can be published again.
        ({ id }) => call.db.has('SELECT 1 FROM post WHERE id = :id', { id }),
      ),
    ),
    'POST /citywalk/ugc/submit': answers<typeof citywalkApi.suggestCover>(({ db, memberId, input, now }) => {
      input.oneOf('type', ['cover'])
      const [image] = input.pictures('image_urls', 1)
      suggestCover(db, memberId, quarterBy(input.text('zone_key')), image ?? refuse(REFUSED.badRequest, '请先选一张图片'), now)
      return { message: '已提交，审核通过后生效' }
    }),
    'POST /citywalk/interact': answers<typeof citywalkApi.interactCitywalkTarget>(interact),
  },
})
