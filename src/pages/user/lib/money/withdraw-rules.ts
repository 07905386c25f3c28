/** What the rules of a withdrawal mean for this member, and how the wallet says it. */
import type { WithdrawRules } from '@/api/modules/wallet'
import { figureIn, hasOwn, isPlainObject, isYes, numberOf, textOf } from '@/utils/fields'
import { formatCount } from '@/utils/gold-eggs'
import { textsOf } from '@/utils/i18n'

const say = textsOf('walletPage')
const eggs = (...values: unknown[]) => Math.trunc(numberOf(...values))

/** The rules in an answer, wrapped once more or not; anything else has none. */
export function readRules(answer: unknown): WithdrawRules | undefined {
  const { data } = (answer ?? {}) as { data?: unknown }
  return [data, answer].find((body) => isPlainObject(body) && (hasOwn(body, 'withdraw_enabled') || !!body.rules)) as
    WithdrawRules | undefined
}

/**
 * `balance` stands in where the rules don't say how much can be taken out; if nobody knows, the server is to judge.
 * All figures are whole gold eggs.
 */
export function allowanceOf(answer: WithdrawRules | undefined, balance = Infinity) {
  const rules = answer?.rules ?? {}
  const monthLimit = Math.max(eggs(rules.month_limit_integral), eggs(answer?.month_limit_integral))
  const monthTaken = eggs(answer?.month_withdrawn)
  return {
    isEnabled: isYes(answer?.withdraw_enabled),
    isForLevel: !!(answer?.level_enabled ?? true),
    denial: answer?.deny_reason || say('vipOnlyDenyDefault'),
    least: eggs(rules.min_integral),
    most: eggs(rules.max_integral),
    withdrawable: Math.trunc(figureIn(answer, 'withdrawable_integral') ?? figureIn(answer, 'available_integral') ?? balance),
    monthLimit,
    monthTaken,
    isMonthOver: monthLimit > 0 && monthTaken >= monthLimit,
    todayLeft: eggs(Number(answer?.today_left) === -1 ? rules.daily_limit : answer?.today_left),
    isTodayOver: isYes(answer?.reached_today_limit),
  }
}
/** -1 stands for the whole daily limit, which not every server names. */
export const isTodayTold = ({ today_left, rules }: WithdrawRules): boolean =>
  ((Number(today_left) === -1 ? rules?.daily_limit : today_left) ?? undefined) !== undefined
export type Allowance = ReturnType<typeof allowanceOf>

/** The whole number that a text begins with: 150.9 is 150, and 1,000 a thousand. */
export const readAmount = (text: string): number => Number.parseInt(text.replace(/[,，](?=\d{3}(?!\d))/g, ''), 10)

/** Why this amount cannot be taken out; nothing when it can. */
export function amountProblem(amount: number, rules: Allowance, balance: number): string | undefined {
  const { least, most, monthLimit, monthTaken, withdrawable } = rules
  if (!(amount > 0)) return say('invalidAmountToast')
  if (least > 0 && amount < least) return say('minWithdrawToast', { n: formatCount(least) })
  if (most > 0 && amount > most) return say('maxWithdrawToast', { n: formatCount(most) })
  if (monthLimit > 0 && monthTaken + amount > monthLimit) return say('monthLimitToast')
  if (amount > withdrawable) return say('insufficientWithdrawable', { n: formatCount(withdrawable) })
  return amount > balance ? say('insufficientBalance') : undefined
}

export function rangeText({ least, most }: Allowance): string {
  if (most > 0) return say('rangePoints', { min: formatCount(least), max: formatCount(most) })
  return least > 0 ? say('minPoints', { n: formatCount(least) }) : say('unlimited')
}

/** Empty where the server says nothing of a fee: that is no promise that there is none. */
export function feeText({ rules }: WithdrawRules): string {
  const isTold = (rules?.fee_rate ?? rules?.fee_desc) !== undefined
  return numberOf(rules?.fee_rate) > 0 ? `${rules!.fee_rate}%` : textOf(rules?.fee_desc) || (isTold ? say('noFee') : '')
}

/** Nobody must expect the money at once. */
export function arrivalText({ rules }: WithdrawRules): string {
  const [when, channel] = [textOf(rules?.arrival_desc), textOf(rules?.pay_channel)]
  const text = when && channel ? say('arrivalBy', { when, channel }) : when || channel || '—'
  return text.includes(say('notInstant')) ? text : say('arrivalBy', { when: text, channel: say('notInstant') })
}
