/** What creators see of their commission, and how it leaves as money. */
import { REFUSED } from '@/api/codes'
import type { darenApi } from '@/api/modules/daren'
import { DAREN_REFUSED } from '@/api/codes/daren'
import { WITHDRAWAL } from '@/api/codes/wallet'
import { commissionOf, dailyCommission, giveBack, LEAST_PAYOUT, payoutNo, type CommissionRow, type Payout } from '../commission'
import { CREATOR_LEVELS, creatorOf, isCreator } from '../creators'
import { distributorOf } from '../../distribution/distributors'
import { payOut } from '../../distribution/order-commission'
import { defineReview } from '../../shared/reviews'
import { memberById } from '../../members/members'
import { notify } from '../../messages/notifications'
import { answerOnce } from '../../eggs/requests'
import { answers, defineFamily, listPage, membersOnly, refuse, type Database } from '../../family'
import { fen, yuan } from '@/utils/money'
import { startOfDay, timeText } from '../../time'

/** Nobody sits at the desk here: money arrives after a minute. */
const PAYOUT_TIME = 60_000

/** Rows with the state of the payout that they belong to. */
type Row = CommissionRow & { payout: number | null }
const ROWS = `SELECT c.*, p.status AS payout FROM commission c LEFT JOIN commission_payout p ON c.event = 'payout:' || p.id WHERE c.member_id = :memberId`
const NEWEST = 'ORDER BY c.created_at DESC, c.id DESC'

const PAYOUT_STATES: Record<number, { name: string; status: string }> = {
  [WITHDRAWAL.waiting]: { name: '处理中', status: 'processing' },
  [WITHDRAWAL.paid]: { name: '已到账', status: 'settled' },
  [WITHDRAWAL.refused]: { name: '没有通过', status: 'failed' },
}

/** What the member has earned, in yuan. Who never earned anything, and is in no programme that pays, has nothing to see here. */
function summaryOf(db: Database, memberId: number, now: number) {
  const { total, pending, available, settled, withdrawn } = commissionOf(db, memberId, now)
  if (!total && !isCreator(db, memberId) && !distributorOf(db, memberId, now))
    refuse(DAREN_REFUSED.notCreator, '你还不是达人，先申请加入吧')
  return {
    total: yuan(total),
    pending: yuan(pending),
    available: yuan(available),
    settled: yuan(settled),
    withdrawn: yuan(withdrawn),
    withdraw_enabled: true,
  }
}

/** What a member's level lets go, in yuan: at a time, and today after what has left already. */
function limitsOf(db: Database, memberId: number, now: number) {
  const { withdrawLimit, dailyWithdrawLimit } = creatorOf(db, memberId)?.level ?? CREATOR_LEVELS[0]!
  const sum = db.value<number>(
    'SELECT COALESCE(SUM(amount), 0) FROM commission_payout WHERE member_id = :memberId AND created_at >= :today AND status <> :refused',
    { memberId, today: startOfDay(now), refused: WITHDRAWAL.refused },
  )!
  return { once: withdrawLimit, today: Math.max(0, yuan(fen(dailyWithdrawLimit) - sum)) }
}

function checkAmount(db: Database, memberId: number, amount: number, now: number): void {
  if (yuan(fen(amount)) !== amount) refuse(REFUSED.overLimit, '金额最多两位小数')
  if (amount < LEAST_PAYOUT) refuse(REFUSED.overLimit, `每次至少提现 ¥${LEAST_PAYOUT}`)
  const { once, today } = limitsOf(db, memberId, now)
  if (amount > once) refuse(REFUSED.overLimit, `你的等级每次最多提现 ¥${once}`)
  if (amount > today) refuse(REFUSED.overLimit, today > 0 ? `今天还能提现 ¥${today}` : '今天的提现额度用完了，明天再来')
}

/** The end of a payout, unless somebody else was quicker. */
function end(db: Database, payout: Payout, reason: string, now: number): boolean {
  const { id, member_id, amount, account_type } = payout
  const status = reason ? WITHDRAWAL.refused : WITHDRAWAL.paid
  const sql = 'UPDATE commission_payout SET status = :status, reason = :reason, ended_at = :now WHERE id = :id AND status = :waiting'
  if (!db.run(sql, { id, status, reason, now, waiting: WITHDRAWAL.waiting }).changes) return false
  if (reason) giveBack(db, payout, reason, now)
  const sum = `¥${yuan(amount).toFixed(2)}`
  const notice = reason
    ? { title: '佣金提现没有通过', content: `${sum} 已退回可提现佣金。${reason}` }
    : { title: '佣金已到账', content: `${sum} 已打到${account_type === 'bank' ? '你的银行卡' : '微信零钱'}。` }
  notify(db, member_id, { category: 'system', ...notice, route: '/pages/daren/commission', bizType: 'payout', bizId: id }, now)
  return true
}

defineReview('payout', (db, id, approve, reason, now) => {
  const payout = db.one<Payout>('SELECT * FROM commission_payout WHERE id = :id', { id })
  if (!payout || !end(db, payout, approve ? '' : reason || '收款信息不完整', now)) refuse(REFUSED.notThere, '没有等待审核的提现')
})

export default defineFamily({
  notices: { payout: { kind: 'money' } },
  spoken: { '/daren/commission': 'desc title type_desc status_text', '/daren/earnings': 'list.title list.desc' },
  passTime: (db, now) =>
    db.transaction(() => {
      const due = { waiting: WITHDRAWAL.waiting, before: now - PAYOUT_TIME }
      for (const payout of db.all<Payout>('SELECT * FROM commission_payout WHERE status = :waiting AND created_at <= :before', due))
        end(db, payout, '', now)
    }),
  routes: {
    'GET /daren/commission': answers<typeof darenApi.getDarenCommission>(
      membersOnly(({ db, memberId, now }) => {
        const { total, available, pending, withdraw_enabled } = summaryOf(db, memberId, now)
        const { once, today } = limitsOf(db, memberId, now)
        return {
          summary: {
            total_commission: total,
            available_commission: available,
            pending_commission: pending,
            withdraw_enabled,
            withdraw_limit: Math.min(once, today),
          },
          list: db.all<Row>(`${ROWS} ${NEWEST}`, { memberId }).map(({ id, amount, title, payout, created_at }) => ({
            id,
            type: amount > 0 ? 'income' : 'withdraw',
            desc: payout === null ? title : `${title}，${PAYOUT_STATES[payout]!.name}`,
            time: timeText(created_at).slice(0, 16),
            amount: yuan(Math.abs(amount)),
          })),
        }
      }),
    ),
    'GET /daren/earnings': answers<typeof darenApi.getDarenEarnings>(
      membersOnly(({ db, memberId, input, now }) => {
        const type = input.oneOf('type', ['', 'task', 'promote', 'other'], '')
        const conditions = {
          '': '',
          task: "AND c.kind = 'task'",
          promote: "AND c.kind = 'promote'",
          other: "AND c.kind NOT IN ('task', 'promote')",
        }
        return {
          summary: summaryOf(db, memberId, now),
          ...listPage(db, `${ROWS} ${conditions[type]} ${NEWEST}`, { memberId }, input.page(20), (row: Row) => ({
            id: row.id,
            type: row.kind === 'task' || row.kind === 'promote' ? row.kind : 'other',
            title: row.title,
            desc: row.note,
            amount: yuan(row.amount),
            created_at: timeText(row.created_at),
            status: row.payout === null ? (row.available_at > now ? 'pending' : 'settled') : PAYOUT_STATES[row.payout]!.status,
          })),
          week_trend: dailyCommission(db, memberId, 7, now),
          month_trend: dailyCommission(db, memberId, 30, now),
        }
      }),
    ),
    'POST /daren/withdraw': answers<typeof darenApi.withdrawDaren>(
      membersOnly((call) =>
        answerOnce(call, () => {
          const { db, memberId, input, now } = call
          const amount = input.number('amount')
          const way = input.oneOf('account_type', ['wechat', 'bank'])
          summaryOf(db, memberId, now)
          // Creators have shown who they are to become one; others earn by jobs that are open to all.
          if (!isCreator(db, memberId) && memberById(db, memberId).verified !== 2) refuse(REFUSED.applicationState, '请先完成实名认证')
          if (way === 'bank' && !db.has('SELECT 1 FROM bank_card WHERE member_id = :memberId', { memberId }))
            refuse(REFUSED.badRequest, '请先绑定银行卡')
          checkAmount(db, memberId, amount, now)
          const from = input.oneOf('programme', ['', 'distribution'], '')
          const id = payOut(db, { memberId, fen: fen(amount), way }, from, now)
          return { withdraw_no: payoutNo({ id, created_at: now }) }
        }),
      ),
    ),
  },
})
