import { expect, it, vi } from 'vitest'
import { platform } from '@tests/platform'
import { appShow } from '@/utils/app-hooks'
import {
  distanceBetween,
  getGcj02Location,
  getLocationCompat,
  getLocationOnce,
  getLocationWithFallbacks,
  getPermissionStatus,
  openPermissionSettings,
  requestLocationPermission,
  wgs84ToGcj02,
} from '.'

const beijing = { latitude: 39.915, longitude: 116.404 }

it('moves satellite readings to where Chinese maps put them, and only there', () => {
  const moved = wgs84ToGcj02(beijing)
  expect(moved.latitude).toBeCloseTo(39.916404, 5)
  expect(moved.longitude).toBeCloseTo(116.410244, 5)
  expect(wgs84ToGcj02({ latitude: 48.85, longitude: 2.35 })).toEqual({ latitude: 48.85, longitude: 2.35 })
  expect(distanceBetween({ latitude: 0, longitude: 0 }, { latitude: 0, longitude: 1 })).toBeCloseTo(111195, 0)
})

it.each([
  [
    { latitude: 0, longitude: 0 },
    { reason: 'unavailable', errMsg: 'getLocation:fail empty coords' },
  ],
  [
    { latitude: 'x', longitude: 1 },
    { reason: 'unavailable', errMsg: 'getLocation:fail empty coords' },
  ],
  [
    () => {
      throw { errMsg: 'getLocation:fail auth deny' }
    },
    { reason: 'denied', errMsg: 'getLocation:fail auth deny' },
  ],
  [
    () => {
      throw new Error('broken')
    },
    { reason: 'unavailable', errMsg: 'broken' },
  ],
])('gives a reason for a reading of %j', async (reading, error) => {
  platform.answers('getLocation', reading)
  await expect(getLocationOnce('gcj02')).rejects.toEqual(error)
})

it('waits no longer than it was told', async () => {
  vi.useFakeTimers()
  platform.answers('getLocation', () => new Promise(() => {}))
  const location = expect(getLocationOnce('gcj02', { timeout: 3000 })).rejects.toMatchObject({ reason: 'timeout' })
  await vi.advanceTimersByTimeAsync(3000)
  await location
  vi.useRealTimers()
})

it('converts a satellite reading where maps are refused', async () => {
  platform.answers('getLocation', ({ type }: { type: string }) => {
    if (type === 'gcj02') throw { errMsg: 'getLocation:fail not supported' }
    return beijing
  })
  const position = { ...wgs84ToGcj02(beijing), coordsType: 'gcj02', fallback: true }
  expect(await getGcj02Location()).toMatchObject(position)
  const success = vi.fn(() => {
    throw new Error('page broke')
  })
  const complete = vi.fn()
  await getLocationCompat({ success, complete })
  expect(success).toHaveBeenCalledWith({ ...position, speed: 0, accuracy: 0 })
  expect(complete).toHaveBeenCalled()
})

it('tries three ways on a walk', async () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})
  platform.answers('getLocation', ({ type }: { type: string }) => {
    if (type === 'wgs84') throw { errMsg: 'getLocation:fail' }
    return beijing
  })
  expect(await getLocationWithFallbacks()).toMatchObject({ ...beijing, via: 'gcj02' })
  expect(warn).toHaveBeenCalledTimes(2)
})

it('reads permissions where the platform tells them, and else learns from the place itself', async () => {
  vi.stubGlobal('navigator', {})
  await requestLocationPermission()
  expect((await getPermissionStatus()).location).toBe('granted')
  platform.fails('getLocation')
  await getLocationOnce('wgs84').catch(() => {})
  expect(await getPermissionStatus()).toEqual({
    platform: 'app',
    location: 'unknown',
    camera: 'unknown',
    album: 'unknown',
    notification: 'unknown',
  })
  Object.assign(uni, {
    getAppAuthorizeSetting: () => ({ locationAuthorized: 'authorized', cameraAuthorized: 'denied', albumAuthorized: 'not determined' }),
  })
  expect(await getPermissionStatus()).toEqual({
    platform: 'app',
    location: 'granted',
    camera: 'denied',
    album: 'unknown',
    notification: 'unknown',
  })
  // The host's own refusal is changed in the phone's settings, and that of its program in the host's.
  const openAppAuthorizeSetting = vi.fn(({ success }: { success: (result: object) => void }) => success({}))
  Object.assign(uni, { openAppAuthorizeSetting })
  const settings = openPermissionSettings('camera')
  await vi.waitFor(() => expect(openAppAuthorizeSetting).toHaveBeenCalled())
  await Promise.resolve()
  appShow.run()
  expect(await settings).toEqual({ ok: true })
  expect([openAppAuthorizeSetting.mock.calls.length, platform.calls('openSetting').length]).toEqual([1, 0])
  expect(await openPermissionSettings('location')).toEqual({ ok: true })
  expect(platform.calls('openSetting')).toHaveLength(1)
  platform.fails('openSetting')
  Reflect.deleteProperty(uni, 'openAppAuthorizeSetting')
  expect(await openPermissionSettings()).toEqual({ ok: false })
})

it.each([
  ['authorized', true],
  ['denied', false],
])('takes a place that cannot be read for no refusal: %s', async (answer, isAllowed) => {
  platform.fails('getLocation')
  const getAppAuthorizeSetting = vi.fn().mockReturnValueOnce({}).mockReturnValue({ locationAuthorized: answer })
  Object.assign(uni, { getAppAuthorizeSetting })
  expect(await requestLocationPermission()).toBe(isAllowed)
})

it('asks nobody twice whether the mini program’s host may know the place, and opens the settings that hold the refusal', async () => {
  const { isPlaceExact, openPermissionSettings, requestLocationPermission } =
    await vi.importActual<typeof import('./permissions')>('./permissions?mp')
  const opened: string[] = []
  const open =
    (name: string) =>
    ({ success }: { success: (result: object) => void }) => {
      opened.push(name)
      success({})
      setTimeout(() => appShow.run())
    }
  // Android says so before anybody was asked, too.
  Object.assign(uni, {
    getAppAuthorizeSetting: () => ({ locationAuthorized: 'denied' }),
    openSetting: open('program'),
    openAppAuthorizeSetting: open('phone'),
  })
  platform.answers('getSetting', { authSetting: { 'scope.userLocation': false } })
  expect([await requestLocationPermission(), platform.calls('getLocation').length]).toEqual([false, 0])
  await openPermissionSettings('location')
  platform.answers('getSetting', { authSetting: {} })
  platform.fails('authorize', 'system permission denied')
  expect(await requestLocationPermission()).toBe(false)
  await openPermissionSettings('location')

  platform.answers('getSetting', { authSetting: { 'scope.userLocation': true } })
  platform.fails('getLocation', 'system permission denied')
  expect([await requestLocationPermission(), await requestLocationPermission()]).toEqual([false, false])
  expect(platform.calls('getLocation')).toHaveLength(1)
  await openPermissionSettings('location')
  expect(opened).toEqual(['program', 'phone', 'phone'])

  // There they may have chosen to be asked.
  platform.answers('getLocation', beijing)
  expect(await requestLocationPermission()).toBe(true)

  // How exactly an iPhone tells the place is for its own settings.
  expect(await isPlaceExact()).toBe(true)
  Object.assign(uni, { getAppAuthorizeSetting: () => ({ locationAuthorized: 'authorized', locationAccuracy: 'reduced' }) })
  expect(await isPlaceExact()).toBe(false)
  await openPermissionSettings('location')
  expect(opened.at(-1)).toBe('phone')
})
