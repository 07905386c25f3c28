/** Somebody's page: who they are, what they posted, and following them. */
import { computed, onScopeDispose, ref, shallowRef } from 'vue'
import { REFUSED } from '@/api/codes'
import { bodyOf, extractList, orMissing } from '@/api/helpers'
import { citywalkApi, type UserGuideRecord } from '@/api/modules/citywalk'
import { communityApi, type ProfileTopicRecord, type PublicUserProfile } from '@/api/modules/community'
import { privateChatApi } from '@/api/modules/private-chat'
import { useAction } from '@/composables/useAction'
import { usePagedList } from '@/composables/usePagedList'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken } from '@/utils/auth'
import { onFollow } from '@/subjects/community/follows'
import { normalizeTopics, type TopicItem } from '@/subjects/community/topic'
import { showToast } from '@/utils/dialog'
import { numberOf, rowsOf, textOf } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { openLogin, openPage, pageUrl } from '@/utils/navigation'

type ProfileAnswer = Awaited<ReturnType<typeof communityApi.getUserProfile>>

export const CHAT = '/pages/social/chat/index'

/** The feed runs the lines of a post together; here they stay lines, also in plain words. */
const withLines = (post: ProfileTopicRecord) => ({ ...post, content: textOf(post.content).replace(/\r?\n/g, '<br>') })

export function usePublicProfile() {
  const { later, isHere } = usePageTimers()
  /** What a tap has changed since the page was read. */
  const changes = ref<Partial<PublicUserProfile>>({})
  let id = ''

  const user = shallowRef<PublicUserProfile>()
  /** The member comes with each page of their posts. */
  const {
    items: topics,
    state: topicState,
    refresh,
    reload,
    loadMore,
  } = usePagedList<TopicItem>(
    async (page) => (id ? orMissing(communityApi.getUserProfile(id, { page, limit: 20 }), REFUSED.memberMissing) : undefined),
    {
      keyOf: ({ _key }) => _key,
      // Only answers that count are read.
      read: (answer) => {
        const { user: found, list } = bodyOf(answer as ProfileAnswer)
        if (found) user.value = found
        // A further page may have been asked for before the tap, and not know of it.
        if (found && topicState.value !== 'loadingMore') changes.value = {}
        return normalizeTopics(rowsOf(list).map(withLines))
      },
    },
  )
  // What another member saw of somebody goes with their list.
  const profile = computed(() => (topicState.value === 'loading' || !user.value ? undefined : { ...user.value, ...changes.value }))
  const state = computed(() => (profile.value ? 'ready' : topicState.value === 'empty' ? 'missing' : topicState.value))

  /** An extra: without them the page is whole. */
  const { record: ownGuides, open: openGuides } = useRecord(async (userId: string) =>
    extractList<UserGuideRecord>(await citywalkApi.getUserGuides(userId)),
  )
  const guides = computed(() => ownGuides.value ?? [])

  function load(userId: string): void {
    id = userId
    void refresh()
    if (userId) void openGuides(userId)
  }

  function isMember(): boolean {
    if (getAccessToken()) return true
    showToast(t('common.loginFirst'))
    later(600, () => openLogin())
    return false
  }

  function showFollow(is_followed: boolean): void {
    if (!profile.value || !!profile.value.is_followed === is_followed) return
    const count = numberOf(profile.value.followers_count)
    changes.value = { is_followed, followers_count: Math.max(0, count + (is_followed ? 1 : -1)) }
  }
  // The page may have been read while it was under way, here or on the page before, and not know of it.
  onScopeDispose(onFollow((whom, isFollowed) => whom === `user ${id}` && showFollow(isFollowed)))

  /** Shown at once, and taken back if the server says no. */
  const { run: toggleFollow } = useAction(async () => {
    if (!profile.value || !isMember()) return
    const { is_followed, followers_count } = profile.value
    showFollow(!is_followed)
    try {
      await (is_followed ? communityApi.unfollowUser(id) : communityApi.followUser(id))
    } catch (error) {
      changes.value = { is_followed, followers_count }
      throw error
    }
  })

  const { run: unblock } = useAction(
    async () => {
      await communityApi.unblockUser(id)
      showToast(t('userProfilePage.unblocked'), { done: true })
    },
    { afterwards: reload },
  )

  const { busy: isAsking, run: writeMessage } = useAction(async () => {
    if (!isMember()) return
    const contact = await privateChatApi.getPrivateContact({ to_user_id: id })
    if (!isHere()) return
    if (contact?.can_open || contact?.can_send) await openPage(pageUrl(CHAT, { to_user_id: id }))
    else showToast(contact?.permission_hint || t('userProfilePage.followToMessage'))
  })

  return { profile, topics, topicState, guides, state, load, loadMore, reload, toggleFollow, unblock, isAsking, writeMessage }
}
