/** Handing in the work of an application: a link, a screenshot, or both. */
import { computed, reactive, ref, shallowRef } from 'vue'
import { APPLICATION } from '@/api/codes/daren-announcement'
import { bodyOf } from '@/api/helpers'
import { announcementApi, type AnnouncementApplicationRecord } from '@/api/modules/daren-announcement'
import { useAction } from '@/composables/useAction'
import { useKeptForm } from '@/composables/useKeptForm'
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
  /** One picture at most: the stored one, or one that lies on the phone. */
  const form = reactive({ link: '', pictures: [] as string[], contentType: 0 })
  const keptForm = useKeptForm('pictures')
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

  function fillIn(knownWork: Partial<AnnouncementApplicationRecord>): void {
    const type = numberOf(knownWork.announcement?.content_type)
    // The answer may come late, and never writes over what was typed meanwhile.
    const { link, pictures } = { ...form }
    keptForm.begin(`announcement_work_${id.value}`, form, {
      link: textOf(knownWork.content_url),
      pictures: [textOf(knownWork.content_screenshot)].filter(Boolean),
      contentType: type === 1 || type === 2 ? type : 0,
    })
    if (link) form.link = link
    if (pictures.length) form.pictures = pictures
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
      const knownWork = bodyOf<AnnouncementApplicationRecord>(await announcementApi.getMyApplicationDetail(id.value))
      if (!knownWork.id) problem.value = say('missing')
      else if (Number(knownWork.status) !== APPLICATION.accepted) problem.value = say('wrongState')
      else {
        application.value = knownWork
        fillIn(knownWork)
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
    if (path) form.pictures = [path]
  }

  function missing(link: string): TextKeys['announcementSubmitPage'] | '' {
    if (link && !/^https?:\/\//i.test(link)) return 'badLink'
    if (!link && !form.pictures.length) return 'nothing'
    return asksForm.value && !form.contentType ? 'noForm' : ''
  }

  const { busy, run: submit } = useAction(async () => {
    if (!application.value) return showToast(say('loading'))
    const link = form.link.trim()
    const wrong = missing(link)
    if (wrong) return showToast(say(wrong))
    try {
      const isStored = form.pictures[0] === application.value.content_screenshot
      const [content_screenshot = ''] = isStored ? form.pictures : await upload(form.pictures)
      const work = { application_id: id.value, content_url: link, content_screenshot, actual_content_type: form.contentType }
      await announcementApi.submitContent(once(work))
    } catch (error) {
      if (!isAlreadyTold(error)) showToast(reasonOr(error, say('failed')))
      return
    }
    keptForm.forget()
    showToast(say('done'), { done: true })
    await leave(goBack, 1200)
  })

  return { application, announcement, asksForm, isLoading, problem, form, open, load, choosePicture, busy, submit }
}
