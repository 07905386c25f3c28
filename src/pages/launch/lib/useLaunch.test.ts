/*
 * Plays starts of the app against a fake clock and reads from the recorded platform calls which
 * page opened. Marks in the storage decide what kind of start it is, so they are set before load
 * reads them. The cases cover the timed way out, an interrupted splash, navigation that fails, the
 * watchdog and a start that heals itself.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { platform } from '@tests/platform'
import { CURRENT_GUIDE_VERSION, GUIDE_VERSION_KEY } from '@/utils/first-run'
import { useLaunch } from './useLaunch'

/**
 * Grouped by the name of the call, not by time: any switchTab comes first, then reLaunch, then
 * redirectTo.
 */
const opened = () => ['switchTab', 'reLaunch', 'redirectTo'].flatMap((name) => platform.calls(name).map(({ url }) => `${name} ${url}`))
/**
 * Sets up the shortest start, 1000 ms and straight home. It returns the storage, so a test can
 * chain a further mark.
 */
const guided = () => platform.storage.set('hasLaunched', true).set(GUIDE_VERSION_KEY, CURRENT_GUIDE_VERSION)

beforeEach(() => {
  vi.useFakeTimers()
  platform.api({ 'GET /home/newbie-tasks': {}, 'GET /home/hot-tasks': [], 'GET /home/hot-games': [], 'GET /home/hot-activities': [] })
})

afterEach(() => void vi.useRealTimers())

test.each([
  ['the first start', {}, 1400, 'redirectTo /pages/guide/index'],
  ['a guide with news', { hasLaunched: true }, 1200, 'redirectTo /pages/guide/index'],
  ['any other start', { hasLaunched: true, [GUIDE_VERSION_KEY]: CURRENT_GUIDE_VERSION }, 1000, 'switchTab /pages/home/index'],
])('%s leaves the splash in time', async (_, stored, delay, target) => {
  Object.entries(stored).forEach(([key, value]) => platform.storage.set(key, value))
  useLaunch().load()
  // One millisecond early nothing may have opened, yet the home requests are out already. The 5000
  // ms that follow go past the watchdog as well, which must not open a second page.
  await vi.advanceTimersByTimeAsync(delay - 1)
  expect(platform.requests).toHaveLength(4)
  expect(opened()).toEqual([])
  await vi.advanceTimersByTimeAsync(5000)
  expect(opened()).toEqual([target])
})

test('a member who leaves during the splash finds it going on', async () => {
  guided()
  const launch = useLaunch()
  launch.load()
  launch.show()
  launch.hide()
  // Long enough for both the dispatch at 1000 ms and the watchdog at 4000 ms, had hide not
  // cancelled them.
  await vi.advanceTimersByTimeAsync(9000)
  expect(opened()).toEqual([])
  // Coming back starts the full delay anew, hence the 1000 ms below.
  launch.show()
  await vi.advanceTimersByTimeAsync(1000)
  expect(opened()).toHaveLength(1)
})

test('when nothing opens, the member sees why and can try again', async () => {
  guided()
  // Both ways home have to fail, as goHome shows the diagnostics only after the second one.
  platform.fails('switchTab', 'timeout')
  platform.fails('reLaunch', 'timeout')
  vi.spyOn(uni, 'getWindowInfo').mockImplementation(() => {
    throw new Error('a phone that tells nothing of itself')
  })
  const launch = useLaunch()
  launch.load()
  await vi.advanceTimersByTimeAsync(9000)
  expect(launch.showsDiagnostics.value).toBe(true)
  expect(launch.diagnosticLines.value.join()).toContain('launch:reLaunch:fail reLaunch:fail timeout')

  platform.answers('switchTab', {})
  await launch.goHome('diag-manual')
  await launch.goHome('diag-manual')
  // One call failed at the dispatch and one succeeded. The last goHome finds the page already left
  // and calls nothing.
  expect(platform.calls('switchTab')).toHaveLength(2)
})

test('the watchdog takes a held start home and says so', async () => {
  // With this mark the dispatch at 1000 ms opens nothing, so only the watchdog is left, at 1000 +
  // 3000 = 4000 ms.
  guided().set('launch_diag_force', 1)
  const launch = useLaunch()
  launch.load()
  await vi.advanceTimersByTimeAsync(3999)
  expect(opened()).toEqual([])
  await vi.advanceTimersByTimeAsync(1)
  expect(opened()).toEqual(['switchTab /pages/home/index'])
  expect(platform.calls('showModal')[0]).toMatchObject({ title: '加载超时', showCancel: false })
})

test('a start that heals itself asks and waits for nothing else', async () => {
  guided().set('self_heal_force', 1)
  const launch = useLaunch()
  launch.load()
  // A healing start never begins to wait, so show must not set the usual timers going.
  launch.show()
  await vi.advanceTimersByTimeAsync(9000)
  expect(platform.requests).toEqual([])
  expect(opened()).toEqual(['reLaunch /pages/home/index'])
})
