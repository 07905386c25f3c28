/** Orders at the table as the staff sees them. Each step is taken once, and the guest hears of it. */
import { REFUSED } from '@/api/codes'
import type { StaffDiningOrder, StaffDiningOrderItem } from '@/api/modules/staff-orders'
import { refuse, type Database } from '../family'
import { yuan } from '@/utils/money'
import { startOfDay, timeText } from '../time'
import { giveBack, isPaidInMoney, tellEater, type Meal, type MealItem } from './dining'
import { noteFirstOrder, voidCommission } from './dining-referral'
import { takeBackReceipt } from './receipts'
import { sitDown, standUp } from './tables'
import type { Duty } from '../staff/staff-duty'
import { MEAL } from '@/api/codes/dining'

const TEXTS = ['待收款', '待处理', '制作中', '已上菜', '已完成', '已取消']

interface Step {
  from: number[]
  to: number
  title: string
  content: (meal: Meal) => string
}

export const STEPS: Record<string, Step> = {
  confirm_paid: { from: [MEAL.unpaid], to: MEAL.waiting, title: '柜台收到付款了', content: () => '厨房马上开始做' },
  prepare: { from: [MEAL.waiting], to: MEAL.making, title: '厨房开工了', content: ({ table_no }) => `做好了就送到 ${table_no}` },
  served: { from: [MEAL.making], to: MEAL.served, title: '菜上齐了', content: () => '慢慢享用' },
  complete: { from: [MEAL.served], to: MEAL.done, title: '这一单完成了', content: () => '谢谢光临，下次再来' },
  cancel: {
    from: [MEAL.unpaid, MEAL.waiting, MEAL.making],
    to: MEAL.cancelled,
    title: '点的菜取消了',
    content: (meal) =>
      `店家说：${meal.merchant_remark}${meal.charge_id || meal.charged ? '，储值已退回' : ''}${isPaidInMoney(meal) ? '，付过的钱请到柜台取回' : ''}`,
  },
}

export type DeskMeal = Meal & { nickname: string | null; phone: string | null }
/** Of one store, or of all; a person who works in one store has only that one. */
const AT_DESK = 'meal.brand_id = :brandId AND :storeId IN (0, meal.store_id)'
const deskOf = ({ brand, storeId }: Pick<Duty, 'brand' | 'storeId'>) => ({ brandId: brand.id, storeId })

/** What the kitchen or the counter waits for comes first, oldest first, then whoever is eating; below them what is over, newest first. */
export const deskMeals = `SELECT meal.*, member.nickname, member.phone FROM meal LEFT JOIN member ON member.id = meal.member_id
  WHERE ${AT_DESK} AND :status IN (-1, meal.status) AND (:keyword = '' OR instr(meal.order_no, :keyword) > 0 OR member.phone = :keyword)
  ORDER BY (meal.status >= ${MEAL.served}) + (meal.status >= ${MEAL.done}), CASE WHEN meal.status < ${MEAL.done} THEN meal.created_at ELSE -meal.created_at END, meal.id`

export function deskFigures(db: Database, duty: Duty, now: number) {
  const today = startOfDay(now)
  const { orders, pending, revenue } = db.one<Record<'orders' | 'pending' | 'revenue', number>>(
    `SELECT TOTAL(created_at >= :today AND status <> ${MEAL.cancelled}) AS orders, TOTAL(status = ${MEAL.waiting}) AS pending,
      TOTAL(final_amount * (paid_at >= :today AND status <> ${MEAL.cancelled} AND NOT charge_id)) AS revenue FROM meal WHERE ${AT_DESK}`,
    { ...deskOf(duty), today },
  )!
  return { today_order_count: orders, pending_count: pending, today_revenue: yuan(revenue) }
}

/** One of another store is answered like one that doesn't exist. */
export const deskMeal = (db: Database, { brand, job }: Duty, id: number): DeskMeal =>
  db.one<DeskMeal>(
    `SELECT meal.*, member.nickname, member.phone FROM meal LEFT JOIN member ON member.id = meal.member_id WHERE meal.id = :id AND ${AT_DESK}`,
    { id, brandId: brand.id, storeId: job.store_id },
  ) ?? refuse(REFUSED.notThere, '没有找到这一单')

function paymentText(meal: Meal): string {
  const { status, paid_at, charge_id, charged, discount } = meal
  if (status === MEAL.cancelled) {
    const back = [(charge_id || charged) && '储值已退回', isPaidInMoney(meal) && '请退还现金']
    return back.filter(Boolean).join('，') || '没有付款'
  }
  const state = charge_id ? '储值已付' : paid_at ? '已付款' : '等客人付款'
  return [state, discount && `用券减了 ${yuan(discount)} 元`, charged && `储值付了 ${yuan(charged)} 元`].filter(Boolean).join('，')
}

/** `store` is named where orders of several stand in one list. */
export const deskRecord = (meal: DeskMeal, store = ''): StaffDiningOrder => ({
  id: meal.id,
  order_no: meal.order_no,
  source_text: store ? `${store} · 扫码点单` : '扫码点单',
  table_no: meal.table_no,
  dining_type: '堂食',
  status: meal.status,
  status_text: TEXTS[meal.status]!,
  final_amount: yuan(meal.final_amount),
  payment_status_text: paymentText(meal),
  created_at: timeText(meal.created_at),
  people_count: meal.people_count,
  remark: meal.remark,
  merchant_remark: meal.merchant_remark,
})

export const deskDetail = (db: Database, meal: DeskMeal) => ({
  order: {
    ...deskRecord(meal),
    customer_name: meal.nickname ?? '',
    // The guest has left no number for this.
    customer_phone: (meal.phone ?? '').replace(/^(\d{3})\d{4}/, '$1****'),
  },
  items: db
    .all<MealItem>('SELECT * FROM meal_item WHERE meal_id = :id ORDER BY id', { id: meal.id })
    .map(({ id, item_name, remark, quantity, total_price }): StaffDiningOrderItem => ({
      id,
      item_name,
      remark,
      quantity,
      total_price: yuan(total_price),
    })),
})

/** `words` tell why an order is cancelled: both sides can read them afterwards. */
export function takeStep(db: Database, duty: Duty, id: number, { from, to, title, content }: Step, words: string, now: number): DeskMeal {
  return db.transaction(() => {
    const meal = deskMeal(db, duty, id)
    if (!from.includes(meal.status)) refuse(REFUSED.notNow, `这一单现在是“${TEXTS[meal.status]}”，下拉刷新再看`)
    const isPaying = meal.status === MEAL.unpaid && to === MEAL.waiting
    if (isPaying) sitDown(db, meal.store_id, meal.table_no, now)
    db.update('meal', id, {
      status: to,
      changed_at: now,
      ...(isPaying && { paid_at: now }),
      ...(to === MEAL.cancelled && { merchant_remark: words }),
    })
    const changed = deskMeal(db, duty, id)
    if (to === MEAL.cancelled) giveBack(db, meal, now, meal.status === MEAL.making)
    if (to === MEAL.cancelled) {
      standUp(db, meal)
      takeBackReceipt(db, meal.brand_id, meal.order_no, now)
      voidCommission(db, meal.member_id, meal.brand_id, meal.order_no)
    }
    if (to === MEAL.done && meal.paid_at) {
      standUp(db, meal)
      const { member_id: memberId, brand_id: merchantId, final_amount, charged, order_no: orderNo } = meal
      noteFirstOrder(db, { memberId, merchantId, fen: final_amount + charged, orderNo, source: 'code' }, now)
    }
    tellEater(db, meal, title, content(changed), now)
    return changed
  })
}

/** What the guest has ordered there and not paid for. */
export const unpaidMeals = (db: Database, duty: Pick<Duty, 'brand' | 'storeId'>, memberId: number) =>
  db.all<Meal>(
    `SELECT * FROM meal WHERE ${AT_DESK} AND member_id = :memberId AND status = ${MEAL.unpaid} AND final_amount > 0 ORDER BY id`,
    {
      ...deskOf(duty),
      memberId,
    },
  )

/** Stored value has paid for a meal, or for a part of it. */
export function payByCharge(db: Database, duty: Duty, meal: Meal, charge: { id: number; amount: number }, now: number): void {
  const { id, final_amount, charged } = meal
  if (final_amount > charge.amount) {
    db.update('meal', id, { final_amount: final_amount - charge.amount, charged: charged + charge.amount })
    return
  }
  // All of it came from there, though perhaps not at once.
  db.update('meal', id, { charge_id: charge.id, final_amount: final_amount + charged, charged: 0 })
  takeStep(db, duty, id, STEPS.confirm_paid!, '', now)
}
