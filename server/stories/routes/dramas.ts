/** Short dramas: what they are about, their episodes, and how far a member is with them. */
import { REFUSED } from '@/api/codes'
import type { adDramaApi, DramaRecord } from '@/api/modules/ad-drama'
import { answers, defineFamily, membersOnly, pageFrom, refuse, type Call, type RowOf } from '../../family'
import { yuan } from '@/utils/money'
import { buyerOf } from '../../products/product-record'
import { IN_MALL, priceFor, type Product } from '../../products/products'
import { DRAMA_CATEGORIES, SAMPLE_DRAMA_REVIEWS, SAMPLE_DRAMAS, SAMPLE_WATCHED, type SampleDrama } from '../../samples/dramas'
import { HOUR, timeText } from '../../time'
import { defineStories, isOpenTo, openParts, partOf, partsOf } from '../episodes'
import { notBlocked } from '../../friends/blocks'

/** Three films of 20 seconds stand in for all episodes. */
const FILMS = ['dusk', 'rain', 'morning']
/**
 * In seconds; also the upper limit for the progress that a member reports.
 */
const FILM_SECONDS = 20
/** So many came last. */
const NEWEST = 3

// Runs when the module is loaded, and has to: `partsOf` and `partOf` find a drama only once it is
// on the shelf. With 48 episodes and a story still going on, 46, 47 and 48 are new, as they lie
// above 48 - 3.
defineStories(SAMPLE_DRAMAS, {
  about: ({ name, episodes, is_over }, no) => ({
    title: `${name} 第 ${no} 集`,
    duration: FILM_SECONDS,
    is_new: !is_over && no > episodes - NEWEST,
  }),
  // Kept apart from `about` because `readPart` adds it only for an open part. The films take
  // turns: drama 1, episode 5 gives 6 % 3 = 0, so dusk; episode 6 gives 1, so rain.
  inside: ({ id }, no) => ({ video_url: `/static/dramas/${FILMS[(id + no) % FILMS.length]}.mp4` }),
})

const coverOf = ({ scene }: SampleDrama) => `/static/images/scenes/${scene}.png`
/**
 * Cut off after sorting, so dramas of other kinds fill up only what the same kind leaves free.
 */
const RELATED = 4

/**
 * `cover` is the bare path and `cover_image` the same picture with the origin. Director and actors
 * are left out here; the detail route adds them.
 */
const recordOf = (drama: SampleDrama, origin: string): DramaRecord => ({
  id: drama.id,
  drama_name: drama.name,
  cover: coverOf(drama),
  cover_image: origin + coverOf(drama),
  category: drama.category,
  category_name: DRAMA_CATEGORIES[drama.category],
  description: drama.description,
  update_status: drama.is_over ? '已完结' : '更新中',
  total_episodes: drama.episodes,
  free_episodes: drama.free,
  play_count: drama.plays,
  rating: drama.rating,
})

/** Those of the same kind first. */
const relatedTo = ({ id, category }: SampleDrama) =>
  SAMPLE_DRAMAS.filter((other) => other.id !== id)
    .sort((one, other) => Number(other.category === category) - Number(one.category === category))
    .slice(0, RELATED)

/**
 * `json_each` turns the list of ids into rows, so one statement serves any number of goods. What
 * is sold out or fails `IN_MALL` drops out silently, and the list may be shorter than `goods` or
 * empty. No order is asked for, so don't count on that of the sample.
 */
const goodsOf = ({ db, visitorId }: Call, { goods }: SampleDrama) => {
  // Looked up once, since the price of each product below depends on the level of the same buyer.
  const { level } = buyerOf(db, visitorId)
  return db
    .all<Product>(`SELECT * FROM product WHERE id IN (SELECT value FROM json_each(:goods)) AND ${IN_MALL} AND stock > 0`, { goods })
    .map((product) => {
      const { points, cash } = priceFor(product, level)
      return { id: product.id, name: product.name, image: product.image, integral_price: points, cash_price: yuan(cash) }
    })
}

/**
 * A row of the table together with the two columns that the join takes from `member`.
 */
interface Review extends RowOf<typeof TABLES, 'drama_review'> {
  nickname: string
  avatar: string
}
/**
 * Without a login, 0 is bound as `me`, so the condition from `notBlocked` has a value to work
 * with. The join drops reviews whose member has no row any more. Inside `map`, `id` is that of the
 * review and no longer that of the drama.
 */
const reviewsOf = ({ db, visitorId = 0 }: Call, { id }: SampleDrama) =>
  db
    .all<Review>(
      `SELECT r.*, m.nickname, m.avatar FROM drama_review r JOIN member m ON m.id = r.member_id
        WHERE drama_id = :id AND ${notBlocked('r.member_id')} ORDER BY created_at DESC`,
      { id, me: visitorId },
    )
    .map(({ id, nickname, avatar, text, created_at }) => ({ id, nickname, avatar, content: text, created_at: timeText(created_at) }))

type Progress = RowOf<typeof TABLES, 'drama_progress'>
function progressOf({ db, visitorId }: Call, { id }: SampleDrama) {
  // Both queries share the condition and its values, so they speak of the same member and drama.
  const [whose, values] = ['WHERE member_id = :visitorId AND drama_id = :id', { visitorId, id }]
  return {
    last_episode_no: db.value<number>(`SELECT last_no FROM drama_progress ${whose}`, values),
    seen_episodes: db.all<{ no: number }>(`SELECT no FROM drama_seen ${whose} ORDER BY no`, values).map(({ no }) => no),
  }
}

/**
 * The primary keys carry the writing below: that of `drama_progress` triggers its ON CONFLICT,
 * that of `drama_seen` lets a repeated episode be ignored. The constant must stand before
 * `defineFamily`, which reads it while the module loads; the types above need only its type.
 */
const TABLES = `
  CREATE TABLE drama_progress (
    member_id INTEGER NOT NULL, drama_id INTEGER NOT NULL, last_no INTEGER NOT NULL DEFAULT 1, seconds INTEGER NOT NULL DEFAULT 0,
    changed_at INTEGER NOT NULL, PRIMARY KEY (member_id, drama_id));
  CREATE TABLE drama_seen (member_id INTEGER NOT NULL, drama_id INTEGER NOT NULL, no INTEGER NOT NULL, PRIMARY KEY (member_id, drama_id, no));
  CREATE TABLE drama_review (id INTEGER PRIMARY KEY, drama_id INTEGER NOT NULL, member_id INTEGER NOT NULL, text TEXT NOT NULL, created_at INTEGER NOT NULL);
  CREATE INDEX drama_review_drama ON drama_review (drama_id, created_at);
`

export default defineFamily({
  tables: TABLES,
  personal: { drama_progress: 'delete', drama_seen: 'delete', drama_review: 'delete' },
  // Whoever is at episode `last` has seen 1 up to `last`: 3 gives the rows 1, 2 and 3. `seconds`
  // is left to its default of 0. What these members have opened comes from the same sample, but is
  // stored by the episodes.
  firstData: (now) => ({
    drama_progress: SAMPLE_WATCHED.map(({ member, drama, last, hours }) => ({
      member_id: member,
      drama_id: drama,
      last_no: last,
      changed_at: now - hours * HOUR,
    })),
    drama_seen: SAMPLE_WATCHED.flatMap(({ member, drama, last }) =>
      Array.from({ length: last }, (_, index) => ({ member_id: member, drama_id: drama, no: index + 1 })),
    ),
    drama_review: SAMPLE_DRAMA_REVIEWS.map(([drama_id, member_id, hours, text], index) => ({
      id: index + 1,
      drama_id,
      member_id,
      text,
      created_at: now - hours * HOUR,
    })),
  }),
  spoken: {
    '/ad/dramas': 'drama_name title name description category_name update_status director actors',
    '/ad/user/progress': 'content_name',
  },
  routes: {
    'GET /ad/dramas': answers<typeof adDramaApi.getDramaList>(({ input, origin }) => {
      const sent = input.text('category', '')
      // The category sent as romance is called sweet in the samples; others are taken as they
      // come.
      const askedCategory = sent === 'romance' ? 'sweet' : sent
      // An empty category lets all dramas through, an unknown one gives an empty list and no
      // error.
      const found = SAMPLE_DRAMAS.filter(({ category }) => !askedCategory || category === askedCategory)
      return pageFrom(found, input.page(20), (drama) => recordOf(drama, origin))
    }),
    'GET /ad/dramas/:id': answers<typeof adDramaApi.getDramaDetail>((call) => {
      const { db, visitorId, input, origin } = call
      const drama = SAMPLE_DRAMAS.find(({ id }) => id === input.id()) ?? refuse(REFUSED.notThere, '这部剧不在了')
      const { director, actors } = drama
      // `user_progress` is missing altogether for a visitor without login, not empty. In
      // `episodes`, a free part that the member never opened is shown as not unlocked, see
      // `partsOf`.
      return {
        drama: { ...recordOf(drama, origin), director, actors },
        episodes: partsOf(db, visitorId, drama.id),
        related: relatedTo(drama).map((other) => recordOf(other, origin)),
        ...(visitorId && { user_progress: progressOf(call, drama) }),
        products: goodsOf(call, drama),
        reviews: reviewsOf(call, drama),
      }
    }),
    'GET /ad/user/progress': answers<typeof adDramaApi.getUserProgress>(
      membersOnly(({ db, memberId, input }) => ({
        list: db
          .all<Progress>('SELECT * FROM drama_progress WHERE member_id = :memberId ORDER BY changed_at DESC LIMIT :limit', {
            memberId,
            limit: input.integer('limit', 20, 1, 50),
          })
          .map(({ drama_id, last_no, changed_at }) => {
            // Relies on rows naming only dramas of the sample: the POST route below checks that
            // before it writes. A drama that is taken out of the sample needs its rows removed as
            // well.
            const drama = SAMPLE_DRAMAS.find(({ id }) => id === drama_id)!
            // Unlike the list of episodes in the detail route, `unlocked_list` counts the free
            // parts too, because `openParts` adds them.
            return {
              content_id: drama_id,
              content_name: drama.name,
              cover: coverOf(drama),
              total_episodes: drama.episodes,
              last_episode_no: last_no,
              unlocked_list: openParts(db, memberId, drama),
              updated_at: timeText(changed_at),
            }
          }),
      })),
    ),
    'POST /ad/user/progress': answers<typeof adDramaApi.reportPlayProgress>(({ db, memberId, input, now }) => {
      const episodeId = input.id('episode_id')
      // Refuses an id that belongs to no part, so what follows can count on a story and a valid
      // number.
      const { story, no } = partOf(episodeId)
      if (!isOpenTo(db, memberId, episodeId)) refuse(REFUSED.barred, '这一集还没有打开')
      // Novels share the ids and pass both checks above: 101003 is a free chapter of novel 101.
      // Without this line it would get a row here, and the list above would find no drama for it.
      if (!SAMPLE_DRAMAS.some(({ id }) => id === story.id)) refuse(REFUSED.notThere, '这部剧不在了')
      // A missing value counts as 0, and 95 becomes 20, the length of a film.
      const seconds = Math.min(input.integer('progress_seconds', 0, 0), FILM_SECONDS)
      // One row for each member and drama. The latest report wins, even if it goes back: after
      // episode 3, a report for episode 1 sets `last_no` to 1.
      db.run(
        `INSERT INTO drama_progress (member_id, drama_id, last_no, seconds, changed_at) VALUES (:memberId, :id, :no, :seconds, :now)
        ON CONFLICT DO UPDATE SET last_no = excluded.last_no, seconds = excluded.seconds, changed_at = excluded.changed_at`,
        { memberId, id: story.id, no, seconds, now },
      )
      // Going back takes nothing away here: episode 3 stays among the seen ones, and a second
      // report of it adds no row.
      db.run('INSERT OR IGNORE INTO drama_seen VALUES (:memberId, :id, :no)', { memberId, id: story.id, no })
      return { success: true }
    }),
  },
})
