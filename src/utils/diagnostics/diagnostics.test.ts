import { afterEach, describe, expect, it, vi } from 'vitest'
import { platform } from '@tests/platform'
import {
  buildDiagnosticsReport,
  captureRuntimeError,
  clearAppCache,
  clearStorageByLevel,
  closeDiagnosticsPanel,
  isSelfHealSuppressed,
  markLaunchStage,
  markSelfHeal,
  registerStorageKeys,
  runLaunchSelfHeal,
} from '.'

function fill(keys: string[]): void {
  for (const key of keys) platform.storage.set(key, 'x')
}
const keysLeft = () => [...platform.storage.keys()]

afterEach(() => void vi.useRealTimers())

describe('clearing the storage', () => {
  const session = ['auth_token', 'auth_device_id', 'appLocale', 'i18nPack:en-US']
  const caches = ['qv_platform_caps_v2', 'page_config_home', 'trial_list_7']

  it('takes what the server has too, and spares the rest by level', () => {
    registerStorageKeys({ prefixes: ['trial_list_'], keep: ['game_save_*'] })
    fill([...session, ...caches, 'game_save_snake', 'whatever'])
    expect(clearStorageByLevel()).toMatchObject({ level: 'cache', removed: 3, error: '' })
    expect(keysLeft()).toEqual(expect.arrayContaining([...session, 'game_save_snake', 'whatever']))
    clearStorageByLevel('all')
    expect(keysLeft().filter((key) => key !== 'storage_key_register')).toEqual([...session, 'game_save_snake'])
  })

  it('keeps the member logged in and logs what went', () => {
    fill([...session, ...caches])
    expect(clearAppCache('force-update')).toEqual({ removed: 3, keys: caches })
    expect(keysLeft()).toEqual([...session, 'guard_event_log'])
    expect(platform.storage.get('guard_event_log')).toMatchObject([{ name: 'clear_cache', detail: 'force-update|removed=3' }])
  })

  it('pauses for ten minutes after a heal', () => {
    vi.useFakeTimers()
    expect(isSelfHealSuppressed()).toBe(false)
    markSelfHeal('cache-auto')
    expect(isSelfHealSuppressed()).toBe(true)
    vi.advanceTimersByTime(10 * 60_000)
    expect(isSelfHealSuppressed()).toBe(false)
  })

  it('keeps the end of a long launch report and opens the home page', async () => {
    platform.storage.set('launch_diag_last', { at: 1, text: `first${'.'.repeat(3990)}` })
    const summary = runLaunchSelfHeal({ reason: 'launch-diag' })
    const { text } = platform.storage.get('launch_diag_last') as { text: string }
    expect(text).toHaveLength(4000)
    expect(text.endsWith(summary)).toBe(true)
    expect(platform.calls('reLaunch')[0]).toMatchObject({ url: '/pages/home/index' })
  })
})

describe('runtime errors', () => {
  it('opens one dialog at a time, none for refusals, and leaves the member in peace afterwards', async () => {
    vi.useFakeTimers()
    expect(buildDiagnosticsReport()).toContain('（无：App.onLaunch 之后的代码未执行）')
    platform.answers('showModal', () => new Promise(() => {}))

    captureRuntimeError('error', 'getLocation:fail auth deny')
    await vi.advanceTimersByTimeAsync(5000)
    expect(platform.calls('showModal')).toHaveLength(0)

    captureRuntimeError('error', 'first', 'at a\nat b')
    captureRuntimeError('error', 'second')
    for (let frame = 0; frame < 10; frame++) captureRuntimeError('error', 'in a frame loop')
    await vi.advanceTimersByTimeAsync(5000)
    expect(platform.calls('showModal')).toHaveLength(1)

    closeDiagnosticsPanel()
    captureRuntimeError('error', 'still in the loop')
    expect(platform.calls('showModal')).toHaveLength(1)
    await vi.advanceTimersByTimeAsync(5 * 60_000)
    captureRuntimeError('error', 'and much later')
    expect(platform.calls('showModal')).toHaveLength(2)
  })

  it('tells stages and errors in the report', () => {
    markLaunchStage('app:storage', 'fine')
    captureRuntimeError('promise', 'broken', 'Error: broken\n  at one\n  at two\n  at three')
    const report = buildDiagnosticsReport('测试')
    for (const line of ['Pembrik App 诊断（测试）', 'app:storage fine', '[promise] broken', '    Error: broken | at one | at two'])
      expect(report).toContain(line)
  })
})
