/** What an order costs the member, beside what its goods cost elsewhere. */
import { computed } from 'vue'
import { useLevelPrice } from '@/composables/useLevelPrice'
import { t, type TextKeys } from '@/utils/i18n'
import { levelName } from '@/subjects/eggs/member-level'
import type { OrderView } from './order-view'

const yuanOf = (amount: number) => Math.round(amount * 100) / 100

/** In an offer all members pay the same. */
const OFFERS: Record<string, TextKeys['payConfirmPage']> = { seckill: 'flashPrice', group: 'groupPrice' }

export function usePaidPrice(order: () => OrderView | undefined) {
  const level = useLevelPrice(
    () => ({ price_points_payable: order()?.points, price_cash_payable: order()?.cashAmount, price_retail: order()?.retail }),
    { points: () => order()?.points, cash: () => order()?.goodsCash },
  )
  /** Gold eggs are worth money too: what they paid for is no saving. */
  const saving = computed(() => {
    const { goodsCash = 0, points = 0 } = order() ?? {}
    return level.hasLevelPrice.value ? Math.max(0, yuanOf(level.retail.value - goodsCash - points / level.eggRate.value)) : 0
  })
  const market = computed(() =>
    saving.value ? t('exchangeDetailPage.marketReference', { price: level.retail.value.toFixed(2), save: saving.value.toFixed(2) }) : '',
  )
  /** Why it costs what it does; the share in percent behind it says nothing to members. */
  const levelPrice = computed(() => {
    const offer = OFFERS[order()?.offer ?? '']
    if (offer) return t(`payConfirmPage.${offer}`)
    return level.levelNum.value && !order()?.isSameForAll ? t('payConfirmPage.levelPrice', { level: levelName(level.levelNum.value) }) : ''
  })
  return { level, levelPrice, saving, market }
}
