/** What lies below the head of a brand's home: its activities, tasks, stores, machines, news and goods. */
import { computed, ref } from 'vue'
import { bodyOf, extractList, orRefused, readPagination } from '@/api/helpers'
import { brandApi, type BrandActivityFeed } from '@/api/modules/brand'
import { deviceApi } from '@/api/modules/device'
import type { PagedList } from '@/api/types'
import { usePagedList } from '@/composables/usePagedList'
import { useRecord } from '@/composables/useRecord'
import { cityState } from '@/stores/city'
import { numberIn, presentIn } from '@/utils/fields'
import { activityPage } from '@/subjects/brands/activity-page'
import { storeOf } from '@/subjects/brands/store'
import { isToDo, taskOf } from '@/subjects/tasks/task'
import { canOpen } from '@/utils/navigation'
import { knownPlace } from '../known-place'
import { hasFullPages, homeProduct } from '../lists/brand-product'
import { brandDevice, brandNews } from './rows'

export interface BrandIds {
  brandId: number
  /** As the address gave it. */
  askedHomepageId: number
  homepageId: number
}

const PRODUCTS = 20
export const SORTS = {
  all: {},
  sales: { sort: 'sales', order: 'desc' },
  points: { sort: 'points', order: 'asc' },
  new: { sort: 'new', order: 'desc' },
}
export type Sort = keyof typeof SORTS

const MOST_TASKS = 5

export function useBrandLists(ids: () => BrandIds) {
  const brandQuery = () => ({ brand_id: ids().brandId, ...(ids().askedHomepageId && { homepage_id: ids().askedHomepageId }) })
  const rows = <Item, Row>(ask: () => Promise<PagedList<Item>>, read: (row: Item) => Row, choose = (found: Row[]) => found) =>
    useRecord(async () => (ids().brandId ? choose((extractList<Item>(await orRefused(ask())) as Item[]).map(read)) : []))

  const feed = useRecord(async () => {
    const answer = await orRefused(brandApi.getBrandActivityFeed({ ...brandQuery(), type: 'all', page: 1, limit: 3 }))
    const all = extractList(answer)
    const { counts, total } = bodyOf<BrandActivityFeed>(answer)
    return {
      rows: all.filter((row) => canOpen(activityPage(row, ids().brandId))),
      counted: presentIn(counts, 'all') === undefined ? undefined : numberIn(counts, 'all'),
      found: total || readPagination(answer).total || all.length,
    }
  })
  const tasks = rows(
    // More than are shown: what the member has done may stand first.
    () => brandApi.getBrandTasks({ ...brandQuery(), page: 1, page_size: 30 }),
    taskOf,
    (found) => found.filter(isToDo).slice(0, MOST_TASKS),
  )
  const stores = rows(() => brandApi.getBrandStores({ brand_id: ids().brandId, page: 1, page_size: 50, ...knownPlace() }), storeOf)
  const devices = rows(() => deviceApi.getDeviceList({ brand_id: ids().brandId, page: 1, limit: 20 }), brandDevice)
  const news = rows(() => brandApi.getBrandNews({ ...brandQuery(), page: 1, page_size: 5 }), brandNews)

  const sort = ref<Sort>('all')
  const products = usePagedList(
    (page) => {
      const here = cityState.position
      return brandApi.getBrandProducts({
        brand_id: ids().brandId,
        homepage_id: ids().homepageId,
        kind: 'product',
        tag: 'all',
        ...SORTS[sort.value],
        category_id: 0,
        ...(here && { latitude: here.latitude, longitude: here.longitude }),
        page,
        limit: PRODUCTS,
      })
    },
    {
      read: (answer) => extractList(answer).map(homeProduct),
      keyOf: ({ source, id }) => `${source}-${id}`,
      hasMore: hasFullPages,
    },
  )

  function sortBy(wantedSort: Sort): void {
    if (sort.value === wantedSort) return
    sort.value = wantedSort
    void products.reset()
  }

  const lists = [feed, tasks, stores, devices, news]
  return {
    feed,
    tasks,
    stores,
    devices,
    news,
    products,
    sort,
    sortBy,
    /** Some part of the page is missing, and the member should know. */
    hasFailed: computed(() => lists.some(({ state }) => state.value === 'error')),
    load: () => Promise.all([...lists.map((list) => list.open()), products.refresh()]),
    retry: () => Promise.all(lists.filter(({ state }) => state.value === 'error').map((list) => list.open())),
  }
}
