import { beforeEach, describe, expect, test, vi } from 'vitest'
import { platform } from '@tests/platform'
import { checkOtherDevice } from './interceptor'
import {
  buildLoginUrl,
  clearSession,
  getAccessToken,
  getDeviceId,
  getOwnId,
  getPageUrl,
  getRefreshToken,
  isPublicRoute,
  isTokenExpiringSoon,
  normalizeRedirectTarget,
  onSessionCleared,
  onSessionSaved,
  returnAfterLogin,
  saveSession,
} from '.'

const DEVICE = 'device_1700000000000_abcdefghi'
const HOUR = 3600
beforeEach(() => {
  clearSession()
  platform.storage.set('auth_device_id', DEVICE)
})

describe('stored tokens', () => {
  test('lie reversed between two pieces of the device id', () => {
    saveSession('a.b/c', {}, HOUR, 'r')
    expect(platform.storage.get('auth_token')).toBe(encodeURIComponent('device_1c/b.abcdefghi'))
    saveSession('d', {})
    expect([getAccessToken(), getRefreshToken()]).toEqual(['d', 'r'])
  })

  test('survive a new device id and older forms, and are stored anew', () => {
    saveSession('head.body.signature', {}, HOUR, 'other.refresh.token')
    platform.storage.set('auth_device_id', 'device_1800000000000_zyxwvutsr')
    expect([getAccessToken(), getRefreshToken()]).toEqual(['head.body.signature', 'other.refresh.token'])
    platform.storage.set('auth_token', 'eyJhbGciOiJIUzI1NiJ9.eyJ1aWQiOjF9.Vb0nYk3JqkYw')
    expect(getAccessToken()).toBe('eyJhbGciOiJIUzI1NiJ9.eyJ1aWQiOjF9.Vb0nYk3JqkYw')
    expect(platform.storage.get('auth_token')).toContain('wYkqJ3kYn0bV.')
    platform.storage.set('auth_token', 'short%')
    expect(getAccessToken()).toBe('')
  })

  test.each([
    [23, true],
    [25, false],
    [-1, true],
  ])('%i hours before their end', (hours, isSoon) => {
    expect(isTokenExpiringSoon()).toBe(false)
    saveSession('t', {}, hours * HOUR)
    expect(isTokenExpiringSoon()).toBe(isSoon)
  })

  test.each(['has no room', 'keeps nothing'])('last as long as the app is open where the device %s', (trouble) => {
    const refuse = () => {
      throw new Error('exceeded the quota')
    }
    uni.setStorageSync = refuse
    if (trouble === 'keeps nothing') uni.getStorageSync = uni.removeStorageSync = refuse
    saveSession('t', { id: 7 }, HOUR, 'r')
    expect([getAccessToken(), getRefreshToken(), getOwnId(), isTokenExpiringSoon()]).toEqual(['t', 'r', 7, true])
    clearSession()
    expect([getAccessToken(), getOwnId()]).toEqual(['', 0])
  })

  test('go with the session, the device id stays', () => {
    saveSession('t', {}, HOUR, 'r')
    clearSession()
    expect([getAccessToken(), getRefreshToken(), getDeviceId()]).toEqual(['', '', DEVICE])
  })
})

test('addresses of pages and of the login page', () => {
  expect(getPageUrl({ route: 'pages/task/detail', options: { id: 5, from: '' } })).toBe('/pages/task/detail?id=5')
  // What a page was opened with is shared, copied and drawn as a code; the `token` of a gift is no session.
  const session = { token: 'a.b.c', refresh_token: 'r', user_info: '{"phone":"1"}' }
  expect(getPageUrl({ route: 'pages/a', options: { ...session, id: 5, mp_token: 'a.b.c' } })).toBe('/pages/a?id=5')
  expect(getPageUrl({ route: 'pages/a', options: { token: '9f', url: 'https://a.cn/h5web/?mp_token=a.b.c&id=5#top' } })).toBe(
    `/pages/a?token=9f&url=${encodeURIComponent('https://a.cn/h5web/?id=5#top')}`,
  )
  expect(buildLoginUrl('/pages/login/index?x=1')).toBe('/pages/login/index')
  expect(buildLoginUrl(encodeURIComponent(encodeURIComponent('pages/a/b?q=一')), '?logout=1')).toBe(
    `/pages/login/index?redirect=${encodeURIComponent('/pages/a/b?q=一')}&logout=1`,
  )
  // The "&" belongs to what is searched for.
  expect(['/pages/a?rate=100%', '/pages/a?q=x%26y', encodeURIComponent('/pages/a?q=x%26y')].map(normalizeRedirectTarget)).toEqual([
    '/pages/a?rate=100%',
    '/pages/a?q=x%26y',
    '/pages/a?q=x%26y',
  ])
  expect([isPublicRoute(''), isPublicRoute('pages/game/play'), isPublicRoute('pages/gamer')]).toEqual([false, true, false])
})

describe('after the login', () => {
  const steps = () =>
    ['navigateBack', 'switchTab', 'redirectTo', 'reLaunch'].flatMap((name) =>
      platform.calls(name).map(({ url }) => [name, url].filter(Boolean).join(' ')),
    )
  test.each([
    ['back', '', ['pages/a/b'], ['navigateBack']],
    ['home without a page below', '', [], ['switchTab /pages/home/index']],
    ['back to the page below', '/pages/a/b?x=1', ['pages/a/b'], ['navigateBack']],
    ['to a tab, without its query', '/pages/tab-task/index?x=1', ['pages/a/b'], ['switchTab /pages/tab-task/index']],
    ['to the page that asked', '/pages/c/d?x=1', ['pages/a/b'], ['redirectTo /pages/c/d?x=1']],
  ])('the member goes %s', async (_, target, below, expected) => {
    platform.pages.splice(0, Infinity, ...[...below, 'pages/login/index'].map((route) => ({ route, options: {} })))
    await returnAfterLogin(target)
    expect(steps()).toEqual(expected)
  })

  test('a page that cannot be opened leads home', async () => {
    platform.fails('redirectTo')
    platform.fails('reLaunch')
    await returnAfterLogin('/pages/gone')
    expect(steps()).toEqual(['switchTab /pages/home/index', 'redirectTo /pages/gone', 'reLaunch /pages/gone'])
  })
})

test('services follow the session, and none of them can break a login or a logout', async () => {
  const [saved, cleared] = [vi.fn(), vi.fn()]
  const broken = () => {
    throw new Error('x')
  }
  vi.spyOn(console, 'error').mockImplementation(() => {})
  onSessionSaved(broken)
  onSessionSaved(saved)
  const stops = [broken, cleared].map(onSessionCleared)
  saveSession('t', {})
  await vi.waitFor(() => expect(saved).toHaveBeenCalledOnce())
  clearSession()
  expect(cleared).toHaveBeenCalledOnce()
  stops.forEach((stop) => stop())
})

test('a member who keeps the login of their other phone logs in anew here', async () => {
  saveSession('a', { active_device_id: 'other' })
  platform.pages.push({ route: 'pages/home/index', options: {} })
  platform.answers('showModal', { confirm: false })
  await checkOtherDevice()
  expect([getAccessToken(), platform.calls('reLaunch')[0]?.url]).toEqual(['', buildLoginUrl('/pages/home/index')])
})
