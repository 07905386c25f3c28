/** What distributors have earned, what of it they can take out, and what they did take out. Amounts are in yuan. */
import type { CommissionMovement, distributionApi } from '@/api/modules/distribution'
import { WITHDRAWAL } from '@/api/codes/wallet'
import { yuan } from '@/utils/money'
import { payoutNo, type Payout } from '../../creators/commission'
import { answers, defineFamily, type Call, type Database } from '../../family'
import { timeText } from '../../time'
import { ownDistributor, TEAM } from '../distributors'
import { SHARES, sharesLeft, shareSums } from '../order-commission'

/** Pages draw whole lists: the sums count everything, the lists show the latest. */
const MOST_SHOWN = 200

/** What the book lets go, of what friends' orders have brought: a creator's income in it is no business of these pages. */
function balanceOf({ db, memberId, now }: Pick<Call, 'db' | 'memberId' | 'now'>) {
  ownDistributor(db, memberId, now)
  // The total is frozen and booked together and doesn't shrink with withdrawals. With ¥50 booked,
  // ¥20 frozen and ¥10 taken out of this programme, it is ¥70, and at most ¥40 are available, less
  // if the book as a whole has less to give.
  const { total, frozen } = shareSums(db, memberId, 'distribution')
  return {
    total: yuan(total),
    frozen: yuan(frozen),
    available: yuan(sharesLeft(db, memberId, 'distribution', now)),
  }
}

/**
 * One shape for two sources. For a share, the state is its word and the buyer a nickname; for a
 * row of the book, the state is the number of its payout's status, or null where no payout belongs
 * to it, and the buyer is null.
 */
interface Movement {
  event: string
  fen: number
  state: string | number | null
  buyer: string | null
  name: string
  created_at: number
}
/** Money leaves by one door, so all that the member took out is here, and what came back of it. */
const MOVEMENTS = `SELECT * FROM (
  SELECT 'share:' || s.id AS event, s.fen, s.state, (SELECT nickname FROM member WHERE id = s.payer_id) AS buyer,
      (SELECT name FROM purchase WHERE id = s.order_id) AS name, s.created_at
    FROM ${SHARES} s WHERE s.member_id = :memberId AND s.programme = 'distribution' AND s.state <> 'gone'
  UNION ALL SELECT c.event, c.amount, p.status, NULL, c.title, c.created_at
    FROM commission c LEFT JOIN commission_payout p ON c.event = 'payout:' || p.id WHERE c.member_id = :memberId AND c.kind IN ('withdraw', 'refund'))
  ORDER BY created_at DESC, event DESC LIMIT ${MOST_SHOWN}`

const PAYOUT_STATES: Record<number, string> = {
  [WITHDRAWAL.waiting]: '，处理中',
  [WITHDRAWAL.paid]: '，已到账',
  [WITHDRAWAL.refused]: '，没有通过',
}

/**
 * A missing buyer marks a row of the book, whose title gets the payout's state added; without a
 * payout, -1 matches no text and the title stands alone. The sign alone decides the type, and the
 * amount is shown without it: -1000 fen become a withdrawal of 10.
 */
function movementOf({ event, fen, state, buyer, name, created_at }: Movement): CommissionMovement {
  const desc = buyer === null ? name + (PAYOUT_STATES[Number(state ?? -1)] ?? '') : `${buyer}买了「${name}」`
  return {
    id: event,
    type: fen > 0 ? 'income' : 'withdraw',
    desc,
    time: timeText(created_at).slice(0, 16),
    amount: yuan(Math.abs(fen)),
    is_frozen: state === 'frozen',
  }
}

/**
 * Steps in the team count from 1, so step 1 is the first of these.
 */
const STEPS = ['一级成员', '二级成员', '三级成员']
/**
 * Adds up shares by buyer, frozen ones included and lost ones not, as the total does. Buyers
 * outside the team drop out in the join, and at most the 50 who brought most are listed, so the
 * parts can come to less than the total.
 */
const contributorsOf = (db: Database, memberId: number) =>
  db
    .all<{ name: string; fen: number; step: number }>(
      `SELECT m.nickname AS name, SUM(s.fen) AS fen, t.step FROM ${SHARES} s JOIN ${TEAM} t ON t.member_id = s.payer_id JOIN member m ON m.id = s.payer_id
      WHERE s.member_id = :memberId AND s.programme = 'distribution' AND s.state <> 'gone' GROUP BY s.payer_id ORDER BY fen DESC, m.id LIMIT 50`,
      { memberId },
    )
    .map(({ name, fen, step }) => ({ name, contributed: yuan(fen), level: STEPS[step - 1]! }))

export default defineFamily({
  spoken: { '/distribution/commission-summary': 'list.desc team.level', '/distribution/withdraw-list': 'method_text reason' },
  routes: {
    'GET /distribution/commission-summary': answers<typeof distributionApi.getCommissionSummary>((call) => ({
      ...balanceOf(call),
      list: call.db.all<Movement>(MOVEMENTS, { memberId: call.memberId }).map(movementOf),
      team: contributorsOf(call.db, call.memberId),
    })),
    'GET /distribution/withdrawable-balance': answers<typeof distributionApi.getWithdrawableBalance>((call) => {
      // The same sums as in the summary, so the two pages can't disagree.
      const { available, frozen } = balanceOf(call)
      return { balance: available, frozen_balance: frozen }
    }),
    'GET /distribution/withdraw-list': answers<typeof distributionApi.getDistributionWithdrawList>(({ db, memberId, now }) => {
      ownDistributor(db, memberId, now)
      // Lists all the member's payouts, whichever programme they drew on, while the balance above
      // is lowered just by the part taken from distribution. A time of arrival is given for paid
      // ones alone; otherwise it is empty.
      return {
        list: db
          .all<Payout>('SELECT * FROM commission_payout WHERE member_id = :memberId ORDER BY created_at DESC, id DESC', { memberId })
          .map((payout) => ({
            id: payout.id,
            amount: yuan(payout.amount),
            status: payout.status,
            reason: payout.reason,
            method: payout.account_type,
            method_text: payout.account_type === 'bank' ? '银行卡' : '微信零钱',
            order_no: payoutNo(payout),
            created_at: timeText(payout.created_at),
            arrive_time: payout.status === WITHDRAWAL.paid && payout.ended_at ? timeText(payout.ended_at) : '',
          })),
      }
    }),
  },
})
