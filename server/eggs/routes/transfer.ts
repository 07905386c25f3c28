/** Members send each other gold eggs. The sender also pays the fee, which nobody receives. */
import { REFUSED } from '@/api/codes'
import type { userApi } from '@/api/modules/user'
import { addedToday } from '../../members/actions'
import { DAILY_LIMIT, isBelowLeastLevel, LEAST_LEVEL_NAME, leftToGive } from '../given-eggs'
import { book, freeBalanceOf, renameBookings } from '../ledger'
import { memberById } from '../../members/members'
import { notify } from '../../messages/notifications'
import { answerOnce } from '../requests'
import { answers, defineFamily, refuse, type Database } from '../../family'
import { feeOf } from '@/utils/money'
import { hasBlocked } from '../../friends/blocks'

const RULES = { min_amount: 100, max_amount: 5000, daily_count: 5, daily_limit: DAILY_LIMIT, fee_rate: 1 }

/** What this member may still send today. */
function settingsFor(db: Database, memberId: number, now: number) {
  const count = addedToday(db, 'egg_transfer', memberId, now)
  return {
    ...RULES,
    global_enabled: true,
    enable_transfer: !isBelowLeastLevel(db, memberId),
    today_count_remaining: RULES.daily_count - count,
    today_amount_remaining: leftToGive(db, memberId, now),
    available_integral: freeBalanceOf(db, memberId),
  }
}

function forgetTransfers(db: Database, memberId: number): void {
  const fee = "(SELECT fee FROM egg_transfer WHERE 'transfer:' || id = source)"
  renameBookings(
    db,
    memberId,
    `'转赠给已注销用户，含手续费 ' || ${fee} || ' 枚'`,
    "'transfer:' || id FROM egg_transfer WHERE to_id = :memberId",
  )
  renameBookings(db, memberId, "'已注销用户转赠的金蛋'", "'transfer:' || id || ':in' FROM egg_transfer WHERE member_id = :memberId")
}

export default defineFamily({
  gives: 'SELECT amount FROM egg_transfer WHERE member_id = :memberId AND created_at >= :since',
  noticeKinds: [{ category: 'interaction', type: 'gift', name: '收到金蛋和礼物', note: '谁送的，送了多少', place: 10 }],
  notices: { eggs: { tab: 'points' } },
  tables: `
    CREATE TABLE egg_transfer (
      id INTEGER PRIMARY KEY, member_id INTEGER NOT NULL, to_id INTEGER NOT NULL, amount INTEGER NOT NULL, fee INTEGER NOT NULL, created_at INTEGER NOT NULL);
    CREATE INDEX egg_transfer_member ON egg_transfer (member_id, created_at);
  `,
  personal: { egg_transfer: forgetTransfers },
  routes: {
    'GET /integral-transfer/settings': answers<typeof userApi.getTransferSettings>(({ db, memberId, now }) =>
      settingsFor(db, memberId, now),
    ),

    'POST /integral-transfer/execute': answers<typeof userApi.transferIntegral>((call) => {
      const { db, memberId, input, now } = call
      const [to, amount, message] = [input.id('to_user_id'), input.number('amount'), input.text('message', '', 50)]
      return answerOnce(call, () => {
        const { enable_transfer, today_count_remaining, today_amount_remaining } = settingsFor(db, memberId, now)
        if (!enable_transfer) refuse(REFUSED.overLimit, `升到${LEAST_LEVEL_NAME}就能转赠金蛋`)
        if (to === memberId) refuse(REFUSED.badRequest, '不能转赠给自己')
        if (memberById(db, to).disabled_at) refuse(REFUSED.overLimit, '对方的账号已注销')
        if (hasBlocked(db, to, memberId)) refuse(REFUSED.overLimit, '暂时不能转赠给 TA')
        if (!Number.isInteger(amount)) refuse(REFUSED.overLimit, '金蛋只能整枚转赠')
        if (amount < RULES.min_amount) refuse(REFUSED.overLimit, `每次至少转赠 ${RULES.min_amount} 枚`)
        if (amount > RULES.max_amount) refuse(REFUSED.overLimit, `每次最多转赠 ${RULES.max_amount} 枚`)
        if (today_count_remaining < 1) refuse(REFUSED.overLimit, `今天的 ${RULES.daily_count} 次转赠已用完，明天再来`)
        if (amount > today_amount_remaining) refuse(REFUSED.overLimit, `今天还能转赠 ${today_amount_remaining} 枚`)

        const fee = feeOf(amount, RULES.fee_rate)
        const id = db.insert('egg_transfer', { member_id: memberId, to_id: to, amount, fee, created_at: now })
        const row = { kind: 'transfer', source: `transfer:${id}` } as const
        book(db, { ...row, memberId, amount: -amount - fee, title: `转赠给${memberById(db, to).nickname}，含手续费 ${fee} 枚` }, now)
        book(db, { ...row, memberId: to, amount, title: `${memberById(db, memberId).nickname}转赠的金蛋`, source: `${row.source}:in` }, now)
        notify(
          db,
          to,
          {
            category: 'interaction',
            title: `${memberById(db, memberId).nickname}送你 ${amount} 枚金蛋`,
            content: message || '已经放进你的金蛋里了。',
            route: '/pages/user/integral',
            from: memberId,
            bizType: 'eggs',
          },
          now,
        )
        return { message: '转赠成功' }
      })
    }),
  },
})
