/** What the member wants to see of the mall, and how the server is asked for it. */
import { computed, reactive } from 'vue'
import type { ProductCategory, ProductQuery } from '@/api/modules/exchange'

export interface PriceFilter {
  minPoints: number
  /** 0 is no limit. */
  maxPoints: number
  cashMode: '' | 'free' | 'lt10' | 'lt50'
  recommended: boolean
  memberOnly: boolean
  newbieOnly: boolean
  inStock: boolean
}
export const noFilter = (): PriceFilter => ({
  minPoints: 0,
  maxPoints: 0,
  cashMode: '',
  recommended: false,
  memberOnly: false,
  newbieOnly: false,
  inStock: false,
})

/** All that the mall has; the order stays as the member likes it. */
export const everything = () => ({
  kind: 'all',
  scope: 'all',
  filter: noFilter(),
  affordable: false,
  keyword: '',
  category: '',
  subCategory: '',
})

export interface ExchangeCategory {
  id: ProductCategory['id'] | ''
  name: string
  productType: string
  productCount: number
  physicalCount: number
  benefitCount: number
  children: Omit<ExchangeCategory, 'children'>[]
}

/** A category of the server, or one of ours that gathers benefits of a kind. */
export type CategoryChip = string | number
export const BENEFIT_CHIPS = { coupon: 'benefit-coupon', digital: 'benefit-digital' } as const
const benefitTypeOf = (chip: CategoryChip) =>
  (Object.keys(BENEFIT_CHIPS) as (keyof typeof BENEFIT_CHIPS)[]).find((type) => BENEFIT_CHIPS[type] === chip)

const CASH_LIMITS: Record<PriceFilter['cashMode'], object> = {
  '': {},
  free: { free_cash: 1 },
  lt10: { max_cash: 9.9 },
  lt50: { max_cash: 50 },
}

export interface QueryHooks {
  /** How many eggs the member has. */
  balance: () => number
  /** Where the member is, and the brand whose products are wanted; these have the last word. */
  context: () => object
}

export function useProductQuery({ balance, context }: QueryHooks) {
  const wishes = reactive({
    kind: 'all',
    category: '' as CategoryChip,
    subCategory: '' as CategoryChip,
    sort: '',
    order: '',
    keyword: '',
    filter: noFilter(),
    /** Only what the member can have now, and has eggs enough for. */
    affordable: false,
    /** "nearby" leaves out what has to be sent. */
    scope: 'all',
  })

  function categoryFilter(): ProductQuery {
    const { kind, category, subCategory } = wishes
    const benefit_type = benefitTypeOf(category)
    const id = benefit_type ? '' : subCategory || category
    return { kind, ...(benefit_type && { benefit_type }), ...(id && { category_id: id }) }
  }

  function buildProductQuery(base: ProductQuery = {}): ProductQuery {
    const { sort, order, keyword, filter, affordable } = wishes
    // Of both limits the lower one counts.
    const most = Math.min(filter.maxPoints || Infinity, affordable ? balance() : Infinity)
    return {
      ...base,
      ...(keyword ? { keyword } : categoryFilter()),
      ...(sort && { sort }),
      ...(order && { order }),
      ...(filter.minPoints > 0 && { min_integral: filter.minPoints }),
      // Whoever has just spent the last egg can have what costs none.
      ...(most < Infinity && { max_integral: most }),
      ...(affordable && { available: 1 }),
      ...CASH_LIMITS[filter.cashMode],
      ...(filter.recommended && { is_recommended: 1 }),
      ...(filter.memberOnly && { member_only: 1 }),
      ...(filter.newbieOnly && { newbie_only: 1 }),
      ...(filter.inStock && { stock: 'in_stock' }),
      ...scopeFilter(),
      ...context(),
    }
  }

  const scopeFilter = () => (wishes.scope === 'all' ? {} : { scope_mode: wishes.scope })

  const activeFilters = computed(() => {
    const { minPoints, maxPoints, ...others } = wishes.filter
    return [minPoints || maxPoints, !wishes.keyword && wishes.kind !== 'all', wishes.scope !== 'all', ...Object.values(others)].filter(
      Boolean,
    ).length
  })

  return { wishes, buildProductQuery, scopeFilter, activeFilters }
}
