/** The members of a brand as its staff look them up, and gold eggs that staff give them. */
import type { staffOfficeApi, StaffMemberRecord } from '@/api/modules/staff-office'
import { ORDER } from '@/api/codes/order'
import { maskPhone } from '@/utils/phone'
import { BRAND_GROWTH, BRAND_LEVELS, brandLevelOf } from '../../memberships/brand-members'
import { balanceOf, eggsShown } from '../../eggs/ledger'
import { memberBy, type Member } from '../../members/members'
import { NO_SAMPLE } from '../../products/products'
import { answerOnce } from '../../eggs/requests'
import { noteNumber } from '../../members/tries'
import { holds } from '../../shared/find-words'
import { onDuty } from '../staff-duty'
import { giftOptions, giveEggs, offeredGifts } from '../staff-gifts'
import { STAFF_ACT, STANDS } from '../staff-log'
import { answers, defineFamily, listPage, type Call, type Database } from '../../family'
import { yuan } from '@/utils/money'
import { startOfMonth, timeText } from '../../time'
import { MEAL, COMBO_ORDER } from '@/api/codes/dining'
import { SESSION } from '@/api/codes/venue'

interface Row {
  id: number
  member_no: string
  nickname: string
  avatar: string
  phone: string | null
  growth: number
  stored: number
  joined_at: number
}

/** The number on a guest's card begins with that of the brand, and ends with so many places for their own. */
const OWN_PLACES = 7
const MEMBERS = `SELECT m.member_id AS id, printf('%03d%0${OWN_PLACES}d', m.brand_id, m.member_id) AS member_no, p.nickname, p.avatar, p.phone, m.joined_at, ${BRAND_GROWTH} AS growth,
    COALESCE((SELECT SUM(e.principal + e.bonus) FROM stored_value_entry e WHERE e.brand_id = m.brand_id AND e.member_id = m.member_id), 0) AS stored
  FROM brand_member m JOIN member p ON p.id = m.member_id WHERE m.brand_id = :brandId AND p.disabled_at IS NULL`
/** A part of a phone number finds nobody: one could feel one's way to the rest. */
const FOUND = `SELECT * FROM (${MEMBERS}) WHERE growth >= :least AND growth < :below
  AND (:keyword = '' OR ${holds('nickname')} OR member_no = :keyword OR phone = :keyword)`

const SPENT = [ORDER.paid, ORDER.shipped, ORDER.completed, ORDER.refunding].join()
/** What was paid there at last, in money, whichever way. */
const spendingOf = (db: Database, brandId: number, memberId: number) =>
  db
    .all<{ id: string; title: string; amount: number; created_at: number }>(
      `SELECT 'order' || id AS id, name AS title, cash AS amount, paid_at AS created_at FROM purchase
        WHERE payer_id = :memberId AND brand_id = :brandId AND cash > 0 AND status IN (${SPENT}) AND ${NO_SAMPLE}
      UNION ALL SELECT 'meal' || id, name, final_amount, created_at FROM meal
        WHERE member_id = :memberId AND brand_id = :brandId AND NOT charge_id AND status NOT IN (${MEAL.unpaid}, ${MEAL.cancelled})
      UNION ALL SELECT 'table' || s.id, v.name, s.amount - s.charged, s.closed_at FROM venue_session s JOIN venue v ON v.id = s.venue_id
        WHERE s.member_id = :memberId AND s.brand_id = :brandId AND s.status = ${SESSION.completed} AND s.amount > s.charged
      UNION ALL SELECT 'combo' || id, name, amount, paid_at FROM combo_order
        WHERE member_id = :memberId AND brand_id = :brandId AND status IN (${COMBO_ORDER.paid}, ${COMBO_ORDER.used})
      UNION ALL SELECT 'card' || o.id, c.name, c.cash, o.paid_at FROM own_punch_card o JOIN punch_card c ON c.id = o.card_id
        WHERE o.member_id = :memberId AND c.brand_id = :brandId AND o.paid_at > 0 AND c.cash > 0
      UNION ALL SELECT 'stored' || id, title, amount, created_at FROM staff_act
        WHERE member_id = :memberId AND brand_id = :brandId AND action_type = '${STAFF_ACT.consume}' AND ${STANDS}
      ORDER BY created_at DESC LIMIT 5`,
      { brandId, memberId },
    )
    .map((row) => ({ ...row, amount: yuan(row.amount), created_at: timeText(row.created_at) }))

function members(call: Call) {
  const { db, input, now } = call
  const { brand } = onDuty(call, 'staff.member.view')
  const level = input.integer('level_id', 0, 0)
  const place = BRAND_LEVELS.findIndex(({ value }) => value === level)
  const values = {
    brandId: brand.id,
    keyword: input.text('keyword', '', 50),
    least: BRAND_LEVELS[place]?.minGrowth ?? 0,
    below: (place >= 0 && BRAND_LEVELS[place + 1]?.minGrowth) || Number.MAX_SAFE_INTEGER,
  }
  const page = listPage(
    db,
    `${FOUND} ORDER BY growth DESC, id`,
    values,
    input.page(20),
    ({ id, phone, growth, stored, joined_at, ...row }: Row): StaffMemberRecord => ({
      ...row,
      id,
      growth,
      phone: maskPhone(phone ?? ''),
      level_name: brandLevelOf(growth).name,
      points: eggsShown(balanceOf(db, id), id, call.memberId),
      stored_value: yuan(stored),
      joined_at: timeText(joined_at),
      spending: spendingOf(db, brand.id, id),
    }),
  )
  noteNumber(call, values.keyword, !!page.total)
  const stats = db.one<Record<'total' | 'new_month' | 'holders', number>>(
    `SELECT COUNT(*) AS total, TOTAL(joined_at >= :month) AS new_month, TOTAL(stored > 0) AS holders FROM (${FOUND})`,
    { ...values, month: startOfMonth(now) },
  )!
  const pagination = { ...page.pagination, has_more: page.has_more }
  return { ...page, pagination, stats, levels: BRAND_LEVELS.map(({ value, name }) => ({ id: value, name })) }
}

function recipient(call: Call): Member | undefined {
  const { db, input } = call
  if (!input.has('to_phone'))
    return db.one<Member>('SELECT * FROM member WHERE id = :id', { id: input.id('to_user_id') % 10 ** OWN_PLACES })
  const phone = input.text('to_phone')
  const member = memberBy(db, 'phone', phone)
  noteNumber(call, phone, !!member)
  return member
}

export default defineFamily({
  spoken: { '/staff/coin-gift/options': 'block_reason', '/staff/brand/members': 'levels.name spending.title' },
  routes: {
    'GET /staff/brand/members': answers<typeof staffOfficeApi.getMembers>(members),
    'GET /staff/coin-gift/options': answers<typeof staffOfficeApi.getCoinGiftOptions>((call) =>
      offeredGifts(call.db, onDuty(call, 'staff.verify'), call.memberId, call.now),
    ),
    'POST /staff/coin-gift/send': answers<typeof staffOfficeApi.sendCoinGift>((call) => {
      const { db, memberId, input, now } = call
      const duty = onDuty(call, 'staff.verify')
      const gift = { amount: input.number('amount'), remark: input.text('remark', '', 100) }
      const to = recipient(call)
      return answerOnce(call, () => {
        giveEggs(db, duty, memberId, to, gift, now)
        return {
          to_user_name: to!.nickname,
          amount: gift.amount,
          balance_after: giftOptions(db, duty, memberId, now).balance,
        }
      })
    }),
  },
})
