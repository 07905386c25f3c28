/** Works out what a member has put together, and says what is wrong with it. */
import { t, type TextKeys } from '@/utils/i18n'
import { add, divide, makeTwentyFourFraction, multiply, subtract, type Fraction } from './fraction'
import { sortedNumbers } from './solver'

interface Valid {
  valid: true
  error: ''
  expression: string
  value: Fraction
  value_number: number
  used_numbers: number[]
}
export type Evaluation = Valid | { valid: false; error: string }

const SUMS: Record<string, { rank: number; sum: typeof add }> = {
  '+': { rank: 1, sum: add },
  '-': { rank: 1, sum: subtract },
  '*': { rank: 2, sum: multiply },
  '/': { rank: 2, sum: divide },
}
/** How signs are written on screen and by keyboards. */
const PLAIN: Record<string, string> = { '×': '*', '✕': '*', '÷': '/', '（': '(', '）': ')' }

const wrong = (key: TextKeys['twentyFourPage'], values?: Record<string, string>) => new Error(t(`twentyFourPage.${key}`, values))

function split(expression: string): string[] {
  const tokens = expression.replace(/[×✕÷（）]/g, (sign) => PLAIN[sign]!).match(/\d+|\S/gu) ?? []
  const unknown = tokens.find((token) => !/^(?:\d+|[-+*/()])$/.test(token))
  if (unknown) throw wrong('unknownSign', { sign: unknown })
  if (!tokens.length) throw wrong('nothingThere')
  return tokens
}

/** With a stack of values and one of signs that wait for their right side. */
function workOut(tokens: string[]): { value: Fraction; used: number[] } {
  const values: Fraction[] = []
  const signs: string[] = []
  const used: number[] = []
  function apply() {
    const sign = SUMS[signs.pop()!]
    const [right, left] = [values.pop(), values.pop()]
    if (!sign || !left || !right) throw wrong('numberMissing')
    values.push(sign.sum(left, right))
  }

  tokens.forEach((token, i) => {
    if (/\d/.test(token)) {
      values.push(makeTwentyFourFraction(token))
      used.push(Number(token))
    } else if (token === '(') signs.push(token)
    else if (token === ')') {
      if (!signs.includes('(')) throw wrong('notOpened')
      while (signs.at(-1) !== '(') apply()
      signs.pop()
      if (!values.length) throw wrong('emptyInside')
    } else {
      const before = tokens[i - 1]
      if (!before || before === '(' || before in SUMS) throw wrong('signMisplaced')
      while (signs.length && signs.at(-1) !== '(' && SUMS[signs.at(-1)!]!.rank >= SUMS[token]!.rank) apply()
      signs.push(token)
    }
  })
  if (signs.includes('(')) throw wrong('notClosed')
  while (signs.length) apply()
  if (values.length !== 1) throw wrong('incomplete')
  return { value: values[0]!, used }
}

/** Never throws: what is wrong stands in `error`, in the member's language. */
export function evaluateTwentyFourExpression(
  givenExpression: string | readonly (string | number)[],
  cards?: readonly number[],
): Evaluation {
  const expression = typeof givenExpression === 'string' ? givenExpression : givenExpression.join(' ')
  try {
    const { value, used } = workOut(split(expression))
    const used_numbers = sortedNumbers(used)
    if (cards && `${used_numbers}` !== `${sortedNumbers(cards)}`) throw wrong('eachOnce')
    return { valid: true, error: '', expression, value, value_number: value.numerator / value.denominator, used_numbers }
  } catch (error) {
    return { valid: false, error: (error as Error).message || t('twentyFourPage.invalid') }
  }
}
