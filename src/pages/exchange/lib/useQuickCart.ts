/** Puts one piece into the cart from a list. */
import { isRefused, REFUSED } from '@/api/codes'
import { exchangeApi } from '@/api/modules/exchange'
import { useRowAction } from '@/composables/useRowAction'
import type { ExchangeProductItem } from '@/components/exchange/product'
import { pageIdOf } from '@/subjects/products/product'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { openLogin } from '@/utils/navigation'
import { openProductPage } from './open-page'

export function useQuickCart() {
  return useRowAction(async (item: Pick<ExchangeProductItem, 'id' | 'source' | 'merchant_product_id'>) => {
    if (!getAccessToken()) return void openLogin()
    try {
      await (item.source === 'merchant' ? exchangeApi.addToBrandCart : exchangeApi.addToCart)({ product_id: pageIdOf(item), quantity: 1 })
      showToast(t('hotRankPage.added'), { done: true })
    } catch (error) {
      // That is chosen on the product's own page.
      if (isRefused(error, REFUSED.choiceMissing)) void openProductPage(item)
    }
  })
}
