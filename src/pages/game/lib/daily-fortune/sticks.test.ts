import { expect, it } from 'vitest'
import { drawStick, stickRecord, STICKS } from './sticks'

it('draws each of the six sticks', () => {
  expect([0, 0.2, 0.4, 0.6, 0.7, 0.99].map((fraction) => drawStick(fraction).luckyScore)).toEqual([95, 82, 70, 58, 50, 35])
  expect(STICKS.every(({ poem }) => poem.length === 4 && poem.every(([line]) => line.length === 7))).toBe(true)
})

it.each([
  [
    { created_at: '2026-07-14 10:30:00', title: '紫气东来' },
    { mark: '中签', markClass: 'normal', time: '07-14', name: '紫气东来' },
  ],
  [
    { date: '07-13', level: '上上签', name: '鸿运当头' },
    { mark: '上上签', markClass: 'best', time: '07-13', name: '鸿运当头' },
  ],
  [{ level: '大签' }, { mark: '大签', markClass: 'normal', time: '', name: '' }],
])('reads the record %j', (record, row) => {
  expect(stickRecord(record)).toEqual(row)
})
