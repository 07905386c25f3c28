/** A comment that is written in a dialog. Words that were not sent, or did not arrive, stand there again the next time. */
import { reactive } from 'vue'
import type { NewComment } from '@/api/modules/community'
import { useAction } from '@/composables/useAction'
import { useKeptForm } from '@/composables/useKeptForm'
import { showToast, writeDialog } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { MOST_LETTERS, type Answered } from './useCommentDraft'

export function useCommentDialog(say: (body: NewComment) => Promise<boolean | undefined>) {
  /** By the comment that they answer. */
  const unsent = reactive({ words: {} as Record<Answered['id'], string> })
  const keep = (postId: string) => useKeptForm().keep(`comments_${postId}`, unsent, 'words')

  const { run: write } = useAction(async (answered?: Answered) => {
    const key = answered?.id ?? 0
    const written = await writeDialog({
      title: answered ? t('commentListPage.replyTitle', { name: answered.name }) : t('commentListPage.commentTitle'),
      text: unsent.words[key] ?? '',
      typed: (text) => {
        unsent.words[key] = text
      },
      hint: t(answered ? 'commentListPage.replyPlaceholder' : 'commentListPage.commentPlaceholder'),
      yes: t('communityComments.send'),
    })
    const words = written?.trim()
    if (!words) return
    if (words.length > MOST_LETTERS) return showToast(t('postEditorPage.tooLong', { n: MOST_LETTERS }))
    if (await say({ content: words, ...(answered && { parent_id: answered.id }) })) delete unsent.words[key]
  })

  return { keep, write }
}
