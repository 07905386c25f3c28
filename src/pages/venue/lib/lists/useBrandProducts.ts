/** The products of one brand in the order that the member has chosen. */
import { reactive, ref } from 'vue'
import { extractList } from '@/api/helpers'
import { brandApi } from '@/api/modules/brand'
import { useListPage } from '@/composables/useListPage'
import { brandProductCard, hasFullPages } from './brand-product'
import { readBrandQuery } from './brand-query'

export const PRODUCT_SORTS = ['comprehensive', 'sales', 'newest', 'price'] as const
export type ProductSort = (typeof PRODUCT_SORTS)[number]

export function useBrandProducts() {
  const brand = ref({ brandId: 0, homepageId: 0, name: '' })
  const sort = reactive<{ key: ProductSort; order: 'asc' | 'desc' }>({ key: 'comprehensive', order: 'desc' })

  const list = useListPage(
    async (page) => {
      const { brandId, homepageId } = brand.value
      if (!brandId && !homepageId) return []
      return brandApi.getBrandProducts({
        brand_id: brandId,
        homepage_id: homepageId,
        kind: 'product',
        tag: 'all',
        sort: sort.key,
        order: sort.order,
        page,
        limit: 20,
      })
    },
    {
      open: (query) => {
        brand.value = readBrandQuery(query)
      },
      read: (answer) => extractList(answer).map(brandProductCard),
      keyOf: ({ source, id }) => `${source}-${id}`,
      hasMore: hasFullPages,
      failure: '加载品牌好物失败:',
    },
  )

  /** Prices begin with the lowest; a second tap turns them round. */
  function sortBy(key: ProductSort): void {
    if (key !== 'price' && key === sort.key) return
    sort.order = key === 'price' && !(sort.key === 'price' && sort.order === 'asc') ? 'asc' : 'desc'
    sort.key = key
    void list.reset()
  }

  return { ...list, brand, sort, sortBy }
}
