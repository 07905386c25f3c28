/**
 * The past of the sample members. Tasks, sign-ins, orders and rounds of games each have their own rows; here the book of
 * gold eggs is written from the same events, so that every balance can be explained.
 */
import { ORDER } from '../../src/api/codes/order'
import { WITHDRAWAL } from '../../src/api/codes/wallet'
import type { Values } from '../database'
import { GAME_REGISTRY } from '../../src/utils/game-catalogue/registry'
import { DAY, dayAfter, dayText, momentOf } from '../time'
import { SAMPLE_TRIES } from './luck'
import { SAMPLE_MEMBERS } from './members'
import { SAMPLE_ORDERS } from './orders'
import { SAMPLE_PRODUCTS } from './products'
import { SAMPLE_RENTALS, SAMPLE_RENTED } from './rentals'
import { SAMPLE_RECORDS, SAMPLE_TASKS } from './tasks'
import { tipBookings, tipRows } from './tips'
import { SAMPLE_APPLICATIONS } from './trials'
import { SAMPLE_WITHDRAWALS } from './withdrawals'

const HOUR = 3600_000

/** What friends have earned for those who invited them, see members/routes/invites. */
const INVITE_REWARDS = [
  { member_id: 1, friend: 6, step: 'task', amount: 200, title: '好友完成第一个任务', hours: 94 * 24 },
  { member_id: 1, friend: 6, step: 'exchange', amount: 300, title: '好友完成第一次兑换', hours: 30 * 24 },
  { member_id: 1, friend: 8, step: 'task', amount: 200, title: '好友完成第一个任务', hours: 18 },
]
/**
 * Booked for every sample member on the day of joining, and so part of each sum that gameRounds
 * starts from.
 */
const WELCOME = 60

/** Member 1 signed in on the last four days, so that today continues a streak. */
export function signinRows(now: number): Values[] {
  const today = dayText(now)
  return SAMPLE_MEMBERS.flatMap(({ id, days, eggs }) => {
    // Indexed by member id, with an unused 0 in front. A member beyond the list would have no
    // sign-ins at all, since both comparisons with undefined fail.
    const streak = [0, 4, 26, 41, 12, 8, 3, 17, 2, 6, 0, 63, 1][id]!
    // No sign-in may lie before the day of joining. The second limit keeps the 10 eggs a day
    // within two thirds of the balance: 90 eggs allow 6 days, which bring 60.
    const most = Math.min(days - 1, Math.floor(eggs / 15))
    // Counting starts at 1, so today is still open. The day just before the streak is always left
    // out, which ends the streak there; of the older days six in ten are kept. For member 1 with a
    // streak of 4, day 5 is missing, 6 and 7 are kept and 8 is not.
    return Array.from({ length: most }, (_, i) => i + 1)
      .filter((ago) => ago <= streak || (ago > streak + 1 && (ago * 7 + id) % 10 < 6))
      .map((ago) => {
        const day = dayAfter(today, -ago)
        // Seven minutes per member id keep the members from signing in at the same instant.
        return { member_id: id, day, type: 'normal', points: 10, created_at: momentOf(day) + 8 * HOUR + id * 420_000 }
      })
  })
}

interface Event {
  member_id: number
  /**
   * Signed: what is earned is positive, what is spent negative, so that a plain sum gives the
   * balance.
   */
  amount: number
  kind: string
  title: string
  /**
   * Names the row that the booking comes from; a refund or price adds a suffix, so that it differs
   * from the booking it belongs to.
   */
  source: string
  created_at: number
  brand_id?: number
}

/**
 * Everything that moves eggs except the rewards of ordinary game rounds, unsorted and without
 * balances. gameRounds fills the gap between this sum and the member's eggs, so a new kind of
 * booking belongs here; added in openingRows alone, it would shift the final balance. Both call it
 * with the same now and must get the same events.
 */
function knownEvents(now: number): Event[] {
  return [
    ...SAMPLE_MEMBERS.map(({ id, days }) => ({
      member_id: id,
      amount: WELCOME,
      kind: 'system',
      title: '新人礼',
      source: `welcome:${id}`,
      created_at: now - (days - 1) * DAY,
    })),
    ...signinRows(now).map(
      ({ member_id, day, points, created_at }) =>
        ({ member_id, amount: points, kind: 'signin', title: '每日签到', source: `signin:${member_id}:${day}`, created_at }) as Event,
    ),
    ...INVITE_REWARDS.map(({ friend, step, hours, ...event }) => ({
      ...event,
      kind: 'invite',
      source: `invite:${friend}:${step}`,
      created_at: now - hours * HOUR,
    })),
    ...SAMPLE_RECORDS.filter(([, , , status]) => status === 4 || status === 11).map(([id, member_id, task_id, , hours]) => {
      const { reward, title, brand: brand_id } = SAMPLE_TASKS.find((task) => task.id === task_id)!
      return { member_id, amount: reward, kind: 'task', title, source: `task:${id}`, created_at: now - hours * HOUR, brand_id }
    }),
    ...SAMPLE_ORDERS.flatMap(([id, member_id, product_id, quantity, status, hours]) => {
      const { points, name: title, brand: brand_id } = SAMPLE_PRODUCTS.find((product) => product.id === product_id)!
      // A product without a price in points never touched the eggs.
      if (!points) return []
      const [amount, source] = [points * quantity, `order:${id}`]
      const spent = { member_id, amount: -amount, kind: 'exchange', title, source, created_at: now - hours * HOUR, brand_id }
      // Two days after the order, so a refunded order has to be older than 48 hours, or its refund
      // would lie in the future. Together the two bookings come to 0.
      const returned = { ...spent, amount, kind: 'refund', source: `${source}:refund`, created_at: spent.created_at + 2 * DAY }
      return status === ORDER.refunded ? [spent, returned] : [spent]
    }),
    // For the bowls of order 2, see coupons/coupon-verification.
    { member_id: 1, amount: 10, kind: 'activity', title: '到店核销', source: 'verify:order:2', created_at: now - 20 * DAY },
    ...SAMPLE_RENTED.map(([id, member_id, rental, months, days]) => {
      const { points, name } = SAMPLE_RENTALS.find((thing) => thing.id === rental)!
      // All months are charged at once, on the day the rental began.
      return { member_id, amount: -points * months, kind: 'rental', title: name, source: `rental:${id}`, created_at: now - days * DAY }
    }),
    ...SAMPLE_WITHDRAWALS.flatMap(({ id, member_id, amount, status, daysAgo }) => {
      const taken = {
        member_id,
        amount: -amount,
        kind: 'withdraw',
        title: '金蛋提现',
        source: `withdraw:${id}`,
        created_at: now - daysAgo * DAY,
      }
      const returned = {
        ...taken,
        amount,
        kind: 'refund',
        title: '提现没有通过',
        source: `withdraw:${id}:refund`,
        created_at: taken.created_at + HOUR,
      }
      // Eggs leave the balance with the request, whatever its status; only a refusal brings them
      // back, an hour later.
      return status === WITHDRAWAL.refused ? [taken, returned] : [taken]
    }),
    ...tipRows(now).flatMap((tip) =>
      tipBookings(tip, (id) => SAMPLE_MEMBERS.find((member) => member.id === id)!.nickname).map(({ memberId, ...event }) => ({
        ...event,
        member_id: memberId,
        created_at: tip.created_at,
      })),
    ),
    // For the report of each trial, and for what some have cost, see trials/trial-applications.
    ...SAMPLE_APPLICATIONS.flatMap(({ id, member: member_id, points, report, hoursAgo }) => {
      const applied = now - hoursAgo * HOUR
      // A trial can give two bookings, one or none. The price is dated to the application, the 50
      // eggs for the report four days later.
      return [
        ...(points
          ? [{ member_id, amount: -points, kind: 'exchange', title: '申请试用', source: `trial:${id}`, created_at: applied }]
          : []),
        ...(report
          ? [{ member_id, amount: 50, kind: 'activity', title: '试用报告', source: `trial:${id}:reward`, created_at: applied + 4 * DAY }]
          : []),
      ]
    }),
    ...SAMPLE_TRIES.flatMap(({ id, member_id, game, cost, prize, days }) => {
      const paid = {
        member_id,
        amount: -cost,
        kind: 'game',
        title: GAME_REGISTRY[game]!.name,
        source: `game:${id}:price`,
        created_at: now - days * DAY,
      }
      // Price and prize are separate bookings of the same moment: try 1 costs 100 and brings 150,
      // so the member gains 50.
      return prize ? [paid, { ...paid, amount: prize, source: `lucky:${id}` }] : [paid]
    }),
  ]
}

export interface SampleRound {
  id: number
  member_id: number
  game: string
  cost: number
  score: number
  reward: number
  created_at: number
}

/** What the sample members play, with the points that an egg takes there. */
const GAMES = [
  ['match3', 286],
  ['number_merge', 167],
  ['link_game', 50],
  ['mahjong_link', 167],
  ['link_game', 50],
] as const

/** What a member has beyond all else was won in games. */
export function gameRounds(now: number): SampleRound[] {
  const events = knownEvents(now)
  // Cost is kept for the record, but the reward is 0 because knownEvents has already booked the
  // prize. openingRows skips rounds without a reward, so nothing is counted twice.
  const tries = SAMPLE_TRIES.map(({ id, member_id, game, cost, days }) => ({
    id,
    member_id,
    game,
    cost,
    score: 0,
    reward: 0,
    created_at: now - days * DAY,
  }))
  // Played rounds continue after the highest id of the tries, so that no two rounds share one. The
  // 0 covers an empty list, for which Math.max would give -Infinity.
  let id = Math.max(0, ...tries.map((round) => round.id))
  const played = SAMPLE_MEMBERS.flatMap(({ id: member_id, days, eggs }) => {
    // The eggs that the known events don't explain. If those events already exceed the member's
    // eggs, this is negative, no rounds follow and the book ends above that number.
    let left = eggs - events.filter((event) => event.member_id === member_id).reduce((sum, { amount }) => sum + amount, 0)
    const count = Math.ceil(left / 24)
    // Full rounds of 24 come first and the rest last: 60 eggs make rounds of 24, 24 and 12. The
    // callback lowers left as it goes, so it has to run in order.
    return Array.from({ length: Math.max(0, count) }, (_, i): SampleRound => {
      const reward = Math.min(24, left)
      left -= reward
      const [game, worth] = GAMES[(i + member_id) % GAMES.length]!
      // Early enough to pay for the orders, the last one just now.
      const ago = i === count - 1 ? HOUR + member_id * 420_000 : DAY + (days - 1) * DAY * (1 - Math.sqrt((i + 1) / (count + 1)))
      // For a reward below 24 the score adds less than one egg's worth, so that it still matches
      // the reward: 12 eggs at 167 points with i = 2 give 167 * 12.48, rounded to 2084. Full
      // rounds may go up to 20 eggs' worth beyond. The square root spreads rounds back over the
      // membership, and the cap on the age keeps each at least an hour after the welcome gift.
      return {
        id: ++id,
        member_id,
        game,
        cost: 0,
        // Beyond 24 eggs a round brings no more; who is how good differs.
        score: Math.round(worth * (reward + ((i * 0.74) % (reward < 24 ? 1 : 2 + ((member_id * 3.46) % 18))))),
        reward,
        created_at: Math.round(now - Math.min(ago, (days - 1) * DAY - HOUR)),
      }
    })
  })
  return [...tries, ...played]
}

/** The book of gold eggs up to now. */
export function openingRows(now: number): Values[] {
  // Sorting has to come before the balances, since each balance is the sum of all that happened
  // earlier.
  const events = [
    ...knownEvents(now),
    ...gameRounds(now)
      .filter(({ reward }) => reward)
      .map(({ id, member_id, game, reward, created_at }) => ({
        member_id,
        amount: reward,
        kind: 'game',
        title: GAME_REGISTRY[game]!.name,
        source: `game:${id}`,
        created_at,
      })),
  ].sort((a, b) => a.created_at - b.created_at)
  const balances = new Map<number, number>()
  return events.map((event) => {
    // One running sum per member: the welcome gift of 60 followed by a sign-in of 10 gives 60,
    // then 70. The last one equals the member's eggs, unless the known events alone went beyond
    // them.
    const balance = (balances.get(event.member_id) ?? 0) + event.amount
    balances.set(event.member_id, balance)
    return { ...event, account: 'eggs', balance }
  })
}

export function openingNotifications(now: number): Values[] {
  // All go to member 1. A read one was opened a minute after it came; null marks those still
  // unread.
  const told = (hours: number, category: string, title: string, content: string, route = '', read = false) => ({
    member_id: 1,
    category,
    title,
    content,
    route,
    read_at: read ? now - hours * HOUR + 60_000 : null,
    created_at: now - hours * HOUR,
  })
  return [
    told(
      125 * 24,
      'system',
      '欢迎来到 Pembrik',
      '签到、做任务、逛门店和玩小游戏都能得金蛋，攒够了来兑换好物。',
      '/pages/tab-task/index',
      true,
    ),
    told(
      60,
      'task',
      '任务没有通过审核',
      '「写一条真实的汤圆评价」：照片里看不到汤圆，换一张清楚的再试试。',
      '/pages/task/detail?id=16',
      true,
    ),
    told(50, 'task', '任务审核通过', '「给折角书店写一句推荐」已通过，奖励已到账。', '/pages/task/my-tasks', true),
    told(20, 'interaction', '阿栗关注了你', '去看看她最近去了哪里。', '/pages/user/user-profile/index?userId=2'),
    {
      ...told(5, 'activity', '运河灯会开始报名', '傍晚六点，小河直街码头，一起放一盏灯。', '/pages/activity/detail?id=1'),
      biz_type: 'activity',
      biz_id: 1,
    },
    told(2, 'order', '商家已发货', '「晴雨两用折伞，轻到 210 克」正在路上。', '/pages/exchange/exchange-records'),
  ]
}
