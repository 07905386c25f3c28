import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { platform } from '@tests/platform'
import { checkPackageUpdate } from './package-update'

const openURL = vi.fn()
const install = (versionCode: string) =>
  vi.stubGlobal('plus', {
    runtime: { appid: 'x', versionCode: '100', openURL, getProperty: (_: string, done: (info: object) => void) => done({ versionCode }) },
  })
const apk = { has_update: true, url: 'https://example.com/a.apk', package_type: 'apk', force_update: true }

beforeEach(() => install('7'))
afterEach(() => vi.stubGlobal('plus', undefined))

it('offers the package, cannot be waved away when forced, and asks the server every half hour only', async () => {
  platform.api({ 'GET /app/version': apk })
  expect(await checkPackageUpdate()).toEqual({ hasUpdate: true, packageType: 'apk' })
  await vi.waitFor(() => expect(openURL).toHaveBeenCalledWith(apk.url, expect.anything()))
  expect(platform.calls('showModal')[0]).toMatchObject({ showCancel: false })
  expect(platform.requests[0]!.data).toMatchObject({ version_code: 7, base_version_code: 100 })
  expect(await checkPackageUpdate()).toEqual({ skipped: true })
})

it('never opens an address that is no web address', async () => {
  openURL.mockClear()
  platform.api({ 'GET /app/version': { ...apk, url: 'intent://evil' } })
  await checkPackageUpdate()
  await new Promise((resolve) => setTimeout(resolve))
  expect(openURL).not.toHaveBeenCalled()
})

it('asks again after a failed check', async () => {
  expect(await checkPackageUpdate()).toHaveProperty('error')
  platform.api({ 'GET /app/version': { has_update: false } })
  expect(await checkPackageUpdate()).toEqual({ hasUpdate: false })
})

it.each([
  ['7', { lastAppliedCode: 7 }],
  ['6', { badCodes: [3, 7] }],
  ['8', { badCodes: [3] }],
])('settles a package that was waiting, installed is %s', async (installed, state) => {
  install(installed)
  platform.storage.set('app_update_state', { pendingCode: 7, badCodes: [3], lastCheckAt: Date.now() })
  await checkPackageUpdate()
  await vi.waitFor(() => expect(platform.storage.get('app_update_state')).toMatchObject({ pendingCode: 0, ...state }))
})
