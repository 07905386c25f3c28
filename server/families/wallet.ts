/** Taking gold eggs out as money. What is asked for is set aside at once, and the payout is decided afterwards. */
import { balanceOf, book } from '../domain/ledger'
import { memberById } from '../domain/members'
import { defineFamily, refuse, type Database } from '../family'
import { DAY, dayText, momentOf } from '../time'
import { checkPayPassword } from './security'

/** What a member may take out, by the level of the membership that was bought: 0 for none. */
export const WITHDRAW_RULES = [0, 1, 2, 3].map((vip_level) => ({
  vip_level,
  is_enabled: 1,
  min_integral: vip_level ? 500 : 1000,
  max_integral: [5000, 10000, 20000, 50000][vip_level]!,
  daily_limit: vip_level ? 3 : 1,
  fee_rate: vip_level ? 0 : 1,
  service_time: '每天 9:00-21:00',
  arrival_desc: vip_level > 1 ? '审核后 1 个工作日内到账' : '审核后 3 个工作日内到账',
  pay_channel: 'wechat',
}))

const vipLevelOf = (db: Database, memberId: number, now: number) => {
  const { vip_level, vip_ends_at } = memberById(db, memberId)
  return vip_ends_at > now ? Math.min(vip_level, WITHDRAW_RULES.length - 1) : 0
}

export default defineFamily({
  tables: `CREATE TABLE withdrawal (
    id INTEGER PRIMARY KEY, member_id INTEGER NOT NULL, amount INTEGER NOT NULL, fee INTEGER NOT NULL, account_type TEXT NOT NULL, account_info TEXT NOT NULL,
    status INTEGER NOT NULL DEFAULT 0, created_at INTEGER NOT NULL)`,
  routes: {
    'GET /wallet/withdraw-rules/all': () => ({ global_enabled: 1, rules: WITHDRAW_RULES }),
    'POST /wallet/withdraw': async ({ db, memberId, input, now }) => {
      const amount = input.integer('integral', undefined, 1)
      await checkPayPassword(db, memberId, input.secret('pay_password'), now)
      const rule = WITHDRAW_RULES[vipLevelOf(db, memberId, now)]!
      if (amount < rule.min_integral)
        refuse(30003, `每次至少提现 ${rule.min_integral} 枚`)
      if (amount > rule.max_integral)
        refuse(30003, `每次最多提现 ${rule.max_integral} 枚`)
      return db.transaction(() => {
        const { count } = db.one<{ count: number }>('SELECT COUNT(*) AS count FROM withdrawal WHERE member_id = :memberId AND created_at >= :since', { memberId, since: momentOf(dayText(now)) })!
        if (count >= rule.daily_limit)
          refuse(30003, `今天的 ${rule.daily_limit} 次提现已用完，明天再来`)
        if (balanceOf(db, memberId) < amount)
          refuse(30001, '金蛋余额不足')
        const id = db.insert('withdrawal', {
          member_id: memberId,
          amount,
          fee: Math.ceil(amount * rule.fee_rate / 100),
          account_type: input.oneOf('account_type', ['wechat'], 'wechat'),
          account_info: input.text('account_info', '', 100),
          created_at: now,
        })
        book(db, { memberId, amount: -amount, kind: 'withdraw', title: '金蛋提现', source: `withdraw:${id}` }, now)
        book(db, { memberId, amount, kind: 'withdraw', title: '提现审核中', source: `withdraw:${id}:hold`, account: 'frozen' }, now)
        return { withdraw_no: `W${dayText(now).replaceAll('-', '')}${String(id).padStart(5, '0')}`, expected_at: dayText(now + 3 * DAY) }
      })
    },
  },
})
