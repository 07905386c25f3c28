/** Five steps from body measures to a letter size, and telling the server whether it fits. */
import { computed, nextTick, reactive, ref } from 'vue'
import { isRefused, reasonOf } from '@/api/codes'
import { SIZE_REFUSED } from '@/api/codes/size'
import { CUT_PREFERENCES, FIT_RESULTS, sizeApi, type Measure } from '@/api/modules/size'
import { useAction } from '@/composables/useAction'
import { usePageTimers } from '@/composables/usePageTimers'
import { getAccessToken } from '@/utils/auth'
import { shiftSize } from '@/subjects/members/clothing-size'
import { showToast } from '@/utils/dialog'
import { recordOf } from '@/utils/fields'
import { t, textsOf } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { openLogin } from '@/utils/navigation'
import { callPlatform } from '@/utils/platform'
import { reasonOr } from '@/utils/request'
import { requestKeys } from '@/utils/request-key'
import { useBodyMeasures } from './useBodyMeasures'
import { useFitBrands } from './useFitBrands'

const say = textsOf('sizeFitGuidePage')

/**
 * The order matters: `next` takes the first entry above the current step, and `back` finds the one
 * before it by index.
 */
export const STEPS = [1, 2, 3, 4, 5] as const
type Step = (typeof STEPS)[number]

/** Which measure a refusal speaks of, in either language; the first word found counts. */
const NAMED: [word: RegExp, step: Step, measure: Measure][] = [
  [/身高|BMI|height/i, 1, 'height_cm'],
  [/体重|weight/i, 1, 'weight_kg'],
  [/三围|胸围|bust/i, 2, 'bust_cm'],
  [/腰围|waist/i, 2, 'waist_cm'],
  [/臀围|hips/i, 2, 'hip_cm'],
]

/**
 * The id of a measure's row on the page, such as `metric-waist` for `waist_cm`. `showMeasure`
 * scrolls to it, so the template has to use the same function.
 */
export const rowOf = (measure: Measure) => `metric-${measure.split('_')[0]}`

export function useFitGuide() {
  const step = ref<Step>(1)
  const isLoggedIn = ref(false)
  const consent = reactive({ isOpen: false, isTicked: false, isSending: false })
  const fit = ref<(typeof FIT_RESULTS)[number]>()
  const cut = ref<(typeof CUT_PREFERENCES)[number]>()
  const isDone = ref(false)
  const points = ref(0)
  const { later } = usePageTimers()
  // A plain variable, since nothing on the page shows it. Logging in resets it, so a session that
  // ends later leads to the login page again.
  let wasSentToLogin = false
  const once = requestKeys()

  // `checkLogin` is hoisted and can be passed on here, but it uses `measures`, which has no value
  // until this call returns. It must therefore not be called while `useBodyMeasures` is still
  // setting up.
  const measures = useBodyMeasures(checkLogin)
  const { form, highlighted, hasConsent } = measures
  const brands = useFitBrands(measures)
  const { chosenBrands, rememberedBrand, result } = brands
  /** What is too big for somebody is not their size. */
  const ownSize = computed(() => shiftSize(result.value.size, { 合身: 0, 偏大: -1, 偏小: 1 }[fit.value ?? '合身']))

  /** Sends a visitor to the login page once, not each time they come back without a login. */
  function checkLogin(): void {
    isLoggedIn.value = !!getAccessToken()
    if (isLoggedIn.value) {
      wasSentToLogin = false
      measures.checkProfile()
    } else if (!wasSentToLogin) {
      wasSentToLogin = true
      later(300, openLogin)
    }
  }

  // Moving on drops the highlight. That is why `showMeasure` sets the step itself instead of
  // calling this.
  function goTo(next: Step): void {
    step.value = next
    highlighted.value = undefined
  }
  // Steps count from 1 and the array from 0, so step 3 reads index 1, which is step 2. On step 1
  // nothing happens.
  const back = () => step.value > 1 && goTo(STEPS[step.value - 2]!)
  function askConsent(): void {
    // The tick never carries over from an earlier opening; each consent is given anew.
    consent.isTicked = false
    consent.isOpen = true
  }
  // Step 1 is held until there is consent and step 3 until a brand is chosen; `skipBrands` passes
  // step 3 without one. After the last step it submits and returns that promise, so a caller can
  // wait for it.
  function next(): unknown {
    if (step.value === 1 && !hasConsent.value) return askConsent()
    if (step.value === 3 && !chosenBrands.value.length) return showToast(say('brandRequired'))
    const following = STEPS.find((one) => one > step.value)
    return following ? goTo(following) : submit()
  }
  function skipBrands(): void {
    chosenBrands.value = []
    rememberedBrand.value = ''
    goTo(4)
  }

  async function agree(): Promise<void> {
    if (!consent.isTicked) return showToast(say('consentRequired'))
    // A second tap while the request is under way must not send the consent twice.
    if (consent.isSending) return
    consent.isSending = true
    try {
      await sizeApi.postFitguide('/size/fitguide/consent')
      Object.assign(consent, { isOpen: false, isTicked: false })
      // Set only after the server has accepted, because `next` lets the member past step 1 on the
      // strength of it.
      hasConsent.value = true
      goTo(2)
    } catch (error) {
      explain(error)
    }
    consent.isSending = false
  }

  // Turns a failure into the place where the member can mend it. Known refusals come first;
  // anything else is shown as a toast, and an error without a message stays silent.
  function explain(error: unknown): void {
    const code = reasonOf(error)
    const { message = '' } = error as { message?: string }
    if (code === SIZE_REFUSED.consentMissing) {
      goTo(1)
      askConsent()
      showToast(say('consentExpired'))
    } else if (code === SIZE_REFUSED.outOfRange) {
      // Without a known word in the message the step stays as it is and only the toast appears. A
      // message about both height and weight leads to height, the earlier entry.
      const [, at, measure] = NAMED.find(([word]) => word.test(message)) ?? []
      if (at && measure) showMeasure(at, measure)
      showToast(reasonOr(error, say('invalidInput')))
    } else if (code === SIZE_REFUSED.feedbackLimit) {
      showToast(say('feedbackLimit'))
    } else if (message) {
      showToast(reasonOr(error, t('sizeProfilePage.requestFailed')))
    }
  }
  function showMeasure(at: Step, measure: Measure): void {
    step.value = at
    highlighted.value = measure
    // The row may belong to a step that was not on screen, so scrolling waits until the new step
    // is rendered. The empty `fail` keeps a missing row from causing noise.
    nextTick(() => uni.pageScrollTo({ selector: `#${rowOf(measure)}`, duration: 300, fail: () => {} }))
  }

  function finish(words: string, duration = 2000): void {
    isDone.value = true
    // A share menu that does not open is only logged; the guide is finished either way.
    callPlatform('showShareMenu', { withShareTicket: true, menus: ['shareAppMessage', 'shareTimeline'] }).catch((error) =>
      logger.warn('分享菜单未打开:', error),
    )
    uni.showToast({ title: words, icon: 'none', duration })
  }

  // Sends the measures first and the answer about the fit second. If the second request fails,
  // `isDone` stays false and the next try sends both again.
  const { busy: isSubmitting, run: submit } = useAction(async () => {
    if (!fit.value || !cut.value) return showToast(say('feedbackRequired'))
    const body = Object.fromEntries(Object.entries(form).map(([field, value]) => [field, Number(value)]))
    try {
      const answer = recordOf(await sizeApi.postFitguide('/size/fitguide/submit', once(body)))
      // Only the first try earns them, also when the answer about the fit has to be sent again.
      points.value ||= Number(recordOf(answer.reward).points) || 0
      // Becomes false when the feedback was taken and true when the limit refused it. Other errors
      // are thrown on to the outer `catch`, so they do not finish the guide.
      const isFull = await sizeApi
        .sendFitFeedback({
          product_id: 0,
          recommended: result.value.size,
          actual: ownSize.value,
          fit_result: fit.value,
          cut_result: cut.value,
        })
        .then(
          () => false,
          (error) => {
            if (!isRefused(error, SIZE_REFUSED.feedbackLimit)) throw error
            return true
          },
        )
      // The measures are kept all the same.
      if (isFull) finish(say('feedbackLimit'))
      else finish(points.value ? say('submitSuccess', { n: points.value }) : say('submitSaved'), 2200)
    } catch (error) {
      explain(error)
    }
  })

  return {
    ...measures,
    ...brands,
    step,
    isLoggedIn,
    consent,
    fit,
    ownSize,
    cut,
    isSubmitting,
    isDone,
    points,
    checkLogin,
    openLogin,
    back,
    next,
    skipBrands,
    agree,
  }
}
