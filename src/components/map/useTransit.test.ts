import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { useTransit } from './useTransit'

// As on phones: a browser has no settings that a page could open.
vi.mock('@/utils/location/place', () => vi.importActual('@/utils/location/place?mp'))

const BRIDGE = { lat: 30.32, lng: 120.14 }
const LAKE = { lat: 30.25, lng: 120.16 }
const plan = { source: 'estimate', routes: [], nearest_stations: [] }
const place = (name: string, lat = 30.3) => ({ name, label: name, lat, lng: 120.1 })

it.each([
  ['auth deny', '定位权限未开启'],
  ['timeout', '定位超时'],
  ['no signal', '无法获取当前位置'],
])('says why there is no start after "%s", and offers to choose one', async (reason, words) => {
  platform.fails('getLocation', reason)
  const ask = vi.fn()
  const { model } = await openModel(() => useTransit(ask, () => '杭州'))
  await model.planTo()
  expect(model.transit).toMatchObject({ isPicking: true, isBusy: false, problem: expect.stringContaining(words) })
  expect(ask).not.toHaveBeenCalled()
})

it('keeps the name of a chosen start and the destination over every further question', async () => {
  platform.answers('getLocation', { latitude: BRIDGE.lat, longitude: BRIDGE.lng })
  const ask = vi.fn().mockResolvedValue(plan)
  const { model } = await openModel(() => useTransit(ask, () => '杭州'))
  await model.planTo(LAKE)
  expect(model.transit.start).toMatchObject({ lat: expect.closeTo(BRIDGE.lat, 1), label: '当前位置' })
  model.pick(place('没有坐标', 0))
  model.pick(place('武林门'))
  await flushPromises()
  await model.plan()
  expect(ask.mock.calls.map(([from, to]) => [from.lat, to])).toEqual([
    [expect.closeTo(BRIDGE.lat, 1), LAKE],
    [30.3, LAKE],
    [30.3, LAKE],
  ])
  expect(model.transit.start?.label).toBe('武林门')
})

it('goes by the word that stands there, not by the one that was searched before', async () => {
  platform.answers('getLocation', { latitude: BRIDGE.lat, longitude: BRIDGE.lng })
  platform.api({ 'GET /citywalk/place-search': ({ data }: { data?: { keyword?: string } }) => ({ list: [place(data!.keyword!)] }) })
  const { model } = await openModel(() => useTransit(vi.fn().mockResolvedValue(plan), () => '杭州'))
  model.word.value = '湖滨'
  await model.search()
  expect(model.transit.start?.label).toBe('湖滨')
  model.type('龙井')
  await vi.waitFor(() => expect(model.found.value[0]?.name).toBe('龙井'))
  model.word.value = '武林'
  await model.search()
  expect(model.transit.start?.label).toBe('武林')
})

it('leads whoever refused to tell their place to the settings, and starts there', async () => {
  platform.answers('getSetting', { authSetting: { 'scope.userLocation': false } })
  platform.fails('getLocation', 'auth deny')
  platform.answers('openSetting', () => platform.answers('getLocation', { latitude: BRIDGE.lat, longitude: BRIDGE.lng }))
  const { model } = await openModel(() => useTransit(vi.fn().mockResolvedValue(plan), () => '杭州'))
  await model.planTo()
  expect([model.transit.start, platform.calls('showModal').length]).toEqual([undefined, 0])
  await model.useOwnPlace()
  expect(model.transit.start?.label).toBe('当前位置')
})
