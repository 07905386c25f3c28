/** The tabs over the grid: all, the server's categories, and the benefits of each kind that the mall has. */
import { computed, shallowRef } from 'vue'
import { extractList } from '@/api/helpers'
import { exchangeApi } from '@/api/modules/exchange'
import type { ProductCategory } from '@/api/modules/merchant'
import type { Foreign } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { BENEFIT_CHIPS, type ExchangeCategory } from './useProductQuery'
import type { BenefitStats } from './snapshot'

const ALL: ExchangeCategory = { id: '', name: '', productType: '', productCount: 0, physicalCount: 0, benefitCount: 0, children: [] }

function normalizeCategory(record: Foreign<ProductCategory>, fallback = t('exchangePage.category')): ExchangeCategory {
  const { id, category_id, name, category_name, product_type, product_count, physical_count, benefit_count, children } = record
  return {
    id: (id || category_id || '') as number,
    name: String(name || category_name || fallback),
    productType: String(product_type ?? '').toLowerCase(),
    productCount: Number(product_count) || 0,
    physicalCount: Number(physical_count) || 0,
    benefitCount: Number(benefit_count) || 0,
    children: Array.isArray(children) ? children.map((child: Foreign<ProductCategory>) => normalizeCategory(child, '')) : [],
  }
}

const isAll = ({ id, category_id, name }: Foreign<ProductCategory>) => (id || category_id) === 'all' || name === '全部'

export function useCategories({ filters, benefitStats }: { filters: () => object; benefitStats: BenefitStats }) {
  const categories = shallowRef<ExchangeCategory[]>([ALL])
  let loads = 0

  async function loadCategories(): Promise<void> {
    const load = ++loads
    const answer = await exchangeApi.getCategories(filters()).catch(() => undefined)
    const rows = extractList<ProductCategory>(answer)
    // Those of a brand that the member has left meanwhile come too late.
    if (rows.length && load === loads) categories.value = [ALL, ...rows.filter((row) => !isAll(row)).map((row) => normalizeCategory(row))]
  }

  /** Another shop may have nothing at all, and an empty answer changes none. */
  const forgetCategories = () => void (categories.value = [ALL])

  const tabs = computed(() => [
    ...categories.value.map(({ id, name }) => ({ id, name: name || t('exchangePage.allCategories') })),
    ...(['coupon', 'digital'] as const)
      .filter((type) => benefitStats[type] > 0)
      .map((type) => ({ id: BENEFIT_CHIPS[type], name: t(`exchangePage.benefit_${type}`) })),
  ])
  const childrenOf = (chip: string | number) => categories.value.find(({ id }) => id && id === chip)?.children ?? []

  return { categories, tabs, childrenOf, loadCategories, forgetCategories }
}
