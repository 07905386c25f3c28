import { expect, it } from 'vitest'
import { cardName } from './code-card'
import { clockSince, durationText } from './states'
import '../texts-sessions'

it('counts from the start of a session, past a day too', () => {
  const start = Date.parse('2026-05-01T02:00:00Z')
  const after = (seconds: number) => clockSince('2026-05-01 10:00:00', start + seconds * 1000)
  expect([after(-5), after(3600), after(100 * 3600 + 61)]).toEqual(['00:00:00', '01:00:00', '100:01:01'])
  expect(clockSince('10:00', start + 61_000, start)).toBe('00:01:01')
})

it('names hours and minutes only where there are any', () => {
  expect([59, 60, 61].map((minutes) => durationText('venueOrdersPage', minutes))).toEqual(['59 分钟', '1 小时', '1 小时 1 分钟'])
})

it.each([
  [200, '一二三四五六七八九十一二', '一二三四五六七八九十一二'],
  [200, '一二三四五六七八九十一二三', '一二三四五六七八九十一二…'],
  [100, '一二三四五六七八九十', '一二三四五六七八九…'],
])('cuts a name that a card of %i does not hold', (side, name, shown) => expect(cardName(name, side)).toBe(shown))
