/** What is new on the square: who did what, what there is to read, who writes it, and what many exchange. */
import type { Listicle, SquareContentItem, squareApi, SquareCreatorRecord, SquareDynamicItem } from '@/api/modules/square'
import { ORDER } from '@/api/codes/order'
import { sayTo } from '../../answer-language'
import { FOR_EVERYBODY } from '../../creators/creator-tasks'
import { IS_CREATOR } from '../../creators/creators'
import { earnedSince, eggsShown } from '../../eggs/ledger'
import { levelOf } from '../../eggs/levels'
import type { Member } from '../../members/members'
import { LISTED, POST_CATEGORIES, SEEN } from '../posts'
import { buyerOf, productRecord } from '../../products/product-record'
import type { Product } from '../../products/products'
import { answers, defineFamily, listPage, type Call, type Database } from '../../family'
import { PROPS_CATEGORY } from '../../samples/products'
import { byOwnPeople } from '../../staff/staff'
import { DAY, timeText } from '../../time'

/** A post `p` that somebody wrote for themselves, as their own page lists them. */
const SAID = `${SEEN} AND p.source IN ('user', 'citywalk_zone') AND p.brand_id = 0`
/** Creators are members who have written something with a title. */
const WORK = `${SAID} AND p.title <> ''`

const TAKEN = `status IN (${ORDER.paid}, ${ORDER.shipped}, ${ORDER.completed})`

/** The latest of a kind: what is older than these stands further down anyway. */
const latest = (row: string, sql: string) =>
  `SELECT * FROM (SELECT ${sql} AND ${row}.created_at <= :now ORDER BY ${row}.created_at DESC LIMIT :size)`

/** What happened, each kind as rows of one form. Who exchanged something is told only if they posted it themselves. */
const EVENTS = [
  latest(
    'o',
    `'exchange' AS type, m.id AS user_id, m.nickname, m.avatar, '' AS brand, '' AS logo, 0 AS brand_id, '换到了' AS action, o.name AS target,
    o.image, o.created_at
    FROM purchase o CROSS JOIN product g ON g.id = o.product_id AND g.category_id < :props AND g.on_shelf
    LEFT JOIN post p ON p.source = 'exchange' AND p.subject = o.id AND ${SEEN} LEFT JOIN member m ON m.id = p.member_id
    WHERE +o.${TAKEN}`,
  ),
  latest(
    't',
    `'brand_event', NULL, NULL, NULL, b.name, b.logo, b.id, '发布了任务', t.title, t.cover, t.created_at
    FROM task t JOIN brand b ON b.id = t.brand_id WHERE t.id ${FOR_EVERYBODY}`,
  ),
  latest(
    'p',
    `'daren_share', m.id, m.nickname, m.avatar, '', '', 0, '分享了', p.title, json_extract(p.images, '$[0]'), p.created_at
    FROM post p CROSS JOIN member m ON m.id = p.member_id WHERE ${IS_CREATOR} AND ${WORK}`,
  ),
  latest(
    'p',
    `'community_topic', NULL, NULL, NULL, b.name, b.logo, b.id, '聊起了', t.name, json_extract(p.images, '$[0]'), p.created_at
    FROM post p CROSS JOIN brand b ON b.id = p.brand_id CROSS JOIN content_topic t ON t.name IN (SELECT value FROM json_each(p.tags)) WHERE ${LISTED}`,
  ),
].join(' UNION ALL ')

interface Event {
  type: string
  user_id: number | null
  nickname: string | null
  avatar: string | null
  brand: string
  logo: string
  brand_id: number
  action: string
  target: string
  image: string | null
  created_at: number
}

const eventRecord = (
  { type, user_id, nickname, avatar, brand, logo, brand_id, action, target, image, created_at }: Event,
  say: (text: string) => string,
): SquareDynamicItem => ({
  type,
  ...(user_id && { user: { id: user_id, nickname: nickname ?? '', avatar: avatar ?? '' } }),
  ...(brand && { brand: { id: brand_id, name: brand, logo } }),
  image: image ?? '',
  action,
  target: type === 'daren_share' ? target : say(target),
  time: timeText(created_at),
})

const READ = `((p.brand_id > 0 AND ${LISTED}) OR (${WORK}))`
/** News of brands, notices of the app, and what creators wrote. */
const READINGS = `
  SELECT p.id, 'post' AS content_type, CASE WHEN p.brand_id THEN 'brand' ELSE 'creator' END AS source, p.title, p.content,
    json_extract(p.images, '$[0]') AS image, b.id AS brand_id, b.name AS brand_name, m.id AS user_id, COALESCE(b.name, m.nickname) AS nickname, COALESCE(b.logo, m.avatar) AS avatar, p.created_at
    FROM post p JOIN member m ON m.id = p.member_id LEFT JOIN brand b ON b.id = p.brand_id
    WHERE ${READ}
  UNION ALL SELECT id, 'notice', 'platform', title, content, NULL, NULL, NULL, 0, 'Pembrik', '', created_at FROM home_notice`

type Reading = Pick<SquareContentItem, 'id' | 'content_type' | 'source'> & {
  title: string
  content: string
  image: string | null
  brand_id: number | null
  brand_name: string | null
  user_id: number
  nickname: string
  avatar: string
  created_at: number
}

const readingRecord = (
  { title, content, image, brand_id, brand_name, user_id, nickname, avatar, created_at, ...rest }: Reading,
  say: (text: string) => string,
): SquareContentItem => ({
  ...rest,
  // Short news have no title: they are one.
  title: say(title || content),
  summary: title && say(content),
  image: image ?? '',
  brand_id: brand_id ?? 0,
  brand_name: brand_name ?? '',
  author: { id: user_id, nickname, avatar },
  publish_time: timeText(created_at),
})

type Creator = Member & Record<'works' | 'fans', number>

/** What they write most about. */
const kindOf = (db: Database, id: number) =>
  db.value<number>(
    `SELECT category_id FROM post WHERE member_id = :id AND title <> '' AND category_id > 0
      GROUP BY category_id ORDER BY COUNT(*) DESC, category_id LIMIT 1`,
    { id },
  )

const creatorRecord =
  ({ db, visitorId }: Call) =>
  (member: Creator): SquareCreatorRecord => ({
    id: member.id,
    user_id: member.id,
    nickname: member.nickname,
    avatar: member.avatar,
    level_name: levelOf(member.growth).name,
    specialty: POST_CATEGORIES.find(({ id }) => id === kindOf(db, member.id))?.name,
    description: member.signature,
    follower_count: member.fans,
    content_count: member.works,
    total_points: eggsShown(earnedSince(db, member.id, 0), member.id, visitorId),
  })

/** What most people have exchanged since then, of what can still be had. The better value wins a tie. */
function mostExchanged({ db, input, visitorId, now }: Call, since: number): Listicle {
  const rows = db.all<Product & { exchanges: number }>(
    `SELECT g.*, COUNT(DISTINCT o.payer_id) AS exchanges FROM purchase o CROSS JOIN product g ON g.id = o.product_id
      WHERE +o.${TAKEN} AND o.created_at BETWEEN :since AND :now AND NOT ${byOwnPeople('o', 'payer_id')} AND g.source = 'integral' AND g.stock > 0 AND g.on_shelf AND g.category_id < :props
      GROUP BY g.id ORDER BY exchanges DESC, g.worth * 1.0 / MAX(g.points, 1) DESC, g.id LIMIT :size`,
    { since, now, props: PROPS_CATEGORY, size: input.page(10).size },
  )
  const buyer = buyerOf(db, visitorId)
  return {
    items: rows.map(({ exchanges, ...product }, index) => {
      const { id, name, image, brand_name, subtitle, price_points_payable, price_cash_payable } = productRecord(db, product, buyer)
      return {
        rank: index + 1,
        product_id: id,
        name,
        image,
        brand_name,
        description: subtitle,
        points: price_points_payable,
        cash_price: price_cash_payable,
        exchange_count: exchanges,
      }
    }),
  }
}

export default defineFamily({
  spoken: { '/geo/listicles/': 'name description', '/geo/square/daren': 'specialty' },
  routes: {
    'GET /geo/square/dynamics': answers<typeof squareApi.getSquareDynamics>((call) => ({
      dynamics: call.db
        .all<Event>(`SELECT * FROM (${EVENTS}) ORDER BY created_at DESC LIMIT :size`, {
          now: call.now,
          me: call.visitorId ?? 0,
          props: PROPS_CATEGORY,
          size: call.input.page(20).size,
        })
        .map((event) => eventRecord(event, sayTo(call))),
    })),
    'GET /geo/square/content-feeds': answers<typeof squareApi.getSquareContents>((call) =>
      listPage(
        call.db,
        `${READINGS} ORDER BY created_at DESC, id DESC`,
        { me: call.visitorId ?? 0 },
        call.input.page(),
        (reading: Reading) => readingRecord(reading, reading.content_type === 'notice' ? sayTo(call) : String),
        `SELECT (SELECT COUNT(*) FROM post p WHERE ${READ}) + (SELECT COUNT(*) FROM home_notice)`,
      ),
    ),
    'GET /geo/square/daren': answers<typeof squareApi.getSquareCreators>((call) =>
      listPage(
        call.db,
        `SELECT m.*, COUNT(*) AS works,
          (SELECT COUNT(*) FROM follow f WHERE f.kind = 'member' AND f.target_id = m.id) AS fans
          FROM member m JOIN post p ON p.member_id = m.id WHERE ${IS_CREATOR} AND ${SAID}
          GROUP BY m.id ORDER BY fans DESC, works DESC, m.id`,
        { me: call.visitorId ?? 0 },
        call.input.page(),
        creatorRecord(call),
        `SELECT COUNT(*) FROM member m WHERE ${IS_CREATOR} AND EXISTS (SELECT 1 FROM post p WHERE p.member_id = m.id AND ${SAID})`,
      ),
    ),
    'GET /geo/listicles/daily-hot': answers<typeof squareApi.getDailyHot>((call) => mostExchanged(call, call.now - DAY)),
    'GET /geo/listicles/weekly-top': answers<typeof squareApi.getWeeklyTop>((call) => mostExchanged(call, call.now - 7 * DAY)),
  },
})
