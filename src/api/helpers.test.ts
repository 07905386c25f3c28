import { expect, test } from 'vitest'
import { noteAskedSize } from '@/utils/request/asked-size'
import { extractList, flattenDistrictBrands, hasMorePages, orMissing, readPagination, storeIn } from './helpers'

test.each([
  [[1], [1]],
  [{ data: { items: [1] } }, [1]],
  [{ list: null, records: [1] }, [1]],
  [{ data: {} }, []],
  [null, []],
])('the list in %j', (answer, list) => {
  expect(extractList(answer)).toEqual(list)
})

test.each([
  [{ name: '湖滨店' }, true],
  [{ data: { store: { store_id: 5 } } }, true],
  [{ store: {} }, false],
  [null, false],
])('whether %j tells of a store', (answer, isThere) => {
  expect(!!storeIn(answer)).toBe(isThere)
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
  [{ list: items(10), last_page: 3 }, [true, false]],
  [{ data: { list: items(10), total: 25 } }, [true, false]],
  [{ list: items(10), has_more: true }, [true, true]],
  [{ list: items(10), has_more: false }, [false, false]],
  [{ list: items(10), pagination: { has_more: 1 } }, [true, true]],
  [{ list: items(10), pagination: { has_more: 0, last_page: 9 } }, [false, false]],
  [{ list: items(10), pagination: { last_page: 9, has_more: false } }, [false, false]],
  [null, [false, false]],
])('whether more follows page 2 and page 3, case %#', (answer, expected) => {
  expect([2, 3].map((page) => hasMorePages(answer, page))).toEqual(expected)
})

test('behind a full page without figures there may be another', () => {
  const answer = { list: items(6), brands: items(2) }
  expect(hasMorePages(answer, 1)).toBe(false)
  noteAskedSize(answer, { page: 1, per_page: 6 })
  expect([answer, answer.list].map((list) => hasMorePages(list, 1))).toEqual([true, true])
  const numbered = { list: items(6), pagination: { current_page: 1, per_page: 6 } }
  noteAskedSize(numbered, { page: 1, per_page: 6 })
  expect(hasMorePages(numbered, 1)).toBe(true)
  const rest = { data: { items: items(5) } }
  noteAskedSize(rest, { page: 2, limit: 6 })
  expect(hasMorePages(rest, 2)).toBe(false)
})

test('brands take over the category of their district', () => {
  const districts = [{ category: '餐饮', brands: [{ id: 1 }, null, { id: 2, category: '咖啡' }] }, { brands: 'none' }]
  expect(flattenDistrictBrands({ data: { districts } })).toEqual([
    { id: 1, category: '餐饮' },
    { id: 2, category: '咖啡' },
  ])
})

test.each([
  [{ statusCode: 410 }, undefined],
  [{ bizCode: 71002, message: '活动不存在' }, undefined],
  [{ bizCode: 71003, message: '仅限会员' }, 'failed'],
  [{ statusCode: 403 }, 'failed'],
  [{ bizCode: 500, message: '服务不存在' }, 'failed'],
])('what the server refuses with %j is %s', async (refusal, outcome) => {
  const failure = Object.assign(new Error(), refusal)
  expect(await orMissing(Promise.reject(failure)).catch(() => 'failed')).toBe(outcome)
})
