import { beforeEach, describe, expect, it, vi } from 'vitest'
import { createApp } from 'vue'
import { platform } from '@tests/platform'
import { allowOnAndroid } from '@/utils/android-permissions'
import { appShow } from '@/utils/app-hooks'
import { buildEnv } from '@/utils/build-env'
import { openPermissionSettings } from '@/utils/location'
import { handlePushClick, handleRuntimeError, installGlobalErrorHandlers, promptManualCode } from '.'
import { patchPermissionGuard } from './permission-patch'
import { patchScanCode } from './scan-patch'
import { checkStorageHealth } from './storage-health'

/** Each patch installs once per process; a test is a process of its own. */
beforeEach(() => {
  Object.assign(globalThis, { __velquorPermGuardPatched: undefined, __velquorAppScanPatched: undefined })
})

describe('the storage check', () => {
  const usage = (currentSize: number) =>
    Object.assign(uni, { getStorageInfoSync: () => ({ keys: [...platform.storage.keys()], currentSize, limitSize: 100 }) })

  it.each([
    [69, '正常；可写=Y', true],
    [70, '自动清缓存 1 键', false],
  ])('with %s %% in use says %s', (size, text, stays) => {
    usage(size)
    platform.storage.set('page_config_home', 'x')
    expect(checkStorageHealth()).toContain(text)
    expect(platform.storage.has('page_config_home')).toBe(stays)
    expect(platform.storage.has('_self_heal_probe')).toBe(false)
  })

  it('clears a storage that takes nothing any more, but not at every launch', () => {
    usage(10)
    platform.storage.set('page_config_home', 'x')
    const write = uni.setStorageSync
    uni.setStorageSync = (key: string, value: unknown) => {
      if (key === '_self_heal_probe') throw new Error('quota')
      write(key, value)
    }
    expect(checkStorageHealth()).toContain('写入探针失败(缓存已满/损坏) → 已清缓存 1 键')
    expect(checkStorageHealth()).toContain('正常；可写=N')
  })
})

function runOnAndroid(isGranted: () => boolean) {
  const requestPermissions = vi.fn((_, done: () => void) => done())
  class Intent {
    setData() {}
  }
  vi.stubGlobal('plus', {
    os: { name: 'Android' },
    android: {
      runtimeMainActivity: () => ({ getPackageName: () => '', startActivity: () => setTimeout(() => appShow.run()) }),
      importClass: () => Object.assign(Intent, { SDK_INT: 34, fromParts: () => '' }),
      invoke: () => (isGranted() ? 0 : -1),
      requestPermissions,
    },
  })
  return requestPermissions
}

describe('locating and choosing pictures', () => {
  it('refuses at once what the member denied, and asks for the rest', async () => {
    expect([patchPermissionGuard(), patchPermissionGuard()]).toEqual([true, false])
    const authorization = { locationAuthorized: 'denied' }
    Object.assign(uni, { getAppAuthorizeSetting: () => authorization })
    const locate = () => new Promise((resolve) => uni.getLocation({ success: resolve, fail: resolve }))
    expect(await locate()).toEqual({ errMsg: 'getLocation:fail auth deny', errCode: 'PERM_DENIED' })
    authorization.locationAuthorized = 'authorized'
    expect(await locate()).toMatchObject({ latitude: 31.2304 })
  })

  it('lets Android ask though it says denied, after a word on what for, and not again after a refusal', async () => {
    patchPermissionGuard()
    let isGranted = false
    const requestPermissions = runOnAndroid(() => isGranted)
    Object.assign(uni, { getAppAuthorizeSetting: () => ({ locationAuthorized: isGranted ? 'authorized' : 'denied' }) })
    // Closed by the phone's key, it is read all the same.
    platform.answers('showModal', { confirm: false })
    const locate = () => new Promise((resolve) => uni.getLocation({ success: resolve, fail: resolve }))
    expect(await Promise.all([locate(), locate()])).toMatchObject([{ errCode: 'PERM_DENIED' }, { errCode: 'PERM_DENIED' }])
    expect(await locate()).toMatchObject({ errCode: 'PERM_DENIED' })
    expect([requestPermissions.mock.calls.length, platform.calls('showModal').length]).toEqual([1, 1])
    // In the phone's settings one may have it ask every time, or allow it.
    await openPermissionSettings('location')
    expect([await locate(), requestPermissions.mock.calls.length]).toMatchObject([{ errCode: 'PERM_DENIED' }, 2])
    isGranted = true
    expect(await locate()).toMatchObject({ latitude: 31.2304 })
    vi.stubGlobal('plus', undefined)
  })

  it('leads from a closed camera and album to the settings, and asks once for photos and their places', async () => {
    patchPermissionGuard()
    const requestPermissions = runOnAndroid(() => false)
    Object.assign(uni, { getAppAuthorizeSetting: () => ({ cameraAuthorized: 'denied' }) })
    platform.answers('showModal', { confirm: false })
    const choose = (source: string) => new Promise((fail) => uni.chooseImage({ sourceType: [source], success: fail, fail }))
    expect(await choose('camera')).toEqual({ errMsg: 'chooseImage:fail cancel' })
    expect(platform.calls('showModal').at(-1)).toMatchObject({ confirmText: '去设置' })
    await allowOnAndroid('photoPlaces')
    expect(await choose('album')).toEqual({ errMsg: 'chooseImage:fail cancel' })
    expect(platform.calls('showModal').at(-1)).toMatchObject({ title: '需要相册权限', confirmText: '去设置' })
    expect(requestPermissions).toHaveBeenCalledTimes(2)
    vi.stubGlobal('plus', undefined)
  })
})

describe('scanning', () => {
  const scan = () => new Promise((resolve) => uni.scanCode({ kind: 'table', success: resolve, fail: resolve } as object))
  const typed = (content: string) => platform.answers('showModal', { confirm: true, cancel: false, content })

  it.each([
    ['cancelled, whatever else it says', 'fail cancel: no permission', 0, { errMsg: 'scanCode:fail cancel: no permission' }],
    ['without a scanner', 'not supported', 2, { result: 'A7', scanType: '', charSet: 'utf-8' }],
    ['without permission', 'auth denied', 1, { errMsg: 'scanCode:fail auth denied' }],
  ])('%s', async (_, reason, dialogs, answer) => {
    patchScanCode()
    platform.answers('scanCode', () => {
      throw { errMsg: `scanCode:${reason.startsWith('fail') ? '' : 'fail '}${reason}` }
    })
    typed(' A7 ')
    expect(await scan()).toEqual(answer)
    expect(platform.calls('showModal')).toHaveLength(dialogs)
    if (dialogs > 1) expect(platform.calls('showModal')[1]).toMatchObject({ placeholderText: '请输入桌号，比如 A3' })
  })

  it('asks for the code where there is no scanner at all, and takes it in groups, as orders show it; blanks are a cancel', async () => {
    delete (uni as { scanCode?: unknown }).scanCode
    patchScanCode()
    typed(' 5300 0003 9595')
    expect(await scan()).toMatchObject({ result: '530000039595' })
    typed('  ')
    expect(await scan()).toEqual({ errMsg: 'scanCode:fail cancel' })
    expect(platform.calls('showToast')[0]).toMatchObject({ title: '内容不能为空，请重新输入' })
    platform.fails('showModal')
    expect(await promptManualCode()).toBeNull()
  })
})

it('keeps the last ten runtime errors and tells the member of the first', async () => {
  vi.useFakeTimers()
  handleRuntimeError('__wxAppCode__ is not defined')
  for (let count = 1; count <= 11; count++) handleRuntimeError(`error ${count}`)
  await vi.advanceTimersByTimeAsync(400)
  expect((platform.storage.get('velquor_runtime_errors') as { message: string }[]).map(({ message }) => message)).toEqual(
    Array.from({ length: 10 }, (_, index) => `error ${11 - index}`),
  )
  expect(platform.calls('showModal')).toMatchObject([{ content: 'error 1' }])
})

it('confirms a reward after a tapped push message, unless the member has seen it', async () => {
  vi.useFakeTimers()
  platform.storage.set('last_content_reward_log_id', 5)
  handlePushClick({ title: '+10', params: { reward_log_id: '5' } })
  handlePushClick({ params: { reward_log_id: 6 } })
  await vi.advanceTimersByTimeAsync(1200)
  expect(platform.calls('showToast')).toMatchObject([{ title: '内容奖励到账' }])
})

describe('errors that no page caught', () => {
  it('are reported once, and not at all when they were dealt with', () => {
    const app = createApp({})
    installGlobalErrorHandlers(app)
    const render = (error: unknown) => app.config.errorHandler!(error, null, '')
    render({ isSilent401: true })
    platform.emit('onUnhandledRejection', { reason: { success: false, error: {}, timestamp: 1 } })
    expect(platform.calls('showToast')).toHaveLength(0)
    render(new Error(' broken '))
    expect(platform.calls('showToast')).toMatchObject([{ title: '系统遇到问题，请稍后再试' }])
    expect(platform.storage.get('guard_event_log')).toMatchObject([{ name: 'render_error' }])
  })

  it.each(['', 'sorvane'])('lead home from a page that does not exist, also in the edition "%s"', async (edition) => {
    buildEnv.brandTarget = edition
    installGlobalErrorHandlers(createApp({}))
    platform.pages.push({ route: 'x', options: {} })
    platform.emit('onPageNotFound', { path: 'pages/nowhere' })
    await vi.waitFor(() => expect(platform.pages.map(({ route }) => route)).toEqual(['pages/home/index']))
    buildEnv.brandTarget = ''
  })
})
