import { expect, it } from 'vitest'
import { readTable, tableStore } from './table'

it.each([
  [{ scene: 't12_8' }, 12, '8'],
  [{ scene: 't12' }, 12, ''],
  [{ scene: 't12_A3' }, 12, 'A3'],
  [{ scene: 't12_8', store_id: '5' }, 5, '8'],
  [{ scene: 'T12_8' }, 0, ''],
  [{ storeId: '5', tableNo: 'B2' }, 5, 'B2'],
])('reads the table from %o', (query, storeId, tableNo) => {
  expect(readTable(query)).toEqual({ storeId, tableNo })
})

it('counts a store whose hours nobody can read as open, and takes the gift from wherever it stands', () => {
  expect(tableStore({ id: 1, business_hours: '看心情', table_gift_title: '送茶' } as never)).toMatchObject({
    isOpen: true,
    gift: { title: '送茶', desc: '' },
  })
})
