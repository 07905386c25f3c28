/** The member's commission account at one restaurant, as its pages show it. Until an answer comes, the usual rules stand there. */
import { bodyOf } from '@/api/helpers'
import type { DiningReferralAccount, DiningReferralRule } from '@/api/modules/dining-referral'
import { flagIn, numberIn, presentIn, recordOf, textIn, type Foreign } from '@/utils/fields'
import { yuanText } from '@/utils/money'

const USUAL_RATE = 5
const FIRST_ORDER = 'first_order'

function ruleOf(rule: Foreign<DiningReferralRule>): DiningReferralRule {
  return {
    rate: numberIn(rule, 'rate') || USUAL_RATE,
    max_single: numberIn(rule, 'max_single'),
    max_daily: numberIn(rule, 'max_daily'),
    max_month: numberIn(rule, 'max_month'),
    freeze_days: numberIn(rule, 'freeze_days'),
    trigger: textIn(rule, 'trigger') || FIRST_ORDER,
  }
}

export function readAccount(answer: DiningReferralAccount) {
  const account: Foreign<DiningReferralAccount> = recordOf(bodyOf(answer))
  return {
    /** Not to the restaurant's own people, nor where there is no such programme. Who says nothing of it offers it. */
    isOffered: presentIn(account, 'enabled') === undefined || flagIn(account, 'enabled'),
    available: numberIn(account, 'available'),
    frozen: numberIn(account, 'frozen'),
    total: numberIn(account, 'total'),
    invited: numberIn(account, 'invited_count'),
    ordered: numberIn(account, 'first_order_count'),
    code: textIn(account, 'invite_code'),
    rule: ruleOf(recordOf(account.rule)),
  }
}
type Answer = ReturnType<typeof readAccount>
/** The figures are unknown until an answer comes. */
export type Account = Pick<Answer, 'isOffered' | 'code' | 'rule'> & Partial<Answer>

export const NO_ACCOUNT: Account = {
  isOffered: true,
  code: '',
  rule: { rate: USUAL_RATE, max_single: 100, max_daily: 500, max_month: 3000, freeze_days: 7, trigger: FIRST_ORDER },
}

export const sumText = (sum: number | undefined) => (sum === undefined ? '–' : yuanText(sum))

export const merchantIn = (query: Record<string, string | undefined>, name = 'merchant_id') => Number.parseInt(query[name] ?? '', 10) || 0
