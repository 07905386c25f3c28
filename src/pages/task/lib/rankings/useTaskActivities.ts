/** What members do with tasks, newest first. */
import { ref } from 'vue'
import type { TextKey } from '@/utils/i18n'
import { taskApi, type TaskActivityRecord } from '@/api/modules/task'
import { useListPage } from '@/composables/useListPage'
import { extractList } from '@/api/helpers'
import { hasOwn, flagIn, numberIn } from '@/utils/fields'

export const ACTIVITY_FILTERS = {
  all: 'common.all',
  completed: 'taskActivityFeedPage.completed',
  rewarded: 'taskActivityFeedPage.rewarded',
  nearby: 'taskActivityFeedPage.nearby',
} as const

const TYPES: Record<string, { label: TextKey; tone: string }> = {
  completed: { label: 'taskActivityFeedPage.completed', tone: 'is-good' },
  rewarded: { label: 'taskActivityFeedPage.rewarded', tone: 'is-brand' },
  started: { label: 'taskActivityFeedPage.started', tone: 'is-info' },
  shared: { label: 'taskActivityFeedPage.shared', tone: '' },
}
/**
 * A missing or unknown type gets the look of a completed one. Checking for an own key keeps
 * inherited names such as toString from being taken for a type.
 */
export const activityType = ({ type = '' }: TaskActivityRecord) => (hasOwn(TYPES, type) ? TYPES[type]! : TYPES.completed!)
/**
 * The id alone isn't enough, as activities of different types can share one: completed-1 and
 * started-1 are two entries.
 */
export const activityKey = ({ type, id }: TaskActivityRecord) => `${type || 'act'}-${id}`
/**
 * A reward of 0 also falls through to reward_integral, so 0 and 15 give 15.
 */
export const activityReward = (entry: TaskActivityRecord) => numberIn(entry, 'reward') || numberIn(entry, 'reward_integral')
/** Counts and yes or no may come as texts. */
const activityOf = (entry: TaskActivityRecord): TaskActivityRecord => ({
  ...entry,
  likes: numberIn(entry, 'likes'),
  comments: numberIn(entry, 'comments'),
  is_liked: flagIn(entry, 'is_liked'),
})

/**
 * Feeds the paged list from the server and lays the likes given here over each answer. The page's
 * entries are the only store of those likes, so they go when the list is emptied.
 */
export function useTaskActivities() {
  const filter = ref('all')
  // The filter is read when a page is requested; after changing it the caller has to call reset,
  // or further pages of the new filter would follow those of the old.
  const { items, state, reset, loadMore } = useListPage<TaskActivityRecord>(
    (page) => taskApi.getTaskActivities({ page, page_size: 20, filter: filter.value }),
    {
      keyOf: (entry) => (entry.id === undefined ? undefined : activityKey(entry)),
      // The order matters: activityOf turns is_liked into a plain yes or no first, so that asLiked
      // compares like with like.
      read: (answer) => extractList<TaskActivityRecord>(answer).map(activityOf).map(asLiked),
      failure: '加载动态失败:',
    },
  )

  /** The server knows nothing of likes given here: they stay when the same list is read again. */
  function asLiked(entry: TaskActivityRecord): TaskActivityRecord {
    // Entries without an id are left out, or two of them with the same type would be taken for
    // one.
    const shown = items.value.find(({ id, type }) => id !== undefined && id === entry.id && type === entry.type)
    // The shown count is kept only where the like differs: 5 and liked here wins over 4 and not
    // liked from the server. Where both agree, the server's entry with its newer count is used.
    return shown && shown.is_liked !== entry.is_liked ? { ...entry, is_liked: shown.is_liked, likes: shown.likes } : entry
  }

  /** Stays on this device, for as long as the list does. */
  function toggleLike(entry: TaskActivityRecord): void {
    // Finds the entry by identity and puts a new object in its place, so a reference from before a
    // toggle no longer matches; take the entry from items each time. The count can't fall below 0.
    items.value = items.value.map((other) =>
      other === entry ? { ...other, is_liked: !other.is_liked, likes: Math.max(0, (other.likes ?? 0) + (other.is_liked ? -1 : 1)) } : other,
    )
  }

  return { filter, items, state, reset, loadMore, toggleLike }
}
