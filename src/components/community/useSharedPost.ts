/**
 * Sharing one post out of a list:
 *   const { isSharing, panel, share, countShared } = useSharedPost({ title: t('communityPage.shareTitle') })
 *   <SharePanel v-model:visible="isSharing" v-bind="panel" @shared="countShared" />
 */
import { computed, ref, shallowRef, watch } from 'vue'
import './texts'
import { useShareMenu } from '@/composables/useShareMenu'
import type { TopicItem } from '@/subjects/community/topic'
import { t } from '@/utils/i18n'
import { hasDetail, useTopicActions } from './useTopicActions'

/** What the page itself says when the host's own menu shares it. */
export function useSharedPost(page: { title: () => string; path?: string }) {
  const { countShare } = useTopicActions()
  const shared = shallowRef<TopicItem>()
  const isSharing = ref(false)
  function share(item: TopicItem) {
    shared.value = item
    isSharing.value = true
  }
  // The host's own menu shares the page, not what was shared last.
  watch(isSharing, (isOpen) => {
    if (!isOpen) shared.value = undefined
  })
  const countShared = () => void (shared.value && countShare(shared.value))

  const title = computed(() =>
    shared.value?.content
      ? t('communityPage.sharedPost', { name: shared.value.user_nickname, text: (shared.value.title || shared.value.content).slice(0, 40) })
      : page.title(),
  )
  const path = () => (shared.value && hasDetail ? `/pages/community/detail?id=${shared.value.id}` : page.path)
  const image = computed(() => shared.value?.images[0])
  useShareMenu({ title, path, imageUrl: image })

  return { isSharing, panel: computed(() => ({ title: title.value, image: image.value })), share, countShared }
}
