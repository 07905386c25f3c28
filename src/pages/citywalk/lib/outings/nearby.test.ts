import { expect, it } from 'vitest'
import { placeOf, timeOf } from './nearby'
import { unbroken } from '@tests/unbroken'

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
