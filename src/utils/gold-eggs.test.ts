import { expect, it } from 'vitest'
import { formatCount, parseAmount, splitEggText } from './gold-eggs'

const shown = (text: string) =>
  splitEggText(text)
    .map((segment) => (segment.kind === 'egg' ? '🥚' : segment.value))
    .join('|')

it.each([
  ['签到得+20金蛋', '签到得|+|🥚|20'],
  ['金蛋x3', '🥚|×3'],
  ['金蛋 X 3', '🥚|×3'],
  ['金蛋：-15', '🥚|-15'],
  ['GOLD EGGS 8', '🥚|8'],
  ['3 Gold Eggs left', '🥚|3| left'],
  ['共 1,000.5 鸭蛋', '共 |🥚|1,000.5'],
  ['100金蛋50', '🥚|100|50'],
  ['去金蛋商城看看', '去金蛋商城看看'],
])('%s', (text, expected) => expect(shown(text)).toBe(expected))

it('reads prices in any form', () => {
  expect(['1.2万', '1,299', 'x', null, Number.NaN, '¥9.90'].map(parseAmount)).toEqual([12000, 1299, 0, 0, 0, 9.9])
  expect([1286, -1234567, 12].map(formatCount)).toEqual(['1,286', '-1,234,567', '12'])
})
