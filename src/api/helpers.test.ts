import { expect, test } from 'vitest'
import { extractList, flattenDistrictBrands, hasMorePages, readPagination } from './helpers'

test.each([
  [[1], [1]],
  [{ data: { items: [1] } }, [1]],
  [{ list: null, records: [1] }, [1]],
  [{ data: {} }, []],
  [null, []],
])('the list in %j', (answer, list) => {
  expect(extractList(answer)).toEqual(list)
})

test('pages are counted from what the answer tells', () => {
  expect(readPagination({ total: 25 })).toEqual({ current_page: 1, per_page: 10, total: 25, last_page: 3 })
  expect(readPagination({ meta: { page: 2, page_size: 20, total_pages: 4 } })).toEqual({
    current_page: 2,
    per_page: 20,
    total: 0,
    last_page: 4,
  })
})

const items = (length: number) => Array.from({ length }, () => 1)
test.each([
  [{ pagination: { last_page: 3 } }, [true, false]],
  [{ list: items(10), pagination: { per_page: 10, total: 25 } }, [true, false]],
  [{ list: items(10), pagination: { per_page: 10, total: 25, last_page: 1 } }, [true, true]],
  [{ list: items(9), pagination: { per_page: 10, total: 25, last_page: 1 } }, [false, false]],
  [null, [false, false]],
])('whether more follows page 2 and page 3, case %#', (answer, expected) => {
  expect([2, 3].map((page) => hasMorePages(answer, page))).toEqual(expected)
})

test('brands take over the category of their district', () => {
  const districts = [{ category: '餐饮', brands: [{ id: 1 }, null, { id: 2, category: '咖啡' }] }, { brands: 'none' }]
  expect(flattenDistrictBrands({ data: { districts } })).toEqual([
    { id: 1, category: '餐饮' },
    { id: 2, category: '咖啡' },
  ])
})
