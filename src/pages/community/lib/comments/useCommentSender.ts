/** Says something under a post, once however often it is tapped, and tells of the eggs that this may earn. */
import type { AddedComment, communityApi } from '@/api/modules/community'
import { useAction } from '@/composables/useAction'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { requestKeys } from '@/utils/request-key'
import { useContentReward } from '../reward/useContentReward'
import { isLoggedIn } from './useThread'

/** Where it stands may be named beside the words: the same ones under another post are another comment. */
type Comment = Parameters<typeof communityApi.addComment>[0]

export function useCommentSender(
  send: (body: Comment) => Promise<AddedComment | null>,
  onSent: (answer: AddedComment | null, said: Comment) => unknown,
) {
  const { feedback, showContentReward, hideContentReward } = useContentReward()
  let once = requestKeys()

  /** Answers whether it was said, whatever the server answers: the words are kept only when it failed. */
  const { busy: isSending, run: say } = useAction(async (body: Comment) => {
    if (!isLoggedIn()) return false
    const answer = await send(once(body))
    // The same may be said again, and is then meant.
    once = requestKeys()
    const kind = body.parent_id ? 'reply' : 'comment'
    if (!showContentReward(answer, t(`communityComments.${kind}`))) showToast(t(`communityComments.${kind}Success`), { done: true })
    void onSent(answer, body)
    return true
  })

  return { feedback, hideContentReward, isSending, say }
}
