/** A comment on a route book: whether it helped, a few words, pictures, and a tip if one likes. */
import { reactive, toRef } from 'vue'
import { bodyOf } from '@/api/helpers'
import { routeBookApi, type BookComment, type BookFigures } from '@/api/modules/route-book'
import { useAction } from '@/composables/useAction'
import { useKeptForm } from '@/composables/useKeptForm'
import { API_BASE_URL } from '@/utils/build-env'
import { noticeDialog, showToast } from '@/utils/dialog'
import { requestKeys } from '@/utils/request-key'
import { encodePath } from '@/utils/server-address'
import { useSentPictures } from '../quarters/useSentPictures'
import { sayOfBook as say } from './route-book'

export const TIPS = [0, 1, 5, 10, 20]
const CATEGORY = '街拍'

export function useBookComment(key: () => string, onSent: (figures: Partial<BookFigures>) => void) {
  const draft = reactive({ isOpen: false, rating: 1, tip: 0, text: '', quoted: undefined as BookComment | undefined })
  const pictures = useSentPictures(() => ({ url: API_BASE_URL + encodePath`/citywalk/guide/${key()}/comment-image` }), {
    sending: () => say('sending'),
    failed: () => say('sendFailed'),
    barred: () => say('noPicker'),
    enough: () => say('enough'),
  })
  const keptForm = useKeptForm()
  const typed = reactive({ text: toRef(draft, 'text'), images: toRef(pictures, 'images') })
  let once = requestKeys()

  const { busy, run: send } = useAction(
    async () => {
      if (pictures.isSending) return showToast(say('stillSending'))
      const { rating, text, tip, quoted } = draft
      const images = pictures.images.map((url) => ({ url, cat: CATEGORY }))
      const comment = { rating, content: text.trim(), tip_egg: tip, quote_id: quoted?.id ?? 0, images }
      const answer = bodyOf(await routeBookApi.comment(key(), once(comment)))
      once = requestKeys()
      onSent(answer)
      Object.assign(draft, { isOpen: false, tip: 0, text: '', quoted: undefined })
      pictures.restart()
      const n = Number(answer.reward_egg) || 0
      if (!n) return showToast(say('done'), { done: true })
      const note = say('reward', { n }) + (answer.reward_paid ? '' : say('rewardLater'))
      await noticeDialog({ title: say('thanks'), note, ok: say('gotIt') })
    },
    { unsaid: 'routeBook.sendRefused' },
  )

  function write(quoted?: BookComment): void {
    // Once sent it is empty, and that is kept as well.
    keptForm.keep(`book_${key()}`, typed, 'text', 'images')
    Object.assign(draft, { isOpen: true, quoted })
  }
  return reactive({ draft, pictures, busy, send, write })
}
export type BookCommentEditor = ReturnType<typeof useBookComment>
