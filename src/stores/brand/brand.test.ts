import { expect, it, vi } from 'vitest'
import { fail, platform } from '@tests/platform'
import { useBrandStore } from '.'

const KEY = 'qv_selected_brand'

it('remembers the chosen brand across restarts, and only a real one', () => {
  const store = useBrandStore()
  platform.storage.set(KEY, { brand_id: 0, brand_name: '折角书店' })
  expect([store.restoreBrandFromStorage(), store.currentBrandName]).toEqual([false, ''])

  store.selectBrand(7, '折角书店')
  store.reset()
  expect(store.hasSelectedBrand()).toBe(false)
  expect([store.restoreBrandFromStorage(), store.currentBrandId, store.currentBrandName]).toEqual([true, 7, '折角书店'])
  store.clearBrandSelection()
  expect(store.restoreBrandFromStorage()).toBe(false)
})

it('asks for the brands once, unless it must, and keeps them when nothing comes', async () => {
  const store = useBrandStore()
  platform.api({ 'GET /brand/list': { list: [{ id: 7 }] } })
  await store.fetchAllBrands()
  await store.fetchAllBrands()
  expect(platform.requests).toHaveLength(1)

  platform.api({ 'GET /brand/list': [] })
  await store.fetchAllBrands(true)
  expect([platform.requests.length, store.allBrands]).toEqual([2, [{ id: 7 }]])

  vi.spyOn(console, 'error').mockImplementation(() => {})
  platform.api({ 'GET /brand/list': fail(500, '稍后再试') })
  await store.fetchAllBrands(true)
  expect([store.allBrands.length, store.loading, store.error]).toEqual([1, false, '稍后再试'])
})
