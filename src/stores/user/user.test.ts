import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { flushPromises } from '@vue/test-utils'
import { fail, platform } from '@tests/platform'
import { clearSession, getAccessToken, getRefreshToken, getStoredUserInfo, saveSession } from '@/utils/auth'
import { useUserStore } from '.'
import '@/start/later/other-tabs'
import '@/start/member-keys'

const member = (id: number) => ({ id, nickname: '小满' }) as never
const bundle = { token: 'a.b.c', refresh_token: 'r', expires_in: 3600, user_info: member(12) }

beforeEach(() => {
  vi.useFakeTimers()
  for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockImplementation(() => {})
  clearSession()
})
afterEach(() => void vi.useRealTimers())

test('a login keeps the session and the newest profile, across a restart too', async () => {
  platform.api({ 'GET /user/profile': { id: 12, available_integral: 260, tags: null } })
  await useUserStore().login(bundle)
  expect(useUserStore().userInfo.tags).toEqual([])
  expect(getStoredUserInfo()).toMatchObject({ id: 12, nickname: '小满', available_integral: 260 })

  const store = useUserStore()
  store.$patch({ token: '', isLogin: false })
  store.init()
  expect([store.isLoggedIn, store.integralBalance]).toEqual([true, 260])
})

test('a login for somebody else ends logged out', async () => {
  platform.api({ 'GET /user/profile': { id: 15 } })
  const store = useUserStore()
  await expect(store.login(bundle)).rejects.toThrow('登录账号身份校验不一致，请重新登录')
  expect([store.isLoggedIn, store.userInfo.nickname, getAccessToken()]).toEqual([false, '', ''])
})

test('an answer without a token leaves the running session alone', async () => {
  saveSession('running', member(1))
  await expect(useUserStore().login({ token: '' })).rejects.toThrow('登录失败')
  expect(getAccessToken()).toBe('running')
})

test('a login does not wait for a slow profile, nor does it speak of one', async () => {
  platform.api({ 'GET /user/profile': () => new Promise(() => {}) })
  const login = useUserStore().login(bundle)
  await vi.advanceTimersByTimeAsync(6000)
  await expect(login).resolves.toBe(bundle)
  expect([useUserStore().isLoggedIn, platform.calls('showToast')]).toEqual([true, []])
})

test.each([
  [{ ok: 1 }, ''],
  [fail(500, 'x'), 88],
])('a channel scanned before the login is reported until it arrived', async (answer, storedScene) => {
  platform.storage.set('pending_channel_scene', 88)
  platform.api({ 'POST /channel/scan': answer })
  await useUserStore().login(bundle)
  expect(platform.requests.find(({ path }) => path === '/channel/scan')?.data).toEqual({ channel_id: 88, scan_type: 'miniprogram_code' })
  expect(uni.getStorageSync('pending_channel_scene')).toBe(storedScene)
})

test('a changed profile leaves tokens and expiry as they are now', async () => {
  const store = useUserStore()
  await store.login(bundle)
  saveSession('renewed', member(12), 7200, 'r2')
  const expire = platform.storage.get('auth_token_expire')
  platform.api({ 'PUT /user/profile': { nickname: '大满' } })
  await store.updateUserInfo({ nickname: '大满' })
  expect([getAccessToken(), getRefreshToken(), platform.storage.get('auth_token_expire')]).toEqual(['renewed', 'r2', expire])
  expect(getStoredUserInfo()?.nickname).toBe('大满')
})

test('whatever ends the session empties the store', async () => {
  const store = useUserStore()
  await store.login(bundle)
  clearSession()
  expect([store.isLoggedIn, store.userInfo.id]).toEqual([false, undefined])
  await store.login(bundle)
  await store.logout()
  expect([store.isLoggedIn, store.levelName]).toEqual([false, '普通用户'])
})

test('what a member leaves on the phone goes with the session, what a visitor did stays as they log in', async () => {
  const keysLeft = () => ['search_history', 'drama_watched_7', 'citywalk_city'].filter((key) => platform.storage.has(key))
  for (const key of ['search_history', 'drama_watched_7', 'citywalk_city']) platform.storage.set(key, 'x')
  await useUserStore().login(bundle)
  expect(keysLeft()).toHaveLength(3)
  clearSession()
  expect(keysLeft()).toEqual(['citywalk_city'])
})

test('what somebody was writing as their login ran out waits for them alone', async () => {
  const comesBackFor = async (id: number, leave = () => clearSession()) => {
    await useUserStore().login(bundle)
    platform.storage.set('typed_post', { text: 'half a story' })
    leave()
    expect(platform.storage.has('typed_post')).toBe(false)
    saveSession('next', member(id))
    await flushPromises()
    return platform.storage.has('typed_post')
  }
  expect(await comesBackFor(12)).toBe(true)
  expect(await comesBackFor(15)).toBe(false)
  expect(await comesBackFor(12, () => clearSession({ isByChoice: true }))).toBe(false)

  await useUserStore().login(bundle)
  platform.storage.set('typed_post', { text: 'half a story' })
  clearSession()
  platform.storage.set('typed_post', { text: 'half a story, and more' })
  saveSession('next', member(12))
  await flushPromises()
  expect(platform.storage.get('typed_post')).toEqual({ text: 'half a story, and more' })
})

test('a tab begins anew when another one has changed the member, and not for a renewed token', async () => {
  const [reload, replace] = (['reload', 'replace'] as const).map((name) => vi.spyOn(location, name).mockImplementation(() => {}))
  const tell = () => window.dispatchEvent(new Event('storage'))
  await useUserStore().login(bundle)
  saveSession('renewed', member(12))
  tell()
  expect(reload).not.toHaveBeenCalled()
  platform.storage.set('auth_user_info', member(15))
  tell()
  expect(reload).toHaveBeenCalledOnce()

  clearSession()
  saveSession('of another tab', member(15))
  platform.pages.push({ route: 'pages/login/index', options: {}, $page: { fullPath: '/pages/login/index?redirect=%2F%2Fevil.example' } })
  tell()
  expect(replace).toHaveBeenCalledExactlyOnceWith(`${location.origin}//evil.example`)
})

test('figures are read with care', async () => {
  const store = useUserStore()
  store.userInfo.user_level = 3
  expect(store.levelName).toBe('LV3 白银')
  store.userInfo.user_level = 9
  expect(store.levelName).toBe('LV9')
  store.updateBalance('5' as never)
  store.updateBalance(5)
  platform.api({ 'GET /user/profile': { available_integral: null, signature: null } })
  await store.getUserProfile()
  expect([store.integralBalance, store.userInfo.points]).toEqual([5, 5])

  platform.api({
    'GET /user/feature-flags': { a: '1', b: true },
    'GET /user/growth-panel': { growth_value: 7, level_info: { name: '铜' }, credit_score: null },
  })
  await Promise.all([store.fetchFeatureFlags(), store.fetchGrowthPanel(), store.fetchGrowthPanel()])
  expect([store.isFeatureEnabled('a'), store.isFeatureEnabled('b')]).toEqual([false, true])
  expect([store.growthValue, store.levelName, store.creditScoreText]).toEqual([7, '铜', '-'])

  platform.api({ 'GET /user/profile': { credit_score: 86 } })
  await store.getUserProfile()
  expect(store.creditScore).toBe(86)
  expect(platform.requests.filter(({ path }) => path === '/user/growth-panel')).toHaveLength(1)
})
