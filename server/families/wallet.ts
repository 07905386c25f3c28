/** Taking gold eggs out as money. What is asked for is set aside at once, and the payout is decided afterwards. */
import type { walletApi } from '@/api/modules/wallet'
import { balanceOf, book } from '../domain/ledger'
import { levelOf, LEVELS } from '../domain/levels'
import { memberById } from '../domain/members'
import { checkPayPassword } from '../domain/pay-password'
import { answerOnce } from '../domain/requests'
import { answers, defineFamily, refuse, type Database } from '../family'
import { DAY, dayText, momentOf } from '../time'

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
  // The member's `vip_level` tells of a VIP membership, unlike the field of that name in the
  // rules, which is the level reached by growth. Visitors have neither and see the ordinary fees.
  const isVip = memberId !== undefined && memberById(db, memberId).vip_level > 0
  // Copies each rule, since WITHDRAW_RULES is shared by all calls and must keep its fees.
  return isVip ? WITHDRAW_RULES.map((rule) => ({ ...rule, fee_rate: 0 })) : WITHDRAW_RULES
}

export default defineFamily({
  tables: `CREATE TABLE withdrawal (
    id INTEGER PRIMARY KEY, member_id INTEGER NOT NULL, amount INTEGER NOT NULL, fee INTEGER NOT NULL, account_type TEXT NOT NULL, account_info TEXT NOT NULL,
    status INTEGER NOT NULL DEFAULT 0, created_at INTEGER NOT NULL)`,
  spoken: { '/wallet/withdraw-rules': 'service_time arrival_desc pay_channel' },
  routes: {
    'GET /wallet/withdraw-rules/all': answers<typeof walletApi.getWithdrawRules>(({ db, visitorId }) => ({
      global_enabled: 1,
      rules: rulesFor(db, visitorId),
    })),
    'POST /wallet/withdraw': answers<typeof walletApi.withdraw>(async (call) => {
      const { db, memberId, input, now } = call
      const amount = input.integer('integral', undefined, 1)
      // Awaited before `answerOnce`, so a repeated request needs the right password as well. The
      // work inside then has no await of its own: counting, checking the balance and booking run
      // without another call in between.
      await checkPayPassword(db, memberId, input.secret('pay_password'), now)
      // Found by position, level 3 at index 2, so LEVELS must run upward from 1 without gaps.
      const rule = rulesFor(db, memberId)[levelOf(memberById(db, memberId).growth).level - 1]!
      // Both limits are themselves allowed: at level 3, 500 and 10000 pass, 499 and 10001 do not.
      if (amount < rule.min_integral) refuse(30003, `每次至少提现 ${rule.min_integral} 枚`)
      if (amount > rule.max_integral) refuse(30003, `每次最多提现 ${rule.max_integral} 枚`)
      return answerOnce(call, () => {
        // Counts from the start of the present day, not over the last 24 hours, and takes in every
        // request whatever its status.
        const { count } = db.one<{ count: number }>(
          'SELECT COUNT(*) AS count FROM withdrawal WHERE member_id = :memberId AND created_at >= :since',
          { memberId, since: momentOf(dayText(now)) },
        )!
        if (count >= rule.daily_limit) refuse(30003, `今天的 ${rule.daily_limit} 次提现已用完，明天再来`)
        if (balanceOf(db, memberId) < amount) refuse(30001, '金蛋余额不足')
        // Comes before the bookings because their sources and the number in the answer need its
        // id. The fee is a percentage rounded up, so 2050 eggs at 1 percent cost 21; it is noted
        // beside the amount, not taken from it.
        const id = db.insert('withdrawal', {
          member_id: memberId,
          amount,
          fee: Math.ceil((amount * rule.fee_rate) / 100),
          account_type: input.oneOf('account_type', ['wechat'], 'wechat'),
          account_info: input.text('account_info', '', 100),
          created_at: now,
        })
        // Two bookings that cancel out: 2000 eggs leave the balance and 2000 enter 'frozen'. One
        // without the other would lose or create eggs, and `:hold` keeps their sources apart.
        book(db, { memberId, amount: -amount, kind: 'withdraw', title: '金蛋提现', source: `withdraw:${id}` }, now)
        book(db, { memberId, amount, kind: 'withdraw', title: '提现审核中', source: `withdraw:${id}:hold`, account: 'frozen' }, now)
        // The id is filled up to five digits, so 42 becomes 00042, while a longer one keeps all
        // its digits.
        return { withdraw_no: `W${dayText(now).replaceAll('-', '')}${String(id).padStart(5, '0')}`, expected_at: dayText(now + 3 * DAY) }
      })
    }),
  },
})
