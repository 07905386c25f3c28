/** What members played lately, and the day's figures of all games. */
import { onShow } from '@dcloudio/uni-app'
import { ref } from 'vue'
import type { TextKey } from '@/utils/i18n'
import { bodyOf } from '@/api/helpers'
import { gameApi, type GameFeed, type GameFeedItem, type GameFeedSummary } from '@/api/modules/game'
import { useListPage } from '@/composables/useListPage'
import { isSilent401, type ApiRequestError } from '@/utils/request/errors'

export type FeedScope = 'all' | 'friends' | 'following'
export const FEED_SCOPES: { id: FeedScope; label: TextKey; empty: TextKey }[] = [
  { id: 'all', label: 'gameFeedPage.all', empty: 'gameFeedPage.emptyAll' },
  { id: 'friends', label: 'gameFeedPage.friends', empty: 'gameFeedPage.emptyFriends' },
  { id: 'following', label: 'gameFeedPage.following', empty: 'gameFeedPage.emptyFollowing' },
]

const LIMIT = 20

export function useGameFeed() {
  const scope = ref<FeedScope>('all')
  /** Nothing until it is known. */
  const summary = ref<GameFeedSummary>()
  async function loadFeed(page: number) {
    const askedScope = scope.value
    const answer = await gameApi.getGameFeed({ scope: askedScope, page, limit: LIMIT }).catch((error: ApiRequestError): GameFeed => {
      // A visitor has no friends here, and follows nobody.
      if (!isSilent401(error)) throw error
      return { list: [] }
    })
    // Not every page of the list tells it.
    if (askedScope === scope.value) summary.value = bodyOf<GameFeed>(answer).summary ?? summary.value
    return answer
  }
  const { items, state, reload, reset, loadMore } = useListPage<GameFeedItem>(loadFeed, {
    // 7 and "7" are one row.
    keyOf: ({ id }) => String(id),
  })
  // Others play on while the page lies beneath the next one. While somebody reads, new rows above would push theirs away.
  onShow(() => void reload())

  function choose(id: string | number) {
    if (id === scope.value) return
    scope.value = id as FeedScope
    reset()
  }

  return { scope, summary, items, state, choose, loadMore }
}
