/** Where a chosen product goes: to the checkout, into the cart of the brands' shops, or to a friend. */
import { ref } from 'vue'
import { bodyOf } from '@/api/helpers'
import { exchangeApi } from '@/api/modules/exchange'
import { useAction } from '@/composables/useAction'
import { useLevelPrice } from '@/composables/useLevelPrice'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { numberOf, rowsOf } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { openLogin, openPage, pageUrl } from '@/utils/navigation'
import type { useChoice } from './useChoice'
import type { useProduct } from './useProduct'

export function useBuying(
  { productId, isMerchant, source, record, view, refusal }: ReturnType<typeof useProduct>,
  { selection, quantity, choice }: ReturnType<typeof useChoice>,
) {
  const cartCount = ref(0)
  const { price } = useLevelPrice(() => record.value, { points: () => view.value?.points, cash: () => view.value?.cashPrice })

  /** Sends a guest to the login page, and says what else is missing. */
  function canOrder(): boolean {
    if (!getAccessToken()) void openLogin()
    else if (!choice.value?.isComplete) showToast(t('exchangeDetailPage.chooseSpec'))
    else if (choice.value.stock === 0) showToast(t('exchangeDetailPage.specGone'))
    else return true
    return false
  }

  const levelPriceQuery = () => {
    const { hasLevelPrice, points, cash, retail, ratio, eggRate, levelCode } = price.value
    return hasLevelPrice
      ? { lp_points: points, lp_cash: cash, lp_retail: retail, lp_ratio: ratio, lp_rate: eggRate || 100, lp_code: levelCode }
      : {}
  }

  /** Whether the checkout opens. */
  function buyNow(): boolean {
    if (getAccessToken() && refusal.value) showToast(refusal.value)
    else if (canOrder()) {
      const { name, sku } = choice.value!
      void openPage(
        pageUrl('/pages/trade/order/confirm', {
          productId: productId.value,
          qty: quantity.value,
          source: isMerchant.value && 'merchant',
          kind: view.value!.kind === 'benefit' && 'benefit',
          sku_name: name,
          sku_key: sku?.key,
          ...levelPriceQuery(),
        }),
      )
      return true
    }
    return false
  }

  async function countCart(): Promise<void> {
    if (!isMerchant.value || !getAccessToken()) return
    const answer = await exchangeApi.getBrandCart({}, true).catch(() => undefined)
    if (answer) cartCount.value = rowsOf(bodyOf(answer).list).reduce((sum, line) => sum + numberOf(line.quantity), 0)
  }

  /** Gives true once it lies there. */
  const { busy: adding, run: addToCart } = useAction(
    async () => {
      if (!isMerchant.value || !canOrder()) return false
      const { name, sku } = choice.value!
      const answer = await exchangeApi.addToBrandCart({
        product_id: Number(productId.value),
        quantity: quantity.value,
        sku_name: name,
        sku_key: sku?.key ?? '',
        // Not every choice makes a variant of its own.
        sku_values: { ...selection.value, ...sku?.values },
      })
      cartCount.value = numberOf(bodyOf(answer).count) || cartCount.value + quantity.value
      showToast(t('exchangeDetailPage.cartAdded'), { done: true })
      return true
    },
    { unsaid: 'exchangeDetailPage.cartFailed', reread: countCart },
  )

  function gift(): Promise<boolean> | void {
    if (!view.value?.canGift) return showToast(t('exchangeDetailPage.noGift'))
    const { id } = view.value
    return openPage(pageUrl('/pages/exchange/gift/create', { product_id: id, source: source.value, sku_name: choice.value?.name }))
  }

  return { price, cartCount, adding, buyNow, countCart, addToCart, gift }
}
