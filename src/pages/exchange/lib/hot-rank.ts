/*
 * Holds the product queries behind the ranking tabs; "hot" and "recommend" both sort by sales, and
 * the latter also asks for recommended products only.
 */
import type { TextKey } from '@/utils/i18n'
import type { ProductQuery } from '@/api/modules/exchange'

export interface HotRankTab {
  id: string
  labelKey: TextKey
  query: ProductQuery
}

export const HOT_RANK_TABS: HotRankTab[] = [
  { id: 'hot', labelKey: 'hotRankPage.tabHot', query: { sort: 'sales_count', order: 'desc' } },
  { id: 'new', labelKey: 'hotRankPage.tabNew', query: { sort: 'created_at', order: 'desc' } },
  { id: 'recommend', labelKey: 'hotRankPage.tabRecommend', query: { sort: 'sales_count', order: 'desc', is_recommended: 1 } },
]

/**
 * A missing or unknown id opens the first tab.
 */
export const hotRankTab = (id?: string): HotRankTab => HOT_RANK_TABS.find((tab) => tab.id === id) ?? HOT_RANK_TABS[0]!
