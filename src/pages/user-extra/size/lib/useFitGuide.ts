/** Five steps from body measures to a letter size, and telling the server whether it fits. */
import { computed, nextTick, reactive, ref, shallowRef } from 'vue'
import { REFUSED } from '@/api/codes'
import { CUT_PREFERENCES, FIT_RESULTS, sizeApi, type FitguideConfig, type Measure, type Range } from '@/api/modules/size'
import type { Id } from '@/api/types'
import { usePageTimers } from '@/composables/usePageTimers'
import { getAccessToken } from '@/utils/auth'
import { bmiOf, classifyBodyShape, computeFitSize, shiftSize, tableOf, type BodyMeasures } from '@/utils/clothing-size'
import { showToast } from '@/utils/dialog'
import { recordOf } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { openLogin } from '@/utils/navigation'
import { callPlatform } from '@/utils/platform'
import { codeOf } from './useSizeProfile'

export const STEPS = 5
const ANYBODY = '__universal__'
const START: BodyMeasures = { gender: 2, height_cm: 165, weight_kg: 55, bust_cm: 86, waist_cm: 70, hip_cm: 92 }
const MEASURES: Measure[] = ['height_cm', 'weight_kg', 'bust_cm', 'waist_cm', 'hip_cm']
const BMI_CLASSES = [
  [18.5, 'Thin'],
  [24, 'Normal'],
  [28, 'Overweight'],
  [Infinity, 'Obese'],
] as const

/** Which measure a refusal speaks of; the first word found counts. */
const NAMED: [word: RegExp, step: number, measure: Measure][] = [
  [/身高|BMI/, 1, 'height_cm'],
  [/体重/, 1, 'weight_kg'],
  [/三围|胸围/, 2, 'bust_cm'],
  [/腰围/, 2, 'waist_cm'],
  [/臀围/, 2, 'hip_cm'],
]

export const rowOf = (measure: Measure) => `metric-${measure.split('_')[0]}`
export const signed = (offset: number) => (offset > 0 ? `+${offset}` : String(offset))

export function useFitGuide() {
  const step = ref(1)
  const configState = ref<'loading' | 'ready' | 'failed'>('loading')
  const config = shallowRef<Partial<FitguideConfig>>({})
  const isLoggedIn = ref(false)
  const consent = reactive({ isGiven: false, isOpen: false, isTicked: false, isSending: false })
  const form = reactive({ ...START })
  const highlighted = ref<Measure>()
  const chosenBrands = ref<Id[]>([])
  const rememberedBrand = ref<Id>('')
  const fit = ref<(typeof FIT_RESULTS)[number]>()
  const cut = ref<(typeof CUT_PREFERENCES)[number]>()
  const isSubmitting = ref(false)
  const isDone = ref(false)
  const points = ref(0)
  const { later } = usePageTimers()
  let wasSentToLogin = false
  /** Until the member's measures are there, the form holds somebody's: sent, they would replace the true ones. */
  const profileState = ref<'unread' | 'loading' | 'ready' | 'failed'>('unread')
  const state = computed(() => {
    const states = [configState.value, profileState.value]
    return states.includes('failed') ? 'failed' : states.every((one) => one === 'ready') ? 'ready' : 'loading'
  })

  const rangeOf = (measure: Measure): Range | undefined => {
    const range = config.value.ranges?.[tableOf(form.gender)]?.[measure]
    return range && range.length >= 2 ? range : undefined
  }
  function clampForm(): void {
    for (const measure of MEASURES) {
      const range = rangeOf(measure)
      if (range && !(form[measure] >= range[0] && form[measure] <= range[1])) form[measure] = Math.round((range[0] + range[1]) / 2)
    }
  }

  async function loadConfig(): Promise<void> {
    configState.value = 'loading'
    try {
      config.value = (await sizeApi.getFitguideConfig()) ?? {}
      // The member's own measures stand as they were kept, also outside the ranges.
      if (profileState.value !== 'ready') clampForm()
      configState.value = 'ready'
    } catch (error) {
      logger.error('FitGuide config load failed:', error)
      configState.value = 'failed'
    }
  }

  async function readProfile(): Promise<void> {
    profileState.value = 'loading'
    try {
      const { body = {}, consent: given } = (await sizeApi.getSizeProfile()) ?? {}
      consent.isGiven = !!given?.agreed
      for (const measure of MEASURES) {
        const value = body[measure]
        if (typeof value === 'number' && Number.isFinite(value) && value > 0) form[measure] = value
      }
      if (body.gender === 1 || body.gender === 2) form.gender = body.gender
      profileState.value = 'ready'
    } catch (error) {
      profileState.value = 'failed'
      const { isSilent401, message } = error as { isSilent401?: boolean; message?: string }
      if (!isSilent401) logger.warn('Size profile load skipped:', message)
    }
  }

  function retry(): void {
    if (configState.value === 'failed') loadConfig()
    if (profileState.value === 'failed') readProfile()
  }

  /** Sends a visitor to the login page once, not each time they come back without a login. */
  function checkLogin(): void {
    isLoggedIn.value = !!getAccessToken()
    if (isLoggedIn.value) {
      wasSentToLogin = false
      if (profileState.value === 'unread') readProfile()
    } else if (!wasSentToLogin) {
      wasSentToLogin = true
      later(300, openLogin)
    }
  }

  const bmi = computed(() => bmiOf(form))
  const bmiClass = computed(() => BMI_CLASSES.find(([limit]) => bmi.value < limit)![1])
  const shape = computed(() => {
    const name = classifyBodyShape(form)
    const types = config.value.shape_types ?? []
    const { description = '', advice = [] } = types.find(({ type }) => type === name) ?? types[0] ?? {}
    return { name, description, advice }
  })

  const brands = computed(() => (config.value.brands ?? []).map((brand) => ({ ...brand, isChosen: chosenBrands.value.includes(brand.id) })))
  const activeBrand = computed(() =>
    chosenBrands.value.includes(rememberedBrand.value) ? rememberedBrand.value : (chosenBrands.value[0] ?? ANYBODY),
  )
  const countedBrands = computed(() => {
    const chosen = brands.value.filter(({ isChosen }) => isChosen)
    return chosen.length ? chosen : [{ id: ANYBODY, name: t('sizeFitGuidePage.universalBrand'), offsets: { top: 0, bottom: 0 } }]
  })
  function toggleBrand(id: Id): void {
    chosenBrands.value = chosenBrands.value.includes(id)
      ? chosenBrands.value.filter((chosen) => chosen !== id)
      : [...chosenBrands.value, id]
  }

  const result = computed(() => {
    const brand = countedBrands.value.find(({ id }) => id === activeBrand.value)
    return { ...computeFitSize(form, Number(brand?.offsets?.top) || 0), brand: brand?.name ?? t('sizeFitGuidePage.universalBrand') }
  })
  const explanation = computed(() => {
    const { base, brandOffset, shape: name, shapeOffset, size, brand } = result.value
    return [
      { title: t('sizeFitGuidePage.calcBase'), value: base, note: t('sizeFitGuidePage.calcBaseDesc') },
      {
        title: t('sizeFitGuidePage.calcBrand'),
        value: signed(brandOffset),
        note: t('sizeFitGuidePage.calcBrandDesc', { brand, offset: signed(brandOffset) }),
      },
      { title: t('sizeFitGuidePage.calcShape'), value: signed(shapeOffset), note: t('sizeFitGuidePage.calcShapeDesc', { shape: name }) },
      { title: t('sizeFitGuidePage.calcFinal'), value: size, note: t('sizeFitGuidePage.calcFinalDesc') },
    ]
  })

  function setGender(gender: number): void {
    form.gender = gender
    clampForm()
  }
  function setMeasure(measure: Measure, value: unknown): void {
    if (typeof value !== 'number' || !Number.isFinite(value)) return
    form[measure] = value
    highlighted.value = measure
  }

  function goTo(next: number): void {
    step.value = next
    highlighted.value = undefined
  }
  const back = () => step.value > 1 && goTo(step.value - 1)
  function askConsent(): void {
    consent.isTicked = false
    consent.isOpen = true
  }
  function next(): unknown {
    if (step.value === 1 && !consent.isGiven) return askConsent()
    if (step.value === 3 && !chosenBrands.value.length) return showToast(t('sizeFitGuidePage.brandRequired'))
    return step.value < STEPS ? goTo(step.value + 1) : submit()
  }
  function skipBrands(): void {
    chosenBrands.value = []
    rememberedBrand.value = ''
    goTo(4)
  }

  async function agree(): Promise<void> {
    if (!consent.isTicked) return showToast(t('sizeFitGuidePage.consentRequired'))
    if (consent.isSending) return
    consent.isSending = true
    try {
      await sizeApi.postFitguide('/size/fitguide/consent')
      Object.assign(consent, { isGiven: true, isOpen: false, isTicked: false })
      goTo(2)
    } catch (error) {
      explain(error)
    }
    consent.isSending = false
  }

  function explain(error: unknown): void {
    const code = codeOf(error)
    const { message = '' } = error as { message?: string }
    if (code === REFUSED.sizeConsentMissing) {
      goTo(1)
      askConsent()
      showToast(t('sizeFitGuidePage.consentExpired'))
    } else if (code === REFUSED.sizeOutOfRange) {
      const [, at, measure] = NAMED.find(([word]) => word.test(message)) ?? []
      if (at && measure) showMeasure(at, measure)
      showToast(message || t('sizeFitGuidePage.invalidInput'))
    } else if (code === REFUSED.sizeFeedbackLimit) {
      showToast(t('sizeFitGuidePage.feedbackLimit'))
    } else if (message) {
      showToast(message)
    }
  }
  function showMeasure(at: number, measure: Measure): void {
    step.value = at
    highlighted.value = measure
    nextTick(() => uni.pageScrollTo({ selector: `#${rowOf(measure)}`, duration: 300, fail: () => {} }))
  }

  function finish(words: string, duration = 2000): void {
    isDone.value = true
    callPlatform('showShareMenu', { withShareTicket: true, menus: ['shareAppMessage', 'shareTimeline'] }).catch((error) =>
      logger.warn('分享菜单未打开:', error),
    )
    uni.showToast({ title: words, icon: 'none', duration })
  }

  async function submit(): Promise<void> {
    if (!fit.value || !cut.value) return showToast(t('sizeFitGuidePage.feedbackRequired'))
    if (isSubmitting.value) return
    isSubmitting.value = true
    const { size } = result.value
    const body = Object.fromEntries(Object.entries(form).map(([field, value]) => [field, Number(value)]))
    try {
      const answer = recordOf(await sizeApi.postFitguide('/size/fitguide/submit', body))
      points.value = Number(recordOf(answer.reward).points) || 0
      const actual = shiftSize(size, { 合身: 0, 偏大: -1, 偏小: 1 }[fit.value])
      const isFull = await sizeApi
        .sendFitFeedback({ product_id: 0, recommended: size, actual, fit_result: fit.value, cut_result: cut.value })
        .then(
          () => false,
          (error) => {
            if (codeOf(error) !== REFUSED.sizeFeedbackLimit) throw error
            return true
          },
        )
      // The measures are kept all the same.
      if (isFull) finish(t('sizeFitGuidePage.feedbackLimit'))
      else finish(points.value ? t('sizeFitGuidePage.submitSuccess', { n: points.value }) : t('sizeFitGuidePage.submitSaved'), 2200)
    } catch (error) {
      explain(error)
    }
    isSubmitting.value = false
  }

  return {
    step,
    state,
    config,
    isLoggedIn,
    consent,
    form,
    highlighted,
    fit,
    cut,
    isSubmitting,
    isDone,
    points,
    bmi,
    bmiClass,
    shape,
    brands,
    activeBrand,
    countedBrands,
    rememberedBrand,
    result,
    explanation,
    loadConfig,
    retry,
    checkLogin,
    openLogin,
    rangeOf,
    setGender,
    setMeasure,
    toggleBrand,
    back,
    next,
    skipBrands,
    agree,
  }
}
