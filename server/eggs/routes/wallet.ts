/** Taking gold eggs out as money. What is asked for is set aside at once, and the payout is decided afterwards. */
import { REFUSED } from '@/api/codes'
import type { walletApi } from '@/api/modules/wallet'
import { WITHDRAWAL } from '@/api/codes/wallet'
import { balanceOf, book, freeBalanceOf } from '../ledger'
import { levelOf, LEVELS } from '../levels'
import { memberById } from '../../members/members'
import { notify } from '../../messages/notifications'
import { checkPayPassword } from '../../members/pay-password'
import { answerOnce } from '../requests'
import { answers, defineFamily, listPage, refuse, type Database, type RowOf } from '../../family'
import { SAMPLE_WITHDRAWALS, withdrawalBookings } from '../../samples/withdrawals'
import { FEN_PER_EGG, feeOf, yuan } from '@/utils/money'
import { DAY, dayText, startOfDay, startOfMonth, timeText } from '../../time'
import { defineReview } from '../../shared/reviews'

/** Nobody sits at the desk here: a withdrawal is approved after a minute, and paid after another. */
const STEP_TIME = 60_000

/** What a member may take out at each level; the app looks a rule up by `vip_level`, which is the level of the member. */
const WITHDRAW_RULES = LEVELS.map(({ level }) => ({
  vip_level: level,
  is_enabled: 1,
  min_integral: level < 3 ? 1000 : 500,
  max_integral: [5000, 5000, 10000, 20000, 30000, 50000][level - 1]!,
  daily_limit: level < 3 ? 1 : 3,
  fee_rate: level < 5 ? 1 : 0,
  service_time: '每天 9:00-21:00',
  arrival_desc: level < 4 ? '审核后 3 个工作日内到账' : '审核后 1 个工作日内到账',
  pay_channel: '微信零钱',
}))

/** VIP members pay no fee at any level. */
function rulesFor(db: Database, memberId: number | undefined) {
  const isVip = memberId !== undefined && memberById(db, memberId).vip_level > 0
  return isVip ? WITHDRAW_RULES.map((rule) => ({ ...rule, fee_rate: 0 })) : WITHDRAW_RULES
}

interface Withdrawal extends RowOf<typeof TABLES, 'withdrawal'> {
  /** In gold eggs, as the amount. */
  fee: number
}

const ruleOf = (db: Database, memberId: number) => rulesFor(db, memberId)[levelOf(memberById(db, memberId).growth).level - 1]!
const monthLimit = ({ max_integral }: { max_integral: number }) => 10 * max_integral
const withdrawNo = ({ id, created_at }: Pick<Withdrawal, 'id' | 'created_at'>) =>
  `W${dayText(created_at).replaceAll('-', '')}${String(id).padStart(5, '0')}`

/** How often today, and how many eggs this month. What was refused counts for neither. */
const takenBy = (db: Database, memberId: number, now: number) =>
  db.one<{ times: number; eggs: number }>(
    `SELECT COALESCE(SUM(created_at >= :today), 0) AS times, COALESCE(SUM(amount), 0) AS eggs FROM withdrawal
    WHERE member_id = :memberId AND status <> :refused AND created_at >= :month`,
    { memberId, refused: WITHDRAWAL.refused, today: startOfDay(now), month: startOfMonth(now) },
  )!

/** One step further, unless somebody else was quicker. */
function move(db: Database, { id }: Withdrawal, from: number, to: number, now: number, reason = ''): boolean {
  const sql = 'UPDATE withdrawal SET status = :to, reason = :reason, moved_at = :now WHERE id = :id AND status = :from'
  return db.run(sql, { id, from, to, now, reason }).changes > 0
}

/** The eggs set aside leave the book, or return to where they came from. */
function end(db: Database, withdrawal: Withdrawal, now: number, reason = ''): void {
  const { id, member_id: memberId, amount, fee } = withdrawal
  const paid = yuan((amount - fee) * FEN_PER_EGG).toFixed(2)
  book(db, { memberId, amount: -amount, kind: 'withdraw', title: '提现审核结束', source: `withdraw:${id}:end`, account: 'frozen' }, now)
  if (reason) book(db, { memberId, amount, kind: 'refund', title: '提现没有通过', source: `withdraw:${id}:refund` }, now)
  const notice = reason
    ? { title: '提现没有通过', content: `${amount} 枚金蛋已退回。${reason}` }
    : { title: '提现已打款', content: `${amount} 枚金蛋换成 ¥${paid}，已打到微信零钱。` }
  notify(db, memberId, { category: 'system', ...notice, route: '/pages/user/withdraw-records', bizType: 'withdraw', bizId: id }, now)
}

const waitingSince = (db: Database, status: number, before: number) =>
  db.all<Withdrawal>('SELECT * FROM withdrawal WHERE status = :status AND moved_at <= :before', { status, before })

defineReview('withdrawal', (db, id, approve, givenReason, now) =>
  db.transaction(() => {
    const found = db.one<Withdrawal>('SELECT * FROM withdrawal WHERE id = :id', { id })
    const reason = approve ? '' : givenReason || '收款信息不完整'
    if (!found || !move(db, found, WITHDRAWAL.waiting, approve ? WITHDRAWAL.approved : WITHDRAWAL.refused, now, reason))
      return refuse(REFUSED.notThere, '没有等待审核的提现')
    if (reason) end(db, found, now, reason)
  }),
)

const TABLES = `
  CREATE TABLE withdrawal (
    id INTEGER PRIMARY KEY, member_id INTEGER NOT NULL, amount INTEGER NOT NULL, fee INTEGER NOT NULL, account_type TEXT NOT NULL, account_info TEXT NOT NULL,
    status INTEGER NOT NULL DEFAULT 0, reason TEXT NOT NULL DEFAULT '', created_at INTEGER NOT NULL, moved_at INTEGER NOT NULL);
  CREATE INDEX withdrawal_member ON withdrawal (member_id, id);
`

export default defineFamily({
  noticeKinds: [{ category: 'system', type: 'money', name: '提现和佣金', note: '有没有到账', place: 20, push: 'system' }],
  notices: { withdraw: { kind: 'money' } },
  tables: TABLES,
  personal: { withdrawal: { account_info: '' } },
  beforeLeave: (db, memberId) => {
    const values = { memberId, waiting: WITHDRAWAL.waiting, approved: WITHDRAWAL.approved }
    if (db.has('SELECT 1 FROM withdrawal WHERE member_id = :memberId AND status IN (:waiting, :approved)', values))
      refuse(REFUSED.badRequest, '你还有金蛋提现没到账，到账后再注销账号')
  },
  openingEggs: withdrawalBookings,
  firstData: (now) => ({
    withdrawal: SAMPLE_WITHDRAWALS.map(({ daysAgo, ...row }) => ({
      ...row,
      fee: row.amount / 100,
      account_type: 'wechat',
      account_info: '微信零钱（审核后打款）',
      created_at: now - daysAgo * DAY,
      moved_at: now - daysAgo * DAY,
    })),
  }),
  spoken: { '/wallet/withdraw-rules': 'service_time arrival_desc pay_channel', '/wallet/withdraw-records': 'account_info audit_remark' },
  passTime: (db, now) =>
    db.transaction(() => {
      // The later step first: each takes its own time.
      for (const withdrawal of waitingSince(db, WITHDRAWAL.approved, now - STEP_TIME))
        if (move(db, withdrawal, WITHDRAWAL.approved, WITHDRAWAL.paid, now)) end(db, withdrawal, now)
      for (const withdrawal of waitingSince(db, WITHDRAWAL.waiting, now - STEP_TIME))
        move(db, withdrawal, WITHDRAWAL.waiting, WITHDRAWAL.approved, now)
    }),
  routes: {
    'GET /wallet/withdraw-rules/all': answers<typeof walletApi.getWithdrawRules>(({ db, visitorId }) => ({
      global_enabled: 1,
      rules: rulesFor(db, visitorId),
    })),
    'GET /wallet/withdraw-rules': answers<typeof walletApi.getOwnWithdrawRules>(({ db, memberId, now }) => {
      const rule = ruleOf(db, memberId)
      const taken = takenBy(db, memberId, now)
      const timesLeft = Math.max(0, rule.daily_limit - taken.times)
      const balance = balanceOf(db, memberId)
      return {
        withdraw_enabled: 1,
        level_enabled: true,
        withdrawable_integral: freeBalanceOf(db, memberId),
        available_integral: balance,
        month_limit_integral: monthLimit(rule),
        month_withdrawn: taken.eggs,
        today_left: timesLeft * rule.max_integral,
        today_times: timesLeft,
        reached_today_limit: !timesLeft,
        rules: {
          // Here the day's limit counts eggs, in the list of all levels withdrawals.
          daily_limit: rule.daily_limit * rule.max_integral,
          min_integral: rule.min_integral,
          max_integral: rule.max_integral,
          month_limit_integral: monthLimit(rule),
          fee_rate: rule.fee_rate,
          arrival_desc: `每 ${100 / FEN_PER_EGG} 枚换 ¥1，${rule.arrival_desc}`,
          pay_channel: rule.pay_channel,
        },
      }
    }),
    'GET /wallet/withdraw-records': answers<typeof walletApi.getWithdrawRecords>(({ db, memberId, input }) =>
      listPage(
        db,
        'SELECT * FROM withdrawal WHERE member_id = :memberId ORDER BY id DESC',
        { memberId },
        input.page(20),
        ({ id, amount, account_type, account_info, status, reason, created_at }: Withdrawal) => ({
          id,
          withdraw_no: withdrawNo({ id, created_at }),
          integral: amount,
          status,
          account_type,
          account_info,
          audit_remark: reason,
          created_at: timeText(created_at),
        }),
      ),
    ),
    'POST /wallet/withdraw': answers<typeof walletApi.withdraw>(async (call) => {
      const { db, memberId, input, now } = call
      const amount = input.integer('integral', undefined, 1)
      await checkPayPassword(db, memberId, [input.secret('pay_password')], now)
      const rule = ruleOf(db, memberId)
      if (amount < rule.min_integral) refuse(REFUSED.overLimit, `每次至少提现 ${rule.min_integral} 枚`)
      if (amount > rule.max_integral) refuse(REFUSED.overLimit, `每次最多提现 ${rule.max_integral} 枚`)
      return answerOnce(call, () => {
        const taken = takenBy(db, memberId, now)
        if (taken.times >= rule.daily_limit) refuse(REFUSED.overLimit, `今天的 ${rule.daily_limit} 次提现已用完，明天再来`)
        if (taken.eggs + amount > monthLimit(rule)) refuse(REFUSED.overLimit, `这个月最多提现 ${monthLimit(rule)} 枚`)
        if (balanceOf(db, memberId) < amount) refuse(REFUSED.eggsShort, '金蛋余额不足')
        const id = db.insert('withdrawal', {
          member_id: memberId,
          amount,
          fee: feeOf(amount, rule.fee_rate),
          account_type: input.oneOf('account_type', ['wechat'], 'wechat'),
          account_info: input.text('account_info', '', 100),
          created_at: now,
          moved_at: now,
        })
        book(db, { memberId, amount: -amount, kind: 'withdraw', title: '金蛋提现', source: `withdraw:${id}` }, now)
        book(db, { memberId, amount, kind: 'withdraw', title: '提现审核中', source: `withdraw:${id}:hold`, account: 'frozen' }, now)
        return { withdraw_no: withdrawNo({ id, created_at: now }), expected_at: dayText(now + 3 * DAY) }
      })
    }),
  },
})
