/**
 * The machine's help with a post: it tidies the words, finds a title, and says how good they are. A failure changes nothing, and
 * words in which it found nothing to change stay the member's own.
 */
import { computed, ref, watch } from 'vue'
import { aiApi } from '@/api/modules/ai'
import { useAction } from '@/composables/useAction'
import { confirmDialog, noticeDialog, showToast } from '@/utils/dialog'
import { figureIn, textIn } from '@/utils/fields'
import { t, textsOf, type TextKey } from '@/utils/i18n'

const say = textsOf('writingHelpPage')

interface Draft {
  title: string
  text: string
  isTitleAssisted: boolean
  isTextAssisted: boolean
}
const LONGEST_TITLE = 50

interface Habits {
  style?: string
  /** An empty title takes the proposal at once. */
  isDirect?: boolean
}

export function useWritingHelp(draft: Draft, { style = 'natural', isDirect }: Habits = {}) {
  /** What is being done, in words; empty while nothing is. */
  const working = ref('')
  /** The words as they were before they were tidied. */
  const before = ref<Pick<Draft, 'text' | 'isTextAssisted'>>()
  // What is written anew is the member's own.
  watch([() => !draft.title.trim(), () => !draft.text.trim()], ([hasNoTitle, hasNoText]) => {
    if (hasNoTitle) draft.isTitleAssisted = false
    if (hasNoText) draft.isTextAssisted = false
  })

  /** Nothing only where nothing was asked. */
  async function ask<Answer>(words: TextKey, call: (text: string) => Promise<Answer>): Promise<Partial<Answer> | undefined> {
    if (!draft.text.trim()) {
      showToast(say('contentFirst'))
      return undefined
    }
    working.value = t(words)
    try {
      return (await call(draft.text)) ?? {}
    } finally {
      working.value = ''
    }
  }

  const { run: polish } = useAction(
    async () => {
      const { text, isTextAssisted } = draft
      const answer = await ask('writingHelpPage.polishing', () => aiApi.polishText({ text, style }))
      if (answer === undefined) return
      const tidy = textIn(answer, 'polished_text', 'content', 'data')
      if (!tidy) return showToast(say('polishFailed'))
      before.value = { text, isTextAssisted }
      Object.assign(draft, { text: tidy, isTextAssisted: isTextAssisted || tidy.trim() !== text.trim() })
      showToast(say('polished'), { done: true })
    },
    { unsaid: 'writingHelpPage.polishFailed' },
  )

  function undo(): void {
    Object.assign(draft, before.value)
    before.value = undefined
  }

  const { run: findTitle } = useAction(
    async () => {
      const answer = await ask('writingHelpPage.generating', (content) => aiApi.generateContent({ type: 'title', params: { content } }))
      if (answer === undefined) return
      // What goes straight into the title comes under that name.
      const proposal = isDirect ? textIn(answer, 'title', 'data', 'content') : textIn(answer, 'content', 'title', 'data')
      if (!proposal) return showToast(say('titleFailed'))
      const title = proposal.split('\n')[0]!.trim().slice(0, LONGEST_TITLE)
      const isWanted =
        isDirect && !draft.title.trim()
          ? true
          : await confirmDialog({
              title: say('proposal'),
              note: proposal,
              yes: say('use'),
              no: say('leave'),
            })
      if (!isWanted) return
      Object.assign(draft, { title, isTitleAssisted: draft.isTitleAssisted || title !== draft.title.trim() })
      if (isDirect) showToast(say('titled'), { done: true })
    },
    { unsaid: 'writingHelpPage.titleFailed' },
  )

  const { run: rate } = useAction(
    async () => {
      const answer = await ask('writingHelpPage.checking', (content) => aiApi.reviewContent({ content, type: 'text' }))
      if (answer === undefined) return
      const score = figureIn(answer, 'total_score')
      const words = textIn(answer, 'evaluation') || say('checked')
      await noticeDialog({ title: say('result'), note: score === undefined ? words : `${say('score', { n: score })}\n\n${words}` })
    },
    { unsaid: 'writingHelpPage.checkFailed' },
  )

  return { working, isPolished: computed(() => before.value !== undefined), polish, undo, findTitle, rate }
}
