/** Whom members brought here, and the gold eggs they get for it. */
import { inviteBookings } from '../../samples/members'
import type { InviteRecordItem, userApi } from '@/api/modules/user'
import { INVITE_REWARD, MOST_REWARDED_FRIENDS } from '@/api/codes/invites'
import { ORDER } from '@/api/codes/order'
import { TASK_STATUS } from '@/api/codes/task'
import { yuan } from '@/utils/money'
import { shareSums } from '../../distribution/order-commission'
import { broughtBy } from '../../distribution/team-commission'
import { answers, defineFamily, type Database } from '../../family'
import { hasBlocked } from '../../friends/blocks'
import { IS_KEPT } from '../../orders/after-sales'
import { tellBrought } from '../../messages/invite-notices'
import { bookReward } from '../../eggs/reward-news'
import { levelOf } from '../../eggs/levels'
import { memberById, type Member } from '../members'
import { NO_SAMPLE } from '../../products/products'
import { OF_SHOPS } from '../../tasks/shop-tasks'
import { dayText, startOfMonth, timeText } from '../../time'

const exchanged = (condition: string) =>
  `EXISTS (SELECT 1 FROM purchase o WHERE o.member_id = m.id AND o.payer_id = m.id AND o.${NO_SAMPLE} AND ${condition})`

/** What a friend must have done. A gift that somebody else paid for does not count, nor what may still go back. */
const STEPS = {
  task: {
    title: '好友完成第一个任务',
    deed: '完成了第一个任务',
    // To have come is none.
    isDone: `EXISTS (SELECT 1 FROM participation p WHERE p.member_id = m.id AND p.status IN (${TASK_STATUS.done}, ${TASK_STATUS.claimed})
      AND p.task_id NOT IN ${OF_SHOPS} AND p.task_id NOT IN (SELECT id FROM task WHERE verify = 'login_auto'))`,
  },
  exchange: {
    title: '好友完成第一次兑换',
    deed: '完成了第一次兑换',
    isDone: exchanged(IS_KEPT),
  },
}
type Step = keyof typeof STEPS
/** The book of gold eggs remembers which steps were rewarded. */
const sourceOf = (step: Step) => `'invite:' || m.id || ':${step}'`
const isDue = (step: Step) => `${STEPS[step].isDone} AND NOT EXISTS (SELECT 1 FROM ledger WHERE source = ${sourceOf(step)})`

/** Whether this month has brought all that it may: a friend can be made up, and a phone number costs less than the reward. */
const isMonthFull = (db: Database, memberId: number, step: Step, now: number) =>
  db.value<number>(
    "SELECT COUNT(*) FROM ledger WHERE member_id = :memberId AND kind = 'invite' AND source GLOB :source AND created_at >= :since",
    { memberId, source: `invite:*:${step}`, since: startOfMonth(now) },
  )! >= MOST_REWARDED_FRIENDS

/** So many members have their turn at a time: else all friends who did nothing yet would be looked at again every few seconds. */
const AT_ONCE = 10_000
const lookedAt = new WeakMap<Database, number>()

function rewardInviters(db: Database, now: number): void {
  const after = lookedAt.get(db) ?? 0
  lookedAt.set(db, db.has('SELECT 1 FROM member WHERE id > :next LIMIT 1', { next: after + AT_ONCE }) ? after + AT_ONCE : 0)
  for (const step of Object.keys(STEPS) as Step[]) {
    const { title, deed } = STEPS[step]
    const friends = db.all<{ id: number; invited_by: number }>(
      `SELECT m.id, m.invited_by FROM member m JOIN member i ON i.id = m.invited_by AND i.disabled_at IS NULL
      WHERE m.invited_by IS NOT NULL AND m.id > :after AND m.id <= :after + ${AT_ONCE} AND ${isDue(step)}`,
      { now, after },
    )
    for (const { id, invited_by } of friends) {
      if (isMonthFull(db, invited_by, step, now)) continue
      bookReward(db, { memberId: invited_by, amount: INVITE_REWARD[step], kind: 'invite', title, source: `invite:${id}:${step}` }, now)
      if (!hasBlocked(db, invited_by, id)) tellBrought(db, invited_by, id, deed, INVITE_REWARD[step], now, '/pages/user/invite')
    }
  }
}

interface Friend extends Member {
  earned: number
  has_exchanged: number
  is_completed: number
  /** The step whose reward is still to come, though it is done. */
  due: Step | null
}

/** Nothing more will come of a closed account, except for what was done before. */
const isGone = ({ disabled_at, due, has_exchanged }: Friend) => !!disabled_at && !due && !has_exchanged

/** Newest first. */
const friendsOf = (db: Database, inviters: string, memberId: number, now: number) =>
  db.all<Friend>(
    `SELECT m.*, (SELECT COALESCE(SUM(amount), 0) FROM ledger WHERE source IN (${sourceOf('task')}, ${sourceOf('exchange')})) AS earned,
      ${exchanged(`o.status IN (${ORDER.shipped}, ${ORDER.completed})`)} AS has_exchanged, EXISTS (SELECT 1 FROM ledger WHERE source = ${sourceOf('exchange')}) AS is_completed,
      CASE WHEN ${isDue('task')} THEN 'task' WHEN ${isDue('exchange')} THEN 'exchange' END AS due
    FROM member m WHERE m.invited_by IN (${inviters}) ORDER BY m.created_at DESC, m.id DESC`,
    { memberId, now },
  )

/** Pages draw whole lists: the totals count everybody, the lists show the latest. */
const MOST_SHOWN = 200
const GROUNDS = ['sand', 'pond', 'sky', 'clay', 'plum', 'moss']

const recordOf = ({ id, nickname, avatar, growth, created_at, disabled_at }: Friend, points: number, fen = 0): InviteRecordItem => ({
  id,
  avatar,
  avatarClass: GROUNDS[id % GROUNDS.length]!,
  // That of a closed account is no name.
  avatarText: disabled_at ? '' : ([...nickname][0] ?? ''),
  name: nickname,
  level: levelOf(growth).level,
  registerTime: dayText(created_at),
  points,
  commission: yuan(fen),
})

export default defineFamily({
  openingEggs: inviteBookings,
  passTime: rewardInviters,
  routes: {
    'GET /user/invite/stats': answers<typeof userApi.getInviteStats>(({ db, memberId, now }) => {
      const friends = friendsOf(db, ':memberId', memberId, now)
      const completed = friends.filter(({ is_completed }) => is_completed).length
      const isFull = { task: isMonthFull(db, memberId, 'task', now), exchange: isMonthFull(db, memberId, 'exchange', now) }
      const stateOf = (friend: Friend) => {
        const { earned, has_exchanged, is_completed, due } = friend
        if (is_completed) return '已完成'
        if (isGone(friend)) return '已注销'
        if (due && isFull[due]) return '奖励下个月到'
        return !earned ? '等待首个平台任务' : has_exchanged ? '等退货期结束' : '等待首次兑换'
      }
      return {
        invite_code: memberById(db, memberId).invite_code,
        total: friends.length,
        registered: friends.length,
        completed,
        pending: friends.filter((friend) => !friend.is_completed && !isGone(friend)).length,
        invite_list: friends.slice(0, MOST_SHOWN).map((friend) => ({
          user_id: friend.id,
          avatar: friend.avatar,
          name: friend.nickname,
          date: timeText(friend.created_at),
          status: friend.is_completed ? 'completed' : 'pending',
          status_text: stateOf(friend),
        })),
      }
    }),

    'GET /user/invite/records': answers<typeof userApi.getInviteRecords>(({ db, memberId, now }) => {
      const friends = friendsOf(db, ':memberId', memberId, now)
      const theirs = friendsOf(db, 'SELECT id FROM member WHERE invited_by = :memberId', memberId, now)
      const brought = broughtBy(db, memberId)
      return {
        totalInvites: friends.length,
        totalPoints: friends.reduce((sum, { earned }) => sum + earned, 0),
        // Of the whole team, in which there are also others than these two lists show.
        totalCommission: yuan(shareSums(db, memberId, 'distribution').total).toFixed(2),
        firstLevelList: friends.slice(0, MOST_SHOWN).map((friend) => recordOf(friend, friend.earned, brought.get(friend.id))),
        // Gold eggs are for friends alone.
        secondLevelList: theirs.slice(0, MOST_SHOWN).map((friend) => recordOf(friend, 0, brought.get(friend.id))),
        month_friends: MOST_REWARDED_FRIENDS,
      }
    }),
  },
})
