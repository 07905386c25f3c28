import { expect, it } from 'vitest'
import { seededRandom } from '@/game-kit/rules/random'
import { evaluateTwentyFourExpression } from './expression'
import { TWENTY_FOUR_DIFFICULTIES, TWENTY_FOUR_FALLBACK_HANDS } from './levels'
import { refusalOf, scoreTwentyFourRound, tokenOf, type Token } from './rules'
import { dealTwentyFour, solveTwentyFour } from './solver'

it.each(TWENTY_FOUR_DIFFICULTIES)(
  'deals hands of $id that its hint solves, and that are as hard as they should be',
  ({ id, minNumber, maxNumber }) => {
    const random = seededRandom(24, 1)
    const hands = Array.from({ length: 100 }, () => dealTwentyFour(id, random).cards)
    expect([Math.min(...hands.flat()), Math.max(...hands.flat())]).toEqual([minNumber, maxNumber])
    // Where chance finds nothing, a fixed hand takes its place.
    hands.push(dealTwentyFour(id, () => 0).cards)
    expect(hands.at(-1)).toEqual(TWENTY_FOUR_FALLBACK_HANDS[id])
    for (const cards of hands) {
      const { expression } = solveTwentyFour(cards, { difficultyId: id })!
      expect(evaluateTwentyFourExpression(expression, cards)).toMatchObject({ valid: true, value_number: 24 })
      const easiest = solveTwentyFour(cards, { requireDifficulty: false, maxSolutions: Infinity })!
      expect(easiest.expression.includes('/')).toBe(id === 'expert')
    }
  },
)

it('solves nothing where there is no way, or not four numbers', () => {
  expect([solveTwentyFour([1, 1, 1, 1]), solveTwentyFour([4, 6]), solveTwentyFour([4, 6, 1, 'x'])]).toEqual([
    undefined,
    undefined,
    undefined,
  ])
})

it.each([
  ['8 / (3 - 8 / 3)', 24],
  ['８', '表达式包含无法识别的字符“８”'],
  ['（8－3）', '表达式包含无法识别的字符“－”'],
  ['3 × 8 ÷ （ 8 ÷ 8 ）', '必须且只能使用四张数字牌各一次'],
  ['8 - 3 - 3 + 8', 10],
  ['8 - 3 * 8 / 3', 0],
  ['3 3 8 8', '表达式结构不完整'],
  ['-3 + 3 + 8 + 8', '运算符位置不正确'],
  ['8 + * 3', '运算符位置不正确'],
  ['8 +', '运算符缺少数字'],
  ['8 / (3 - 3)', '分母不能为 0'],
  ['()', '括号内缺少表达式'],
  ['8)', '右括号没有对应左括号'],
  ['(8 + 3', '左括号没有对应右括号'],
  [' ', '表达式不能为空'],
])('works out %s', (sum, expected) => {
  const result = evaluateTwentyFourExpression(sum, [3, 8, 3, 8])
  expect(result.valid ? result.value_number : result.error).toBe(expected)
})

it('lets no two numbers or signs follow each other, and no bracket close that is not open', () => {
  const card = (cardId: number): Token => ({ type: 'number', value: 3, cardId })
  const [plus, open, close] = ['+', '(', ')'].map(tokenOf) as [Token, Token, Token]
  const refused = (tokens: Token[]) => [card(1), plus, open, close].map((next) => refusalOf(tokens, next))
  const no = undefined
  expect(refused([])).toEqual([no, 'numberFirst', no, 'noClosing'])
  expect(refused([card(0)])).toEqual(['signFirst', no, 'signBefore', 'noClosing'])
  expect(refused([open, card(0)])).toEqual(['signFirst', no, 'signBefore', no])
  expect(refused([open, card(0), close, plus])).toEqual([no, 'numberFirst', no, 'noClosing'])
  expect(refused([card(1), plus])).toEqual(['cardUsed', 'numberFirst', no, 'noClosing'])
})

it.each([
  [{ elapsedSeconds: 60 }, { score: 420, stars: 3, time_bonus: 120 }],
  [{ elapsedSeconds: 61 }, { score: 418, stars: 2 }],
  [
    { elapsedSeconds: 20, hintsUsed: 1, undosUsed: 2 },
    { score: 290, stars: 2 },
  ],
  [
    { elapsedSeconds: 110, hintsUsed: 2 },
    { score: 100, stars: 1 },
  ],
  [
    { elapsedSeconds: 10, won: false },
    { score: 0, stars: 0, time_bonus: 0, remaining_seconds: 110 },
  ],
])('scores %o', (round, expected) => {
  expect(scoreTwentyFourRound({ won: true, difficultyId: 'easy', hintsUsed: 0, undosUsed: 0, ...round })).toMatchObject(expected)
})
