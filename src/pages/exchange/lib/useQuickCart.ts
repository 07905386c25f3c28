/** Puts one piece into the cart from a list. */
import { ref } from 'vue'
import { isRefused, REFUSED } from '@/api/codes'
import { exchangeApi } from '@/api/modules/exchange'
import type { ExchangeProductItem } from '@/components/exchange/product'
import { pageIdOf } from '@/subjects/products/product'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { openLogin } from '@/utils/navigation'
import { openProductPage } from './open-page'

export function useQuickCart() {
  const adding = ref(0)

  async function add(item: Pick<ExchangeProductItem, 'id' | 'source' | 'merchant_product_id'>): Promise<void> {
    if (!getAccessToken()) return void openLogin()
    if (adding.value) return
    adding.value = item.id
    try {
      await (item.source === 'merchant' ? exchangeApi.addToBrandCart : exchangeApi.addToCart)({ product_id: pageIdOf(item), quantity: 1 })
      showToast(t('hotRankPage.added'), { done: true })
    } catch (error) {
      // That is chosen on the product's own page.
      if (isRefused(error, REFUSED.choiceMissing)) void openProductPage(item)
    } finally {
      adding.value = 0
    }
  }
  return { adding, add }
}
