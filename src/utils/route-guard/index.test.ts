import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { platform } from '@tests/platform'
import { MEMBER_ROUTES, PUBLIC_ROUTES, setMemoryToken } from '@/utils/auth'
import { guardedNavigate, routeGuardState, type Navigate } from '.'
import { installRouteGuard } from './install'

const DETAIL = '/pages/task/detail?id=1'
const go = (url: string, mode: 'navigateTo' | 'redirectTo' | 'switchTab' = 'navigateTo') =>
  guardedNavigate(url, {}, undefined, undefined, undefined, mode)
const opened = () =>
  ['navigateTo', 'redirectTo', 'switchTab', 'reLaunch'].flatMap((name) => platform.calls(name).map(({ url }) => `${name} ${url}`))
const wait = (time: number) => vi.advanceTimersByTimeAsync(time)

beforeEach(() => {
  vi.useFakeTimers()
  Object.assign(routeGuardState, { navigating: false, depth: 0, queue: [], queueTimer: undefined, lastKey: '' })
})
afterEach(() => void vi.useRealTimers())

it.each([
  ['switchTab', '/', 'switchTab /pages/home/index'],
  ['switchTab', '?from=push', 'switchTab /pages/home/index?from=push'],
  ['navigateTo', '/pages/tab-task/index', 'switchTab /pages/tab-task/index'],
  ['redirectTo', DETAIL, `redirectTo ${DETAIL}`],
  ['navigateTo', '/pages/login/index', 'navigateTo /pages/login/index?redirect=%2Fpages%2Ftask%2Fdetail%3Fid%3D7'],
  ['navigateTo', '/pages/login/index?logout=1', 'navigateTo /pages/login/index?logout=1'],
  ['navigateTo', '/pages/user/wallet?tab=2', 'navigateTo /pages/login/index?redirect=%2Fpages%2Fuser%2Fwallet%3Ftab%3D2'],
] as const)('%s %s', async (mode, url, expected) => {
  platform.pages.push({ route: 'pages/task/detail', options: { id: '7' } })
  await go(url, mode)
  expect(opened()).toEqual([expected])
})

it('asks visitors for the login on every page for members, and on no other', async () => {
  for (const route of MEMBER_ROUTES) {
    await go(`/${route}`)
    // Back on the home page.
    platform.pages.length = 1
  }
  expect(opened()).toEqual(MEMBER_ROUTES.map((route) => `navigateTo /pages/login/index?redirect=${encodeURIComponent(`/${route}`)}`))

  vi.clearAllMocks()
  for (const route of PUBLIC_ROUTES) await go(`/${route}`)
  expect(
    opened()
      .map((way) => way.split(/[ ?]/)[1])
      .sort(),
  ).toEqual(PUBLIC_ROUTES.map((route) => `/${route}`))
})

it('leaves nothing below the login page where only members are', async () => {
  platform.pages.push({ route: 'pages/user/security', options: {} })
  await go('/pages/user/wallet')
  expect(opened()).toEqual(['reLaunch /pages/login/index?redirect=%2Fpages%2Fuser%2Fwallet'])
})

it('opens a page for members once somebody is logged in', async () => {
  setMemoryToken('a.b.c')
  await go('/pages/user/wallet')
  expect(opened()).toEqual(['navigateTo /pages/user/wallet'])
  setMemoryToken('')
})

describe('several navigations', () => {
  it('counts a quick second tap once', async () => {
    for (const pause of [300, 800, 0]) {
      go(DETAIL)
      await wait(pause)
    }
    expect(opened()).toHaveLength(2)
  })

  it('opens one after the other, in their order', async () => {
    go(DETAIL)
    go('/pages/tab-task/index')
    await wait(30)
    go('/pages/brand/home/index')
    expect(opened()).toEqual([`navigateTo ${DETAIL}`])
    await wait(30)
    expect(opened()).toHaveLength(2)
    await wait(60)
    expect(platform.calls('navigateTo').map(({ url }) => url)).toEqual([DETAIL, '/pages/brand/home/index'])
  })

  it('gives up on one that hangs', async () => {
    const hanging = guardedNavigate(DETAIL, {}, () => {})
    const next = go('/pages/brand/home/index')
    const failure = expect(hanging).rejects.toThrow(`navigation timeout: ${DETAIL}`)
    await wait(8060)
    await failure
    await next
    expect(opened()).toEqual(['navigateTo /pages/brand/home/index'])
  })
})

it('does not guard a preview', async () => {
  window.history.replaceState({}, '', '/?preview=1')
  await Promise.all([go('/pages/user/wallet'), go('/pages/user/settings'), go('/pages/login/index')])
  expect(opened()).toEqual(['navigateTo /pages/user/wallet', 'navigateTo /pages/user/settings'])
  window.history.replaceState({}, '', '/')
})

it('stands before the platform, and tells a failure to its caller alone', async () => {
  const below = { navigateTo: vi.fn(), redirectTo: vi.fn(), switchTab: vi.fn(({ fail }) => fail({ errMsg: 'switchTab:fail' })) }
  const guarded = { ...below } as Record<keyof typeof below, Navigate>
  installRouteGuard(guarded)
  const fail = vi.fn()
  guarded.switchTab({ url: '/pages/home/index', fail })
  await wait(0)
  expect(fail).toHaveBeenCalledTimes(1)

  guarded.navigateTo({ url: '/pages/nowhere/index' })
  expect(below.navigateTo).toHaveBeenCalledWith({ url: '/pages/nowhere/index' })
  expect(platform.calls('reLaunch')).toEqual([])
})
