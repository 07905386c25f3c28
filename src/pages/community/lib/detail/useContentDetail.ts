/** One post: reading it, liking it and following who wrote it. What a tap changes shows at once, and goes back if the server says no. */
import { computed, onScopeDispose, ref, watch } from 'vue'
import { REFUSED } from '@/api/codes'
import { orMissing } from '@/api/helpers'
import { communityApi } from '@/api/modules/community'
import { contentApi, type ContentRecord } from '@/api/modules/content'
import { changePosts, removePosts } from '@/components/community/feed-cache'
import { setFollow, useTopicActions } from '@/components/community/useTopicActions'
import { useAction } from '@/composables/useAction'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken, getStoredUserInfo } from '@/utils/auth'
import { logCardImpression } from '@/subjects/community/behavior-log'
import { figureOf, followKey, normalizeContentDetail } from '@/subjects/community/content'
import { onFollow } from '@/subjects/community/follows'
import { afterLike } from '@/subjects/community/like'
import { normalizeTopic } from '@/subjects/community/topic'
import { showToast } from '@/utils/dialog'
import { flagIn } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { openLogin } from '@/utils/navigation'

type Figures = Record<'is_liked' | 'is_followed' | 'is_favorited', boolean> & Record<'like_count' | 'comment_count' | 'share_count', number>

const figuresOf = (post: ContentRecord): Figures => ({
  is_liked: flagIn(post, 'is_liked'),
  is_followed: flagIn(post, 'is_followed'),
  is_favorited: flagIn(post, 'is_favorited'),
  like_count: figureOf(post, 'like'),
  comment_count: figureOf(post, 'comment'),
  share_count: figureOf(post, 'share'),
})

export function useContentDetail() {
  const { later } = usePageTimers()
  const { countShare } = useTopicActions()
  /** What taps have changed since the post was read. */
  const changes = ref<Partial<Figures>>({})

  const { record, state, open, reload } = useRecord((id: string) => orMissing(contentApi.getContentDetail(id), REFUSED.notThere), {
    failure: '加载内容详情失败:',
  })
  watch(
    record,
    (newest) => {
      changes.value = {}
      if (!newest) return
      // The list that led here may be older.
      changePosts((post) => post.id === newest.id, figuresOf(newest))
      logCardImpression(normalizeTopic(newest), { via: 'detail' })
    },
    { flush: 'sync' },
  )

  const view = computed(() => normalizeContentDetail(record.value))
  /** The same post as a card reads it, for what its author did. */
  const item = computed(() => normalizeTopic(record.value))
  const figures = computed<Figures>(() => ({ ...figuresOf(record.value ?? { id: 0 }), ...changes.value }))
  const isLoading = computed(() => state.value === 'loading')
  /** Also what the member says for a brand of theirs. */
  const isMine = computed(() => !!view.value?.user_id && view.value.user_id === Number(getStoredUserInfo()?.id))
  const canFollow = computed(() => !!view.value && view.value.user_id > 0 && !isMine.value)

  /** `isTalkedOf` knows whether there is such a post from what stands under it: a server may lack the record alone. */
  async function load(id: string, isTalkedOf: () => Promise<boolean> = async () => false): Promise<void> {
    await open(id)
    // The list that led here would go on showing it.
    if (state.value === 'missing' && !(await isTalkedOf())) removePosts((post) => post.id === Number(id))
  }

  /** Whoever has to log in first finds the page as it was, with all that they had typed. */
  function isMember(): boolean {
    if (getAccessToken()) return true
    showToast(t('communityPage.pleaseLogin'))
    later(600, () => openLogin())
    return false
  }

  const change = (next: Partial<Figures>) => void (changes.value = { ...changes.value, ...next })

  const { run: toggleLike } = useAction(async () => {
    if (!view.value || !isMember()) return
    const { id } = view.value
    const { is_liked, like_count } = figures.value
    change(afterLike({ is_liked, like_count }))
    try {
      const likes = afterLike({ is_liked, like_count }, await communityApi.likePost({ id, type: 'post' }))
      change(likes)
      changePosts((post) => post.id === id, likes)
    } catch (error) {
      change({ is_liked, like_count })
      throw error
    }
  })

  // The post may have been read meanwhile, and not know of it.
  onScopeDispose(onFollow((whom, is_followed) => void (view.value && followKey(view.value) === whom && change({ is_followed }))))
  const { run: toggleFollow } = useAction(async () => {
    if (!isMember() || !view.value) return
    const author = view.value
    const { is_followed } = figures.value
    change({ is_followed: !is_followed })
    try {
      await setFollow(author, !is_followed)
    } catch (error) {
      change({ is_followed })
      throw error
    }
  })

  async function shared(): Promise<void> {
    const share_count = view.value && (await countShare(view.value))
    if (share_count) change({ share_count })
  }

  /** A comment was written under the post, or went. */
  function setComments(comment_count: number): void {
    change({ comment_count })
    changePosts((post) => post.id === view.value?.id, { comment_count })
  }

  return {
    view,
    item,
    state,
    isLoading,
    figures,
    isMine,
    canFollow,
    load,
    reload,
    isMember,
    change,
    toggleLike,
    toggleFollow,
    shared,
    setComments,
  }
}
