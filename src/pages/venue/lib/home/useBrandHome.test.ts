import { beforeEach, expect, it, vi } from 'vitest'
import { callHook, openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { clearSession, saveSession } from '@/utils/auth'
import { readBrandEntry } from './entry'
import { useBrandHome } from './useBrandHome'
import { useStaffTools } from './useStaffTools'

beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.spyOn(console, 'error').mockImplementation(() => {})
  saveSession('token', { id: 1 })
})

const sent = (path: string) => platform.requests.filter((request) => request.path === path).length

async function openHome() {
  platform.api({ 'GET /brand/detail': { id: 7, homepage_id: 12, name: '一盏茶社', fans_count: 0, is_followed: true, favorite_count: 3 } })
  const home = useBrandHome(() => {})
  await home.start(readBrandEntry({ homepage_id: '12', brand_id: '5' }))
  return home
}

it('takes the number of the brand from its record when the address names its home', async () => {
  const { brandId, homepageId, state } = await openHome()
  expect([brandId.value, homepageId.value, state.value]).toEqual([7, 12, 'ready'])
})

it('follows once for two taps, never counts below nobody, and stays as it was when refused', async () => {
  const { follow, toggleFollow } = await openHome()
  platform.api({ 'POST /brand/unfollow': {}, 'POST /brand/follow': fail(500, '', 500) })
  await Promise.all([toggleFollow(), toggleFollow()])
  expect([sent('/brand/unfollow'), follow]).toEqual([1, { isOn: false, fans: 0 }])
  await toggleFollow()
  expect(follow).toEqual({ isOn: false, fans: 0 })
})

it('stays followed where an answer comes that was asked for before the tap, and takes the number of one that knows of it', async () => {
  const { follow, toggleFollow, refreshFollow } = await openHome()
  const answer = (is_followed: boolean) => platform.api({ 'GET /brand/detail': { id: 7, is_followed, fans_count: 5 } })
  platform.api({ 'POST /brand/follow': refreshFollow })
  for (const [isKnown, fans] of [
    [false, 6],
    [true, 5],
  ] as const) {
    answer(false)
    await refreshFollow()
    answer(isKnown)
    await toggleFollow()
    expect(follow).toEqual({ isOn: true, fans })
  }
})

it('takes students whose session has ended to the login, and others to its words', async () => {
  for (const isCampus of [false, true]) {
    const home = useBrandHome(() => {}, { isCampus })
    platform.api({ 'GET /brand/detail': { id: 7, is_followed: true }, 'POST /brand/unfollow': fail(50001, '请先登录') })
    await home.start(readBrandEntry({ id: '7' }))
    await home.toggleFollow()
    expect([home.follow.isOn, platform.calls('navigateTo').length]).toEqual([true, Number(isCampus)])
  }
})

it('asks on campus how the student stands with the brand', async () => {
  platform.api({
    'GET /brand/detail': { id: 7 },
    'GET /brand/follow/status': { followed: '1' },
    'GET /brand/favorite/status': { is_favorited: true },
  })
  const home = useBrandHome(() => {}, { isCampus: true })
  await home.start(readBrandEntry({ id: '7' }))
  await vi.waitFor(() => expect([home.follow.isOn, home.favorite.isOn]).toEqual([true, true]))
})

it('shows a kept brand at once and takes it back when refused', async () => {
  const { favorite, toggleFavorite } = await openHome()
  platform.api({ 'POST /brand/favorite': fail(500, '', 500) })
  const run = toggleFavorite()
  expect(favorite).toEqual({ isOn: true, count: 4 })
  await run
  expect(favorite).toEqual({ isOn: false, count: 3 })
  platform.api({ 'POST /brand/favorite': { is_favorited: false } })
  await toggleFavorite()
  expect([favorite, platform.calls('showToast').at(-1)?.title]).toEqual([{ isOn: false, count: 3 }, '操作失败，请重试'])
})

it('brings all that hangs on the brand also where it came only as the page was shown again', async () => {
  platform.api({ 'GET /brand/detail': fail(500, '', 500) })
  const whenKnown = vi.fn()
  const { model, page } = await openModel(() => useBrandHome(whenKnown))
  await model.start(readBrandEntry({ id: '7' }))
  platform.api({ 'GET /brand/detail': { id: 7 } })
  platform.requests.splice(0)
  await callHook(page, 'show')
  expect([model.state.value, sent('/brand/detail'), whenKnown.mock.calls.length]).toEqual(['ready', 1, 1])
  // What was there for the member who has left is none of the next one's business.
  clearSession()
  await callHook(page, 'show')
  expect([sent('/brand/detail'), whenKnown.mock.calls.length]).toEqual([2, 2])
})

it('says that a brand is gone only when the server does', async () => {
  const home = useBrandHome(() => {})
  platform.api({ 'GET /brand/detail': fail(500, '', 500) })
  await home.start(readBrandEntry({ id: '7' }))
  expect(home.state.value).toBe('error')
  platform.api({ 'GET /brand/detail': fail(404, '品牌不存在') })
  await home.refresh()
  expect(home.state.value).toBe('missing')
})

it('asks once for each brand and session who works there, and again after a failure', async () => {
  const { staff, check } = useStaffTools(() => ({ staffBrandId: 7, brandId: 7 }))
  platform.api({ 'GET /staff/brand/me': fail(500, '', 500) })
  await check()
  platform.api({ 'GET /staff/brand/me': { is_staff: true, permissions: ['staff.queue'] } })
  await check()
  await check()
  expect([sent('/staff/brand/me'), staff]).toEqual([2, { is_staff: true, can_verify: false }])
  saveSession('another-session-altogether', { id: 1 })
  platform.api({ 'GET /staff/brand/me': { is_staff: true, permissions: ['staff.verify'] } })
  await check()
  expect(staff.can_verify).toBe(true)
})

it('learns from the home of a brand who it is where the server has no record of it', async () => {
  platform.api({ 'GET /brand/detail': fail(404), 'GET /community/brand-home/12': { brand: { id: 7, name: '一盏茶社' } } })
  const home = useBrandHome(() => {})
  await home.start(readBrandEntry({ homepage_id: '12' }))
  expect([home.state.value, home.brandId.value, home.brand.value?.name]).toEqual(['ready', 7, '一盏茶社'])
})
