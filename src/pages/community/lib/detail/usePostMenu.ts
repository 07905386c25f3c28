/** What somebody can do about a post: keep it, report it, block its author, or take back their own. */
import { communityApi } from '@/api/modules/community'
import { removePosts } from '@/components/community/feed-cache'
import { useAction } from '@/composables/useAction'
import { usePageTimers } from '@/composables/usePageTimers'
import { confirmDialog, pickDialog, showToast } from '@/utils/dialog'
import { t, textsOf } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { goBackOr, openPage } from '@/utils/navigation'
import { sayUnsaid } from '@/utils/request/failure-words'
import type { useContentDetail } from './useContentDetail'

const say = textsOf('communityDetailPage')

/** As the platform reads them, each with the key of what the member reads. */
const REASONS = [
  ['垃圾广告', 'reasonAds'],
  ['色情低俗', 'reasonVulgar'],
  ['人身攻击', 'reasonAttack'],
  ['虚假信息', 'reasonFalse'],
  ['侵权内容', 'reasonStolen'],
  ['其他', 'reasonOther'],
] as const
const COMMUNITY = '/pages/tab-community/index'

/** On the web one tap on a line counts several times: the next sheet would take it as its own answer. */
const TAP_MS = 300

/** Which of the lines was tapped, undefined for none. */
export async function choose(itemList: string[]): Promise<number | undefined> {
  const picked = await pickDialog(itemList)
  // #ifdef H5
  await new Promise((resolve) => setTimeout(resolve, TAP_MS))
  // #endif
  return picked
}

/** A server that refuses without a word leaves the words to us. */
export const orSay = (call: Promise<unknown>, words: Parameters<typeof t>[0]) =>
  call.catch((error: unknown) => {
    sayUnsaid(error, t(words))
    throw error
  })

/** Also for a comment, by its id and its writer. */
export async function report(id: number | string, content_type: 'post' | 'comment'): Promise<void> {
  const picked = await choose(REASONS.map(([, key]) => say(key)))
  if (picked === undefined) return
  await orSay(communityApi.reportContent(id, { reason: REASONS[picked]![0], content_type }), 'communityDetailPage.reportFailed')
  showToast(say('reported'))
}

/** Answers whether the member is blocked now. All that they wrote goes from the lists. A writer is who said something under a post. */
export async function block(userId: number, who: 'Author' | 'Writer' = 'Author'): Promise<boolean> {
  if (!userId) {
    showToast(say(`unknown${who}`))
    return false
  }
  const isSure = await confirmDialog({
    title: say(`block${who}`),
    note: say(`blockNote${who}`),
    yes: say('block'),
    no: t('common.cancel'),
    danger: true,
  })
  if (!isSure) return false
  await orSay(communityApi.blockUser(userId, { reason: '用户主动屏蔽' }), 'communityDetailPage.blockFailed')
  removePosts((post) => post.user_id === userId)
  showToast(say(`blocked${who}`), { done: true })
  return true
}

export function usePostMenu({ view, figures, isMember, change, reload }: ReturnType<typeof useContentDetail>) {
  const { leave } = usePageTimers()

  async function toggleFavorite(id: number): Promise<void> {
    const wasKept = figures.value.is_favorited
    const answer = await (wasKept ? communityApi.unfavoritePost({ id }) : communityApi.favoritePost({ id }))
    const is_favorited = !!(answer?.favorited ?? !wasKept)
    change({ is_favorited })
    showToast(say(is_favorited ? 'favorited' : 'unfavorited'), { done: true })
  }

  const { run: openMenu } = useAction(async () => {
    const post = view.value
    if (!isMember() || !post) return
    const picked = await choose(
      ([figures.value.is_favorited ? 'unfavorite' : 'favorite', 'reportContent', 'blockAuthor'] as const).map((key) => say(key)),
    )
    if (picked === 0) await toggleFavorite(post.id)
    if (picked === 1) await report(post.id, 'post')
    if (picked === 2 && (await block(post.user_id))) await leave(() => goBackOr(COMMUNITY), 900)
  })

  const { run: remove } = useAction(async () => {
    const post = view.value
    const isSure =
      post &&
      (await confirmDialog({
        title: say('deleteTopicTitle'),
        note: say('deleteTopicConfirm'),
        yes: say('delete'),
        no: say('keep'),
        danger: true,
      }))
    if (!isSure) return
    try {
      await communityApi.deletePost(post.id)
    } catch (error) {
      logger.warn('删除话题失败:', error)
      // It may be gone all the same.
      return void reload()
    }
    removePosts(({ id }) => id === post.id)
    showToast(say('deleted'), { done: true })
    await leave(() => {
      if (getCurrentPages().length > 1) goBackOr(COMMUNITY)
      else void openPage(COMMUNITY, { relaunch: true })
    }, 800)
  })

  return { openMenu, remove }
}
