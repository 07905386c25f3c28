/** The task square: each of its parts loads and fails on its own; a chosen brand narrows tasks, benefits and goods. */
import { computed, nextTick, ref, shallowRef } from 'vue'
import { extractList, flattenDistrictBrands } from '@/api/helpers'
import { brandApi } from '@/api/modules/brand'
import { exchangeApi, type ProductRecord } from '@/api/modules/exchange'
import { squareApi, type SquareCounts, type SquareDynamicItem } from '@/api/modules/square'
import { taskApi, type TaskCategory, type TaskRecord } from '@/api/modules/task'
import { usePagedList } from '@/composables/usePagedList'
import { tokenizeEmoji } from '@/utils/emoji'
import { hasOwn, isPlainObject, numberOf, type Foreign } from '@/utils/fields'
import { t, type TextKey } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { within } from '@/utils/within'
import { categoriesIn } from '@/subjects/tasks/task'
import { categoryLabel } from '../lists/listed-task'
import { buildFeedSentence, isBenefitLike, squareProduct, squareTaskCard, squareTaskKey } from './square'

interface SquareBrand {
  id: number
  name: string
  logo?: string
  /** Of a place of the city walks, which has neither tasks nor goods. */
  source_type?: string
}

const PAGE_SIZE = 6
const SHOWN_BRANDS = 18
const FEED_LENGTH = 8
const HIGH_REWARD = 200
/** What follows does not wait longer for one of the first answers. */
const PATIENCE = 6000

/** Until the server's own categories arrive. */
const TABS: Record<string, TextKey> = {
  all: 'common.all',
  high: 'taskSquarePage.sortHighReward',
  brand: 'taskSquarePage.tabBrand',
  platform: 'taskSquarePage.tabPlatform',
  game: 'taskSquarePage.tabGame',
  survey: 'taskSquarePage.tabSurvey',
  trial: 'taskSquarePage.tabTrial',
}

function firstOfEach<T>(rows: T[], keyOf: (row: T) => unknown): T[] {
  const seen = new Set<unknown>()
  return rows.filter((row) => !seen.has(keyOf(row)) && seen.add(keyOf(row)))
}

/** Tells in the log which part did not load. */
async function named<T>(failure: string, load: Promise<T>): Promise<T> {
  try {
    return await load
  } catch (error) {
    logger.error(failure, error)
    throw error
  }
}

export function useTaskSquare() {
  const brandId = ref(0)
  const category = ref('all')
  const categories = shallowRef<TaskCategory[]>([])
  const overview = shallowRef<Foreign<SquareCounts> & { overview?: Foreign<SquareCounts> }>()
  const brands = shallowRef<SquareBrand[]>([])
  const feed = shallowRef<SquareDynamicItem[]>([])

  const ofBrand = () => (brandId.value ? { brand_id: brandId.value } : {})
  const ofCategory = () =>
    category.value === 'all' ? {} : category.value === 'high' ? { reward_min: HIGH_REWARD } : { cat: category.value }

  const tasks = usePagedList<TaskRecord>(
    (page) => squareApi.getSquareTasks({ page, per_page: PAGE_SIZE, sort: 'newest', ...ofBrand(), ...ofCategory() }),
    {
      keyOf: squareTaskKey,
      failure: '[square] tasks 加载失败',
      read: (answer) => firstOfEach(extractList<TaskRecord>(answer), squareTaskKey),
    },
  )
  const benefits = usePagedList<ProductRecord>(
    (page) => brandApi.getFeaturedBenefits({ page, per_page: PAGE_SIZE, ...ofBrand() }),
    // Coupons and goods are numbered apart.
    { keyOf: ({ id, source }) => `${source}-${id}`, failure: '[square] benefits 加载失败' },
  )
  const products = usePagedList<ProductRecord>(
    () => exchangeApi.getProductList({ page: 1, limit: PAGE_SIZE, kind: 'product', sort: 'recommend', scene: 'hot', ...ofBrand() }),
    {
      failure: '[square] hotProducts 加载失败',
      read: (answer) => extractList<ProductRecord>(answer).filter((record) => !isBenefitLike(record)),
      hasMore: () => false,
    },
  )

  async function loadOverview() {
    const answer = await named('[square] overview 加载失败', squareApi.getSquareOverview())
    overview.value = isPlainObject(answer) ? answer : undefined
  }
  async function loadBrands() {
    const answer = await named('[square] brands 加载失败', squareApi.getSquareBrands({ per_page: 100 }))
    // One list, or the brands of each district.
    const found = flattenDistrictBrands<SquareBrand>(answer)
    const ownBrands = (found.length ? found : extractList<SquareBrand>(answer)).filter(
      ({ source_type }) => !source_type?.startsWith('citywalk_'),
    )
    const numbered = ownBrands.map((brand) => ({ ...brand, id: numberOf(brand.id) }))
    brands.value = firstOfEach(numbered, ({ id }) => id).filter(({ id }) => id)
  }
  async function loadCategories() {
    categories.value = categoriesIn(extractList(await taskApi.getTaskCategories()))
  }
  async function loadFeed() {
    const answer = (await named('[square] dynamics 加载失败', squareApi.getSquareDynamics({ limit: FEED_LENGTH }))) as
      { dynamics?: unknown } | unknown[]
    const rows = Array.isArray(answer) ? answer : answer?.dynamics
    feed.value = Array.isArray(rows) ? rows.slice(0, FEED_LENGTH) : []
  }

  /** What is seen first loads first. */
  async function open(query: Record<string, string | undefined>): Promise<void> {
    const wantedBrand = query.brand_id || query.brandId || ''
    brandId.value = /^\d+$/.test(wantedBrand) ? Number(wantedBrand) : 0
    await load()
  }
  async function load(): Promise<void> {
    await within(PATIENCE, Promise.allSettled([loadOverview(), loadBrands(), loadCategories(), tasks.refresh()]))
    await nextTick()
    await Promise.allSettled([products.refresh(), benefits.refresh(), loadFeed()])
  }

  function chooseBrand(id = 0): void {
    if (id === brandId.value) return
    brandId.value = id
    void Promise.all([tasks.reset(), benefits.reset(), products.reset()])
  }
  function chooseCategory(id = 'all'): void {
    category.value = id
    void tasks.reset()
  }

  const counts = computed(() => {
    const source = isPlainObject(overview.value?.overview) ? overview.value.overview : overview.value
    const count = (name: keyof SquareCounts) => Number(source?.[name]) || 0
    return { brands: count('brand_count'), tasks: count('task_count'), benefits: count('benefit_count'), stores: count('store_count') }
  })
  const tabs = computed(() => {
    const builtIn = Object.entries(TABS).map(([id, key]) => ({ id, name: t(key) }))
    return categories.value.length
      ? [
          ...builtIn.slice(0, 2),
          ...categories.value.map((each) => ({
            id: each.code,
            name: hasOwn(TABS, each.code) ? t(TABS[each.code]!) : categoryLabel(each),
          })),
        ]
      : builtIn
  })

  /** Whoever comes from a search may have chosen one further down. */
  const shownBrands = computed(() => brands.value.filter(({ id }, at) => at < SHOWN_BRANDS || id === brandId.value))

  return {
    brandId,
    category,
    tabs,
    counts,
    hasOverview: computed(() => !!overview.value),
    brandChips: computed(() => [{ id: 0, name: t('squarePlazaPage.allBrands') }, ...shownBrands.value]),
    brandName: computed(() => brands.value.find(({ id }) => id === brandId.value)?.name ?? ''),
    tasks,
    taskCards: computed(() => tasks.items.value.map(squareTaskCard)),
    benefits,
    benefitCards: computed(() => benefits.items.value.map(squareProduct)),
    products,
    productCards: computed(() => products.items.value.map(squareProduct)),
    news: computed(() => feed.value.map((entry) => ({ id: entry.id, segments: tokenizeEmoji(buildFeedSentence(entry)) }))),
    open,
    load,
    chooseBrand,
    chooseCategory,
  }
}
