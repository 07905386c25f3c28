import { expect, it } from 'vitest'
import type { AddressRecord } from '@/api/modules/user'
import { orderStatus, toOrder } from './order'
import { orderAddress } from './order-address'

it.each<[string, object, object]>([
  [
    'under old names, with figures as text',
    {
      id: '7',
      orderNo: 'A1',
      order_status: '1',
      productName: '伞',
      cover_image: 'a.png',
      totalPoints: '1,500',
      cashAmount: '12.50',
      shippingFee: '3',
      num: '2',
    },
    {
      id: 7,
      order_no: 'A1',
      status: '1',
      product_name: '伞',
      product_image: 'a.png',
      integral_amount: 1500,
      cash_amount: 12.5,
      shipping_fee: 3,
      quantity: 2,
    },
  ],
  [
    'with a sum and the things alone',
    { order_id: 'D2026', order_no: 'A1', quantity: 2, total_amount: 500, items: [{ title: '伞', integral: 250 }] },
    { id: 'D2026', product_name: '伞', integral_amount: 500, items: [{ name: '伞', quantity: 2, points: 250 }] },
  ],
  [
    'paid with money, whose sum is no sum of eggs',
    { id: 7, product_id: 3, product_name: '伞', integral_amount: 0, total_amount: 20, fulfillment_method: 'store_consume' },
    { integral_amount: 0, fulfillment_type: 'store_consume', items: [{ id: 3, name: '伞' }] },
  ],
  ['paid with money, which the sum names again', { id: 7, cash_amount: 20, total_amount: 20 }, { integral_amount: 0, cash_amount: 20 }],
  [
    'with the way of its parcel in place of the newest of it',
    { id: 7, logistics: [{ status: '已揽收', time: '12-20 18:05' }], items: null, delivery_info: null },
    { logistics: undefined, tracks: [{ status: '已揽收', time: '12-20 18:05' }], items: [], delivery_info: undefined },
  ],
])('reads an order %s', (_, rawOrder, order) => expect(toOrder(rawOrder)).toMatchObject(order))

it('knows a status by its number and by its names', () => {
  expect([1, '1', 'paid', 'pending_ship', 'canceled', 'toString', null, ''].map(orderStatus)).toEqual([1, 1, 1, 1, 4, -1, -1, -1])
})

it('knows who gets a parcel, and where, under the names of any server', () => {
  const place = { id: 7, province: '浙江省', city: '杭州市', district: '西湖区' }
  const address = { id: 7, receiver: '小满', phone: '13800000001', fullAddress: '浙江省杭州市西湖区文二路 1 号' }
  for (const names of [
    { name: '小满', phone: '13800000001', detail: '文二路 1 号' },
    { consignee: '小满', tel: '13800000001', address: '文二路 1 号' },
    { receiver_name: '小满', receiver_phone: '13800000001', detail_address: '文二路 1 号' },
  ])
    expect(orderAddress({ ...place, ...names } as AddressRecord)).toEqual(address)
})
