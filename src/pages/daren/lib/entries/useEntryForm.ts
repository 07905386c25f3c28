/** The form of a card or a contact: empty for a new one, else filled from its record, and sent once. */
import { onUnload } from '@dcloudio/uni-app'
import { computed, reactive, ref, toRefs } from 'vue'
import { bodyOf, extractList, orMissing } from '@/api/helpers'
import { REFUSED } from '@/api/codes'
import { useAction } from '@/composables/useAction'
import { useKeptForm } from '@/composables/useKeptForm'
import { usePageTimers } from '@/composables/usePageTimers'
import { openAgain, useRecord } from '@/composables/useRecord'
import { showToast } from '@/utils/dialog'
import { t, type TextKey } from '@/utils/i18n'
import { getAccessToken } from '@/utils/auth'
import { goBack, openLogin } from '@/utils/navigation'
import { reasonOr } from '@/utils/request'
import { isRefusal } from '@/utils/request/errors'
import { hushFailure } from '@/utils/request/failure-words'
import { rememberUploads } from '@/utils/upload/remembered'
import { confirmRemoval, type Removal } from './removal'

interface Steps<Entry> {
  /** By which what was typed is kept. */
  name: string
  form: object
  load: (id: string) => Promise<Entry | { data?: Entry }>
  /** All of them: where the server shows none alone, it stands there too. */
  list: () => Promise<unknown>
  /** Puts a record into the form and gives its picture. */
  fill: (entry: Entry) => string | undefined
  /** What is wrong, as the key of a text. */
  findProblem: () => TextKey | undefined
  /** `picture` is undefined when there is none to send; without an id the entry is new. Answers whether it was saved. */
  send: (id: string, picture?: string) => Promise<unknown>
  remove: (id: string) => Promise<unknown>
  removal: () => Removal
}

export function useEntryForm<Entry extends object>({ name, form, load, list, fill, findProblem, send, remove, removal }: Steps<Entry>) {
  const id = ref('')
  /** Nobody may type over a record that is not there yet: saving would write blanks into it. */
  const isReady = ref(false)
  /** The stored picture, and one on the phone that takes its place. */
  const avatar = ref('')
  const pictures = ref<string[]>([])
  const picked = computed({ get: () => pictures.value[0] ?? '', set: (path) => void (pictures.value = [path]) })
  const upload = rememberUploads('avatar')
  const { leave } = usePageTimers()
  const typed = reactive({ ...toRefs(form), pictures })
  const keptForm = useKeptForm('pictures')
  const {
    record,
    state,
    open: read,
  } = useRecord(
    async (wantedId: string) =>
      bodyOf<Entry>(
        await orMissing(
          load(wantedId).catch((error) => findListed(wantedId, error)),
          REFUSED.notThere,
        ),
      ) as Entry,
    { failure: '加载名片详情失败:' },
  )

  async function findListed(wantedId: string, error: unknown): Promise<Entry> {
    if (!isRefusal(error)) throw error
    type Listed = Entry & { id?: unknown }
    const entries = extractList<Listed>(await list().catch(() => [])) as Listed[]
    const listed = entries.find(({ id }) => String(id) === wantedId)
    if (!listed) throw error
    hushFailure()
    return listed
  }

  async function open(wantedId = ''): Promise<void> {
    id.value = wantedId
    if (wantedId) {
      await read(wantedId)
      // What was typed since a later try has filled it stays.
      if (!record.value || isReady.value) return
      avatar.value = fill(record.value) ?? ''
    }
    keptForm.keep(`${name}_${wantedId}`, typed, ...(Object.keys(typed) as never[]))
    isReady.value = true
  }
  // What was changed and not saved would look as if it were stored; a new one waits.
  onUnload(() => id.value && keptForm.forget())
  const retry = () => open(id.value)
  openAgain({ record, state }, () => !isReady.value && retry())

  /** Uploads go past the request client, which tells of all other failures. */
  const sendPicture = () =>
    upload([picked.value]).then(
      ([address]) => address,
      (error: unknown) => {
        showToast(reasonOr(error, t('common.uploadFailedRetry')))
        throw error
      },
    )

  const { busy: saving, run: save } = useAction(
    async () => {
      if (!isReady.value || removing.value) return
      const problem = findProblem()
      if (problem) return showToast(t(problem))
      // Asked for by the server's refusal, the login would close this page with all that was typed.
      if (!getAccessToken()) return void openLogin()
      const picture = picked.value ? await sendPicture() : avatar.value
      // Only a plain no is one, nothing is fine.
      if (!((await send(id.value, picture || undefined)) ?? true)) return showToast(t('common.saveFailed'))
      keptForm.forget()
      showToast(t(id.value ? 'darenEntryForm.saved' : 'darenEntryForm.added'), { done: true })
      await leave(goBack, 1500)
    },
    { failure: '保存名片失败:' },
  )

  const { busy: removing, run: drop } = useAction(async () => {
    if (saving.value || !(await confirmRemoval(removal()))) return
    if (!((await remove(id.value)) ?? true)) return showToast(t('darenEntryForm.notRemoved'))
    keptForm.forget()
    showToast(t('darenEntryForm.removed'), { done: true })
    await leave(goBack, 1500)
  })

  return { id, isReady, state, avatar, picked, saving, removing, open, retry, save, drop }
}

export type EntryModel = ReturnType<typeof useEntryForm>
