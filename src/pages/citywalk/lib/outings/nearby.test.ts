import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { placeOf, timeOf } from './nearby'
import { unbroken } from '@tests/unbroken'
import { useNearbyActivities } from './useNearbyActivities'

it.each([
  ['2020-3-7 10:00:00', '2020-03-09', unbroken('2020 年 3 月 7 日 至 2020 年 3 月 9 日')],
  ['2020-03-07 10:00', '2020-3-7 18:00', unbroken('2020 年 3 月 7 日 起')],
  ['', '2020-03-07', unbroken('截至 2020 年 3 月 7 日')],
  ['每周六', '', '每周六 起'],
  ['', '', '时间待公布'],
])('says when: %j to %j', (start_date, end_date, text) => expect(timeOf({ start_date, end_date })).toBe(text))

it.each([
  [{ distance_m: 0 }, '距离约 100 米内（直线）'],
  [{ distance_m: 1234 }, '距离约 1.2 公里（直线）'],
  [{ distance_m: -1, zone_name: '湖滨' }, '商圈：湖滨'],
  [{ distance_m: '' as never }, ''],
  [{ distance_m: 500, geo_precision: 'zone_center' }, '商圈：中心点位置'],
  [{}, ''],
])('says where: %j', (activity, text) => expect(placeOf(activity)).toBe(text))

it('stays in the city that was chosen while the phone still looked for the member', async () => {
  platform.api({ 'GET /citywalk/nearby-activity': { list: [] } })
  platform.fails('getLocation', 'timeout')
  const { model } = await openModel(useNearbyActivities)
  await model.open({ city: '杭州' })
  let find: (place: object) => void = () => {}
  platform.answers('getLocation', () => new Promise((resolve) => (find = resolve)))
  void model.locate()
  await flushPromises()
  model.browse('上海')
  find({ latitude: 30.3, longitude: 120.1 })
  await flushPromises()
  expect([model.mode.value, model.city.value]).toEqual(['city', '上海'])

  platform.answers('getLocation', { latitude: 30.3, longitude: 120.1 })
  await model.refresh()
  expect(model.mode.value).toBe('city')
})
