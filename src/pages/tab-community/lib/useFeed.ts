/** The feed: its order, its pages, and what it shows before the server answers. */
import { computed, ref } from 'vue'
import { extractList } from '@/api/helpers'
import { communityApi } from '@/api/modules/community'
import type { ContentRecord } from '@/api/modules/content'
import type { Pagination } from '@/api/types'
import { followPosts, FRESH_MS, readFeed, saveFeed, type Sort } from '@/components/community/feed-cache'
import { currentAuthor } from '@/components/community/member'
import { useLoadTimeout } from '@/composables/useLoadTimeout'
import type { ListState } from '@/composables/usePagedList'
import { normalizeTopics, type TopicItem } from '@/subjects/community/topic'
import { showToast } from '@/utils/dialog'
import { getLocale, t } from '@/utils/i18n'
import { logger } from '@/utils/log'

const PAGE_SIZE = 8
/** A page that shows nothing asks again sooner. */
const RETRY_MS = 30_000

interface LoadOptions {
  /** Asks the server whatever is kept. */
  force?: boolean
  silent?: boolean
  showSkeleton?: boolean
}

export function useFeed(isOn: () => boolean = () => true) {
  const sort = ref<Sort>('hot')
  const items = ref<TopicItem[]>([])
  const isLoading = ref(false)
  const hasFailed = ref(false)
  const isLoaded = ref(false)
  const isLoadingMore = ref(false)
  const hasMoreFailed = ref(false)
  const hasMore = ref(true)
  let page = 1
  let loadedAt = 0
  let language = getLocale()
  let author = currentAuthor()
  /** Rises with each load of the first page: only the newest one counts. */
  let requests = 0
  let reading: Promise<void> | undefined

  const watchdog = useLoadTimeout({
    onTimeout: () => {
      isLoading.value = false
    },
  })

  const state = computed((): ListState => {
    if (!items.value.length)
      return hasFailed.value || watchdog.timedOut.value ? 'error' : isLoading.value || !isLoaded.value ? 'loading' : 'empty'
    return isLoadingMore.value ? 'loadingMore' : hasMoreFailed.value ? 'error' : hasMore.value ? 'more' : 'end'
  })

  /** What the answer says about further pages: by its page numbers, else by its length. */
  function readPages(answer: unknown, length: number, askedPage: number): void {
    const { current_page, last_page } = (answer as { pagination?: Partial<Pagination> } | undefined)?.pagination ?? {}
    const [current, last] = [Number(current_page), Number(last_page)]
    const isNumbered = current > 0 && last > 0
    page = isNumbered ? current : askedPage
    hasMore.value = isNumbered ? current < last : length >= PAGE_SIZE
  }

  const fetchPage = (number: number) => communityApi.getAllTopics({ page: number, limit: PAGE_SIZE, sort_by: sort.value }, true)

  function settle(): void {
    isLoading.value = false
    watchdog.clear()
    isLoaded.value = true
  }

  function fetchFirstPage(options: LoadOptions, pages = 1): Promise<void> {
    const newest = fetchPages(options, pages).finally(() => {
      if (reading === newest) reading = undefined
    })
    return (reading = newest)
  }

  /** Several pages change in one go, so that whoever has read on keeps their place. */
  async function fetchPages({ silent, showSkeleton }: LoadOptions, pages: number): Promise<void> {
    const request = ++requests
    const wasLoadingMore = isLoadingMore.value
    isLoadingMore.value = false
    if (showSkeleton) {
      isLoading.value = true
      hasFailed.value = false
      page = 1
      hasMore.value = true
      watchdog.clear()
      watchdog.arm()
    }
    try {
      const answers = await Promise.all(Array.from({ length: pages }, (_, index) => fetchPage(index + 1)))
      if (request !== requests) return
      const lists = answers.map((answer) => extractList<ContentRecord>(answer))
      // A post may have moved to the next page meanwhile.
      items.value = normalizeTopics(lists.flat()).filter(({ _key }, index, all) => index === all.findIndex((other) => other._key === _key))
      readPages(answers.at(-1), lists.at(-1)!.length, pages)
      saveFeed(sort.value, lists[0]!)
      hasFailed.value = false
      hasMoreFailed.value = false
    } catch (error) {
      if (request !== requests) return
      hasFailed.value = !items.value.length
      hasMoreFailed.value ||= wasLoadingMore
      if (!silent) {
        logger.error('加载话题失败:', error)
        // An empty feed says so itself.
        if (!hasFailed.value) showToast(t('communityPage.loadFailed'))
      }
    }
    settle()
    loadedAt = Date.now()
  }

  async function load(options: LoadOptions = {}): Promise<void> {
    if (!isOn()) {
      hasFailed.value = false
      return settle()
    }
    language = getLocale()
    author = currentAuthor()
    const keptFeed = options.force ? undefined : readFeed(sort.value)
    if (!keptFeed) return fetchFirstPage(options)
    items.value = normalizeTopics(keptFeed.list)
    page = 1
    hasMore.value = true
    hasFailed.value = false
    settle()
    loadedAt = Date.now()
    if (Date.now() - keptFeed.ts >= FRESH_MS) await fetchFirstPage({ silent: true })
  }

  async function loadMore(): Promise<void> {
    if (!hasMore.value || isLoadingMore.value || isLoading.value || !items.value.length || !isOn()) return
    // Whoever gets to the end while all is read anew goes on after that.
    if (reading) return reading.then(loadMore)
    const request = requests
    isLoadingMore.value = true
    hasMoreFailed.value = false
    try {
      const answer = await fetchPage(page + 1)
      if (request === requests) {
        const list = extractList<ContentRecord>(answer)
        const knownKeys = new Set(items.value.map(({ _key }) => _key))
        items.value.push(...normalizeTopics(list).filter(({ _key }) => !knownKeys.has(_key)))
        readPages(answer, list.length, page + 1)
      }
    } catch (error) {
      if (request === requests) hasMoreFailed.value = true
      logger.error('加载更多失败:', error)
    }
    if (request === requests) isLoadingMore.value = false
  }

  function choose(next: Sort): Promise<void> {
    sort.value = next
    return reset()
  }

  /** Another order, member or language: nothing of the old list may stay, nor arrive late. */
  function reset(): Promise<void> {
    requests++
    reading = undefined
    isLoadingMore.value = false
    items.value = []
    hasMoreFailed.value = false
    isLoaded.value = false
    return load({ showSkeleton: true })
  }

  /** All that is shown, with a further page that is on its way. */
  const fetchShown = () => fetchFirstPage({ silent: true }, page + Number(isLoadingMore.value))

  /** For a visitor who has logged in, or a member with a new name: what they read stays, with their own likes. */
  function reread(): Promise<void> {
    author = currentAuthor()
    return items.value.length ? fetchShown() : reset()
  }

  /** For a page that comes back. Whoever has read on keeps their place. */
  async function refreshIfOld(): Promise<void> {
    if (isLoading.value) return
    if (!isLoaded.value || language !== getLocale()) return reset()
    // Their own posts bear another name or picture now.
    if (isOn() && author !== currentAuthor()) return reread()
    const patience = items.value.length ? FRESH_MS : RETRY_MS
    if (isOn() && !reading && Date.now() - loadedAt >= patience) await fetchShown()
  }

  followPosts(
    (change) => {
      items.value = change(items.value)
    },
    { takesNew: true },
  )

  return { sort, items, state, isLoading, hasFailed, isLoaded, hasMore, load, loadMore, choose, reset, reread, refreshIfOld }
}
