/** The papers of a company: which ones are asked for, what was chosen, and sending them. */
import { computed, reactive, ref, toRefs, watch } from 'vue'
import { bodyOf, orRefused } from '@/api/helpers'
import { merchantApi, type MerchantInfo, type MerchantPaper } from '@/api/modules/merchant'
import { useAction } from '@/composables/useAction'
import { useKeptForm } from '@/composables/useKeptForm'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { flagIn, numberOf } from '@/utils/fields'
import { t, textsOf } from '@/utils/i18n'
import { backTo, openPage } from '@/utils/navigation'
import { isAlreadyTold, reasonOr } from '@/utils/request'
import { hushFailure } from '@/utils/request/failure-words'
import { requestKeys } from '@/utils/request-key'
import { resolveImageUrl } from '@/utils/server-address'
import { choosePictures, isOnServer } from '@/utils/upload/choose'
import { rememberUploads } from '@/utils/upload/remembered'
import { inTime } from '@/utils/within'
import { takeOver } from './company'
import { isOpenShop, readCompany, tryStanding } from './open-shop'

export const MOST_EXTRAS = 9

const say = textsOf('merchantQualificationUploadPage')

export function usePapers() {
  const enterprise = ref<MerchantPaper[]>([])
  const brand = ref<MerchantPaper[]>([])
  const extras = ref<string[]>([])
  /** Those that were handed in before. */
  let earlier: string[] | undefined
  const nobody = () => ({ contactName: '', contactPhone: '', contactEmail: '' })
  const contact = reactive(nobody())
  const storedContact = nobody()
  /** One for each paper. */
  const chosen = ref<{ name: string; localPath: string }[]>([])
  const draft = reactive({ ...toRefs(contact), chosen, extras })
  const keptForm = useKeptForm('chosen', 'extras')
  /** What lies on the server already need not be sent there again. */
  const sent = new Set<string>()
  const { leave, isGone } = usePageTimers()
  const upload = rememberUploads('merchant_qualification')
  const once = requestKeys()

  /** A picture that was chosen, now or before going back, stays. */
  const withChosen = (papers: MerchantPaper[]) =>
    papers.map((paper) => {
      if (paper.image) sent.add(paper.image)
      return { ...paper, image: chosen.value.find(({ name }) => name === paper.name)?.localPath || paper.image }
    })
  /** It only saves typing: papers are handed in without it. */
  const readContact = () =>
    inTime(readCompany()).catch((): Partial<MerchantInfo> => {
      hushFailure()
      return {}
    })
  const keepTyped = () => keptForm.keep('papers', draft, ...(Object.keys(draft) as (keyof typeof draft)[]))
  const { state, open } = useRecord(async () => {
    const [papers, company] = await Promise.all([orRefused(merchantApi.getQualificationList()), readContact()])
    const answer = bodyOf(papers)
    if (await isOpenShop(company, isGone)) return answer
    // Whom to ask was said with the company, a minute ago.
    const { contact_person, contact_phone, contact_email } = company
    takeOver(contact, storedContact, { contactName: contact_person, contactPhone: contact_phone, contactEmail: contact_email })
    keepTyped()
    if (answer.enterprise?.length) enterprise.value = withChosen(answer.enterprise)
    if (answer.brand?.length) brand.value = withChosen(answer.brand)
    // Once: whoever takes one out again means it. What was chosen before they came stays beside them.
    if (!earlier) {
      earlier = (answer.extra ?? []).map((path) => resolveImageUrl(path))
      extras.value = [...earlier, ...extras.value.filter((path) => !isOnServer(path))].slice(0, MOST_EXTRAS)
    }
    return answer
  })
  const isReady = computed(() => !['loading', 'error'].includes(state.value) && !!getAccessToken())
  /** Whom to ask, and what else there is, can be told without the list of papers. */
  const isUsable = computed(() => state.value !== 'loading' && !!getAccessToken())
  // Also without an answer: put back only once it comes, an old draft would replace what was typed meanwhile.
  watch(isUsable, (isOpen) => isOpen && keepTyped(), { flush: 'sync' })

  async function choose(paper: MerchantPaper): Promise<void> {
    const papers = enterprise.value.includes(paper) ? enterprise : brand
    const [localPath] = await choosePictures(1)
    if (!localPath) return
    chosen.value = [...chosen.value.filter(({ name }) => name !== paper.name), { name: paper.name, localPath }]
    // The list may have been read anew while the album was open.
    papers.value = papers.value.map((each) => (each.name === paper.name ? { ...each, image: localPath } : each))
  }

  function findProblem(): string | undefined {
    if (!contact.contactName.trim()) return say('contactNamePrompt')
    if (!contact.contactPhone.trim()) return say('contactPhonePrompt')
    const missing = enterprise.value.find((paper) => flagIn(paper, 'required') && !paper.image)
    return missing && say('pleaseUploadQual', { name: missing.name })
  }

  async function addressOf(image = ''): Promise<string> {
    return !image || sent.has(image) || earlier?.includes(image) ? image : (await upload([image]))[0]!
  }
  async function uploaded(papers: MerchantPaper[]): Promise<MerchantPaper[]> {
    const done: MerchantPaper[] = []
    for (const paper of papers) done.push({ ...paper, image: await addressOf(paper.image) })
    return done
  }

  const { busy, run: submit } = useAction(async () => {
    const problem = findProblem()
    if (problem) return showToast(problem)
    try {
      const extraImages: { url: string }[] = []
      for (const picture of extras.value) extraImages.push({ url: await addressOf(picture) })
      const body = {
        ...contact,
        qualifications: await uploaded(enterprise.value),
        brandQualifications: await uploaded(brand.value),
        extraImages,
      }
      await merchantApi.submitQualification(once(body))
    } catch (error) {
      if (!isAlreadyTold(error)) showToast(reasonOr(error, t('common.uploadFailedRetry')))
      throw error
    }
    keptForm.forget()
    showToast(say('submitSuccessToast'), { done: true })
    const { application_status } = (await tryStanding()) ?? {}
    // Past the company form, to where the next step begins. Where the application counts from that form on, it is the signature that is left.
    await leave(
      () => (numberOf(application_status, -1) === 0 ? openPage('/pages/merchant/agreement-sign') : backTo('/pages/merchant/apply')),
      1500,
    )
  })

  return { enterprise, brand, extras, contact, state, open, isReady, isUsable, choose, busy, submit }
}
