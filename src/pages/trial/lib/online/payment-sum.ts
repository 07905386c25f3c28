/** What a trial costs in the way that was chosen, and what the sum is made of. */
import type { TrialApplicationRecord } from '@/api/modules/trial'
import { numberIn, toldIn } from '@/utils/fields'
import { formatCount } from '@/utils/gold-eggs'
import { textsOf } from '@/utils/i18n'
import { fen, FEN_PER_EGG, formatYuanShort, yuanText } from '@/utils/money'

export type PayMethod = 'integral' | 'wechat' | 'alipay'

const say = textsOf('trialPaymentPage')

export function paymentSum(order: Partial<TrialApplicationRecord>, method: PayMethod) {
  const { progress, order_no } = order
  // Some servers write sums as text.
  const [amount, integral, shipping] = [toldIn(order, 'amount'), numberIn(order, 'integral'), numberIn(order, 'shipping_fee')]
  const isPaid = !!progress && progress !== 'unpaid'
  /** What nobody has named in money has no price in eggs either. */
  const inEggs = method === 'integral' && !isPaid && amount !== undefined
  /** Due instead of the money. */
  const eggPrice = Math.ceil(fen(amount ?? 0) / FEN_PER_EGG)
  /** Due whatever the way. Of an application, or an order, they have been taken already. */
  const eggPart = progress || order_no ? 0 : integral
  const dueEggs = (inEggs ? eggPrice : 0) + eggPart
  const n = formatCount(integral)
  const parts = [
    !progress &&
      integral > 0 &&
      (inEggs && eggPart ? say('integralFor', { n: formatCount(eggPrice), price: yuanText(amount) }) : say('integralDeduction', { n })),
    progress === 'unpaid' && integral > 0 && say('integralKept', { n }),
    shipping > 0 && say('shippingFee', { n: formatYuanShort(shipping) }),
  ].filter((part) => part !== false)
  /** What stands as the sum, or stood there: nothing for money. */
  const wasInEggs = isPaid && !amount
  return { isPaid, eggPrice, eggPart, dueEggs, parts, eggs: inEggs ? dueEggs : wasInEggs ? integral : undefined }
}
