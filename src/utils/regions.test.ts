import { expect, test } from 'vitest'
import { getRegionByIndex, getRegionPickerState, REGION_TREE } from './regions'

test('every region has a code of its own, and every city a district', () => {
  const cities = REGION_TREE.flatMap(([, , inner]) => inner)
  const districts = cities.flatMap(([, , inner]) => inner)
  expect(REGION_TREE).toHaveLength(34)
  expect(cities.every(([, , inner]) => inner.length > 0)).toBe(true)
  expect(new Set([...REGION_TREE, ...cities, ...districts].map(([code]) => code)).size).toBe(
    REGION_TREE.length + cities.length + districts.length,
  )
})

test('a picker opens at the names it is given, or at the first', () => {
  const { range, index } = getRegionPickerState('浙江省', '杭州市', '拱墅区')
  expect(getRegionByIndex(index[0]!, index[1]!, index[2]!)).toEqual({
    province: '浙江省',
    province_code: '330000',
    city: '杭州市',
    city_code: '330100',
    district: '拱墅区',
    district_code: '330105',
  })
  expect(range[2]).toContain('余杭区')
  expect(getRegionPickerState('火星', '杭州市', '拱墅区')).toMatchObject({
    index: [0, 0, 0],
    range: [expect.anything(), ['北京市'], expect.anything()],
  })
  expect(getRegionByIndex(99, 99, 99)).toMatchObject({ province: '北京市', city: '北京市' })
})
