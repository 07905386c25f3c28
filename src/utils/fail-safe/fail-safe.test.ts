/*
 * Runs the wrapped operations and the blank-page check against a simulated platform. The first
 * group installs the wrappers, calls uni as any caller would, and reads the outcome from
 * callbacks, the page stack and the log. The second fakes the clock and the element query, calls
 * the mixin's onReady by hand and counts reloads and dialogs. Its cases share one page object and
 * the guard's module state, so their order matters.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { platform } from '@tests/platform'
import { logger } from '@/utils/log'
import { blankPageGuardMixin, installFailSafes } from '.'
import { notePageDrawn } from './blank-page'
import { rememberRenderError } from './render-error'

const log = vi.spyOn(logger, 'log')

describe('platform operations', () => {
  beforeEach(() => {
    log.mockClear()
    installFailSafes()
  })

  it('refuses a page that this build lacks, and only that', async () => {
    const fail = vi.fn()
    uni.navigateTo({ url: ' /pages/nowhere/index?id=1', fail })
    expect(fail).toHaveBeenCalledWith({ errMsg: 'navigateTo:fail page not registered: /pages/nowhere/index?id=1' })
    uni.navigateTo({ url: '/pages-h5/nowhere/index' })
    expect(platform.pages).toHaveLength(1)
    uni.navigateTo({ url: '/pages/login/index' })
    uni.navigateTo({ url: 'relative' })
    await vi.waitFor(() => expect(platform.pages.map(({ route }) => route)).toEqual(['pages/home/index', 'pages/login/index', 'relative']))
  })

  it('logs a failure that nobody asked about, once', async () => {
    installFailSafes()
    platform.fails('scanCode', 'no camera')
    uni.scanCode({})
    await vi.waitFor(() => expect(log.mock.calls).toEqual([['[api:scanCode:fail]', 'scanCode:fail no camera']]))
  })

  it('asks with the words of the host when it refuses ours', () => {
    const host = {
      showModal: ({ confirmText, success, fail }: UniApp.ShowModalOptions) =>
        confirmText
          ? fail!({ errMsg: 'showModal:fail confirmText length should not larger than 4 Chinese characters' })
          : success!({ confirm: true, cancel: false }),
    }
    // The wrapper keeps the host's first showModal and repeats the call on it without either
    // button text, so the retry takes the success branch and does not pass through the wrapper
    // again.
    installFailSafes(host as never)
    const success = vi.fn()
    host.showModal({ title: 'Sure?', confirmText: 'Open settings', success })
    expect(success).toHaveBeenCalledOnce()
  })
})

describe('a blank page', () => {
  const DELAY = 4000
  let rootHeight: number | undefined
  // It has no $root, so the check looks this object itself up among the drawn frames.
  const page = { route: 'pages/home/index' }
  const ready = async (options = {}) => {
    blankPageGuardMixin(options).onReady.call(page as never)
    await vi.advanceTimersByTimeAsync(DELAY)
  }

  beforeEach(() => {
    vi.useFakeTimers()
    const query: Record<string, unknown> = {
      exec: (done: (boxes: unknown[]) => void) => done([{ height: 700 }, rootHeight === undefined ? null : { height: rootHeight }]),
    }
    for (const step of ['in', 'select', 'selectViewport', 'boundingClientRect']) query[step] = () => query
    Object.assign(uni, { getUpdateManager: vi.fn(), createSelectorQuery: () => query })
  })

  // The first check heals. The second comes 4 seconds later, within the five-minute pause, and
  // asks; the third falls within the ten-minute pause for the same route and does nothing. These
  // cases must run before the page is noted as drawn, since nothing takes that mark back and a
  // missing root would then count as fine.
  it.each([0, undefined])('with a root of height %s is opened anew once, then asks, and does not ask twice', async (height) => {
    rootHeight = height
    platform.storage.set('page_config_home', 'stale')
    await ready()
    expect(platform.storage.has('page_config_home')).toBe(false)
    expect(platform.calls('reLaunch')).toHaveLength(1)
    await ready()
    await ready()
    expect(platform.calls('showModal')).toHaveLength(1)
  })

  it.each([
    ['is tall', 700],
    ['was drawn in a component of its own', undefined],
  ])('is none while its root %s, unless it broke while it was drawn', async (_, height) => {
    rootHeight = height
    notePageDrawn({ $root: page } as never)
    vi.advanceTimersByTime(15_000)
    await ready()
    expect(platform.calls('reLaunch')).toHaveLength(0)
    // An error 4 seconds old is within the 15 that count, so height and drawn mark no longer
    // matter; without autoFix the guard asks at once.
    rememberRenderError()
    await ready({ autoFix: false })
    expect(platform.calls('showModal')).toHaveLength(1)
  })

  it('is left alone when another page came to the front', async () => {
    rootHeight = 0
    platform.pages.push({ route: 'pages/login/index', options: {} })
    await ready()
    expect(platform.calls('reLaunch')).toHaveLength(0)
  })
})
