/** The list that ends the page and grows as one scrolls. Each of its two sources keeps its own rows. */
import { computed, reactive } from 'vue'
import { extractList, readPagination } from '@/api/helpers'
import { brandApi } from '@/api/modules/brand'
import { exchangeApi, type ProductRecord } from '@/api/modules/exchange'
import type { Foreign } from '@/utils/fields'
import { normalizeBenefit, normalizeHomeProduct, type BenefitCard, type HomeProductCard } from './products'

const PAGE_SIZE = 10

interface Source<Card> {
  ask: (page: number) => Promise<unknown>
  read: (record: Foreign<ProductRecord>) => Card
  keyOf: (card: Card) => string
}

function growingList<Card>({ ask, read, keyOf }: Source<Card>) {
  const list = reactive({ items: [] as Card[], hasMore: false, isLoading: false, isLoadingMore: false, hasFailed: false })
  const items = () => list.items as Card[]
  /** The last one that is shown. */
  let page = 1
  /** Rows asked for before the list began anew belong to nobody. */
  let run = 0
  /** All that is shown is being read. */
  let reading: Promise<void> | undefined

  function hasMore(answer: unknown): boolean {
    const { length } = extractList(answer)
    return length > 0 && (readPagination(answer).total > list.items.length || length >= PAGE_SIZE)
  }

  /** A row that moved to the next page meanwhile is not shown twice. */
  function add(shown: Card[], answer: unknown): Card[] {
    const shownKeys = new Set(shown.map(keyOf))
    const cards = extractList<Foreign<ProductRecord>>(answer).map(read)
    return [...shown, ...cards.filter((card) => !shownKeys.has(keyOf(card)))]
  }

  /** Reads all that is shown once more, so that whoever has scrolled on keeps their place. */
  const loadFirst = (showLoading: boolean, isElsewhere: boolean): Promise<void> =>
    reading && !isElsewhere ? reading : (reading = readAll(showLoading))

  async function readAll(showLoading: boolean): Promise<void> {
    list.isLoading = showLoading
    const current = ++run
    // A further page that is on its way comes along.
    const pages = list.isLoadingMore ? page + 1 : page
    try {
      const answers = await Promise.all(Array.from({ length: pages }, (_, index) => ask(index + 1)))
      if (current !== run) return
      page = pages
      Object.assign(list, { items: answers.reduce(add, []), hasFailed: false })
      list.hasMore = hasMore(answers.at(-1))
    } catch {
      // What is shown stays.
      if (current === run) list.hasFailed = !list.items.length
    } finally {
      if (current === run) {
        reading = undefined
        Object.assign(list, { isLoading: false, isLoadingMore: false })
      }
    }
  }

  async function loadMore(): Promise<void> {
    // The page tells only once that its end was reached: whoever gets there while all is read anew goes on after that.
    if (reading) return reading.then(loadMore)
    if (!list.hasMore || list.isLoadingMore) return
    Object.assign(list, { isLoadingMore: true, hasFailed: false })
    const current = run
    try {
      const answer = await ask(page + 1)
      if (current !== run) return
      Object.assign(list, { items: add(items(), answer) })
      page += 1
      list.hasMore = hasMore(answer)
    } catch {
      if (current === run) list.hasFailed = true
    } finally {
      if (current === run) list.isLoadingMore = false
    }
  }

  /** What is on its way was asked for somebody else, also where the rows stay until they have been read anew. */
  function reset(keepsRows: boolean): void {
    run += 1
    reading = undefined
    if (keepsRows) return
    page = 1
    Object.assign(list, { items: [], hasMore: false, isLoading: false, isLoadingMore: false, hasFailed: false })
  }

  return { list, loadFirst, loadMore, reset }
}

export interface ExchangeWishes {
  isOn: () => boolean
  /** "brand_benefit" shows benefits, anything else products. */
  source: () => unknown
  /** Where the member is, for what is to be had nearby. */
  place: () => object
}

export function useExchangeList({ isOn, source, place }: ExchangeWishes) {
  const products = growingList<HomeProductCard>({
    ask: (page) => exchangeApi.getProductList({ ...place(), page, per_page: PAGE_SIZE }),
    read: normalizeHomeProduct,
    keyOf: (card) => `${card.source}-${card.id}`,
  })
  const benefits = growingList<BenefitCard>({
    ask: (page) => brandApi.getFeaturedBenefits({ sort: 'composite', type: 'all', page, per_page: PAGE_SIZE }),
    read: normalizeBenefit,
    keyOf: (card) => `${card.kind}-${card.id}`,
  })
  const showsBenefits = computed(() => source() === 'brand_benefit')
  const inForce = () => (showsBenefits.value ? benefits : products)

  return {
    products: products.list,
    benefits: benefits.list,
    showsBenefits,
    /** `isElsewhere`: what is on its way was asked for another place. */
    loadExchangeFirstPage: async (showLoading = false, isElsewhere = false) =>
      isOn() ? inForce().loadFirst(showLoading, isElsewhere) : undefined,
    loadMoreExchange: async () => (isOn() ? inForce().loadMore() : undefined),
    resetExchange: ({ keepsRows }: { keepsRows: boolean }) => [products, benefits].forEach(({ reset }) => reset(keepsRows)),
  }
}
