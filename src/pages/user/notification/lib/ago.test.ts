import { expect, it } from 'vitest'
import { formatDetailTime, formatNewsTime, formatRelativeTime } from './ago'

const now = Date.parse('2026-05-10T12:00:00+08:00')

it.each([
  ['2026-05-10 11:59:01', '刚刚', '0分钟前'],
  ['2026-05-10 11:59:00', '1分钟前', '1分钟前'],
  ['2026-05-09 12:00:01', '23小时前', '23小时前'],
  ['2026-05-09 12:00:00', '1天前', '1天前'],
  ['2026-05-03 12:00:00', '2026-05-03', '2026-05-03 12:00'],
  [now + 60_000, '刚刚', '0分钟前'],
  ['下周', '', ''],
])('says of %s that it was %s', (time, inList, alone) => {
  expect([formatRelativeTime(time, now), formatDetailTime(time, now)]).toEqual([inList, alone])
})

it('has words of its own for news', () => {
  expect([formatNewsTime('2026-05-10 11:00:00', now), formatNewsTime('', now)]).toEqual(['1 小时前', ''])
})
