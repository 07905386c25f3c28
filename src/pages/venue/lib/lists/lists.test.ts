import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import AppTabs from '@/components/common/AppTabs.vue'
import SearchField from '@/components/common/SearchField.vue'
import BrandList from '../../brand/list.vue'
import BrandMap from '../../brand-map/index.vue'
import '../texts-home'
import '../texts-lists'
import { activityRow } from './activity-row'
import { brandProductCard, hasFullPages } from './brand-product'
import { lookThrough, measured, storePlace } from './store-place'
import { emptyStats, reviewItem, withSummary } from './reviews'

vi.mock('@/components/map/AppMap.vue', () => ({ default: { render: () => null } }))

it.each([
  [
    { points: 0, integral: 50, cash_price: 9.9 },
    { points: 0, cash: 9.9, price_points_payable: 0, price_cash_payable: 9.9 },
  ],
  [
    { integral: 50, cash_price: 0, original_price: 12 },
    { points: 50, cash: 0 },
  ],
  [
    { integral: 50, original_price: 5 },
    { price_points_payable: 50, price_cash_payable: 5 },
  ],
  [
    { is_new: 1, is_recommend: 1 },
    { badge: 'new', source: 'integral', soldCount: 0 },
  ],
])('reads a product %o: only what is missing falls through', (record, expected) => {
  expect(brandProductCard({ id: 1, ...record })).toMatchObject(expected)
})

it('has another page only after a full one that was not the last', () => {
  const answer = (count: number, last_page?: number) => ({ list: Array.from({ length: count }, () => ({})), pagination: { last_page } })
  expect([hasFullPages(answer(20, 3), 1), hasFullPages(answer(20), 1), hasFullPages(answer(19, 3), 1)]).toEqual([true, false, false])
})

it.each([
  [{ type: 'promotion', id: 0 }, '/pages/activity/promotion?brand_id=7'],
  [{ id: 4 }, '/pages/activity/detail?id=4'],
  [{ type: 'trial', id: 4 }, '/pages/trial/online/detail?id=4&source=brand'],
  [{ type: 'auction', id: 4 }, ''],
  [{ type: 'seckill', id: 0 }, ''],
])('leads from %o to its page', (record, page) => {
  expect(activityRow(record, 7).page).toBe(page)
})

it('keeps the plain words of a review beside its markup, and figures that an answer leaves out', () => {
  expect(reviewItem({ content: '<b>好</b>喝' })).toMatchObject({ is_html: true, content_text: '好喝', name: '用户' })
  const stats = emptyStats()
  stats.review.rated_count = 8
  expect(withSummary(stats, { summary: { total: 9, avg_rating: 4.5 } }, 3).review).toMatchObject({
    total: 9,
    rated_count: 8,
    avg_rating: 4.5,
  })
})

it('looks through stores by words and by what counts, with the distance from the member', () => {
  const ownPlace = { latitude: 30.3141, longitude: 120.1358 }
  const stores = [
    { id: 1, name: '湖滨店', address: '学士路 18 号', latitude: 30.2558, longitude: 120.1637, poi_review_count: 9 },
    { id: 2, name: '小河直街店', address: '小河直街 52 号', latitude: 30.3156, longitude: 120.1352, has_member_dishes: 1 },
    { id: 3, name: '新店', address: '学士路 2 号', distance: '很远' },
  ].map((record) => measured(storePlace(record), ownPlace))
  const ids = (...wish: [Parameters<typeof lookThrough>[1], string?]) => lookThrough(stores, wish[0], wish[1] ?? '').map(({ id }) => id)
  expect(stores.map(({ distance }) => distance)).toEqual(['7.0 公里', '176 米', '很远'])
  expect([ids('nearest'), ids('popular'), ids('new'), ids('vip'), ids('new', ' 学士路 '), ids('all', '小河直街52号')]).toEqual([
    [2, 1, 3],
    [1, 2, 3],
    [3, 2, 1],
    [2],
    [3, 1],
    [2],
  ])
  expect(stores[2]!.hours).toBe('10:00-22:00')
})

it('shows on the map of all brands the store next door, however many there are', async () => {
  const [far, near] = [
    { id: 1, store_name: '远处的店' },
    { id: 61, store_name: '隔壁的店' },
  ]
  platform.api({
    'GET /geo/square/stores': ({ data }: { data: { latitude?: number; longitude?: number } }) => ({
      list: [data.latitude && data.longitude ? near : far],
    }),
  })
  const page = await openPage(BrandMap)
  await flushPromises()
  expect(page.findAll('.store').map((store) => store.text())).toEqual([expect.stringContaining('隔壁的店')])
})

it('looks on another shelf for what stands in the search field, not for what stood there before', async () => {
  const brands = ['茶社', '咖啡'].map((name, i) => ({ id: i + 1, name }))
  platform.api({
    'GET /brand/list': ({ data: { keyword = '' } }: { data: { keyword?: string } }) => ({
      list: brands.filter(({ name }) => name.includes(keyword)),
    }),
  })
  const page = await openPage(BrandList)
  const field = page.getComponent(SearchField)
  field.vm.$emit('update:modelValue', '茶')
  field.vm.$emit('search', '茶')
  await flushPromises()
  expect(page.findAll('.brand')).toHaveLength(1)
  field.vm.$emit('update:modelValue', '')
  page.getComponent(AppTabs).vm.$emit('change', 'food')
  await flushPromises()
  expect(page.findAll('.brand')).toHaveLength(2)
})
