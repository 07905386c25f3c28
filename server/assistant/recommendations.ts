/**
 * What may suit a member. The score adds up what is known: half for the kind of thing, three tenths for a brand or an author
 * that they chose themselves, the rest for what comes easily: few of their eggs, a task open now, news. Of a visitor nothing is known, so nothing is scored.
 */
import type { RecommendationItem } from '@/api/modules/ai-insights'
import type { Call } from '../family'
import { DAY } from '../time'
import { isRun } from '../brands/brands'
import { FOR_EVERYBODY } from '../creators/creator-tasks'
import { USUAL_ORDER } from '../tasks/find-tasks'
import { lockedSteps } from '../tasks/first-steps'
import { closeBrands, postInterests, productInterests, taskInterests } from './interests'
import { balanceOf } from '../eggs/ledger'
import { LISTED, POSTS, type Post } from '../community/posts'
import { buyerOf, productFacts } from '../products/product-record'
import { IN_MALL, type Product } from '../products/products'
import { roundsNow, taskRecord, TASKS_FOR_MEMBER, viewerOf } from '../tasks/task-record'
import type { Task } from '../tasks/task'

/**
 * A visitor has no visitorId. The builders below put 0 in its place for most lookups, so the same
 * code serves a visitor and a member.
 */
type Asked = Pick<Call, 'db' | 'visitorId' | 'now' | 'headers'>

/** The member's switch for recommendations by what they looked at. */
const mayUseLooks = ({ headers }: Asked) => headers['x-personalized'] === '1'

/**
 * One shape for products, tasks and posts, so that the tags can sort all three alike. Only item
 * leaves this module; score may go with it, while heat and since serve the sorting alone.
 */
interface Candidate {
  item: Omit<RecommendationItem, 'match_score'>
  /**
   * A whole number, 100 at most. It orders a visitor's list too, but is left out of their answer.
   */
  score: number
  /** How many like it. */
  heat: number
  /**
   * When it was made, on the same clock as now.
   */
  since: number
}

/** From so many percent on something fits well. */
const FITS = 60
/**
 * The span in which a post bears its badge, and over which its ease falls from 1 to 0.
 */
const YOUNG = 14 * DAY

/**
 * Heat is sales for a product, takers for a task and a weighted sum for a post, so it can be
 * compared only within one kind.
 */
const byHeat = (a: Candidate, b: Candidate) => b.heat - a.heat
const byAge = (a: Candidate, b: Candidate) => b.since - a.since
/**
 * Many scores are equal, above all where little is known of somebody; then the better liked comes
 * first.
 */
const byScore = (a: Candidate, b: Candidate) => b.score - a.score || byHeat(a, b)
/**
 * The sorts change the list in place, which does no harm because each source builds a new one for
 * every call. For 高匹配 the kind of thing is needed: a chosen brand and full ease make 30 + 20 = 50,
 * while a full interest and half the ease make 50 + 10 = 60 and pass.
 */
const TAGS: Record<string, (all: Candidate[]) => Candidate[]> = {
  全部: (all) => all.sort(byScore),
  热门: (all) => all.sort(byHeat),
  新品: (all) => all.sort(byAge),
  高匹配: (all) => all.filter(({ score }) => score >= FITS).sort(byScore),
}
/**
 * The route accepts only these names, which is what allows the lookup in recommended to do without
 * a check.
 */
export const RECOMMENDATION_TAGS = Object.keys(TAGS)

/** Each from 0 to 1. */
const scoreOf = (kind = 0, chosen = 0, ease = 0) => Math.round(50 * kind + 30 * chosen + 20 * Math.max(0, ease))

function productsFor(call: Asked): Candidate[] {
  const { db, visitorId } = call
  const buyer = buyerOf(db, visitorId)
  // A category or brand that is not found gives undefined, and scoreOf takes that as 0.
  const interests = productInterests(db, visitorId ?? 0, mayUseLooks(call))
  const brands = closeBrands(db, visitorId ?? 0)
  // With 400 eggs a price of 100 has an ease of 0.75, worth 15 points; a price of 600 would be
  // -0.5 and counts as 0. The division below uses at least 1, so an empty balance does not divide
  // by zero.
  const balance = visitorId === undefined ? 0 : balanceOf(db, visitorId)
  // NOT EXISTS drops a product only when its brand is found and is not run; one without a brand
  // row stays. There is no LIMIT, because the order is known only after scoring.
  return db
    .all<Product>(
      `SELECT * FROM product WHERE ${IN_MALL} AND source = 'integral' AND stock > 0
        AND NOT EXISTS (SELECT 1 FROM brand WHERE brand.id = product.brand_id AND NOT (${isRun()}))`,
    )
    .map((product) => ({ product, record: productFacts(product, undefined, buyer.level) }))
    .map(({ product, record }) => ({
      item: {
        id: record.id,
        name: record.name,
        image: record.image,
        badge: record.is_hot ? '热门' : record.is_new ? '新品' : '',
        points: record.price_points_payable,
        cash: record.price_cash_payable,
      },
      score: scoreOf(
        interests.get(product.category_id),
        brands.get(product.brand_id),
        1 - record.price_points_payable / Math.max(1, balance),
      ),
      heat: product.sales,
      since: product.created_at,
    }))
}

/** Only what can be begun now. */
function tasksFor({ db, visitorId, now }: Asked): Candidate[] {
  // The same viewer and the same now go to the locked steps, the rounds and the records, so that
  // they all judge one moment.
  const viewer = viewerOf(db, visitorId)
  const interests = taskInterests(db, visitorId ?? 0)
  const brands = closeBrands(db, visitorId ?? 0)
  // A step can be locked although its record says that it can be taken, so the filter asks both.
  const locked = lockedSteps(db, viewer, now)
  // Every task left here has full ease, so it starts from 20 points, and an interest of 0.8 brings
  // it to 60. Sorting is stable: the usual order decides between tasks equal in score and heat.
  return db
    .all<Task>(`SELECT t.* ${TASKS_FOR_MEMBER} WHERE t.id ${FOR_EVERYBODY} AND p.id IS NULL ORDER BY ${USUAL_ORDER}`, {
      ...roundsNow(viewer, now),
      now,
    })
    .map((task) => ({ task, record: taskRecord(db, task, undefined, undefined, viewer, now) }))
    .filter(({ task, record }) => record.can_participate && !locked.includes(task.id))
    .map(({ task, record }) => ({
      item: {
        id: task.id,
        title: task.title,
        image: task.cover,
        badge: record.is_hot ? '热门' : record.is_new ? '新任务' : '',
        // Ad coins are no eggs.
        ...(task.coin !== 'ad' && { reward: task.reward }),
      },
      score: scoreOf(interests.get(task.type), brands.get(task.brand_id), 1),
      heat: task.taken,
      since: task.created_at,
    }))
}

/**
 * Only the newest hundred are weighed, so 热门 means the best liked among these and not of all time.
 */
const MOST_POSTS = 100
/**
 * Counted in code points by Array.from, so that an emoji is not cut in half. Of 41 characters the
 * first 40 stay, with the ellipsis after them.
 */
const NAME_LENGTH = 40

function contentsFor(call: Asked): Candidate[] {
  const { db, visitorId, now } = call
  const me = visitorId ?? 0
  const interests = postInterests(db, me, mayUseLooks(call))
  // An author in this set adds the full 30 points, any other none.
  const followed = new Set(
    db.all<{ id: number }>("SELECT target_id AS id FROM follow WHERE member_id = :me AND kind = 'member'", { me }).map(({ id }) => id),
  )
  // In SQL the two bars join texts, so a post needs a title or a content; in the JavaScript below
  // they choose the title first.
  return db
    .all<Post>(
      `${POSTS} WHERE ${LISTED} AND p.member_id <> :me AND p.source = 'user' AND (p.title || p.content) <> '' ORDER BY p.created_at DESC LIMIT ${MOST_POSTS}`,
      { me },
    )
    .map((post) => {
      // A post seven days old has an ease of 0.5 and gets 10 points for it; after fourteen days it
      // gets none, however well it is liked.
      const isYoung = post.created_at > now - YOUNG
      const name = Array.from((post.title || post.content).replace(/\s+/g, ' ').trim())
      return {
        item: {
          id: post.id,
          title: name.length > NAME_LENGTH ? `${name.slice(0, NAME_LENGTH).join('')}…` : name.join(''),
          image: (JSON.parse(post.images) as string[])[0] ?? '',
          badge: isYoung ? '新内容' : '',
        },
        score: scoreOf(interests.get(post.category_id), Number(followed.has(post.member_id)), 1 - (now - post.created_at) / YOUNG),
        heat: 3 * post.likes + 2 * post.comments + post.views,
        since: post.created_at,
      }
    })
}

const SOURCES = { products: productsFor, tasks: tasksFor, contents: contentsFor }

/**
 * The whole list is sorted before it is cut, otherwise the best could be lost. A visitor's items
 * have no match_score at all, rather than a zero that a page might show. The tag must be one of
 * RECOMMENDATION_TAGS.
 */
export const recommended = (kind: keyof typeof SOURCES, call: Asked, tag: string, most: number): RecommendationItem[] =>
  TAGS[tag]!(SOURCES[kind](call))
    .slice(0, most)
    .map(({ item, score }) => ({ ...item, ...(call.visitorId !== undefined && { match_score: score }) }))
