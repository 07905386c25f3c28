import { expect, it, vi } from 'vitest'
import { fail, platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { readStorageSafe } from '@/utils/storage'
import { brandKeyOf, guestStore, hoursText, queueText, restaurantHome } from './restaurant'
import { useRestaurantHome } from './useRestaurantHome'

it.each([
  ['营业时间 10:00 至 22:00', '10:00-22:00'],
  ['9:30—21:00', '9:30-21:00'],
  ['11:00-14:00，17:00 ~ 21:30', '11:00-14:00, 17:00-21:30'],
  [' 全天 ', '全天'],
  [undefined, ''],
])('reads the hours %o', (hours, text) => {
  expect(hoursText(hours)).toBe(text)
})

it('names a store without its brackets, and counts hours that nobody can read as open', () => {
  expect(guestStore({ id: 1, store_name: '老店（南山店）', business_hours: '全天' })).toMatchObject({ name: '老店南山店', isOpen: true })
  expect(guestStore({ id: 1, store_name: '老店（南山店）', short_name: '南山（新）' }).name).toBe('南山（新）')
})

it('says how long a table takes, and what staying in touch brings', () => {
  expect([queueText(3), queueText(0)]).toEqual(['当前前方 3 桌 · 预计等 45 分钟', '当前无需排队'])
  const notes = restaurantHome({ brand: { private_rewards: { mp: 20 } } }).touch.map(({ note }) => note.split(' · ').at(-1))
  expect(notes).toEqual(['+20 金蛋', '完成任务得金蛋', '社群福利'])
})

it('takes the first name of the brand that a link has, and the oldest restaurant for one', () => {
  expect(brandKeyOf({ id: '3', homepage_id: '7' })).toBe('7')
  expect([2, 3].map((merchant_id) => restaurantHome({ brand: { merchant_id } }).isDining)).toEqual([true, false])
})

const BRAND = { id: 7, merchant_id: 7, homepage_id: 7, name: '一盏茶社', followers: 9, industry_code: 'dining' }

it('follows at once, once for two taps, and takes it back when the server refuses', async () => {
  saveSession('token', {})
  platform.api({ 'GET /community/brand-home/7': { brand: BRAND }, 'GET /geo/square/stores': { list: [{ id: 11 }] } })
  const page = useRestaurantHome(() => {})
  await page.open('7')
  const taps = [page.toggleFollow(), page.toggleFollow()]
  expect(page.follow).toEqual({ isOn: true, count: 10 })
  await Promise.all(taps)
  expect(platform.requests.filter(({ path }) => path === '/community/brand-follow')).toHaveLength(1)
  expect(page.follow).toEqual({ isOn: false, count: 9 })
  // Nor does it stay so where only the answer got lost.
  platform.api({
    'GET /community/brand-home/7': { brand: { ...BRAND, is_followed: true } },
    'POST /community/brand-follow': fail(504, '', 504),
  })
  await page.toggleFollow()
  await vi.waitFor(() => expect(page.follow.isOn).toBe(true))
})

it('asks for nothing without a brand, and tells the task tab which one it shows', async () => {
  platform.api({ 'GET /community/brand-home/7': { brand: { ...BRAND, industry_code: '' } } })
  const page = useRestaurantHome(() => {})
  await page.open('')
  expect([page.state.value, platform.requests]).toEqual(['missing', []])
  platform.api({ 'GET /community/brand-home/8': { brand: null } })
  await page.open('8')
  expect([page.state.value, platform.requests.splice(0).length]).toEqual(['missing', 1])
  await page.open('7')
  expect(platform.requests.map(({ path }) => path)).toEqual(['/community/brand-home/7', '/daren/announcements'])
  await page.openTasks()
  expect(readStorageSafe('pending_task_channel', {})).toEqual({
    channel: 'announcement',
    brand_id: 7,
    merchant_id: 7,
    brand_name: '一盏茶社',
  })
})
