/** The member's gold eggs under one name for each figure; what an answer leaves out stays unknown. */
import type { GoldEggAccount } from '@/api/modules/points'
import { isPlainObject, numberOf, presentIn, type FieldOf, type Foreign } from '@/utils/fields'

export interface EggAccount {
  /** What can be spent. */
  balance?: number
  /** With what is set aside for a while. */
  total?: number
  expiring?: number
  frozen?: number
  withdrawable?: number
  adCoins?: number
  earned?: number
  spent?: number
}

/** Some servers wrap the account once more, others send the balance alone. */
export function accountOf(answer: unknown): EggAccount {
  const body = isPlainObject(answer) ? (answer.data ?? answer) : answer
  if (!isPlainObject(body)) return { balance: body === null || body === undefined || body === '' ? undefined : numberOf(body) }
  const account: Foreign<GoldEggAccount> = body
  const figure = (...names: FieldOf<GoldEggAccount>[]) => {
    const value = presentIn(account, ...names)
    return value === undefined ? undefined : numberOf(value)
  }
  return {
    balance: figure('available_integral', 'balance', 'available', 'points', 'current_balance', 'total_integral', 'total'),
    total: figure('total_integral', 'total'),
    expiring: figure('expiring_integral', 'expiring_points'),
    frozen: figure('frozen_integral'),
    withdrawable: figure('withdrawable_integral'),
    adCoins: figure('ad_integral'),
    earned: figure('total_earned'),
    spent: figure('total_redeemed'),
  }
}
