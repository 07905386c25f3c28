/** What dresses up a profile and chats: finding a prop, and taking it for gold eggs. */
import { computed, ref, shallowRef } from 'vue'
import { exchangeApi, type ProductRecord } from '@/api/modules/exchange'
import { homeApi } from '@/api/modules/home'
import { useAction } from '@/composables/useAction'
import { useBalance } from '@/composables/useBalance'
import { useListPage } from '@/composables/useListPage'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { accountOf } from '@/subjects/eggs/account'
import { t } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { openLogin } from '@/utils/navigation'
import { propKindOf, type DrawnProp } from '@/subjects/eggs/prop-kinds'
import { isUnanswered, requestKeys } from '@/utils/request-key'

export interface PropRecord extends DrawnProp, Pick<ProductRecord, 'id'> {
  subtitle?: string
  description?: string
  integral_price?: number
  price?: number
  sold_count?: number
  stock?: number
}

export function kindOf({ prop_type }: Pick<PropRecord, 'prop_type'>) {
  const kind = propKindOf(prop_type)
  return { ...kind, label: kind.word ? t(`propShopPage.t${kind.word}`) : prop_type || t('propShopPage.propNoun') }
}

export const priceOf = ({ integral_price, price }: PropRecord) => Number(integral_price || price) || 0
export const stockOf = ({ stock }: PropRecord) => Math.max(0, Number(stock) || 0)
/** An order whose answer got lost may have taken the last piece itself: it can be asked for again. */
export const isGone = (prop: PropRecord) => !stockOf(prop) && !isUnanswered()

export function usePropShop() {
  /** Unknown until the first answer. */
  const balance = ref<number>()
  const type = ref('')
  const chosen = shallowRef<PropRecord>()
  const isOpen = ref(false)
  let once = requestKeys()
  const boughtName = ref('')

  const tellBalance = useBalance((eggs) => {
    balance.value = eggs
  })
  const list = useListPage<PropRecord>(
    (page) => exchangeApi.getProductList({ category: 'prop', ...(type.value && { prop_type: type.value }), ...(page > 1 && { page }) }),
    { beside: () => loadBalance(), failure: '加载道具列表失败:' },
  )
  /** Some servers send all kinds, whichever is asked for. */
  const shown = computed(() => list.items.value.filter(({ prop_type }) => !type.value || prop_type === type.value))

  async function loadBalance(): Promise<void> {
    if (!getAccessToken()) return void (balance.value = undefined)
    try {
      balance.value = accountOf(await homeApi.getUserBalance()).balance ?? balance.value
      if (balance.value !== undefined) tellBalance(balance.value)
    } catch (error) {
      logger.error('加载金蛋失败:', error)
    }
  }

  function chooseType(next: string): void {
    type.value = next
    void list.reset()
  }

  function openProp(prop: PropRecord): void {
    chosen.value = prop
    isOpen.value = true
  }

  const { busy: isBuying, run: buyProp } = useAction(
    async () => {
      const prop = chosen.value
      if (!prop || isGone(prop)) return
      if (!getAccessToken()) return void openLogin()
      await exchangeApi.exchangeProduct(once({ product_id: prop.id, product_source: 'integral', quantity: 1 }))
      once = requestKeys()
      isOpen.value = false
      boughtName.value = prop.name
      showToast(t('propShopPage.buySuccess'), { done: true })
      void list.refresh()
      void loadBalance()
    },
    { unsaid: 'propShopPage.buyFailed' },
  )

  return { ...list, balance, type, shown, chosen, isOpen, isBuying, boughtName, loadBalance, chooseType, openProp, buyProp }
}
