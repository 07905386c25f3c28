/** Handing in the work of an application: a link, a screenshot, or both. */
import { computed, reactive, ref, shallowRef } from 'vue'
import { APPLICATION } from '@/api/codes/daren-announcement'
import { bodyOf } from '@/api/helpers'
import { announcementApi, type AnnouncementApplicationRecord } from '@/api/modules/daren-announcement'
import { useAction } from '@/composables/useAction'
import { useLoadTimeout } from '@/composables/useLoadTimeout'
import { usePageTimers } from '@/composables/usePageTimers'
import { showToast } from '@/utils/dialog'
import { numberOf, textOf } from '@/utils/fields'
import { textsOf, type TextKeys } from '@/utils/i18n'
import { goBack } from '@/utils/navigation'
import { isAlreadyTold, reasonOr } from '@/utils/request'
import { hushFailure } from '@/utils/request/failure-words'
import { requestKeys } from '@/utils/request-key'
import { choosePictures } from '@/utils/upload/choose'
import { rememberUploads } from '@/utils/upload/remembered'

const say = textsOf('announcementSubmitPage')

/** The creator says what the work is only where the announcement takes either. */
const EITHER = 3

export function useWorkForm() {
  const id = ref(0)
  const application = shallowRef<Partial<AnnouncementApplicationRecord>>()
  const isLoading = ref(true)
  const problem = ref('')
  const form = reactive({ link: '', picture: '', contentType: 0 })
  /** A late answer fills in only what nobody touched. */
  const touched = new Set<keyof typeof form>()
  const watchdog = useLoadTimeout({
    onTimeout: () => {
      isLoading.value = false
    },
  })
  const { leave } = usePageTimers()
  const upload = rememberUploads('announcement_result')
  const once = requestKeys()

  const announcement = computed(
    () => application.value?.announcement ?? ({} as Partial<AnnouncementApplicationRecord['announcement'] & {}>),
  )
  const asksForm = computed(() => numberOf(announcement.value.content_type) === EITHER)

  function change<Name extends keyof typeof form>(name: Name, value: (typeof form)[Name]): void {
    touched.add(name)
    form[name] = value
  }

  function fillIn(known: Partial<AnnouncementApplicationRecord>): void {
    const type = numberOf(known.announcement?.content_type)
    const stored = {
      link: textOf(known.content_url),
      picture: textOf(known.content_screenshot),
      contentType: type === 1 || type === 2 ? type : 0,
    }
    for (const name of ['link', 'picture', 'contentType'] as const) if (!touched.has(name)) Object.assign(form, { [name]: stored[name] })
  }

  async function open({ application_id, id: other }: Record<string, string>): Promise<void> {
    id.value = Number.parseInt(application_id || other || '', 10) || 0
    await load()
  }

  const { run: load } = useAction(async () => {
    if (!id.value) {
      problem.value = say('missingId')
      isLoading.value = false
      return
    }
    isLoading.value = true
    problem.value = ''
    watchdog.arm()
    try {
      const known = bodyOf<AnnouncementApplicationRecord>(await announcementApi.getMyApplicationDetail(id.value))
      if (!known.id) problem.value = say('missing')
      else if (Number(known.status) !== APPLICATION.accepted) problem.value = say('wrongState')
      else {
        application.value = known
        fillIn(known)
      }
    } catch (error) {
      hushFailure()
      problem.value = reasonOr(error, say('loadFailed'))
    } finally {
      isLoading.value = false
      watchdog.clear()
    }
  })

  async function choosePicture(): Promise<void> {
    const [path] = await choosePictures(1)
    if (path) change('picture', path)
  }

  function missing(link: string): TextKeys['announcementSubmitPage'] | '' {
    if (link && !/^https?:\/\//i.test(link)) return 'badLink'
    if (!link && !form.picture) return 'nothing'
    return asksForm.value && !form.contentType ? 'noForm' : ''
  }

  const { busy, run: submit } = useAction(async () => {
    if (!application.value) return showToast(say('loading'))
    const link = form.link.trim()
    const wrong = missing(link)
    if (wrong) return showToast(say(wrong))
    try {
      const isStored = form.picture === textOf(application.value.content_screenshot)
      const [content_screenshot = ''] = form.picture && !isStored ? await upload([form.picture]) : [form.picture]
      const work = { application_id: id.value, content_url: link, content_screenshot, actual_content_type: form.contentType }
      await announcementApi.submitContent(once(work))
    } catch (error) {
      if (!isAlreadyTold(error)) showToast(reasonOr(error, say('failed')))
      return
    }
    showToast(say('done'), { done: true })
    await leave(goBack, 1200)
  })

  return { application, announcement, asksForm, isLoading, problem, form, change, open, load, choosePicture, busy, submit }
}
