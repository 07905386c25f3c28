import { expect, it } from 'vitest'
import { readBrandEntry } from './entry'

it.each([
  [{ homepage_id: '12', brand_id: '7' }, 12, 0],
  [{ brandId: '12' }, 12, 0],
  [{ id: '7' }, 0, 7],
  [{ scene: 'h5' }, 5, 0],
  [{ scene: 'h%35' }, 5, 0],
  [{ scene: 'brand9' }, 0, 9],
  [{ scene: 'b9' }, 0, 9],
  [{ scene: '42' }, 0, 42],
  [{ scene: 'B9' }, 0, 0],
  [{ scene: '%' }, 0, 0],
  [{ scene: 'h5', id: '7' }, 0, 7],
  [{ id: 'x' }, 0, 0],
])('reads %o', (query: Record<string, string>, homepageId, brandId) => {
  expect(readBrandEntry(query)).toMatchObject({ homepageId, brandId, claim: undefined })
})

it('knows the code of a parcel, however it is written', () => {
  expect(['mc88', 'MC88'].map((scene) => readBrandEntry({ scene }).claim)).toEqual([88, 88])
})
