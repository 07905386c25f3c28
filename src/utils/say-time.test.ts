import { afterEach, expect, it } from 'vitest'
import { speak } from '@tests/language'
import { sayAgo, sayDay, sayMoment, saySpan } from './say-time'
import { unbroken } from '@tests/unbroken'

afterEach(() => speak('zh-CN'))

const now = Date.parse('2026-12-22T00:30:00+08:00')

it.each([
  ['2026-12-22 08:05:00', '今天 08:05', 'Today 08:05'],
  ['2026-12-21 23:50:00', '昨天 23:50', 'Yesterday 23:50'],
  ['2026-12-23 00:00:00', '明天 00:00', 'Tomorrow 00:00'],
  ['2026-12-22', '今天', 'Today'],
  ['2026-03-08 09:07:00', unbroken('3 月 8 日 09:07'), unbroken('Mar 8 09:07')],
  ['2027-01-03 07:38:00', unbroken('2027 年 1 月 3 日 07:38'), unbroken('Jan 3, 2027 07:38')],
  ['刚刚', '刚刚', '刚刚'],
  ['12-20 18:05', '12-20 18:05', '12-20 18:05'],
  [undefined, '', ''],
])('says %s as "%s"', async (value, chinese, english) => {
  expect(sayMoment(value, now)).toBe(chinese)
  await speak('en-US')
  expect(sayMoment(value, now)).toBe(english)
})

it.each([
  ['2026-12-21 09:00 - 2026-12-28 18:00', unbroken('昨天 09:00 - 12 月 28 日 18:00')],
  ['2026-12-24 09:00 - 2026-12-24 18:00', unbroken('12 月 24 日 09:00 - 18:00')],
  ['2026-12-29 09:00 - 2027-01-05 18:00', unbroken('12 月 29 日 09:00 - 1 月 5 日 18:00')],
  ['2026-12-29 - 2027-12-28', unbroken('2026 年 12 月 29 日 - 2027 年 12 月 28 日')],
  ['2026-12-24 - 2026-12-30', unbroken('12 月 24 日 - 12 月 30 日')],
  ['每周六 - 周日', '每周六 - 周日'],
  ['07-15 - 07-20', '07-15 - 07-20'],
  ['人均 50 - 80', '人均 50 - 80'],
  [undefined, ''],
])('says the period %s as "%s"', (value, words) => expect(saySpan(value, now)).toBe(words))

it('says a day without its clock', () => {
  expect(['2026-12-21', '2026-12-20'].map((day) => sayDay(day, now))).toEqual(['昨天', unbroken('12 月 20 日')])
})

it.each([
  ['2026-12-22 00:29:30', '刚刚'],
  ['2026-12-22 00:31:00', '刚刚'],
  ['2026-12-21 23:31:00', '59 分钟前'],
  ['2026-12-21 00:31:00', '23 小时前'],
  ['2026-12-16 00:30:00', '6 天前'],
  ['2026-12-05 10:00:00', unbroken('12 月 5 日')],
  ['上周', '上周'],
  [undefined, ''],
])('says of %j that it was %j', (value, words) => expect(sayAgo(value, now)).toBe(words))
