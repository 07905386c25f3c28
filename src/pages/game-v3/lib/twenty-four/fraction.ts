/** Exact sums: eight divided by a third is 24, and not nearly so. */
import { t } from '@/utils/i18n'
import './texts'

/** Reduced, with the sign above the line. */
export interface Fraction {
  numerator: number
  denominator: number
}

/** What is no number counts as 0. */
const whole = (value: unknown) => Math.trunc(Number(value)) || 0

function commonDivisor(one: number, other: number): number {
  while (other) [one, other] = [other, one % other]
  return one || 1
}

export function makeTwentyFourFraction(numerator: unknown, denominator: unknown = 1): Fraction {
  const [above, below] = [whole(numerator), whole(denominator)]
  if (!below) throw new Error(t('twentyFourPage.byZero'))
  const divisor = commonDivisor(Math.abs(above), Math.abs(below))
  return { numerator: (above * Math.sign(below)) / divisor || 0, denominator: Math.abs(below) / divisor }
}

type Sum = (a: Fraction, b: Fraction) => Fraction
const make = makeTwentyFourFraction
export const add: Sum = (a, b) => make(a.numerator * b.denominator + b.numerator * a.denominator, a.denominator * b.denominator)
export const subtract: Sum = (a, b) => make(a.numerator * b.denominator - b.numerator * a.denominator, a.denominator * b.denominator)
export const multiply: Sum = (a, b) => make(a.numerator * b.numerator, a.denominator * b.denominator)
export const divide: Sum = (a, b) => make(a.numerator * b.denominator, a.denominator * b.numerator)

export const isTwentyFour = ({ numerator, denominator }: Fraction): boolean => numerator === 24 && denominator === 1
export const sayFraction = ({ numerator, denominator }: Fraction): string =>
  denominator === 1 ? `${numerator}` : `${numerator}/${denominator}`
