/** Telling what a trial was like: one report for each, with photos that go up as they are chosen. */
import { computed, reactive, ref, shallowRef } from 'vue'
import { trialApi, type TrialVoices } from '@/api/modules/trial'
import { useAction } from '@/composables/useAction'
import { useKeptForm } from '@/composables/useKeptForm'
import { usePageTimers } from '@/composables/usePageTimers'
import { onSessionChanged } from '@/composables/useSessionChange'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { numberOf, recordOf } from '@/utils/fields'
import { t, textsOf } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { goBack } from '@/utils/navigation'
import { isAlreadyTold, reasonOr, whileLoading } from '@/utils/request'
import { hushFailure } from '@/utils/request/failure-words'
import { requestKeys } from '@/utils/request-key'
import { resolveImageUrl } from '@/utils/server-address'
import { getUgcSwitch } from '@/subjects/community/ugc'
import { uploadImageFile } from '@/utils/upload'

export const MOST_PICTURES = 6
export const LONGEST_TITLE = 50
export const LONGEST_CONTENT = 500

async function uploadReportImage(path: string): Promise<string> {
  const { url } = await uploadImageFile(path, { scene: 'trial_report', formData: { category: 'trial_report' } })
  return resolveImageUrl(url)
}

const say = textsOf('trialReportPage')

export function useReportForm() {
  const subject = reactive({ biz_type: '', biz_id: '', order_id: undefined as string | undefined, name: '' })
  const form = reactive({ rating: 5, title: '', content: '', images: [] as string[], isShared: false })
  const found = shallowRef<TrialVoices>()
  const isGuest = ref(false)
  const ugc = shallowRef({ on: true, notice: '' })
  const { leave } = usePageTimers()
  const keptForm = useKeptForm()
  const once = requestKeys()
  void getUgcSwitch('trial_review').then((state) => {
    ugc.value = state
  })

  async function open({ biz_type = '', biz_id = '', order_id, name = '', sync = '' }: Record<string, string>): Promise<void> {
    Object.assign(subject, { biz_type, biz_id, order_id, name })
    // Where they come from they may have said so.
    form.isShared = !!sync
    const formName = ['trial', biz_type, biz_id, order_id].filter(Boolean).join('_')
    if (biz_id) keptForm.keep(formName, form, 'rating', 'title', 'content', 'images', 'isShared')
    return load()
  }
  async function load(): Promise<void> {
    const { biz_type, biz_id, order_id } = subject
    isGuest.value = !getAccessToken()
    if (!biz_type || !biz_id) return
    try {
      found.value = await trialApi.getTrialComments({ biz_type, biz_id, order_id, page: 1, limit: 1 })
    } catch (error) {
      // The form stands without it.
      hushFailure()
      logger.warn('加载试用商品失败:', error)
    }
  }

  onSessionChanged(load)

  const product = computed(() => {
    const { name = '', image = '', reward = 0 } = found.value?.product ?? {}
    return { name: name || subject.name || say('productFallback'), image, reward }
  })
  /** Nobody fills in what the server will not take. Without its answer the form stays open. */
  const step = computed(() => {
    if (isGuest.value) return 'guest'
    const { can_comment, has_commented } = recordOf(found.value?.my)
    return numberOf(can_comment, 1) ? 'form' : has_commented ? 'written' : 'early'
  })
  const reportId = computed(() => found.value?.my?.report_id)
  const blockReason = computed(() => found.value?.my?.block_reason)
  const isComplete = computed(() => !!form.title.trim() && !!form.content.trim() && form.rating > 0)

  /** Those that are new go up one after another. The first that fails ends it; what is up stays. */
  const { run: setImages } = useAction(async (images: string[]) => {
    const chosen = images.filter((image) => !form.images.includes(image))
    form.images = images.filter((image) => form.images.includes(image))
    if (!chosen.length) return
    try {
      await whileLoading(t('common.uploading'), async () => {
        for (const path of chosen) {
          const url = await uploadReportImage(path)
          if (url) form.images.push(url)
        }
      })
    } catch (error) {
      logger.warn('上传图片失败:', error)
      showToast(say('imageUploadFail'))
    }
  })

  const { busy, run: submit } = useAction(async () => {
    if (!ugc.value.on) return showToast(ugc.value.notice || say('ugcOffNotice'))
    if (!isComplete.value) return showToast(say('fillComplete'))
    const { biz_type, biz_id, order_id } = subject
    if (!biz_type || !biz_id) return showToast(say('missingBiz'))
    const { rating, title, content, images, isShared } = form
    try {
      await trialApi.submitTrialComment(
        once({ biz_type, biz_id, order_id, rating, title, content, images, ...(isShared && { sync_to_community: true }) }),
      )
    } catch (error) {
      logger.error('提交失败:', error)
      if (!isAlreadyTold(error)) showToast(reasonOr(error, say('submitFail')))
      return
    }
    keptForm.forget()
    showToast(say('submitSuccessTip'), { done: true })
    await leave(goBack, 1500)
  })

  return { form, product, step, reportId, blockReason, isComplete, busy, open, setImages, submit }
}
