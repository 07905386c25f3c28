/** A menu, and the cart of whoever reads it. The cart lives as long as the page, and nobody else hears of it. */
import { computed, reactive, ref } from 'vue'
import { REFUSED } from '@/api/codes'
import { extractList, orMissing } from '@/api/helpers'
import { merchantApi, type MerchantProduct, type ProductCategory } from '@/api/modules/merchant'
import { useRecord } from '@/composables/useRecord'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { callPlatform } from '@/utils/platform'

/**
 * The two ids are taken out before they are declared anew, because an intersection with their
 * former types could only narrow them. Apart from them only the name is certain, so a price may be
 * missing.
 */
export type Food = Partial<Omit<MerchantProduct, 'id' | 'category_id'>> & {
  id: number | string
  category_id: number | string
  name: string
  tag?: string
  tagType?: string
}
type Line = Food & { count: number }

/** Only our own icons have such names. */
export const iconOf = (name: unknown): string => (typeof name === 'string' && /^[a-z\d-]+$/.test(name) ? name : 'shop')

export function useFood() {
  const { record, state, open } = useRecord(async (merchant_id?: string) => {
    const shop = merchant_id ? { merchant_id } : undefined
    // Some servers have a menu for shops alone: for everybody else it is empty.
    const answers = orMissing(Promise.all([merchantApi.getFoodCategories(shop), merchantApi.getFoodProducts(shop)]), REFUSED.notAllowed)
    // Both lists are asked for together, so a refusal of one leaves the page without either.
    const [categories, products] = (await answers) ?? []
    return { categories: extractList<ProductCategory>(categories), products: extractList<Food>(products) }
  })
  const categories = computed(() => record.value?.categories ?? [])
  const products = computed(() => record.value?.products ?? [])
  const active = ref(0)
  const category = computed(() => categories.value[active.value])
  // Ids are compared strictly: a product with category '3' isn't shown under a category 3.
  const shown = computed(() => products.value.filter(({ category_id }) => category_id === category.value?.id))

  // Without inherited fields, which an id might name.
  const cart = reactive<Record<string, Line>>(Object.create(null) as Record<string, Line>)
  const lines = computed(() => Object.values(cart))
  const count = computed(() => lines.value.reduce((sum, line) => sum + line.count, 0))
  // A dish without a price adds nothing. Two at 28 and one at 15 make 71.
  const total = computed(() => lines.value.reduce((sum, line) => sum + line.count * (line.price ?? 0), 0))
  const isOpen = ref(false)

  // The first call copies the dish into the cart with a count of 0 and then raises it, so each
  // dish has one line however often it is added. The line keeps the name and price it had at that
  // moment.
  function add(food: Food): void {
    const line = (cart[food.id] ??= { ...food, count: 0 })
    line.count += 1
    // The buzz is an extra: where the device refuses it, the dish is in the cart all the same.
    callPlatform('vibrateShort', { type: 'light' }).catch(() => {})
  }
  // An id that isn't in the cart is ignored. A line goes when its count reaches 0, so the lines
  // hold no empty ones.
  function remove({ id }: Pick<Food, 'id'>): void {
    const line = cart[id]
    if (!line) return
    line.count -= 1
    if (line.count <= 0) delete cart[id]
  }
  function clear(): void {
    // Emptied key by key, since the computed values and the page hold on to this very object.
    for (const id of Object.keys(cart)) delete cart[id]
    isOpen.value = false
  }
  const togglePanel = () => {
    if (count.value) isOpen.value = !isOpen.value
  }
  // With an empty cart nothing happens. Otherwise a message is all that follows, and no order is
  // sent.
  const checkOut = () => count.value && showToast(t('merchantOrderFoodPage.noCheckout'))

  return {
    state,
    open,
    categories,
    products,
    active,
    category,
    shown,
    cart,
    lines,
    count,
    total,
    isOpen,
    add,
    remove,
    clear,
    togglePanel,
    checkOut,
  }
}
