/** Where a tap on something found leads. */
import type { SearchCenter } from '@/api/modules/search'
import { canOpen, openPage, pageUrl } from '@/utils/navigation'
import { openProductPage } from '../open-page'
import type { HotTask } from '@/components/exchange/hot'
import { citywalkRoute, universityRoute, type CitywalkItem, type SearchUniversity } from './places'
import type { SearchBrand, SearchResultItem } from './results'

const BRAND_PAGE = '/pages/venue/brand/index'

/** A city-walk result opens its own page; one without a type opens nothing. */
export function openCitywalkResult(item?: CitywalkItem): Promise<boolean> | void {
  const route = citywalkRoute(item)
  if (route) return openPage(route)
}

export function createSearchOpener(searchFor: (keyword: string) => unknown) {
  const openTask = ({ id }: Pick<HotTask, 'id'> | SearchResultItem) => openPage(pageUrl('/pages/task/detail', { id }))
  return {
    openTask,
    openCard: (item: SearchResultItem) => (item.type === 'task' ? openTask(item) : openProductPage(item)),
    /** Without a page of its own a brand shows what it offers here. */
    openBrand: ({ homepageId, keyword }: SearchBrand) =>
      homepageId > 0 && canOpen(BRAND_PAGE) ? openPage(pageUrl(BRAND_PAGE, { homepage_id: homepageId })) : searchFor(keyword),
    openCenter: ({ path }: SearchCenter) => openPage(path),
    openPlace: (item: CitywalkItem | SearchUniversity) =>
      item.type === 'university' ? openPage(universityRoute(item as SearchUniversity)) : openCitywalkResult(item as CitywalkItem),
  }
}
