import { beforeEach, expect, it } from 'vitest'
import { platform } from '@tests/platform'
import { addToCompare, loadCompareList, saveCompareList } from './compare-list'

beforeEach(() => saveCompareList([]))

it('holds four products, each once, as they were when added', () => {
  expect(addToCompare({ id: 7, title: '茶壶', cover: 'a.png', points: 680, cash_price: 9.9, sales_count: 3, stock: 2 })).toEqual({
    ok: true,
    msg: 'added',
    count: 1,
  })
  expect(addToCompare({ id: '7', name: '别的' })).toEqual({ ok: true, msg: 'exists', count: 1 })
  expect(addToCompare({ name: '没有编号' })).toEqual({ ok: false, msg: 'invalid', count: 1 })
  ;[1, 2, 3].forEach((id) => addToCompare({ id }))
  expect(addToCompare({ id: 4 })).toEqual({ ok: false, msg: 'full', count: 4 })
  expect(loadCompareList()).toHaveLength(4)
  expect(loadCompareList()[0]).toEqual({
    id: 7,
    name: '茶壶',
    image: 'a.png',
    points: 680,
    cash: 9.9,
    valuePerEgg: '',
    soldCount: 3,
    stock: 2,
  })
})

it('reads damaged storage as an empty list', () => {
  for (const damaged of ['x', { id: 1 }, [null]]) {
    platform.storage.set('exchange_compare_list', damaged)
    expect(loadCompareList()).toEqual([])
  }
})
