/** The small tasks behind a shop's code. Each does what it says, once for a member; when all are done the shop hands something over. */
import { REFUSED } from '@/api/codes'
import type { HubGain, HubModule, HubRecord } from '@/api/modules/hub'
import { REVIEW_MISSING } from '@/api/codes/scene'
import { setFavoriteBrand } from '../memberships/brand-favorites'
import { givesJoinGift, JOIN_GIFT, joinBrand, membershipAt } from '../memberships/brand-members'
import { brandById, storeById, type Brand, type Store, isClosed } from '../brands/brands'
import { claimCoupon, holdsCoupon } from '../coupons/coupons'
import { defineFamily, refuse, type Call, type Database, type RowOf } from '../family'
import { hadBefore, isReturning } from '../members/former-logins'
import { obstacle } from '../refusal'
import { SAMPLE_MODULES } from '../samples/scenes'
import { worksFor } from '../staff/staff'
import { timeText } from '../time'
import { checkInByCode, CODE_REWARD, hasCheckInEggs } from './check-in'
import {
  checkRuns,
  completeAction,
  couponTag,
  guestOf,
  isCouponOpen,
  mayEarn,
  payGuest,
  rewardCode,
  sceneAt,
  type Guest,
  type Scene,
} from './scenes'
import { SHOP_REVIEWS } from '../brands/shop-reviews'

/**
 * Runs the list of tasks behind a scanned code: shows it, completes single tasks and gives out the
 * code for the shop's reward. `completeModule` looks the type up in `TASKS`, does the work, pays,
 * and writes a `hub_done` row, all in one transaction. Those rows are the shared memory: they stop
 * a second payment, open the reward in `checkReward` and fill the progress in `hubRecord`.
 * `hubRecord` also promises eggs through `eggsFor`, which has to follow the same rules as the
 * tasks, or members would see one number and get another.
 */
type Module = RowOf<typeof TABLES, 'hub_module'>
type Done = RowOf<typeof TABLES, 'hub_done'>

/** For a task that pays nothing by itself. */
const TASK_EGGS = 5
/**
 * Not a key of `TASKS`, so `completeModule` refuses it: this one is had through `issueReward`.
 */
const REWARD = 'physical_reward'
const COUPON_GONE = '这张券领不到了，任务照样算完成'

interface Doing {
  db: Database
  brand: Brand
  store: Store
  memberId: number
  module: Module
  now: number
}

/** Each returns the eggs that it has paid, and nothing where it pays none by itself. Other kinds only lead somewhere. */
const TASKS: Record<string, (doing: Doing) => number | void> = {
  favorite: ({ db, memberId, brand, now }) => setFavoriteBrand(db, memberId, brand.id, true, now),
  signup: ({ db, memberId, brand, now }) => {
    // Has to be asked before `joinBrand`: `joinGift` looks for a missing membership, and after
    // joining there is one.
    const gift = joinGift(db, brand.id, memberId, now)
    joinBrand(db, brand, memberId, now)
    return gift
  },
  // Returns 0, not nothing, so no task eggs are added to the coupon. One that has run out is
  // skipped without a refusal, and the task is done all the same.
  coupon: ({ db, memberId, module, now }) => {
    if (isCouponOpen(db, module.thing_id, memberId)) claimCoupon(db, module.thing_id, memberId, now)
    return 0
  },
  // Asked first because `checkInByCode` refuses a second check-in on the same day. Here that would
  // block the task, so it brings 0 instead.
  checkin: ({ db, memberId, store, now }) => (canCheckIn(db, memberId, store.brand_id, now) ? checkInByCode(db, memberId, store, now) : 0),
  // Only looks whether a review is there. Any review of the brand will do, also one written before
  // the scan.
  review: ({ db, memberId, brand }) => {
    if (!db.has(`SELECT 1 FROM ${SHOP_REVIEWS} WHERE brand_id = :brandId AND member_id = :memberId`, { brandId: brand.id, memberId }))
      refuse(REVIEW_MISSING, '先写一条评价，再回来完成')
  },
  // Nothing to do: returning nothing is what lets `completeModule` pay `TASK_EGGS`.
  points: () => {},
}

/** Those that bring `TASK_EGGS` when they pay nothing by themselves. */
const PAID = ['favorite', 'review', 'points', 'signup']

/** Who comes back had it with another account. */
function joinGift(db: Database, brandId: number, memberId: number, now: number): number | undefined {
  // Three answers: the join gift for a new member who may have it, 0 for someone who returns, and
  // undefined for the rest. Only undefined leaves room for `TASK_EGGS`.
  if (!membershipAt(db, brandId, memberId) && givesJoinGift(db, brandId, memberId, now)) return JOIN_GIFT
  return isReturning(db, memberId) ? 0 : undefined
}

const canCheckIn = (db: Database, memberId: number, brandId: number, now: number) =>
  !hasCheckInEggs(db, memberId, now) && !worksFor(db, memberId, brandId)

const modulesOf = (db: Database, { id }: Scene) =>
  db.all<Module>('SELECT * FROM hub_module WHERE campaign_id = :id ORDER BY sort_order', { id })
/**
 * `hub_done` knows only the module, so the campaign has to come from the join.
 */
const doneBy = (db: Database, { id }: Scene, memberId: number) =>
  db.all<Done>('SELECT d.* FROM hub_done d JOIN hub_module m ON m.id = d.module_id WHERE m.campaign_id = :id AND d.member_id = :memberId', {
    id,
    memberId,
  })
/**
 * Types outside `TASKS`, such as `custom_link`, are shown but never have to be completed.
 */
const isTask = ({ type }: Module) => type in TASKS
const isReward = ({ type }: Module) => type === REWARD

/**
 * Used for paying and for asking `mayEarn` alike, so that both mean the same event.
 */
const eventOf = ({ id }: Module) => `hub-task:${id}`

/** What a task will certainly bring this member, or a visitor who logs in. */
function eggsFor(db: Database, scene: Scene, module: Module, memberId: number, now: number): number {
  // Mirrors the tasks without doing them. For `signup`, a returning member gets 0, which `??`
  // keeps; someone who has joined already falls through to 5 eggs, if `mayEarn` allows. A `coupon`
  // is not in `PAID` and gives 0.
  if (module.type === 'checkin') return canCheckIn(db, memberId, scene.brand_id, now) ? CODE_REWARD : 0
  const gift = module.type === 'signup' ? joinGift(db, scene.brand_id, memberId, now) : undefined
  return gift ?? (PAID.includes(module.type) && mayEarn(db, scene, memberId, eventOf(module)) ? TASK_EGGS : 0)
}

/** A call names the code and the campaign behind it: only what belongs together counts. */
function sceneIn({ db, input }: Call): Scene {
  // A code that leads nowhere and a campaign that is not the code's own get the same answer.
  const scene = sceneAt(db, input.id('qr_code_id'))
  return scene?.id === input.integer('campaign_id') ? scene : refuse(REFUSED.notThere, '没有找到这个活动')
}

/** Asked again, it answers the same. */
export function completeModule(call: Call): HubGain {
  const { db, memberId, input, now } = call
  return db.transaction(() => {
    const scene = sceneIn(call)
    // Searched within this scene only, so the id of a task from another campaign is not found.
    const module = modulesOf(db, scene).find(({ id }) => id === input.id('module_id')) ?? refuse(REFUSED.notThere, '没有找到这个任务')
    const task = TASKS[module.type] ?? refuse(REFUSED.notClaimable, '这个任务不在这里完成')
    const doneTask = doneBy(db, scene, memberId).find(({ module_id }) => module_id === module.id)
    // Comes before `checkRuns`: a task that is done keeps answering with its stored points, even
    // when the campaign no longer runs.
    if (doneTask) return gainOf(db, module, memberId, doneTask.points)
    checkRuns(scene, now)
    const doing = { db, memberId, module, now, brand: brandById(db, scene.brand_id), store: storeById(db, scene.store_id) }
    const reward = { amount: TASK_EGGS, title: `到店任务「${module.title}」`, event: eventOf(module) }
    // `??` and not `||`: 0 is a final answer of the task, and only a task that returns nothing
    // goes on to `payGuest`.
    const points = task(doing) ?? payGuest(db, scene, memberId, reward, now)
    db.insert('hub_done', { module_id: module.id, member_id: memberId, points, created_at: now })
    completeAction(db, scene, memberId, now)
    return gainOf(db, module, memberId, points)
  })
}

/** What has run out keeps nobody from the other tasks, nor from what the shop hands over in the end. */
function gainOf(db: Database, { type, thing_id }: Module, memberId: number, points: number): HubGain {
  // Judged by what the member holds now, so a repeated call can tell that a coupon was missed too.
  // Points of 0 are left out of the answer.
  if (type === 'coupon' && !holdsCoupon(db, thing_id, memberId)) return { message: COUPON_GONE }
  return { message: '任务完成', ...(points && { points }), ...(type === 'coupon' && { coupon: couponTag(db, thing_id).name }) }
}

function checkReward(db: Database, scene: Scene, memberId: number): Guest {
  const modules = modulesOf(db, scene)
  if (!modules.some(isReward)) refuse(REFUSED.notThere, '这个活动没有到店奖励')
  if (isClosed(db, scene.brand_id)) refuse(REFUSED.notClaimable, '这家店已经关了')
  if (hadBefore(db, memberId, 'scene_reward', scene.id)) refuse(REFUSED.notClaimable, '每人一份，你以前的账号已经领过')
  const guest = guestOf(db, scene, memberId)
  // Comparing counts is enough because a member has at most one row for each task. With a
  // favourite, a coupon, a link and the reward itself, two rows are needed: the link and the
  // reward don't count.
  if (!guest || doneBy(db, scene, memberId).length < modules.filter(isTask).length)
    return refuse(REFUSED.notClaimable, '先完成其他任务，再来领取')
  return guest
}

export const issueReward = (call: Call) =>
  call.db.transaction(() => {
    // Checked again here, whatever the page showed before, and in the same transaction that makes
    // the code.
    const scene = sceneIn(call)
    return rewardCode(call.db, checkReward(call.db, scene, call.memberId), call.now)
  })

function moduleRecord(db: Database, { brand_id }: Scene, module: Module, memberId: number, eggs: number): HubModule {
  const { id, type, title, thing_id, sort_order } = module
  // Gone only for those who neither hold the coupon nor can still claim it. Whoever has it keeps
  // seeing it after the last one went.
  const isGone = type === 'coupon' && !holdsCoupon(db, thing_id, memberId) && !isCouponOpen(db, thing_id, memberId)
  const description = isGone ? COUPON_GONE : module.description
  return {
    id,
    type,
    title,
    description,
    sort_order,
    brand_id,
    ...(eggs && { reward: `${eggs} 金蛋` }),
    ...(type === 'coupon' && !isGone && { coupon_info: couponTag(db, thing_id) }),
    ...(type === 'custom_link' && { config: { url: `/pages/venue/brand/index?id=${brand_id}` } }),
    ...(type === REWARD && { benefit: title }),
  }
}

export function hubRecord(call: Call): HubRecord {
  const { db, visitorId: memberId = 0, input, now, origin } = call
  const scene = sceneAt(db, input.id()) ?? refuse(REFUSED.notThere, '没有找到这个活动')
  const [brand, store] = [brandById(db, scene.brand_id), storeById(db, scene.store_id)]
  const modules = modulesOf(db, scene)
  const done = doneBy(db, scene, memberId)
  const guest = guestOf(db, scene, memberId)
  // Turns the refusal into text, so that the page still opens when the campaign does not run and
  // can say why.
  const closed_reason = obstacle(() => checkRuns(scene, now))
  const isGiven = !!guest?.reward_given_at
  const isDone = (module: Module) => (isReward(module) ? isGiven : done.some(({ module_id }) => module_id === module.id))
  // The reward is judged by `checkReward` alone, tasks by whether the campaign runs. Links are
  // never barred.
  const isBarred = (module: Module) =>
    isReward(module) ? obstacle(() => checkReward(db, scene, memberId)) : isTask(module) && closed_reason
  // Done goes before barred, so finished tasks stay `completed` after the end. An empty status
  // means that it can be done now, and only then are eggs promised.
  const statusOf = (module: Module) => (isDone(module) ? 'completed' : isBarred(module) ? 'disabled' : '')
  // The code is shown until the shop has handed the reward over or `reward_until` is reached,
  // whichever comes first.
  const hasCode = !!guest && !isGiven && guest.reward_until > now
  // The reward counts as one step: with three tasks and a reward, two tasks done read 2 of 4, and
  // the fourth comes only with the handing over. Modules with an empty status are left out of
  // `user_module_status`.
  return {
    header: {
      logo: origin + brand.logo,
      name: brand.name,
      background: origin + brand.cover_image,
      store_name: store.name,
      title: scene.title,
      description: scene.description,
    },
    modules: modules.map((module) =>
      moduleRecord(db, scene, module, memberId, statusOf(module) ? 0 : eggsFor(db, scene, module, memberId, now)),
    ),
    user_module_status: Object.fromEntries(modules.map((module) => [module.id, statusOf(module)]).filter(([, status]) => status)),
    benefit_stats: {
      completed: done.length + Number(isGiven),
      total: modules.filter((module) => isTask(module) || isReward(module)).length,
      points: done.reduce((sum, { points }) => sum + points, 0),
    },
    verify_code: hasCode ? guest.reward_code : '',
    ...(hasCode && { verify_until: timeText(guest.reward_until) }),
    campaign_id: scene.id,
    ...(closed_reason && { closed_reason }),
  }
}

/**
 * The primary key of `hub_done` backs the rule of once for a member: a second row for the same
 * task cannot be written.
 */
const TABLES = `
  CREATE TABLE hub_module (
    id INTEGER PRIMARY KEY, campaign_id INTEGER NOT NULL, type TEXT NOT NULL, title TEXT NOT NULL, description TEXT NOT NULL,
    thing_id INTEGER NOT NULL, sort_order INTEGER NOT NULL);
  CREATE INDEX hub_module_campaign ON hub_module (campaign_id);
  CREATE TABLE hub_done (
    module_id INTEGER NOT NULL, member_id INTEGER NOT NULL, points INTEGER NOT NULL, created_at INTEGER NOT NULL, PRIMARY KEY (module_id, member_id));
  CREATE INDEX hub_done_member ON hub_done (member_id);
`

export default defineFamily({
  tables: TABLES,
  catalogues: ['hub_module'],
  personal: { hub_done: 'delete' },
  firstData: () => ({ hub_module: SAMPLE_MODULES }),
})
