import { beforeEach, expect, it, vi } from 'vitest'
import { fail, platform } from '@tests/platform'
import { citywalkApi } from '@/api/modules/citywalk'
import { saveSession } from '@/utils/auth'
import { autoLightNearbyFootprint, buildLocationQuery, chooseCity, cityState, locateCity } from '.'

const guangzhou = { city: '广州', label: '广东·广州', center: { lat: 23.13, lng: 113.26 } }
const allow = (locationAuthorized: string) => Object.assign(uni, { getAppAuthorizeSetting: () => ({ locationAuthorized }) })
const requestsTo = (path: string) => platform.requests.filter((request) => request.path === path)

beforeEach(() => {
  allow('authorized')
  platform.answers('getLocation', { latitude: 23.2, longitude: 113.3, accuracy: 20 })
  platform.api({ 'GET /citywalk/cities': { list: [guangzhou] }, 'GET /citywalk/locate-city': {} })
})

it.each([
  [
    'the city that the server names',
    () => platform.api({ 'GET /citywalk/locate-city': { city: '广州市' } }),
    { city: '广州', label: '广东·广州', supported: true },
  ],
  [
    'a city beyond the walks',
    () => platform.api({ 'GET /citywalk/locate-city': { city: '杭州市', province: '浙江省' } }),
    { city: '杭州', label: '浙江·杭州', supported: false },
  ],
  ['the nearest one', () => {}, { city: '广州', label: '广东·广州', supported: true }],
  [
    'no city far from all',
    () => platform.answers('getLocation', { latitude: 25, longitude: 113.3 }),
    { city: '', label: '当前位置', supported: false },
  ],
  ['the usual one without a reading', () => platform.fails('getLocation'), { city: '广州', label: '广东·广州', supported: true }],
  ['none without permission', () => allow('denied'), { city: '', label: '', supported: false }],
])('finds %s', async (_, prepare, result) => {
  prepare()
  await locateCity(true)
  expect(cityState.result).toEqual(result)
})

it('asks once, for all who want to know', async () => {
  await Promise.all([locateCity(true), buildLocationQuery(), buildLocationQuery('home')])
  expect(requestsTo('/citywalk/cities')).toHaveLength(1)
  expect(await buildLocationQuery('home')).toEqual({
    scene: 'home',
    coordinate_system: 'gcj02',
    latitude: expect.closeTo(23.2, 1),
    longitude: expect.closeTo(113.3, 1),
    location_source: 'wechat',
  })
})

it.each([
  ['the phone', allow],
  ['a mini program', (word: string) => platform.answers('getSetting', { authSetting: { 'scope.userLocation': word === 'authorized' } })],
])('finds whoever has allowed it to %s since, on whatever page, and looks once', async (_, tell) => {
  cityState.position = null
  tell('denied')
  await locateCity(true)
  await locateCity()
  expect([cityState.position, requestsTo('/citywalk/cities').length]).toEqual([null, 1])
  tell('authorized')
  await Promise.all([locateCity(), buildLocationQuery('home')])
  await locateCity()
  expect([!!cityState.position, requestsTo('/citywalk/cities').length]).toEqual([true, 2])
})

it('asks a mini program’s member once, also where the host notes no answer', async () => {
  platform.answers('getSetting', { authSetting: {} })
  platform.fails('authorize', 'privacy permission is not authorized')
  await locateCity(true)
  await locateCity()
  await buildLocationQuery('home')
  expect(platform.calls('authorize')).toHaveLength(1)
})

it('keeps no failure: whoever asks next learns the city, and the place is not read again', async () => {
  cityState.cities = []
  platform.api({ 'GET /citywalk/cities': fail(500), 'GET /citywalk/locate-city': fail(500) })
  await locateCity(true)
  expect(cityState.done).toBe(false)
  platform.api({ 'GET /citywalk/cities': fail(500), 'GET /citywalk/locate-city': { city: '杭州市', province: '浙江省' } })
  await locateCity()
  expect(cityState.result).toMatchObject({ city: '杭州', supported: true })
  platform.api({ 'GET /citywalk/cities': { list: [guangzhou] }, 'GET /citywalk/locate-city': { city: '广州市' } })
  await locateCity()
  await locateCity()
  expect([cityState.result.city, requestsTo('/citywalk/cities').length]).toEqual(['广州', 3])
  expect(uni.getLocation).toHaveBeenCalledTimes(1)

  platform.storage.set('citywalk_city', '上海')
  cityState.cities = []
  platform.api({ 'GET /citywalk/cities': fail(500) })
  await locateCity(true)
  expect(cityState.result).toMatchObject({ city: '上海', supported: true })
})

it('holds nobody up who asks again while the server hangs, and takes what comes late', async () => {
  vi.useFakeTimers()
  let answerLate: (answer: object) => void = () => {}
  vi.spyOn(citywalkApi, 'getCitywalkCities').mockReturnValueOnce(new Promise((resolve) => void (answerLate = resolve as never)))
  const first = locateCity(true)
  await vi.advanceTimersByTimeAsync(6000)
  expect(cityState.loading).toBe(false)
  await locateCity()
  answerLate({ list: [guangzhou] })
  await first
  expect(cityState).toMatchObject({ done: true, result: { city: '广州' } })
  vi.useRealTimers()
})

it('follows whoever walks on, holds no list up for it, and keeps the place that can’t be read anew', async () => {
  vi.useFakeTimers()
  const latitudeAfter = async (minutes: number) => {
    await vi.advanceTimersByTimeAsync(minutes * 60_000 + 1)
    const query = buildLocationQuery('square')
    await vi.advanceTimersByTimeAsync(2000)
    return (await query).latitude
  }
  // Out at sea, where maps and satellites agree.
  const at = (latitude: number) => platform.answers('getLocation', { latitude, longitude: 140, accuracy: 20 })
  at(23.2)
  await locateCity(true)
  at(23.3)
  expect([await latitudeAfter(2), await latitudeAfter(3)]).toEqual([23.2, 23.3])
  platform.fails('getLocation')
  expect(await latitudeAfter(5)).toBe(23.3)
  platform.answers('getLocation', () => new Promise((resolve) => setTimeout(resolve, 4000, { latitude: 23.4, longitude: 140 })))
  expect([await latitudeAfter(5), await latitudeAfter(1)]).toEqual([23.3, 23.4])
  vi.useRealTimers()
})

it('names the new city after a journey, and asks for none after a few streets', async () => {
  vi.useFakeTimers()
  const cityAt = async (latitude: number, city: string) => {
    platform.answers('getLocation', { latitude, longitude: 140, accuracy: 20 })
    platform.api({ 'GET /citywalk/locate-city': { city } })
    await vi.advanceTimersByTimeAsync(5 * 60_000 + 1)
    await locateCity()
    await vi.advanceTimersByTimeAsync(1000)
    return cityState.result.city
  }
  await locateCity(true)
  expect([await cityAt(30, '杭州市'), await cityAt(30.01, '别处'), await cityAt(31, '苏州市')]).toEqual(['杭州', '杭州', '苏州'])
  // Some seven kilometres at a time.
  expect([await cityAt(31.06, '无锡市'), await cityAt(31.12, '无锡市')]).toEqual(['苏州', '无锡'])
  vi.useRealTimers()
})

it('does without what a server never offers, and asks it once', async () => {
  platform.api({ 'GET /citywalk/cities': fail(404), 'GET /citywalk/locate-city': fail(404) })
  await locateCity(true)
  expect(cityState).toMatchObject({ done: true, result: { city: '', label: '当前位置' } })
  platform.api({ 'GET /citywalk/cities': fail(80006) })
  await locateCity(true)
  expect(cityState.done).toBe(false)
})

it.each(['广州', { city: '广州', label: '羊城' }])('follows the choice %j without asking for a place', async (stored) => {
  platform.storage.set('citywalk_city', stored)
  expect(await buildLocationQuery('mall', true)).toEqual({
    scene: 'mall',
    coordinate_system: 'gcj02',
    city_code: '广州',
    location_source: 'manual',
  })
  expect(uni.getLocation).not.toHaveBeenCalled()
  await chooseCity('')
  expect(await buildLocationQuery()).toMatchObject({ location_source: 'wechat' })
})

it('lights up the nearest place, and rests for half an hour where it has been', async () => {
  vi.useFakeTimers()
  // Out at sea, where maps and satellites agree.
  const loc = { latitude: 23.2, longitude: 140, accuracy: 20 }
  platform.answers('getLocation', loc)
  const light = async (options: object) => {
    const result = autoLightNearbyFootprint(options)
    await vi.advanceTimersByTimeAsync(1500)
    return result
  }
  platform.api({
    'GET /footprint/nearby': {
      items: [
        { spot_id: 1, lighted: 1 },
        { spot_id: 2, distance_m: 90 },
      ],
    },
    'POST /footprint/light': { ok: true, reward: 5, name: '骑楼', seq_no: 3 },
  })
  expect(await light({ loc })).toBeNull()
  saveSession('token', {})
  expect(await light({ loc, radius: 100, limit: 50 })).toEqual({ nearby: 1, lit: true, reward: 5, name: '骑楼' })
  expect(requestsTo('/footprint/nearby')[0]!.data).toEqual({ lat: 23.2, lng: 140, radius: 150, limit: 20 })
  expect(requestsTo('/footprint/light')[0]!.data).toMatchObject({
    spot_id: 0,
    samples: [{ lat: 23.2 }, { lat: 23.2 }],
    client_token: expect.stringMatching(/^auto:\d+$/),
  })
  expect(platform.calls('showToast')[0].title).toBe('点亮「骑楼」第 3 位，+5 金蛋')

  expect(await light({ loc: { ...loc, latitude: 23.201 } })).toBeNull()
  expect(await light({})).toBeNull()
  expect(await light({ loc: { ...loc, latitude: 23.21 } })).toEqual({ nearby: 1, lit: false })
  expect(platform.calls('showToast')[1].title).toBe('附近有 1 个可点亮的地点（最近 90 米）')
  expect(requestsTo('/footprint/light')).toHaveLength(1)
  vi.useRealTimers()
})
