/** Returns, refunds and exchanges, as their pages show them. */
import type { afterSalesApi, AfterSaleProgressStep, AfterSaleStatus } from '@/api/modules/after-sales'
import { AFTER_SALE, SERVICE, SERVICE_REASON } from '@/api/codes/after-sales'
import { afterSaleFields, applyAfterSale, arrivalOf, cancelAfterSale, ownAfterSale, refusalOf, type AfterSale } from '../after-sales'
import { orderRecord } from '../order-record'
import { ownOrder } from '../order'
import { answerOnce } from '../../eggs/requests'
import { answers, defineFamily, listPage, type Call } from '../../family'
import { timeText } from '../../time'

const SERVICES: Record<number, string> = { [SERVICE.refund]: '只退款', [SERVICE.return]: '退货退款', [SERVICE.exchange]: '换货' }
const REASONS: Record<number, string> = {
  [SERVICE_REASON.mismatch]: '与描述不符',
  [SERVICE_REASON.quality]: '商品质量问题',
  [SERVICE_REASON.wrong]: '发错或少件',
  [SERVICE_REASON.damaged]: '商品损坏',
  [SERVICE_REASON.unwanted]: '不喜欢/不想要',
  [SERVICE_REASON.other]: '其他原因',
}
const STATUSES: Record<number, AfterSaleStatus> = {
  [AFTER_SALE.waiting]: 'pending',
  [AFTER_SALE.granted]: 'processing',
  [AFTER_SALE.refused]: 'rejected',
  [AFTER_SALE.done]: 'success',
  [AFTER_SALE.closed]: 'closed',
}
/** The tabs of the list; what waits for the goods is still open. */
const TABS = { pending: '0, 1', rejected: '2', success: '3', closed: '4' }

/** With what is asked back for it: nothing where the member wants another one. */
function orderOf({ db, now }: Call, { order_id, member_id, service }: AfterSale) {
  const order = ownOrder(db, order_id, member_id)
  return {
    ...orderRecord(db, order, now),
    ...(service === SERVICE.exchange && { total_points: 0, total_cash: 0 }),
    can_reapply: afterSaleFields(db, order, now).can_return,
  }
}

/** Newest first. */
function timeline(application: AfterSale): AfterSaleProgressStep[] {
  const { service, status, created_at, came_at, decided_at, ended_at } = application
  const isExchange = service === SERVICE.exchange
  const step = (at: number, title: string, desc = '') => ({ title, time: timeText(at), desc })
  const next = service !== SERVICE.refund ? '快递员会上门取件' : came_at > decided_at ? '核实快件送达后退款' : ''
  const steps = [step(created_at, '提交申请')]
  if (status === AFTER_SALE.refused) steps.push(step(decided_at, '申请没有通过', refusalOf(application)))
  else if (decided_at) steps.push(step(decided_at, '申请通过了', next))
  if (status === AFTER_SALE.done)
    steps.push(isExchange ? step(ended_at, '商家收到退回的商品，给你换新的') : step(ended_at, '退款已原路退回'))
  if (status === AFTER_SALE.closed) steps.push(step(ended_at, '你撤销了申请'))
  return steps.reverse()
}

export default defineFamily({
  spoken: { '/after-sales': 'service_type_text reason reason_desc timeline.title timeline.desc' },
  routes: {
    'POST /after-sales/apply': answers<typeof afterSalesApi.applyAfterSale>((call) => {
      const { db, memberId, input, now } = call
      const wish = {
        service: input.integer('service_type', undefined, SERVICE.refund, SERVICE.exchange),
        reason: input.integer('reason_type', undefined, SERVICE_REASON.mismatch, SERVICE_REASON.other),
        description: input.text('description', '', 500),
        images: input.pictures('images', 9),
      }
      return answerOnce(
        call,
        () => ({ id: applyAfterSale(db, input.id('order_id'), memberId, wish, now) }),
        // Whoever called it off and asks anew wants another one.
        ({ id }) => ownAfterSale(db, id, memberId).status !== AFTER_SALE.closed,
      )
    }),
    'POST /after-sales/:id/cancel': answers<typeof afterSalesApi.cancelAfterSale>(({ db, memberId, input, now }) => {
      cancelAfterSale(db, input.id(), memberId, now)
      return { message: '申请已撤销' }
    }),
    'GET /after-sales/records': answers<typeof afterSalesApi.getAfterSaleRecords>((call) => {
      const { db, memberId, input } = call
      return listPage(
        db,
        `SELECT * FROM after_sale WHERE member_id = :memberId AND (:orderId = 0 OR order_id = :orderId)
        AND status IN (${input.pick('status', TABS) ?? Object.values(TABS).join()}) ORDER BY id DESC`,
        { memberId, orderId: input.integer('order_id', 0, 0) },
        input.page(),
        (row: AfterSale) => {
          const { total_points, total_cash, product_name, product_image, quantity, can_reapply } = orderOf(call, row)
          return {
            id: row.id,
            order_id: row.order_id,
            service_type_text: SERVICES[row.service]!,
            reason_desc: REASONS[row.reason]!,
            apply_amount: total_points,
            cash_amount: total_cash,
            status: row.status,
            created_at: timeText(row.created_at),
            // The price below it is that of all pieces.
            product_title: quantity > 1 ? `${product_name} ×${quantity}` : product_name,
            product_image,
            can_cancel: row.status === AFTER_SALE.waiting,
            can_reapply,
          }
        },
      )
    }),
    'GET /after-sales/:id/progress': answers<typeof afterSalesApi.getAfterSaleProgress>((call) => {
      const { db, memberId, input } = call
      const application = ownAfterSale(db, input.id(), memberId)
      const order = orderOf(call, application)
      const arrival = arrivalOf(application)
      return {
        id: application.id,
        refund_no: `AS${application.id}`,
        order_id: order.id,
        order_no: order.order_no,
        order_type: order.order_type,
        service_type_text: SERVICES[application.service]!,
        product_id: order.product_id,
        product_title: order.product_name,
        // Beside it stands the price of one.
        product_spec: [order.sku_name, order.quantity > 1 && `×${order.quantity}`].filter(Boolean).join(' · '),
        product_image: order.product_image,
        product_price: order.integral_amount,
        product_cash: order.cash_amount,
        amount: order.total_points,
        cash_amount: order.total_cash,
        status: STATUSES[application.status]!,
        apply_time: timeText(application.created_at),
        reason: REASONS[application.reason]!,
        description: application.description,
        images: JSON.parse(application.images) as string[],
        arrive_time: arrival ? timeText(arrival) : '',
        can_reapply: order.can_reapply,
        reject_reason: application.status === AFTER_SALE.refused ? refusalOf(application) : '',
        timeline: timeline(application),
      }
    }),
  },
})
