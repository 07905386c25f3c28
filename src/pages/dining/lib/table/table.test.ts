import { expect, it } from 'vitest'
import { benefitsAt, isClaimable, readPlace, tableBenefit } from './table'

it.each([
  [{ scene: 't12_A3' }, 12, 'A3'],
  [{ scene: 't12_A3', store_id: '7' }, 7, 'A3'],
  [{ scene: 't125' }, 125, ''],
  [{ scene: 'to=Store12-table-5' }, 12, '5'],
  [{ scene: 'T3_包间', tableNo: '9' }, 3, '9'],
  [{ scene: 'cold_start' }, 0, ''],
])('reads %j', (query, storeId, tableNo) => expect(readPlace(query)).toMatchObject({ storeId, tableNo }))

it('tells what can be claimed from what is exchanged, and keeps the gift of the table for last', () => {
  const kinds = [{ id: 1, kind: 'digital' }, { id: 1, kind_tag: '优惠券' }, { id: 1, kind: 'product' }, { kind: 'coupon' }].map(
    tableBenefit,
  )
  expect(kinds.map(({ kind }) => kind)).toEqual(['digital', 'coupon', 'exchange', 'coupon'])
  expect(kinds.map(isClaimable)).toEqual([true, true, false, false])
  const store = { table_gift: { title: '迎客茶' } }
  expect(benefitsAt(store, [], '每桌一份')).toMatchObject([{ key: 'tableGift', name: '迎客茶', cond: '每桌一份' }])
  expect(benefitsAt(store, [{ id: 1 }], '')).toMatchObject([{ id: 1 }])
  expect(benefitsAt({ table_gift: { title: '迎客茶', enabled: false } }, [], '')).toEqual([])
})
