import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { barOf, timelineOf } from './timeline'
import { useFootprintMap } from './useFootprintMap'
import { useFootprints } from './useFootprints'

const place = (lat: number, lng: number) => ({ lat, lng })
const MAP = {
  cities: [
    { city: '杭州', zones_visited: 2, zones_total: 8, checkins: 3, ...place(30.27, 120.15) },
    { city: '厦门', zones_visited: 0, zones_total: 0, checkins: 0 },
  ],
  spots: [
    { zone_key: 'a', name: '湖滨', city: '杭州', at: '2026-04-01 09:00:00', ...place(30.25, 120.16) },
    { zone_key: 'b', name: '远处', city: '杭州', at: '', ...place(0, 120) },
    { zone_key: 'c', name: '龙井村', city: '杭州', at: '', ...place(30.22, 120.1) },
  ],
  lights: [{ point_id: 9, name: '断桥', seq_no: 1, total_users: 4, is_first: 1, ...place(30.26, 120.15) }],
  stats: { cities: 2, zones: 3, lights: 1, first_lights: 1 },
}

it('puts on the map what has a place, follows a row there, and frames a layer anew', async () => {
  platform.api({ 'GET /footprint/map': { data: MAP } })
  const { model: map } = await openModel(useFootprintMap)
  await map.open()
  expect(map.markers.map(({ id, name, level }) => [id, name, level])).toEqual([
    [1, '杭州', 2],
    [2, '湖滨', 1],
    [3, '龙井村', 1],
    [4, '断桥', 3],
  ])
  expect(map.way[0]!.points).toHaveLength(2)

  map.chooseMarker(4)
  expect([map.focus, map.selected]).toMatchObject([{ zoom: 14, centre: { latitude: 30.26 } }, 4])
  map.chooseLayer('spot')
  expect([map.focus, map.selected, map.markers.length]).toEqual([undefined, undefined, 2])
  expect(map.showEntry('spot', map.spots[2]!)).toBe(true)
  expect([map.focus, map.selected]).toMatchObject([{ zoom: 15, centre: { longitude: 120.1 } }, 2])

  const before = map.focus
  expect([map.showEntry('spot', map.spots[1]!), map.showEntry('city', map.cities[1]!)]).toEqual([false, false])
  expect(map.focus).toBe(before)
  expect(platform.calls('showToast').map(({ title }) => title)).toEqual(['这个地方还没有坐标', '这个城市还没有坐标'])
  map.chooseLayer('light')
  expect([map.way, map.markers.length]).toEqual([[], 1])
})

it('keeps what it knew when an answer lacks figures or fails, and says why nothing is found nearby', async () => {
  const stats = { cities: 2, zones: 3, checkins: 1, km_walk: 4.2 }
  platform.api({ 'GET /footprint/overview': { stats, cities: [], timeline: [], km_note: '估算' } })
  const { model } = await openModel(useFootprints)
  await model.open()
  platform.api({ 'GET /footprint/overview': { data: { stats: { checkins: 2 }, cities: null, timeline: null } } })
  await model.open()
  expect(model.record.value).toEqual({ stats: { ...stats, checkins: 2 }, cities: [], timeline: [], km_note: '估算' })
  for (const answer of [{ cities: MAP.cities }, fail(500)]) {
    platform.api({ 'GET /footprint/overview': answer })
    await model.open()
    expect(model.record.value?.stats.cities).toBe(2)
  }

  platform.fails('getLocation', 'auth deny')
  await model.lookAround()
  expect([model.nearby.value, platform.requests.filter(({ path }) => path.includes('nearby'))]).toEqual([undefined, []])
  platform.answers('getLocation', { latitude: 30.3, longitude: 120.1 })
  platform.api({ 'GET /footprint/nearby-lightable': fail(500) })
  await model.lookAround()
  await flushPromises()
  expect(platform.calls('showToast').map(({ title }) => title)).toEqual([
    '需要授权定位才能看到附近可点亮的位置',
    '获取附近位置失败，请稍后再试',
  ])
})

it('groups the timeline by day, in its order', () => {
  const now = Date.parse('2026-05-02T10:00:00+08:00')
  const events = [
    { type: 'light' as const, created_at: '2026-05-02 09:30:00' },
    { type: 'visit' as const, date: '2026-05-01' },
    { type: 'light' as const, created_at: '2026-05-01 08:00:00' },
    { type: 'like' as const },
  ]
  const days = (filter: 'all' | 'light') =>
    timelineOf(events, filter, now).map(({ date, entries }) => [date, entries.map(({ time }) => time)])
  expect(days('all')).toEqual([
    ['今天', ['09:30']],
    ['昨天', ['', '08:00']],
    ['', ['']],
  ])
  expect(days('light')).toEqual([
    ['今天', ['09:30']],
    ['昨天', ['08:00']],
  ])
  expect([barOf(0, 0), barOf(1, 200), barOf(9, 8)]).toEqual([4, 4, 100])
})
