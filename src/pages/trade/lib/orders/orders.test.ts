/*
 * Checks what the pages make of raw order records: the detail page, the offers in the order list,
 * the words before a cancellation, a line of the order centre, an online delivery and the way of a
 * parcel. The detail, delivery and parcel cases first pass their record through toOrder, while
 * actionsOf, cancelWords and toOrderCenterItem take it as it is. Tables put a few input fields
 * beside the part of the result that depends on them.
 */
import { expect, it } from 'vitest'
import type { OrderRecord } from '@/api/modules/order'
import { toOrder } from '@/subjects/orders/order'
import { toOrderDetail } from './detail'
import { toOrderCenterItem } from './centre'
import { toVirtualDelivery } from './delivery'
import { actionsOf, cancelWords } from './order-state'
import { parcelIn } from './parcel'

/**
 * The row's fields are spread last, so they can replace the status. A row that names none has
 * status 1, which is neither unpaid nor cancelled and therefore has actions.
 */
const detail = (fields: object) => toOrderDetail(toOrder({ id: 1, order_no: 'a', status: 1, ...fields }))

// An explicit is_benefit of 0 wins over the kind. Prices are added up backwards: 17.5 paid less 5
// for the parcel is 12.5, and the coupon's 7.4 makes goods of 19.9; the meal is 13 + 5 + 30 = 48.
// A parcel dearer than the payment leaves goodsCash at 0, not below.
it.each([
  [
    { kind: 'benefit', is_benefit: 0 },
    { isBenefit: false, showAddressCard: true, actions: ['logistics', 'after_sales'] },
  ],
  [{ kind: 'benefit' }, { isBenefit: true, showAddressCard: false, actions: ['wallet', 'after_sales'] }],
  [
    { fulfillment_method: 'store_consume' },
    { isPickup: true, actions: ['after_sales'], pickupHint: '请到店消费时出示核销码，由店员扫码核销' },
  ],
  [
    { cash_amount: 12.5, shipping_fee: 3 },
    { goodsCash: 9.5, fulfillmentType: 'express' },
  ],
  [
    { cash_amount: 12.5, shipping_fee: 20 },
    { goodsCash: 0, paymentMethod: '' },
  ],
  [
    { status: 0, cash_amount: 17.5, shipping_fee: 5, coupon_discount: 7.4, expire_at: 'soon' },
    { goodsPrice: 19.9, payBefore: 'soon' },
  ],
  [{ type: 'food', cash_amount: 13, coupon_discount: 5, stored_value_paid: 30 }, { goodsPrice: 48 }],
  [{ status: 4, cash_amount: 12.5, integral_amount: 90 }, { statusDesc: '' }],
  [{ status: 4, cash_amount: 12.5, cancel_fee: 0 }, { statusDesc: '' }],
  [
    { status: 0, type: 'food' },
    { canCancel: true, canPay: false },
  ],
  [{ type: 'food' }, { canCancel: false, isEaten: true }],
  [{ type: 'food', is_own: true }, { isEaten: false }],
  [
    { type: 'trial', product_id: 0, can_return: false },
    { canCancel: false, hasReportCard: false, actions: ['trial_parcel'] },
  ],
  [{ status: 4, cash_amount: 12.5, integral_amount: 90, cancel_fee: 0, paid_at: '' }, { statusDesc: '金蛋已经退回' }],
  [
    { status: 4, cash_amount: 12.5, integral_amount: 90, cancel_fee: 0, paid_at: '2026-03-05 10:00:00' },
    { statusDesc: '金蛋已经退回，付过的钱原路退回' },
  ],
])('shows an order with %o', (fields, expected) => {
  // Fields that a row leaves out are not compared, but an array must match whole, so one action
  // too many fails.
  expect(detail(fields)).toMatchObject(expected)
})

// A missing can_review or can_return still offers the form; only false takes it away. With
// can_return true the form wins over the earlier application 2. The word 'shipped' parses to NaN,
// finds no entry and offers nothing.
it.each([
  [{ status: 3 }, 'review after_sales'],
  [{ status: 3, can_review: false, review_id: 7, can_return: false, after_sale_id: 2 }, 'see_review see_after_sale'],
  [{ status: 3, can_review: false, review_id: 0, can_return: true, after_sale_id: 2 }, 'after_sales'],
  [{ status: 5, can_return: false, after_sale_id: 2 }, 'see_after_sale'],
  [{ status: 0, type: 'food' }, 'cancel'],
  [{ status: 'shipped' }, ''],
])('offers for %o no second form', (fields, actions) => {
  expect(
    actionsOf(fields as OrderRecord)
      .map(([action]) => action)
      .join(' '),
  ).toBe(actions)
})

// A missing fee differs from a fee of 0: the first only warns that it is final, the second
// promises the money back. A gift is looked at before the fee, so its row needs none.
it.each([
  [{ status: 1, cancel_fee: 0 }, '付过的钱都会退回'],
  [{ status: 1 }, '不能恢复'],
  [{ status: 1, cancel_fee: 6 }, '¥6.00 快递费从退款里扣'],
  [{ status: 1, is_gift: 1 }, '送礼物的朋友'],
])('says before calling off %o what comes back', (fields, words) => {
  expect(cancelWords(fields as OrderRecord)).toContain(words)
})

// The numbers mean something else here than in the tables above: 2 is waiting to be sent, and 0 is
// unknown. Totals win over the price of one piece, even a total of 0: two pieces at 250 show 500
// points, and total_price 0 beside 250 shows 0.
it.each([
  [
    { status: 2, products: [{ name: 'A' }], title: 'B' },
    { status: 'pending_ship', words: '待发货', title: 'A' },
  ],
  [
    { title: 'B', product_name: 'C', quantity: 2, integral_amount: 250, cash_amount: 5, total_price: 500, total_cash: 10 },
    { title: 'B', points: 500, cash: 10 },
  ],
  [
    { integral_amount: 250, total_price: 0, total_cash: 10 },
    { points: 0, cash: 10 },
  ],
  [
    { status: 'pending_ship', fulfillment_type: 'store_consume' },
    { words: '待使用', title: '商品', points: 0 },
  ],
  [
    { status: 'refunding', status_text: '退款中' },
    { words: '退款中', tone: 'pending' },
  ],
  [{ status: 'canceled' }, { words: '已取消', tone: 'cancelled' }],
  [{ status: 0 }, { status: 'all', words: '状态未知' }],
  [{ status: 9 }, { status: 'all', words: '状态未知' }],
  [{}, { status: 'all', words: '状态未知' }],
])('lists %o in the order centre', (order, item) => {
  expect(toOrderCenterItem(order as OrderRecord)).toMatchObject(item)
})

it('reads a delivery by its own status, under any of its names', () => {
  // The number 3 must lose to delivery_status, and the code has to be found under `code` because
  // `value` is absent.
  const order = { id: 1, status: 3, delivery_status: 'success', delivery_info: { code: 'K7' }, usageMethod: ['抄下来'], notice: '' }
  expect(toVirtualDelivery(toOrder(order))).toMatchObject({
    status: 'success',
    deliveryInfo: { label: '激活码', value: 'K7', password: '', validDate: '' },
    usageMethod: ['抄下来'],
  })
  // A bare number with no sign of an online delivery gives an empty status, not the number as
  // text.
  expect(toVirtualDelivery(toOrder({ id: 1, status: 3 }))).toMatchObject({ status: '', deliveryInfo: undefined })
  expect(toVirtualDelivery(toOrder({ id: 1, status: 'success', delivery_info: { code: 'K7' } })).status).toBe('success')
  // Nothing but the fulfilment type tells that this one comes online, so the words must come from
  // standOf. Only their presence is checked, not the wording.
  expect(toVirtualDelivery(toOrder({ id: 1, status: 1, fulfillment_type: 'digital' })).status).not.toBe('')
})

// The closing step trDelivered is added when the parcel was sent, unless it has arrived and has
// tracks of its own. So status 3 with one track keeps that one step, while status 3 with only a
// number gets trDelivered.
it.each([
  [
    { status: 2, tracking_number: 'SF1', logistics: { company: '顺丰', latest_status: '到达杭州' }, consignee_name: '小满' },
    { company: '顺丰', latest_status: '到达杭州', steps: [{ step: 'trDelivered', time: '' }], receiver: '小满' },
  ],
  [{ status: 3, logistics: [{ status: '已签收', time: '12-20 18:05' }] }, { steps: [{ step: '已签收', time: '12-20 18:05' }] }],
  [
    { status: 3, tracking_number: 'SF1' },
    { steps: [{ step: 'trDelivered', time: '' }], has_arrived: true },
  ],
  [{ status: 1 }, { steps: [], is_coming: true }],
  [{ status: 2 }, { steps: [{ step: 'trDelivered', time: '' }], has_arrived: false, is_coming: false }],
])('tells of a parcel what the order %o knows', (order, parcel) => {
  expect(parcelIn(toOrder({ id: 1, ...order }))).toMatchObject(parcel)
})
