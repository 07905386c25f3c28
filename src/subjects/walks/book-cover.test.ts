import { expect, it } from 'vitest'
import { coverOf, themeOf } from './book-cover'

it('gives a book the same numbers and pattern each time', () => {
  const numbers = (guide_key?: string) => [coverOf({ guide_key }).volume, coverOf({ guide_key }).issue]
  expect([numbers(), numbers('abc'), numbers('gz-001')]).toEqual([
    ['01', '01'],
    ['28', '03'],
    ['59', '12'],
  ])
  expect(coverOf({ guide_key: 'abc', issue_no: 7 })).toMatchObject({ volume: '07', issue: '07' })
  const on = coverOf({ guide_key: 'abc' }).pattern.flatMap((isOn, index) => (isOn ? [index] : []))
  expect(on).toEqual([3, 4, 6, 7, 16, 17, 18, 21, 23, 26, 30, 31, 32, 33, 36, 39, 41, 44, 45, 46])
})

it('says what a book is about, as far as it is known', () => {
  expect(
    [
      { title: '广州 Citywalk｜轻松不赶路 · 拍照出片' },
      { title: 'A|B|C' },
      { theme_tags: ['', '老街', '水边', '咖啡'] },
      { hook: '官方线路 · 老城慢行' },
      { city: '佛山' },
    ].map((book) => themeOf(book)),
  ).toEqual(['轻松不赶路 · 拍照出片', 'B｜C', '老街 · 水边', '老城慢行', '佛山漫步'])
  expect(coverOf({ end_point: ' 珠江边' })).toMatchObject({
    city: 'CITYWALK',
    way: '珠江边',
    figures: [
      [0, '站'],
      ['—', '公里'],
      ['—', '分钟步行'],
      ['半日', '建议时长'],
    ],
  })
  expect(coverOf({ city: '佛山' }).city).toBe('佛山')
})
