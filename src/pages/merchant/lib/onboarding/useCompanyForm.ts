/** The company's data in three steps. What was typed stays, whatever an answer brings or fails to bring. */
import { computed, reactive, ref, watch } from 'vue'
import { merchantApi, type CompanyForm, type MerchantInfo } from '@/api/modules/merchant'
import { useAction } from '@/composables/useAction'
import { useKeptForm } from '@/composables/useKeptForm'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { t, type TextKeys } from '@/utils/i18n'
import { openPage } from '@/utils/navigation'
import { isAlreadyTold, reasonOr } from '@/utils/request'
import { requestKeys } from '@/utils/request-key'
import { choosePictures } from '@/utils/upload/choose'
import { rememberUploads } from '@/utils/upload/remembered'
import { isOpenShop, readCompany, readStanding } from './open-shop'
import { keptRegion } from './region'
import { COMPANY_TYPES, emptyCompany, findProblem, missingIn, periodProblem, problemAtField, stepOf, takeOver } from './company'

type DateField = 'establishment_date' | 'business_start_date' | 'business_end_date'
/** Who somebody is stays off the device. */
const SECRET = ['legal_person_id', 'id_card_front', 'id_card_back']
type PictureField = 'id_card_front' | 'id_card_back'

export function useCompanyForm() {
  const form = reactive<CompanyForm>(emptyCompany())
  const storedForm = emptyCompany()
  const keptForm = useKeptForm()
  const step = ref(0)
  const errors = reactive<Record<string, TextKeys['merchantCompanyInfoPage']>>({})
  const { leave, isGone } = usePageTimers()
  const upload = rememberUploads('merchant_application')
  const once = requestKeys()
  let wasSent = false
  /** What else the server knows of the company: it gets that back with the form, as a number by which it finds its record. */
  let knownCompany: Partial<MerchantInfo> = {}

  const keepTyped = () =>
    keptForm.keep('company', form, ...(Object.keys(storedForm) as (keyof CompanyForm)[]).filter((field) => !SECRET.includes(field)))
  const { state, open } = useRecord(async () => {
    const answer = await readCompany()
    if (await isOpenShop(answer, isGone)) return answer
    knownCompany = answer
    takeOver(form, storedForm, answer)
    keepTyped()
    // What is being looked at does not change meanwhile. Whoever has just sent it may come back from the papers.
    if (!wasSent && Number((await readStanding()).application_status ?? -1) === 0 && !isGone())
      await openPage('/pages/merchant/apply-status', { replace: true })
    return answer
  })
  const isReady = computed(() => !['loading', 'error'].includes(state.value) && !!getAccessToken())
  /** What was handed in before saves typing. Filled in without it, the form takes its place as a whole. */
  const isUsable = computed(() => state.value !== 'loading' && !!getAccessToken())
  // Also without an answer: put back only once it comes, an old draft would replace what was typed meanwhile.
  watch(isUsable, (isOpen) => isOpen && keepTyped(), { flush: 'sync' })

  const typeNames = () => COMPANY_TYPES.map((key) => t(`merchantCompanyInfoPage.${key}`))

  const clear = (field: string) => void delete errors[field]
  /** Told where it stands as soon as the field is left; what is still empty can wait. */
  function check(field: keyof CompanyForm): void {
    const problem = form[field] ? problemAtField(form, field) : undefined
    if (problem) errors[field] = problem[1]
    else clear(field)
  }
  function passes(problem: ReturnType<typeof findProblem>): boolean {
    for (const field of Object.keys(errors)) clear(field)
    if (problem) errors[problem[0]] = problem[1]
    return !problem
  }

  /** Also what is chosen, not typed, must be there before one goes on. */
  function problemAt(at: number): ReturnType<typeof findProblem> {
    const missing = missingIn(form, at)
    return findProblem(form, at) ?? (missing && [missing, 'choose'])
  }
  function next(): void {
    if (passes(problemAt(step.value)) && step.value < 2) step.value += 1
    else showToast(t('merchantCompanyInfoPage.toastCompleteRequired'))
  }
  const goTo = (wantedStep: number) => {
    if (wantedStep < step.value) step.value = wantedStep
  }

  function chooseType(index: number): void {
    Object.assign(form, { company_type: index + 1, company_type_name: typeNames()[index] })
    clear('company_type')
  }
  function chooseDate(field: DateField, day: string): void {
    form[field] = day
    if (field === 'establishment_date') return clear(field)
    clear('business_period')
    const problem = periodProblem(form)
    if (problem) errors[problem[0]] = problem[1]
  }
  async function choosePicture(field: PictureField): Promise<void> {
    const [picture] = await choosePictures(1)
    if (!picture) return
    form[field] = picture
    clear(field)
  }

  const { busy, run: submit } = useAction(async () => {
    const problem = findProblem(form)
    if (!passes(problem)) {
      if (problem) step.value = stepOf(problem[0])
      return showToast(t('merchantCompanyInfoPage.toastCompleteAllRequired'))
    }
    try {
      const pictures = { id_card_front: form.id_card_front, id_card_back: form.id_card_back }
      for (const field of ['id_card_front', 'id_card_back'] as const)
        // What came from the server lies there already.
        if (form[field] && form[field] !== storedForm[field]) [pictures[field] = ''] = await upload([form[field]])
      // An empty answer doesn't say that it was taken.
      if (!(await merchantApi.applyMerchant(once({ ...knownCompany, ...form, ...pictures, ...keptRegion() }))))
        return void showToast(t('common.retryLater'))
    } catch (error) {
      if (!isAlreadyTold(error)) showToast(reasonOr(error, t('common.uploadFailedRetry')))
      throw error
    }
    wasSent = true
    keptForm.forget()
    showToast(t('merchantCompanyInfoPage.toastSubmitSuccess'), { done: true })
    await leave(() => openPage('/pages/merchant/qualification-upload'), 1500)
  })

  return {
    form,
    step,
    errors,
    state,
    open,
    isReady,
    isUsable,
    typeNames,
    next,
    goTo,
    check,
    chooseType,
    chooseDate,
    choosePicture,
    busy,
    submit,
  }
}
