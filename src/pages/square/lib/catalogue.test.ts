/*
 * Checks what places are called, where tapped brands and stores lead, and how a scanned ticket
 * outlives the lack of a session. The navigation tests call an opener and then read the addresses
 * that the faked platform recorded for navigateTo. One shared flag decides whether the brand pages
 * count as registered; it is set back to true before each test. The ticket test runs the same flow
 * twice, with the stored ticket carrying over from the first run to the second.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { fail, platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { squareEntryDisplayName } from './catalogue'
import { openSquareBrandEntry, openSquareStoreEntry } from './open-entry'
import { startScanTicketFlow } from '@/composables/scan-ticket'
import { getChangesMade } from '@/utils/request/changes'

/**
 * vi.mock is lifted above the imports, so what its factory uses must be hoisted as well. It is an
 * object rather than a plain boolean so that a test can flip the flag later and the mock sees it.
 */
const registered = vi.hoisted(() => ({ brandPages: true }))
vi.mock('@/utils/route-guard/registered-pages', () => ({
  isRegisteredPage: (url: string) => registered.brandPages || !url.startsWith('/pages/venue/'),
}))

// Kinds are cut again and again: 正佳广场购物中心 loses 购物中心, then 广场. 酒店 is itself a kind and stays, and
// 扇博物馆 stays because a single letter would be left. A name that is nothing but a bracket falls
// back to its trimmed self, and of two brackets only the last goes.
it.each([
  ['白云山风景区（南门）', '白云山'],
  ['天河商业广场', '天河'],
  ['正佳广场购物中心', '正佳'],
  ['广州·北京路步行街', '北京路'],
  ['湿地公园', '湿地'],
  ['酒店', '酒店'],
  ['扇博物馆', '扇博物馆'],
  ['茶垄上的民宿', '茶垄上的民宿'],
  [' （南门） ', '（南门）'],
  ['A(B)(C)', 'A(B)'],
  ['Grand Hyatt 酒店', 'GrandHyatt'],
])('calls the place %s %s', (name, shown) => expect(squareEntryDisplayName({ source_type: 'citywalk_spot', name })).toBe(shown))

it('leaves the name of a brand alone', () => expect(squareEntryDisplayName({ name: ' 拾光 影院公园 ' })).toBe('拾光 影院公园'))

const opened = () => platform.calls('navigateTo').map(({ url }) => String(url))

beforeEach(() => {
  registered.brandPages = true
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.spyOn(console, 'error').mockImplementation(() => {})
})

// source_id 9 wins over id 1, and the & of a brand_key must be encoded or it would split the
// query. An entry without an id opens nothing, even with a source_id.
it.each([
  [{ id: 1, source_type: 'citywalk_spot', source_id: 9 }, '/pages/citywalk/spot?id=9'],
  [{ id: 1, source_type: 'citywalk_food_brand', brand_key: 'a&b' }, '/pages/citywalk/food-brand?brand_key=a%26b'],
  [{ id: 1, source_type: 'citywalk_food_brand', source_id: 9 }, '/pages/citywalk/food-shop?id=9'],
  [{ source_type: 'citywalk_spot', source_id: 9 }, undefined],
])('opens the entry %j at %s', async (entry, url) => {
  await openSquareBrandEntry(entry)
  expect(opened()[0]).toBe(url)
})

// The number of the page wins over that of the merchant, also when the answer is wrapped in data.
// An answer without any number, or a failed request, ends at the web page of the brand.
it.each([
  [{ brand: { id: 3, homepage_id: 7, merchant_id: 8 } }, '/pages/venue/brand/index?homepage_id=7'],
  [{ data: { brand: { id: 3, merchant_id: 8 } } }, '/pages/venue/brand/index?id=8'],
  [{ brand: {} }, /^\/pages\/user\/webview\/index\?url=.*%2Fsquare%2Fbrand%2F3$/],
  [fail(500, '', 500), /webview/],
])('finds the page of a brand that answers %j', async (answer, url) => {
  platform.api({ 'GET /community/brand-home/3': answer })
  await openSquareBrandEntry({ id: 3 })
  expect(opened()[0]).toEqual(typeof url === 'string' ? url : expect.stringMatching(url))
})

// The second tap raises the counter before the first answer arrives. The first call then finds
// that its number is no longer the newest and opens nothing.
it('opens one page for two taps', async () => {
  platform.api({ 'GET /community/brand-home/3': { brand: { id: 3 } }, 'GET /community/brand-home/4': { brand: { id: 4 } } })
  await Promise.all([openSquareBrandEntry({ id: 3 }), openSquareBrandEntry({ id: 4 })])
  expect(opened()).toEqual(['/pages/venue/brand/index?id=4'])
})

it('shows what a brand offers while it has no page', async () => {
  registered.brandPages = false
  await openSquareBrandEntry({ id: 3 })
  expect(opened()).toEqual(['/pages/task/square?brand_id=3'])
})

it('opens restaurants of the walks apart from stores', () => {
  openSquareStoreEntry({ id: 4, source: 'citywalk' })
  openSquareStoreEntry({ id: 4 })
  // Without an id the store is ignored, which is why two addresses are expected from three calls.
  openSquareStoreEntry({ source: 'citywalk' })
  expect(opened()).toEqual(['/pages/citywalk/food-shop?id=4', '/pages/square/store-detail?id=4'])
})

it('keeps the ticket of a visitor until a member claims the newest one', async () => {
  const sent = () => platform.requests.map(({ path, data }) => `${path} ${JSON.stringify(data)}`)
  const ask = '/scan/ticket {"scan_type":"table","brand_id":0,"merchant_id":0,"store_id":12}'
  const changes = getChangesMade()
  // The claim is set to fail, yet the list of requests expects none to be sent before there is a
  // session.
  platform.api({ 'POST /scan/ticket': { ticket: 'first' }, 'POST /scan/claim': fail(500, '', 500) })
  await startScanTicketFlow('table', 12)
  expect([sent(), platform.storage.get('velquor_scan_ticket')]).toEqual([[ask], 'first'])

  saveSession('token', {})
  // Now a new ticket cannot be had, so the only one left to claim is the stored 'first'. It must
  // be gone afterwards, and the failed request must not show a toast.
  platform.api({ 'POST /scan/ticket': fail(500, '', 500), 'POST /scan/claim': {} })
  await startScanTicketFlow('table', 12)
  expect(sent().at(-1)).toBe('/scan/claim {"ticket":"first"}')
  expect(platform.storage.has('velquor_scan_ticket')).toBe(false)
  expect(platform.calls('showToast')).toEqual([])
  // The page, which loads meanwhile, need not ask twice.
  expect(getChangesMade()).toBe(changes)
})
