import { expect, it } from 'vitest'
import type { OrderRecord } from '@/api/modules/order'
import { toOrderDetail } from './detail'
import { stateOf } from './order-state'

const detail = (fields: object) => toOrderDetail({ id: 1, order_no: 'a', status: 1, ...fields } as OrderRecord)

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
  [{ cash_amount: 12.5, shipping_fee: 20 }, { goodsCash: 0 }],
  [{ status: 4, cash_amount: 12.5 }, { statusDesc: '' }],
  [{ status: 4, cash_amount: 12.5, integral_amount: 90 }, { statusDesc: '金蛋已经退回' }],
  [{ status: 4, cash_amount: 12.5, integral_amount: 90, paid_at: '2026-03-05 10:00:00' }, { statusDesc: '金蛋已经退回，付过的钱原路退回' }],
])('shows an order with %o', (fields, expected) => {
  expect(detail(fields)).toMatchObject(expected)
})

it.each([
  [0, 'statusPending', 'pending', 2],
  ['2', 'stShipped', 'shipping', 2],
  ['shipped', 'stShipped', 'shipping', 0],
  ['cancelled', 'stCancelled', 'cancelled', 0],
  ['toString', 'statusUnknown', 'pending', 0],
  [9, 'statusUnknown', 'pending', 0],
])('reads status %s', (status, labelKey, tone, count) => {
  const state = stateOf({ status })
  expect([state.labelKey, state.tone, state.actions.length]).toEqual([labelKey, tone, count])
})
