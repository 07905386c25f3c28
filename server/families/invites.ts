/** Whom members brought here, and the gold eggs they get for it. */
import type { InviteRecordItem, userApi } from '@/api/modules/user'
import { INVITE_REWARD, ORDER, TASK_STATUS } from '../../src/api/codes'
import { answers, defineFamily, type Database } from '../family'
import { IS_KEPT } from '../domain/after-sales'
import { tellBrought } from '../domain/invitations'
import { book } from '../domain/ledger'
import { levelOf } from '../domain/levels'
import { memberById, type Member } from '../domain/members'
import { NO_SAMPLE } from '../domain/products'
import { OF_SHOPS } from '../domain/shop-tasks'
import { dayText, timeText } from '../time'

const exchanged = (condition: string) =>
  `EXISTS (SELECT 1 FROM purchase o WHERE o.member_id = m.id AND o.payer_id = m.id AND o.${NO_SAMPLE} AND ${condition})`

/** What a friend must have done. A gift that somebody else paid for does not count, nor what may still go back. */
const STEPS = {
  task: {
    title: '好友完成第一个任务',
    deed: '完成了第一个任务',
    isDone: `EXISTS (SELECT 1 FROM participation p WHERE p.member_id = m.id AND p.status IN (${TASK_STATUS.done}, ${TASK_STATUS.claimed}) AND p.task_id NOT IN ${OF_SHOPS})`,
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

function rewardInviters(db: Database, now: number): void {
  for (const step of Object.keys(STEPS) as Step[]) {
    const { title, deed, isDone } = STEPS[step]
    const friends = db.all<{ id: number; invited_by: number }>(
      `SELECT m.id, m.invited_by FROM member m JOIN member i ON i.id = m.invited_by AND i.disabled_at IS NULL
      WHERE ${isDone} AND NOT EXISTS (SELECT 1 FROM ledger WHERE source = ${sourceOf(step)})`,
      { now },
    )
    for (const { id, invited_by } of friends) {
      book(db, { memberId: invited_by, amount: INVITE_REWARD[step], kind: 'invite', title, source: `invite:${id}:${step}` }, now)
      tellBrought(db, invited_by, id, deed, INVITE_REWARD[step], now)
    }
  }
}

interface Friend extends Member {
  earned: number
  has_exchanged: number
  is_completed: number
}

/** Newest first. */
const friendsOf = (db: Database, inviters: string, memberId: number) =>
  db.all<Friend>(
    `SELECT m.*, (SELECT COALESCE(SUM(amount), 0) FROM ledger WHERE source IN (${sourceOf('task')}, ${sourceOf('exchange')})) AS earned,
      ${exchanged(`o.status = ${ORDER.completed}`)} AS has_exchanged, EXISTS (SELECT 1 FROM ledger WHERE source = ${sourceOf('exchange')}) AS is_completed
    FROM member m WHERE m.invited_by IN (${inviters}) ORDER BY m.created_at DESC, m.id DESC`,
    { memberId },
  )

/** Pages draw whole lists: the totals count everybody, the lists show the latest. */
const MOST_SHOWN = 200
const GROUNDS = ['sand', 'pond', 'sky', 'clay', 'plum', 'moss']

const recordOf = ({ id, nickname, growth, created_at }: Friend, points: number): InviteRecordItem => ({
  id,
  avatarClass: GROUNDS[id % GROUNDS.length]!,
  avatarText: [...nickname][0] ?? '',
  name: nickname,
  level: levelOf(growth).level,
  registerTime: dayText(created_at),
  points,
  commission: 0,
})

export default defineFamily({
  passTime: rewardInviters,
  routes: {
    'GET /user/invite/stats': answers<typeof userApi.getInviteStats>(({ db, memberId }) => {
      const friends = friendsOf(db, ':memberId', memberId)
      const completed = friends.filter(({ is_completed }) => is_completed).length
      return {
        invite_code: memberById(db, memberId).invite_code,
        total: friends.length,
        registered: friends.length,
        completed,
        pending: friends.length - completed,
        invite_list: friends.slice(0, MOST_SHOWN).map(({ id, avatar, nickname, created_at, earned, has_exchanged, is_completed }) => ({
          id,
          avatar,
          name: nickname,
          date: timeText(created_at),
          status: is_completed ? 'completed' : 'pending',
          status_text: is_completed ? '已完成' : !earned ? '等待首个任务' : has_exchanged ? '等退货期结束' : '等待首次兑换',
        })),
      }
    }),

    'GET /user/invite/records': answers<typeof userApi.getInviteRecords>(({ db, memberId }) => {
      const friends = friendsOf(db, ':memberId', memberId)
      const theirs = friendsOf(db, 'SELECT id FROM member WHERE invited_by = :memberId', memberId)
      return {
        totalInvites: friends.length,
        totalPoints: friends.reduce((sum, { earned }) => sum + earned, 0),
        // Nothing is paid in money yet, nor for those whom friends invite.
        totalCommission: '0.00',
        firstLevelList: friends.slice(0, MOST_SHOWN).map((friend) => recordOf(friend, friend.earned)),
        secondLevelList: theirs.slice(0, MOST_SHOWN).map((friend) => recordOf(friend, 0)),
      }
    }),
  },
})
