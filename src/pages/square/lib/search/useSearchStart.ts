/** What the square's search offers before anything is typed; each list comes, or fails, on its own. */
import { reactive, toRefs } from 'vue'
import type { TopicRecord } from '@/api/modules/content'
import { homeApi } from '@/api/modules/home'
import { loadHot, loadHotKeywords, loadHotProducts, loadHotTasks, type HotProduct, type HotTask } from '@/components/exchange/hot'
import { onSessionChanged } from '@/composables/useSessionChange'
import { withoutMarkup } from '@/subjects/community/topic'
import { numberIn, textIn, type Foreign } from '@/utils/fields'
import { t } from '@/utils/i18n'

const TITLE_LETTERS = 40

/**
 * The title is the record's own or else its content without markup, with each run of blanks made
 * one, cut to 40. If nothing is left, a general word stands in. Only the first two tags are kept.
 */
const hotTopic = (record: Foreign<TopicRecord>) => ({
  id: Number(record.id),
  title:
    (textIn(record, 'title') || withoutMarkup(record.content)).replace(/\s+/g, ' ').slice(0, TITLE_LETTERS) ||
    t('squareSearchPage.typeTopic'),
  likes: numberIn(record, 'like_count'),
  /** What it belongs to. */
  tags: (Array.isArray(record.tags) ? record.tags : []).slice(0, 2).map((tag) => `#${String(tag)}`),
})
export type HotTopic = ReturnType<typeof hotTopic>

/**
 * Nothing is asked for until the caller runs `load` or the session changes.
 */
export function useSearchStart() {
  const start = reactive({
    hotKeywords: [] as string[],
    hotTopics: [] as HotTopic[],
    hotTasks: [] as HotTask[],
    hotProducts: [] as HotProduct[],
  })

  // The four requests start together and each fills its own list on arrival. If one fails, the
  // promise rejects, but the others still fill theirs.
  const load = () =>
    Promise.all([
      loadHotKeywords().then((words) => (start.hotKeywords = words)),
      loadHot(homeApi.getHomeTopics, hotTopic).then((topics) => (start.hotTopics = topics)),
      loadHotTasks().then((tasks) => (start.hotTasks = tasks)),
      loadHotProducts().then((products) => (start.hotProducts = products)),
    ])
  onSessionChanged(load)
  // `toRefs` keeps each list reactive when the caller takes the result apart.
  return { ...toRefs(start), load }
}
