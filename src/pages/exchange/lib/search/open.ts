/** Where a tap on something found leads. */
import type { SearchCenter } from '@/api/modules/search'
import { isRegisteredPage } from '@/utils/route-guard'
import { openPage, openProductPage } from '../open-page'
import { citywalkRoute, type CitywalkItem, type HotTask, type SearchBrand, type SearchResultItem, type SearchUniversity } from './results'

const BRAND_PAGE = '/pages/venue/brand/index'

/** A city-walk result opens its own page; one without a type opens nothing. */
export function openCitywalkResult(item?: CitywalkItem): Promise<void> | void {
  const route = citywalkRoute(item)
  if (route) return openPage(route)
}

/** A university leads to the quarter next to it, or to its city. */
const universityPlace = ({ zone }: SearchUniversity) => ({ ...zone, type: zone.zone_key ? 'zone' : 'city' }) as unknown as CitywalkItem

export function createSearchOpener(searchFor: (keyword: string) => unknown) {
  const openTask = ({ id }: Pick<HotTask, 'id'> | SearchResultItem) => openPage(`/pages/task/detail?id=${encodeURIComponent(id)}`)
  return {
    openTask,
    openCard: (item: SearchResultItem) => (item.type === 'task' ? openTask(item) : openProductPage(item)),
    /** Without a page of its own a brand shows what it offers here. */
    openBrand: ({ homepageId, keyword }: SearchBrand) =>
      homepageId > 0 && isRegisteredPage(BRAND_PAGE) ? openPage(`${BRAND_PAGE}?homepage_id=${homepageId}`) : searchFor(keyword),
    openCenter: ({ path }: SearchCenter) => openPage(path),
    openPlace: (item: CitywalkItem | SearchUniversity) =>
      openCitywalkResult(item.type === 'university' ? universityPlace(item as SearchUniversity) : (item as CitywalkItem)),
  }
}
