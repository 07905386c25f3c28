/** One keyword, searched everywhere at once. Each kind may fail alone and is then empty. */
import { computed, reactive, ref } from 'vue'
import { answered, extractList } from '@/api/helpers'
import { behaviorTriggerApi } from '@/api/modules/behavior-trigger'
import { campusApi } from '@/api/modules/campus'
import { citywalkApi } from '@/api/modules/citywalk'
import { exchangeApi, type ProductRecord } from '@/api/modules/exchange'
import { searchApi, type SearchCenter, type SearchQuery } from '@/api/modules/search'
import { onSessionChanged } from '@/composables/useSessionChange'
import { cityState } from '@/stores/city'
import { registerStorageKeys } from '@/utils/diagnostics/storage'
import { showToast } from '@/utils/dialog'
import { textIn, type Foreign } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { SEARCHES } from '@/subjects/members/member-keys'
import { readStorageSafe, writeStorageSafe } from '@/utils/storage'
import { normalizeCitywalkGroups, universitiesOf, type CitywalkResultGroup, type SearchUniversity } from './places'
import {
  enrich,
  nameKey,
  normalizeSearchBrand,
  normalizeSearchProduct,
  normalizeSearchTask,
  type SearchBrand,
  type SearchResultItem,
} from './results'
import { recordsOf } from './useSuggestions'

const HISTORY_SIZE = 10
export const SEARCH_PAGE = '/pages/exchange/search/index'
registerStorageKeys({ keep: [SEARCHES] })

export const SORTS = [
  { id: 'composite', labelKey: 'exchangeSearchPage.sortComposite', query: {} },
  { id: 'sales', labelKey: 'exchangeSearchPage.sortSales', query: { sort: 'sales_count', order: 'desc' } },
  { id: 'price', labelKey: 'exchangeSearchPage.sortPrice', query: { sort: 'price', order: 'asc' } },
  { id: 'rating', labelKey: 'exchangeSearchPage.sortRating', query: { sort: 'rating', order: 'desc' } },
] as const

const nothing = () => ({
  results: [] as SearchResultItem[],
  brands: [] as SearchBrand[],
  centers: [] as SearchCenter[],
  groups: [] as CitywalkResultGroup[],
  universities: [] as SearchUniversity[],
  total: 0,
})

const ofType = (answer: unknown, type: string) => recordsOf(answer).filter((record) => (textIn(record, 'type') || type) === type)

/** The mall's own records by name; without them the cards show what the search knows. */
async function findMallProducts(keyword: string) {
  const answer = await answered(exchangeApi.getProductList({ keyword, page: 1, limit: 20 }))
  return new Map(recordsOf(answer).map((record: Foreign<ProductRecord>) => [nameKey(textIn(record, 'name', 'title')), record]))
}

export type SearchFound = ReturnType<typeof nothing> & {
  /** What the results belong to. */
  asked: string
  isSearched: boolean
  isSearching: boolean
  hasFailed: boolean
}

export function useSearch({ onStart, onFound }: { onStart: () => unknown; onFound?: (keyword: string) => unknown }) {
  const keyword = ref('')
  const sort = ref<string>(SORTS[0].id)
  const history = ref<string[]>([])
  const found = reactive<SearchFound>({ ...nothing(), asked: '', isSearched: false, isSearching: false, hasFailed: false })
  /** In which what is shown stands. */
  let shownSort = sort.value
  let runs = 0

  function readHistory(): void {
    const stored = readStorageSafe<unknown>(SEARCHES, [])
    history.value = Array.isArray(stored) ? stored.filter((word): word is string => typeof word === 'string') : []
  }
  function storeHistory(words: string[]): void {
    history.value = words
    writeStorageSafe(SEARCHES, words)
  }

  async function findAll(word: string) {
    const near = cityState.result.city
    const ask = (type: SearchQuery['type'], limit: number, order = {}) =>
      answered(searchApi.searchByType({ keyword: word, type, page: 1, per_page: limit, ...order }))
    const [products, tasks, brands, centers, mall, places, schools] = await Promise.all([
      ask('product', 20, SORTS.find(({ id }) => id === sort.value)?.query),
      ask('task', 20),
      ask('brand', 3),
      ask('center', 3),
      findMallProducts(word),
      answered(citywalkApi.searchCitywalk({ keyword: word, limit: 20, near })),
      answered(campusApi.getUniversities({ keyword: word, limit: 20, near })),
    ])
    const results = [...ofType(products, 'product').map(normalizeSearchProduct), ...ofType(tasks, 'task').map(normalizeSearchTask)].map(
      (item) => enrich(item, mall),
    )
    const universities = universitiesOf(extractList(schools))
    const groups = normalizeCitywalkGroups(places?.groups, 20)
    const isFound = [results, groups, universities, recordsOf(brands), recordsOf(centers)].some(({ length }) => length)
    if (!isFound && !(products && tasks && brands && centers && places && schools)) throw new Error('Not all have answered')
    return {
      results,
      brands: recordsOf(brands).map(normalizeSearchBrand),
      centers: recordsOf<SearchCenter>(centers),
      groups,
      universities,
      total:
        results.length +
        (groups.length && (Number(places?.total) || groups.reduce((sum, { count }) => sum + count, 0))) +
        universities.length,
    }
  }

  async function runSearch(): Promise<void> {
    const word = keyword.value.trim()
    if (!word) return
    const run = ++runs
    onStart()
    // The results of another word go at once, those in another order when the new ones have come.
    if (word !== found.asked) Object.assign(found, nothing())
    Object.assign(found, { asked: word, isSearched: true, isSearching: true, hasFailed: false })
    if (!history.value.includes(word)) storeHistory([word, ...history.value].slice(0, HISTORY_SIZE))
    try {
      const all = await findAll(word)
      if (run !== runs) return
      Object.assign(found, all)
      shownSort = sort.value
      behaviorTriggerApi.reportGoodsEvent({ event_type: 'search', search_keyword: word, from_page: SEARCH_PAGE }).catch(() => {})
      onFound?.(word)
    } catch (error) {
      if (run !== runs) return
      logger.warn('搜索失败:', error)
      found.hasFailed = true
      sort.value = shownSort
      showToast(t('exchangeSearchPage.searchFailed'))
    } finally {
      if (run === runs) found.isSearching = false
    }
  }

  // Prices depend on who reads them. Until they come, what was found stays.
  onSessionChanged(async () => {
    if (!found.isSearched || found.isSearching) return
    const run = ++runs
    const all = await findAll(found.asked).catch(() => undefined)
    if (run === runs) Object.assign(found, all)
  })

  const isEmpty = computed(
    () => !found.results.length && !found.brands.length && !found.centers.length && !found.groups.length && !found.universities.length,
  )
  return { keyword, sort, history, found, isEmpty, readHistory, clearHistory: () => storeHistory([]), runSearch }
}
