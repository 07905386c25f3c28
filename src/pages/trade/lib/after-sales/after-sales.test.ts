import { expect, it, vi } from 'vitest'
import { fail, platform } from '@tests/platform'
import { expectCalls } from '@tests/recording-client'
import { afterSalesApi, type AfterSaleProgress, type AfterSaleRecord } from '@/api/modules/after-sales'
import { toOrder } from '@/subjects/orders/order'
import { lookOf, toAfterSaleDetail, toAfterSaleListItem } from './applications'
import { toReturnOrder } from './order'
import { useAfterSaleForm } from './useAfterSaleForm'
import { saveSession } from '@/utils/auth'

it('sends the kind and the reason as numbers, and the words beside them', async () => {
  const body = {
    service_type: 2,
    reason_type: 4,
    reason_desc: '商品损坏',
    description: '缺口',
    apply_amount: 280,
    quantity: 1,
    images: ['a'],
  }
  const nothing = {
    service_type: 1,
    reason_type: 1,
    reason_desc: '用户申请售后',
    description: '',
    apply_amount: 0,
    quantity: 1,
    images: [],
  }
  await expectCalls(afterSalesApi, {
    applyAfterSale: [
      [{ order_id: '3', type: 2, reason_type: 4, reason: '商品损坏', description: '缺口', amount: 280, images: ['a'] }],
      'POST /after-sales/apply',
      { order_id: '3', ...body },
    ],
    'applyAfterSale with words for numbers': [
      [{ order_id: 3, type: 'only_refund' }],
      'POST /after-sales/apply',
      { order_id: 3, ...nothing },
    ],
    getAfterSaleRecords: [[{ page: 2, limit: 10 }], 'GET /after-sales/records', { page: 2, limit: 10 }],
    'getAfterSaleRecords of an order': [[3], 'GET /after-sales/records', { order_id: 3 }],
    getAfterSaleProgress: [[3], 'GET /after-sales/3/progress'],
    cancelAfterSale: [[3], 'POST /after-sales/3/cancel'],
  })
})

it.each([
  [
    { id: 5, service_type_text: '换货', reason_desc: '商品损坏', status: 1 },
    { refundNo: 'AS5', productTitle: '换货', status: 'pending' },
  ],
  [
    { reason_desc: '商品损坏', status: 2 },
    { refundNo: 'AS', productTitle: '商品损坏', productSpec: '商品损坏', status: 'rejected' },
  ],
  [{ status: 'rejected' }, { status: 'rejected', canReapply: true }],
  [{ status: 9 }, { productTitle: '售后申请', productSpec: '', status: 'pending', amount: 0 }],
])('lists %o', (record, item) => expect(toAfterSaleListItem(record as AfterSaleRecord)).toMatchObject(item))

it('reads an application under either of its names, and shows a status that it does not know', () => {
  const answer = { id: 5, refundNo: 'AS5', order_no: 'N1', status: 'lost', timeline: [{ status_text: '已提交', created_at: '今天' }] }
  const detail = toAfterSaleDetail(answer as unknown as AfterSaleProgress)
  expect(detail).toMatchObject({ refundNo: 'AS5', orderNo: 'N1', images: [], timeline: [{ title: '已提交', time: '今天', desc: '' }] })
  expect(lookOf(detail.status)).toEqual({ icon: 'list', tone: '' })
})

it('asks back the whole order, or the price of its thing where no sum is named', () => {
  const item = { product_name: '茶壶', integral: 680 }
  const order = { id: 3, items: [item] }
  expect(toReturnOrder(toOrder(order))).toMatchObject({ title: '茶壶', points: 680, canReturn: true })
  expect(toReturnOrder(toOrder({ ...order, total_points: 1360, items: [{ ...item, quantity: 2 }] }))).toMatchObject({
    title: '茶壶 ×2',
    points: 1360,
  })
  expect(toReturnOrder(toOrder({ ...order, total_points: 0, total_cash: 9.9 }))).toMatchObject({ points: 0, cash: 9.9 })
})

it('takes an application for an order that a server never tells of', async () => {
  saveSession('token', { id: 8 })
  platform.api({ 'GET /orders/7': fail(404, '', 404), 'POST /after-sales/apply': {} })
  const { open, canApply, submit } = useAfterSaleForm(1, 1)
  await open('7')
  expect(canApply.value).toBe(true)
  void submit()
  await vi.waitFor(() => expect(platform.requests.at(-1)!.data).toMatchObject({ order_id: '7', apply_amount: 0 }))
})
