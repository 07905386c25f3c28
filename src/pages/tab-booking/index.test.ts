import { expect, it, vi } from 'vitest'
import { callHook, openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import AppPage from '@/components/common/AppPage.vue'
import { storeBrand, storeLook } from '@/subjects/brands/theme/stored'
import BookingPage from './index.vue'

it.each([
  [{}, undefined],
  [{ scene_code: 'holiday' }, '#'],
])('wears the look of its own store, not of the brand seen last, unless a link with %j asks for one', async (query, colour) => {
  storeLook('cold_start')
  storeBrand(7, 0)
  platform.api({
    'GET /geo/square/store/3': { store: { id: 3, name: '茶馆', merchant_id: 5 } },
    'GET /brand/detail': { id: 5, homepage_id: 50, mini_template: 'normal' },
  })
  const page = await openPage(BookingPage, { store_id: '3', ...query })
  const bar = () => (page.findComponent(AppPage).props('barColour') as string | undefined)?.[0]
  await vi.waitFor(() => expect(bar()).toBe(colour))
  // Back from another brand's page.
  storeLook('cold_start')
  storeBrand(7, 0)
  await callHook(page, 'show')
  expect(bar()).toBe(colour)
})

it('says that the store has paused as soon as its guests are told so', async () => {
  platform.pages.push({ route: 'pages/tab-booking/index', options: {} })
  const store = { id: 3, name: '茶馆', merchant_id: 5, business_hours: '00:00-24:00' }
  platform.api({ 'GET /geo/square/store/3': () => ({ store: { ...store } }) })
  const page = await openPage(BookingPage, { store_id: '3' })
  await vi.waitFor(() => expect(page.text()).toContain('茶馆'))
  expect(page.text()).not.toContain('暂停营业')
  store.business_hours = '暂停营业'
  uni.$emit('ws:notification', { category: 'order', route: '/pages/tab-booking/index?store_id=3' })
  await vi.waitFor(() => expect(page.text()).toContain('暂停营业'))
})
