/** What both editors do around a draft: the kinds of posts, whether one may post, and the way to the new post. */
import { computed, nextTick, ref, shallowRef } from 'vue'
import { extractList } from '@/api/helpers'
import type { ContentReward } from '@/api/modules/community'
import { contentApi, type ContentCategory, type ContentRecord } from '@/api/modules/content'
import { POST_MAX_LENGTH, usePostDraft } from '@/components/community/usePostDraft'
import { usePageTimers } from '@/composables/usePageTimers'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { goBack, openPage, pageUrl } from '@/utils/navigation'
import { whileLoading } from '@/utils/request'
import { useContentReward } from '../reward/useContentReward'

/** So long the page stays for whoever has just earned something. */
const REWARD_MS = 2500

export function usePostEditor() {
  const { feedback, showContentReward, hideContentReward } = useContentReward()
  const { leave } = usePageTimers()
  const post = usePostDraft(({ id, reward }: Partial<ContentRecord> & { reward?: ContentReward }) => {
    const go = () => (id ? openPage(pageUrl('/pages/community/detail', { id }), { replace: true }) : goBack())
    return leave(go, showContentReward(reward) ? REWARD_MS : 0)
  }, 'post')
  const { draft } = post
  const categories = shallowRef<ContentCategory[]>([])
  const isChoosing = ref(false)
  const category = computed(() => categories.value.find(({ id }) => id === draft.categoryId))
  const isTooLong = computed(() => draft.text.length > POST_MAX_LENGTH)

  async function loadCategories(): Promise<void> {
    try {
      categories.value = extractList(await contentApi.getCategories())
    } catch (error) {
      logger.warn('加载分类失败:', error)
    }
  }
  const load = () => Promise.all([post.askSwitch(), loadCategories()])

  /** What did not come at first is asked for again. */
  async function openCategories(): Promise<void> {
    if (!categories.value.length) await loadCategories()
    isChoosing.value = categories.value.length > 0
  }

  function chooseCategory(id: number): void {
    draft.categoryId = id
    isChoosing.value = false
  }

  async function publish(): Promise<void> {
    if (!draft.title.trim()) return showToast(t('postEditorPage.titleFirst'))
    if (isTooLong.value) return showToast(t('postEditorPage.tooLong', { n: POST_MAX_LENGTH }))
    // A kind was chosen by its name alone, since the server's did not come: the page finds its number in them.
    if (draft.categoryId < 0 && !categories.value.length) {
      await whileLoading(t('communityPage.publishing'), loadCategories)
      await nextTick()
    }
    return post.publish()
  }

  return {
    ...post,
    feedback,
    hideContentReward,
    categories,
    category,
    isChoosing,
    isTooLong,
    load,
    openCategories,
    chooseCategory,
    publish,
  }
}
