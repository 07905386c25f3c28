/** A tool that writes from a form: one text at a time, and what it wrote before. A failure leaves form and text as they were. */
import { ref, shallowRef } from 'vue'
import { aiToolsApi, type OwnText } from '@/api/modules/ai-tools'
import { extractList } from '@/api/helpers'
import { useAction } from '@/composables/useAction'
import { useKeptForm } from '@/composables/useKeptForm'
import { onSessionChanged } from '@/composables/useSessionChange'
import { getAccessToken } from '@/utils/auth'
import { openLogin } from '@/utils/navigation'
import { serverNow } from '@/utils/server-time'
import { showPart } from './show-part'

type Written = Awaited<ReturnType<typeof aiToolsApi.generateReview>>

/**
 * What is typed into `form` is kept until something was made of it. `write` gives the answer, and the name under which the text
 * stands among the earlier ones.
 */
export function useWriter(kind: 'review' | 'copy', form: object, write: () => { title: string; answer: Promise<Written> }) {
  const text = ref('')
  const earlier = shallowRef<OwnText[]>([])
  const keptForm = useKeptForm()
  const keep = () => keptForm.keep(`writer_${kind}`, form, ...(Object.keys(form) as never[]))
  keep()

  const { run: loadEarlier } = useAction(async () => {
    earlier.value = getAccessToken() ? extractList<OwnText>(await aiToolsApi.getTexts(kind)) : []
  })
  onSessionChanged(loadEarlier)

  const {
    busy: isGenerating,
    error,
    run: generate,
  } = useAction(async () => {
    // The login opens over this page, which keeps what was filled in.
    if (!getAccessToken()) return void openLogin()
    const { title, answer } = write()
    const written = await answer
    const content = typeof written === 'string' ? written : written?.content || written?.result
    if (!content) throw new Error('Nothing was written')
    keptForm.forget()
    keep()
    text.value = content
    showPart('#draft')
    earlier.value = [{ id: -Date.now(), title, content, created_at: String(serverNow()) }, ...earlier.value]
  })

  return { text, earlier, isGenerating, error, loadEarlier, generate }
}
