/** Choosing among the showcase's kinds of products. The newest choice wins over late answers. */
import { computed, ref, shallowRef } from 'vue'
import { extractList } from '@/api/helpers'
import { exchangeApi, type ProductQuery, type ProductRecord, type ShowcaseShelf } from '@/api/modules/exchange'
import { useLoadTimeout } from '@/composables/useLoadTimeout'
import { productOf } from '@/subjects/products/product'
import type { Foreign } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { SAMPLE_CATEGORIES, SAMPLE_SUBCATEGORIES, wallOf, type ShowcasePart, type ShowcaseProduct } from './categories'

const readProduct = (record: Foreign<ProductRecord>): ShowcaseProduct => ({
  ...productOf(record),
  badge: record.is_new ? t('categoryPage.badgeNew') : record.is_hot ? t('categoryPage.badgeHot') : '',
  record,
})

export function useShowcase() {
  const loading = ref(true)
  const categoryId = ref(1)
  const partId = ref<number>()
  const parts = shallowRef<ShowcasePart[]>([])
  const products = shallowRef<ShowcaseProduct[]>([])
  /** The kind has no products yet, so that others stand in its place. */
  const isOthers = ref(false)
  /** How much each kind holds; without it, each kind still has its sign. */
  const shelves = shallowRef<ShowcaseShelf[]>([])
  const isChoosing = ref(false)
  const hasFailed = ref(false)
  const { arm, clear } = useLoadTimeout({
    timeout: 6000,
    onTimeout: () => {
      loading.value = false
    },
  })
  /** A late answer still counts. */
  const patience = useLoadTimeout({
    onTimeout: () => {
      isChoosing.value = false
      hasFailed.value = true
      // They belong to another kind.
      products.value = []
    },
  })
  let runs = 0

  const ask = async (query: ProductQuery) =>
    extractList(await exchangeApi.getProductList({ page: 1, limit: 20, stock: 'in_stock', ...query })).map(readProduct)

  async function showProducts(): Promise<void> {
    const run = ++runs
    isChoosing.value = true
    patience.clear()
    patience.arm()
    const found = await ask({ showcase: partId.value ?? categoryId.value })
      .then(async (ownProducts) =>
        ownProducts.length ? { own: ownProducts } : { others: await ask({ sort: 'sales_count', order: 'desc', limit: 4 }) },
      )
      .catch(() => undefined)
    if (run !== runs) return
    patience.clear()
    hasFailed.value = !found
    isOthers.value = !!found?.others
    products.value = found?.own ?? found?.others ?? []
    isChoosing.value = false
  }

  function selectCategory(id: number): Promise<void> {
    categoryId.value = id
    partId.value = undefined
    parts.value = SAMPLE_SUBCATEGORIES[id] ?? []
    return showProducts()
  }
  function selectPart(id: number): Promise<void> {
    partId.value = id
    return showProducts()
  }

  async function load(): Promise<void> {
    loading.value = true
    arm()
    const counted = exchangeApi.getShowcase().then(
      (answer) => {
        shelves.value = extractList(answer) as ShowcaseShelf[]
      },
      () => {},
    )
    await Promise.all([selectCategory(1), counted])
    loading.value = false
    clear()
  }

  const category = computed(() => SAMPLE_CATEGORIES.find(({ id }) => id === categoryId.value)!)
  const wall = computed(() => wallOf(shelves.value))
  /** Nothing is counted that belongs to another kind. A server without shelves sends the same products for each. */
  const count = computed(() => (isOthers.value || !shelves.value.length ? 0 : products.value.length))
  return {
    loading,
    category,
    wall,
    partId,
    parts,
    products,
    isOthers,
    isChoosing,
    hasFailed,
    count,
    load,
    showProducts,
    selectCategory,
    selectPart,
  }
}
