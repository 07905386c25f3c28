/** Route books, and what their readers say. */
import { REFUSED } from '@/api/codes'
import type { citywalkApi, CitywalkGuide } from '@/api/modules/citywalk'
import type { BookComment, BookFigures, NewBookComment, routeBookApi } from '@/api/modules/route-book'
import { degrees } from '../../community/new-post'
import { needOpen } from '../../members/publishing'
import { book as bookEggs, hadReward } from '../../eggs/ledger'
import { answers, defineFamily, pageFrom, refuse, upload, type Call, type Database, type RowOf } from '../../family'
import { cardOf, memberById } from '../../members/members'
import { answerOnce } from '../../eggs/requests'
import type { SampleRouteBook } from '../../samples/route-books'
import { HOUR, timeText } from '../../time'
import { marksOf, toggleMark } from '../marks'
import { quarterBy } from '../../places/places'
import { bookBy, bookCard, bookRecord, ROUTE_BOOKS } from '../route-books'
import { defineTrail } from '../../places/trail'
import { planTransit } from '../transit'
import { needWelcome, notBlocked } from '../../friends/blocks'

type Tally = RowOf<typeof TABLES, 'route_book_tally'>
type Comment = RowOf<typeof TABLES, 'route_book_comment'>

const bookIn = ({ input }: Pick<Call, 'input'>): SampleRouteBook => bookBy(input.text('key'))

const tallyOf = (db: Database, book_id: number): Pick<Tally, 'views' | 'downloads'> =>
  db.one<Tally>('SELECT views, downloads FROM route_book_tally WHERE book_id = :book_id', { book_id }) ?? { views: 0, downloads: 0 }
const count = (db: Database, book_id: number, what: 'views' | 'downloads') =>
  db.run(`INSERT INTO route_book_tally (book_id, ${what}) VALUES (:book_id, 1) ON CONFLICT (book_id) DO UPDATE SET ${what} = ${what} + 1`, {
    book_id,
  })

/** The figures that say how well a book does, and the card that shows them. */
function listed(db: Database, book: SampleRouteBook): CitywalkGuide {
  return { ...bookCard(db, book), ...tallyOf(db, book.id), favorites: marksOf(db, 'guide', book.id).favorite_count }
}
type Figure = (book: CitywalkGuide) => number
/** Of all together, a kept book counts as much as three that were downloaded, or sixty that were looked at. */
const ORDERS: Record<string, Figure> = {
  issue: ({ issue_no = 0 }) => -issue_no,
  comprehensive: ({ quality_score = 0, views = 0, downloads = 0, favorites = 0 }) => quality_score + views / 20 + downloads + 3 * favorites,
  views: ({ views = 0 }) => views,
  downloads: ({ downloads = 0 }) => downloads,
  favorites: ({ favorites = 0 }) => favorites,
}
function list({ db, input }: Call) {
  const city = input.city()
  const order = input.pick('sort', ORDERS) ?? ORDERS.issue!
  const books = ROUTE_BOOKS.filter(({ zone_key }) => !city || quarterBy(zone_key).city === city).map((book) => listed(db, book))
  return pageFrom(
    books.sort((one, other) => order(other) - order(one) || one.id - other.id),
    input.page(20),
  )
}

const MOST_COMMENTS = 50
const COMMENTS = `SELECT * FROM route_book_comment c WHERE book_id = :id AND ${notBlocked('c.member_id')} ORDER BY c.id DESC LIMIT ${MOST_COMMENTS}`

function commentRecord(db: Database, comment: Comment, me: number): BookComment {
  const { id, member_id, created_at, rating, content, images, tip_egg, quote_id } = comment
  const { nickname, avatar } = cardOf(memberById(db, member_id))
  const quoted =
    quote_id && db.one<Comment>(`SELECT * FROM route_book_comment WHERE id = :quote_id AND ${notBlocked('member_id')}`, { quote_id, me })
  return {
    id,
    user_id: member_id,
    nickname,
    avatar,
    time: timeText(created_at),
    rating,
    content,
    tip_egg,
    images: JSON.parse(images) as BookComment['images'],
    quote: quoted ? { nickname: cardOf(memberById(db, quoted.member_id)).nickname, content: quoted.content } : null,
  }
}

function figuresOf(db: Database, id: number, me = 0): BookFigures {
  const { views, downloads } = tallyOf(db, id)
  // Of each reader the latest rating counts: SQLite takes it from the row with the highest id.
  const { rated, helpful, tips } = db.one<{ rated: number; helpful: number; tips: number }>(
    `SELECT COUNT(*) AS rated, COALESCE(SUM(rating), 0) AS helpful, COALESCE(SUM(tips), 0) AS tips
    FROM (SELECT MAX(id), rating, SUM(tip_egg) AS tips FROM route_book_comment WHERE book_id = :id GROUP BY member_id)`,
    { id },
  )!
  return {
    view: views,
    download: downloads,
    fav: marksOf(db, 'guide', id).favorite_count,
    tip_egg: tips,
    rated,
    helpful,
    unhelpful: rated - helpful,
    score: rated ? Math.round((100 * helpful) / rated) : 0,
    comments: db.all<Comment>(COMMENTS, { id, me }).map((comment) => commentRecord(db, comment, me)),
  }
}

function read(call: Call) {
  const { db, input, visitorId } = call
  const book = bookIn(call)
  if (input.flag('track_view')) count(db, book.id, 'views')
  const social = figuresOf(db, book.id, visitorId)
  return {
    ...bookRecord(db, book),
    // What readers saw on the way.
    gallery: social.comments.flatMap(({ images, nickname }) => images.map(({ url }) => ({ url, cap: nickname }))).slice(0, 12),
    social: { ...social, fav_on: marksOf(db, 'guide', book.id, visitorId).my_favorite },
  }
}

const TIPS = [0, 1, 5, 10, 20]
const REWARD = 5
const MOST_PICTURES = 9

/** A tip leaves the account together with the comment; the first comment on a book brings eggs. */
function comment(call: Call) {
  const { db, memberId, input, now } = call
  needOpen(db, 'community')
  const book = bookIn(call)
  const sent = input.list<NewBookComment['images'][number]>('images', [])
  const urls = input.picturesOf('images', MOST_PICTURES)
  const content = input.text('content', '', 1000)
  const tip = input.integer('tip_egg', 0)
  const quote = input.integer('quote_id', 0, 0)
  if (!TIPS.includes(tip)) refuse(REFUSED.badRequest, '参数不正确：tip_egg')
  const quoted = db.all<Comment>('SELECT * FROM route_book_comment WHERE id = :quote AND book_id = :id', { quote, id: book.id })
  if (quote && !quoted.length) refuse(REFUSED.notThere, '引用的评价已经删除')
  needWelcome(db, memberId, quoted)
  const source = `route-book:${memberId}:${book.guide_key}`
  const reward = hadReward(db, memberId, source) ? 0 : REWARD
  return db.transaction(() => {
    const id = db.insert('route_book_comment', {
      book_id: book.id,
      member_id: memberId,
      content,
      tip_egg: tip,
      quote_id: quote,
      created_at: now,
      rating: input.integer('rating', 1, 0, 1),
      images: urls.map((url, index) => ({ url, cat: String(sent[index]?.cat ?? '').slice(0, 10) || '街拍' })),
    })
    const name = book.title.split('｜')[0]!
    if (tip) bookEggs(db, { memberId, amount: -tip, kind: 'tip', title: `打赏路书「${name}」`, source: `route-book-tip:${id}` }, now)
    if (reward) bookEggs(db, { memberId, amount: reward, kind: 'activity', title: `评价路书「${name}」`, source, bound: true }, now)
    return { ...figuresOf(db, book.id, memberId), reward_egg: reward, reward_paid: reward > 0 }
  })
}

defineTrail((db, memberId, limit) =>
  db
    .all<{ id: number; at: number }>(
      `SELECT target_id AS id, created_at AS at FROM walk_mark
      WHERE member_id = :memberId AND target = 'guide' AND kind = 'favorite' ORDER BY created_at DESC LIMIT :limit`,
      { memberId, limit },
    )
    .flatMap(({ id, at }) =>
      ROUTE_BOOKS.filter((book) => book.id === id).map(({ title, guide_key, zone_key }) => ({
        type: 'favorite' as const,
        at,
        title,
        city: quarterBy(zone_key).city,
        route: `/pages/citywalk/guide-detail?key=${guide_key}`,
      })),
    ),
)

const SAID: [rating: number, content: string][] = [
  [1, '照着走了一遍，顺序排得很舒服，没有走回头路。'],
  [1, '第三站的长椅是真的好，坐了一个小时。'],
  [1, '带爸妈走的，他们说比跟团强。'],
  [0, '周末人太多了，建议换个工作日。'],
  [1, '地图都不用开，跟着编号走就行。'],
]
const sampleComments = (now: number) =>
  ROUTE_BOOKS.flatMap(({ id }) =>
    [2, 3, 5, 7, 8].slice(0, 2 + (id % 3)).map((member_id, index) => {
      const [rating, content] = SAID[(id + index) % SAID.length]!
      return {
        book_id: id,
        member_id,
        rating,
        content,
        images: [],
        tip_egg: 0,
        quote_id: 0,
        created_at: now - (id * 9 + (6 - index) * 17) * HOUR,
      }
    }),
  )

const TABLES = `
  CREATE TABLE route_book_tally (book_id INTEGER PRIMARY KEY, views INTEGER NOT NULL DEFAULT 0, downloads INTEGER NOT NULL DEFAULT 0);
  CREATE TABLE route_book_comment (
    id INTEGER PRIMARY KEY AUTOINCREMENT, book_id INTEGER NOT NULL, member_id INTEGER NOT NULL, rating INTEGER NOT NULL, content TEXT NOT NULL,
    images TEXT NOT NULL, tip_egg INTEGER NOT NULL, quote_id INTEGER NOT NULL, created_at INTEGER NOT NULL);
  CREATE INDEX route_book_comments ON route_book_comment (book_id)`

export default defineFamily({
  tables: TABLES,
  personal: { route_book_comment: 'delete' },
  firstData: (now) => ({
    route_book_tally: ROUTE_BOOKS.map(({ id }) => ({ book_id: id, views: 180 + ((id * 137) % 900), downloads: 12 + ((id * 31) % 70) })),
    route_book_comment: sampleComments(now),
  }),
  spoken: { '/citywalk/guide': 'theme_tags line hint note' },
  routes: {
    'GET /citywalk/guides': answers<typeof citywalkApi.getCitywalkGuides>(list),
    'GET /citywalk/guide/:key': answers<typeof routeBookApi.getRouteBook>(read),
    'GET /citywalk/guide/:key/transit': answers<typeof routeBookApi.getRouteBookTransit>((call) => {
      const [start] = bookRecord(call.db, bookIn(call)).stops
      const from = { latitude: degrees(call, 'lat', 90), longitude: degrees(call, 'lng', 180) }
      const plan = planTransit(call.db, from, { latitude: start!.lat, longitude: start!.lng })
      return { ...plan, to: { name: start!.name, lat: start!.lat, lng: start!.lng } }
    }),
    'POST /citywalk/guide/:key/download': answers<typeof routeBookApi.countDownload>((call) => {
      const { id } = bookIn(call)
      count(call.db, id, 'downloads')
      return { count: tallyOf(call.db, id).downloads }
    }),
    'POST /citywalk/guide/:key/fav': answers<typeof routeBookApi.toggleFavorite>((call) => {
      const { db, memberId, now } = call
      const { id } = bookIn(call)
      const on = toggleMark(db, { memberId, target: 'guide', targetId: id, kind: 'favorite' }, now)
      return { on, count: marksOf(db, 'guide', id).favorite_count }
    }),
    'POST /citywalk/guide/:key/comment-image': upload(async ({ receiveFile }) => {
      const file = await receiveFile()
      return { ...file, abs: file.url }
    }),
    'POST /citywalk/guide/:key/comment': answers<typeof routeBookApi.comment>((call) => answerOnce(call, () => comment(call))),
  },
})
