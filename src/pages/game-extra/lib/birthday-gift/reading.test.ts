import { expect, it } from 'vitest'
import { BIRTHDAY_STONES } from '@/game-kit/birthday/gifts'
import { bannerOf, normalizeBirthdayReading } from './reading'
import './texts'

it('reads what the server tells, whatever it calls it', () => {
  expect(normalizeBirthdayReading({ lucky_color: '红', element: '木', blessing: '天天开心', zodiac: '龙', lucky_number: 7 })).toMatchObject(
    {
      title: '龙',
      desc: '天天开心',
      luckyColors: ['#F44336', '#E8463A', '#EDAA45', '#4B3FE3'],
      luckyNumbers: ['7'],
      points: 0,
    },
  )
  expect(normalizeBirthdayReading({ luckyColors: ['#123456'], luckyNumbers: [3, null, 8] })).toMatchObject({
    luckyColors: ['#123456'],
    luckyNumbers: ['3', '8'],
  })
})

it('makes a whole reading out of nothing', () => {
  const { element, desc, luckyStone, luckyNumbers } = normalizeBirthdayReading(null, () => 0)
  expect(desc).toContain(`${element}命`)
  expect(BIRTHDAY_STONES).toHaveProperty(luckyStone)
  expect(luckyNumbers).toEqual([])
  expect(bannerOf('水')).toBe(bannerOf('unheard of'))
})
