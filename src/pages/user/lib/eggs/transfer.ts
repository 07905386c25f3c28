/** The rules for sending gold eggs, as the server tells them. It checks them again. */
import type { TextKeys } from '@/utils/i18n'
import type { TransferSettings } from '@/api/modules/user'
import { isNo, numberOf, presentIn, type Foreign } from '@/utils/fields'
import { feeOf } from '@/utils/money'

/** Without an answer nobody knows better: the way stays open, and the page behind it says more. */
export const isTransferOpen = ({ global_enabled, enable_transfer }: Partial<TransferSettings> = {}) =>
  !isNo(global_enabled) && !isNo(enable_transfer)

const orUnlimited = (value: unknown) => (value === undefined || Number.isNaN(Number(value)) ? Infinity : Number(value))
const ruleOf = (...values: unknown[]) => Math.max(0, numberOf(...values))

function whyOff(settings: Foreign<TransferSettings> | undefined): TextKeys['integralTransferPage'] | '' {
  if (!settings) return 'rulesLost'
  if (isNo(settings.global_enabled)) return 'globalDisabled'
  return isNo(settings.enable_transfer) || !Object.keys(settings).length ? 'levelDisabled' : ''
}

/** Undefined until the server has answered; an answer without rules has none for this member. */
export function rulesOf(settings: Foreign<TransferSettings> | undefined) {
  const answer = settings ?? {}
  return {
    /** Why nobody can send now; empty while it works. */
    off: whyOff(settings),
    min: ruleOf(presentIn(answer, 'min_amount', 'min_per_transfer') ?? 100),
    max: ruleOf(presentIn(answer, 'max_amount', 'max_per_transfer')),
    dailyCount: ruleOf(answer.daily_count),
    dailyLimit: ruleOf(answer.daily_limit),
    feeRate: ruleOf(answer.fee_rate),
    countLeft: orUnlimited(answer.today_count_remaining ?? undefined),
    amountLeft: orUnlimited(answer.today_amount_remaining ?? undefined),
  }
}
export type TransferRules = ReturnType<typeof rulesOf>

export interface TransferWish {
  to: string
  amount: number
  balance: number
}

/** The first rule that the wish breaks, as a text with its figure. */
export function problemOf(
  { to, amount, balance }: TransferWish,
  rules: TransferRules,
): { key: TextKeys['integralTransferPage']; n?: number } | undefined {
  const problems: [isBroken: boolean, key: TextKeys['integralTransferPage'] | '', n?: number][] = [
    [!!rules.off, rules.off],
    [!to, 'errTarget'],
    [!/^[1-9]\d*$/.test(to), 'errTargetId'],
    [!amount, 'errMin', Math.max(1, rules.min)],
    [amount < rules.min, 'errMin', rules.min],
    [rules.max > 0 && amount > rules.max, 'errMax', rules.max],
    [amount + feeOf(amount, rules.feeRate) > balance, 'errBalance'],
    [rules.countLeft === 0, 'errDailyCount'],
    [rules.amountLeft >= 0 && amount > rules.amountLeft, 'errDailyLimit'],
  ]
  const [, key, n] = problems.find(([isBroken]) => isBroken) ?? []
  return key ? { key, n } : undefined
}
