/** A comment that is written in a dialog. Words that did not arrive stand there again the next time. */
import type { NewComment } from '@/api/modules/community'
import { useAction } from '@/composables/useAction'
import { showToast, writeDialog } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { MOST_LETTERS, type Answered } from './useCommentDraft'

export function useCommentDialog(say: (body: NewComment) => Promise<boolean | undefined>) {
  const kept = new Map<Answered['id'], string>()

  const { run: write } = useAction(async (answered?: Answered) => {
    const key = answered?.id ?? 0
    const written = await writeDialog({
      title: answered ? t('commentListPage.replyTitle', { name: answered.name }) : t('commentListPage.commentTitle'),
      text: kept.get(key) ?? '',
      hint: t(answered ? 'commentListPage.replyPlaceholder' : 'commentListPage.commentPlaceholder'),
      yes: t('communityComments.send'),
    })
    const words = written?.trim()
    if (!words) return
    kept.set(key, words)
    if (words.length > MOST_LETTERS) return showToast(t('postEditorPage.tooLong', { n: MOST_LETTERS }))
    if (await say({ content: words, ...(answered && { parent_id: answered.id }) })) kept.delete(key)
  })

  return { write }
}
