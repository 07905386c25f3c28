import { beforeEach, expect, it, vi } from 'vitest'
import { platform } from '@tests/platform'
import { APP_BUILD_ID, initBuildGuard } from './build-guard'

const ask = async (answer: object) => {
  platform.answers('request', { statusCode: 200, data: { code: 200, data: answer } })
  const result = initBuildGuard({ apiBase: 'http://127.0.0.1:1/api/v1/', brand: 'a b' })
  await vi.advanceTimersByTimeAsync(1200)
  return result
}

beforeEach(() => void vi.useFakeTimers())

it('clears the caches once after the build changed', async () => {
  platform.storage.set('page_config_home', 'old')
  expect(await ask({})).toMatchObject({ buildChanged: true, cleared: 1 })
  platform.storage.set('page_config_home', 'new')
  expect(await ask({})).toMatchObject({ buildChanged: false, cleared: 0 })
  expect(platform.storage.get('page_config_home')).toBe('new')
})

it.each([
  ['a newer build is the lowest allowed', { min_build: `${APP_BUILD_ID}1` }, 1],
  ['this build is the lowest allowed', { min_build: APP_BUILD_ID }, 0],
  ['nothing is asked for', { min_build: '', force: false }, 0],
  ['the server forces it', { force: true, notes: ' 修复 ' }, 1],
  ['it says so with a number', { force: 1, min_build: null }, 1],
  ['it says no with a text', { force: '0' }, 0],
])('asks for an update when it must: %s', async (_, answer, dialogs) => {
  platform.answers('showModal', { confirm: false })
  await ask(answer)
  expect(platform.calls('request')[0].url).toBe(`http://127.0.0.1:1/api/v1/mp/version?brand=a%20b&build=${APP_BUILD_ID}&version=&env=`)
  expect(platform.calls('showModal')).toHaveLength(dialogs)
  expect(platform.storage.get('mp_guard_remote')).toMatchObject({ data: answer })
})

it('applies a downloaded host update at once, but never over unsaved work', async () => {
  const manager = { applyUpdate: vi.fn(), onCheckForUpdate: vi.fn(), onUpdateFailed: vi.fn(), onUpdateReady: vi.fn() }
  Object.assign(uni, { getUpdateManager: () => manager })
  platform.answers('showModal', { confirm: false })
  initBuildGuard({ apiBase: '', brand: '' })
  const downloaded = manager.onUpdateReady.mock.calls[0]![0] as () => Promise<void>

  platform.pages.push({ route: 'pages/task/submit', options: {} })
  await downloaded()
  expect(manager.applyUpdate).not.toHaveBeenCalled()
  expect(platform.calls('showModal')).toHaveLength(1)

  platform.pages.pop()
  await downloaded()
  expect(manager.applyUpdate).toHaveBeenCalledOnce()
})
