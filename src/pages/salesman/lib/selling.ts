/** What the pages of salespeople share: who may see them, and how they write money. */
import { isRefused, REFUSED } from '@/api/codes'
import { DISTRIBUTION_REFUSED } from '@/api/codes/distribution'
import { orSaidMissing } from '@/api/helpers'
import { groupedAmount } from '@/utils/money'
import { hushFailure } from '@/utils/request/failure-words'

/** Nothing for whoever works in no store: the page then says who can sell. An empty answer only says that there is nothing yet. */
export const ifSelling = <Answer extends object>(call: Promise<Answer | null>) =>
  orSaidMissing(
    call.then((answer) => answer ?? ({} as Answer)),
    DISTRIBUTION_REFUSED.notSalesperson,
  ).catch((error: unknown) => {
    // Not every server has a number of its own for it.
    if (!isRefused(error, REFUSED.notAllowed)) throw error
    hushFailure()
    return undefined
  })

/** An amount that comes as text was written by the server. */
export const amountText = (amount: number | string): string => (typeof amount === 'string' && amount ? amount : groupedAmount(amount))
/** A dash for what nobody told. */
export const sumText = (amount?: number | string): string => (amount === undefined ? '–' : amountText(amount).replace(/^-?/, '$&¥'))
