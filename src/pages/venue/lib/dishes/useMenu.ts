/** The menu of one store of a brand, and the stores to choose from. */
import { computed, ref } from 'vue'
import { bodyOf, extractList } from '@/api/helpers'
import { brandApi, type BrandHomeRecord, type StoreRecord } from '@/api/modules/brand'
import { useRecord } from '@/composables/useRecord'
import { numberIn, recordOf, rowsOf, textIn } from '@/utils/fields'
import { brandOf } from '@/subjects/brands/brand'
import { dishOf, isForMembers, type Dish } from '@/subjects/brands/dish'
import { pausedLast } from '@/subjects/brands/opening-hours'
import { storeOf } from '@/subjects/brands/store'
import { findOnPages } from './first-page'

interface Menu {
  categories: { id: number; name: string }[]
  dishes: Dish[]
}
const NOTHING: Menu = { categories: [], dishes: [] }

const readMenu = (pageIds: number[], store_id: number): Promise<Menu | undefined> =>
  findOnPages(pageIds, async (id) => {
    const [categories, items] = await Promise.all([
      brandApi.getBrandMenuCategories(id, { store_id }),
      brandApi.getBrandMenuItems(id, { store_id }),
    ])
    const dishes = rowsOf(bodyOf(items).items).map(dishOf)
    const namedCategories = rowsOf(bodyOf(categories).categories).map((row) => ({
      id: numberIn(row, 'id'),
      name: textIn(row, 'category_name'),
    }))
    return dishes.length ? { categories: namedCategories, dishes } : undefined
  })

export function useMenu() {
  const ids = ref({ brand_id: 0, homepage_id: 0 })
  const storeId = ref(0)
  const stores = ref<{ id: number; name: string; hasMenu: boolean }[]>([])
  const categoryId = ref(0)
  /** It stays known where the home goes with the member who had asked for it. */
  let resolvedId = 0

  /** Read anew as the page comes back: the member may have joined meanwhile. */
  const { record: home, open: readHome } = useRecord(async () =>
    bodyOf<BrandHomeRecord>(await brandApi.getBrandHomeDining(ids.value.brand_id || ids.value.homepage_id)),
  )
  const brand = computed(() => {
    const { homepageId, merchantId, name, logo, slogan, levelName } = brandOf(recordOf(home.value?.brand))
    return {
      id: merchantId || numberIn(home.value, 'merchant_id') || ids.value.brand_id,
      homepageId: homepageId || numberIn(home.value, 'homepage_id'),
      name,
      logo,
      slogan,
      isMember: !!levelName,
    }
  })

  async function findStores(wantedStore: number): Promise<void> {
    const { brand_id, homepage_id } = ids.value
    if (!brand_id && !homepage_id) return
    await readHome()
    try {
      const answer = await brandApi.getBrandStores({ brand_id: brand.value.id || homepage_id, page: 1, page_size: 20 })
      stores.value = pausedLast(rowsOf(extractList<StoreRecord>(answer)))
        .map(storeOf)
        .filter(({ id }) => id)
    } catch (error) {
      if (!wantedStore) throw error
    }
  }

  const {
    record,
    state,
    open: load,
    reload,
  } = useRecord(async (wantedStore: number) => {
    if (!stores.value.length) await findStores(wantedStore)
    if (!wantedStore) storeId.value ||= stores.value[0]?.id ?? 0
    resolvedId = brand.value.homepageId || resolvedId
    const { brand_id, homepage_id } = ids.value
    return (storeId.value && (await readMenu([resolvedId, homepage_id, brand_id], storeId.value))) || NOTHING
  })

  /** Categories with their dishes; an empty one is not shown. */
  const blocks = computed(() => {
    const { categories, dishes } = record.value ?? NOTHING
    return categories
      .map((category) => ({ ...category, dishes: dishes.filter((dish) => dish.categoryId === category.id) }))
      .filter((block) => block.dishes.length)
  })
  const selectedId = computed(() =>
    blocks.value.some(({ id }) => id === categoryId.value) ? categoryId.value : (blocks.value[0]?.id ?? 0),
  )

  function open(askedIds: { brand_id: number; homepage_id: number }, store: number): Promise<void> {
    ids.value = askedIds
    storeId.value = store
    return load(store)
  }

  function chooseStore(id: number): void {
    if (id === storeId.value) return
    storeId.value = id
    categoryId.value = 0
    void load(id)
  }

  /** Not every store takes orders here. Without their list nobody knows. */
  const takesOrders = computed(() => !stores.value.length || stores.value.some(({ id, hasMenu }) => id === storeId.value && hasMenu))
  /** What members pay less for, or have for nothing. */
  const forMembers = computed(() => (record.value?.dishes ?? []).filter(isForMembers).length)

  return { ids, brand, forMembers, takesOrders, storeId, stores, blocks, categoryId, selectedId, state, record, open, reload, chooseStore }
}
