/** The member's measures: read from the server, kept within what it takes, and what they say of the body. */
import { computed, reactive, ref, shallowRef } from 'vue'
import { bodyOf } from '@/api/helpers'
import { sizeApi, type FitguideConfig, type Measure, type Range } from '@/api/modules/size'
import { endLoading } from '@/composables/useLoadTimeout'
import { bmiOf, classifyBodyShape, tableOf, type BodyMeasures } from '@/subjects/members/clothing-size'
import { clearSession } from '@/utils/auth'
import { numberOf } from '@/utils/fields'
import { logger } from '@/utils/log'
import { isRefusal, isSilent401, type ApiRequestError } from '@/utils/request/errors'
import { hushFailure } from '@/utils/request/failure-words'

/**
 * Copied into the form by a spread, so edits leave these starting values alone.
 */
const START: BodyMeasures = { gender: 2, height_cm: 165, weight_kg: 55, bust_cm: 86, waist_cm: 70, hip_cm: 92 }
const MEASURES: Measure[] = ['height_cm', 'weight_kg', 'bust_cm', 'waist_cm', 'hip_cm']
/**
 * The limits are exclusive and must stay in rising order: 18.5 is already "Normal" and 24
 * "Overweight". Infinity takes in whatever lies above 28.
 */
const BMI_CLASSES = [
  [18.5, 'Thin'],
  [24, 'Normal'],
  [28, 'Overweight'],
  [Infinity, 'Obese'],
] as const

/** `logIn` runs when the server has ended the session that this phone still holds. */
export function useBodyMeasures(logIn: () => void) {
  const configState = ref<'loading' | 'ready' | 'failed'>('loading')
  const config = shallowRef<Partial<FitguideConfig>>({})
  const form = reactive({ ...START })
  const highlighted = ref<Measure>()
  const hasConsent = ref(false)
  // Becomes true with the first measure read from the profile, and keeps `loadConfig` from
  // adjusting the form.
  let areOwn = false
  /** Until the member's measures are there, the form holds somebody's: sent, they would replace the true ones. */
  const profileState = ref<'unread' | 'loading' | 'ready' | 'failed'>('unread')
  endLoading(configState, 'failed')
  endLoading(profileState, 'failed')
  // One failure outweighs everything else. "unread" counts as loading, so the state is not ready
  // before the profile has been asked for.
  const state = computed(() => {
    const states = [configState.value, profileState.value]
    return states.includes('failed') ? 'failed' : states.every((one) => one === 'ready') ? 'ready' : 'loading'
  })

  // Depends on the gender in the form, and is undefined until the config has a pair of bounds for
  // the measure.
  const rangeOf = (measure: Measure): Range | undefined => {
    const range = config.value.ranges?.[tableOf(form.gender)]?.[measure]
    return range && range.length >= 2 ? [numberOf(range[0]), numberOf(range[1])] : undefined
  }
  function clampForm(): void {
    for (const measure of MEASURES) {
      const range = rangeOf(measure)
      // The negated test also catches NaN, which fails every comparison. A value outside goes to
      // the middle, not to the nearest bound: with 150 to 185 a height of 140 becomes 168.
      if (range && !(form[measure] >= range[0] && form[measure] <= range[1])) form[measure] = Math.round((range[0] + range[1]) / 2)
    }
  }

  async function loadConfig(): Promise<void> {
    configState.value = 'loading'
    try {
      // The config has to be in place before `clampForm`, which reads its ranges through
      // `rangeOf`.
      config.value = bodyOf(await sizeApi.getFitguideConfig())
      // The member's own measures stand as they were kept, also outside the ranges.
      if (!areOwn) clampForm()
      configState.value = 'ready'
    } catch (error) {
      logger.error('FitGuide config load failed:', error)
      configState.value = 'failed'
    }
  }

  // Can finish before or after `loadConfig`. If it comes second, the member's values simply
  // replace the adjusted ones.
  async function readProfile(): Promise<void> {
    profileState.value = 'loading'
    try {
      const { body = {}, consent: givenConsent } = bodyOf(await sizeApi.getSizeProfile())
      hasConsent.value = !!givenConsent?.agreed
      for (const measure of MEASURES) {
        const value = numberOf(body[measure])
        // Measures that are missing or 0 leave what the form already holds.
        if (value > 0) {
          form[measure] = value
          areOwn = true
        }
      }
      // Any other value keeps the gender that the form has.
      if (body.gender === 1 || body.gender === 2) form.gender = body.gender
      profileState.value = 'ready'
    } catch (failure) {
      const error = failure as ApiRequestError
      if (isSilent401(error)) {
        // Back to "unread" so that `checkProfile` reads the profile again after the login.
        profileState.value = 'unread'
        clearSession()
        return logIn()
      }
      // Asked again, it would refuse again: where consent is missing, the next step asks for it.
      profileState.value = isRefusal(error) ? 'ready' : 'failed'
      if (isRefusal(error)) hushFailure()
      logger.warn('Size profile load skipped:', error.message)
    }
  }

  // Reads only from "unread", so repeated calls start no second request while one runs or after
  // one has ended.
  function checkProfile(): void {
    if (profileState.value === 'unread') readProfile()
  }
  // Each half is asked again only if it failed itself; the other keeps its result.
  function retry(): void {
    if (configState.value === 'failed') loadConfig()
    if (profileState.value === 'failed') readProfile()
  }

  const bmi = computed(() => bmiOf(form))
  // The `!` relies on the last limit being Infinity, which any finite index stays below.
  const bmiClass = computed(() => BMI_CLASSES.find(([limit]) => bmi.value < limit)![1])
  const shape = computed(() => {
    const shape = classifyBodyShape(form)
    const types = config.value.shape_types ?? []
    const knownShape = types.find(({ type }) => type === shape)
    // A shape that the config doesn't know borrows the text of the first type but keeps its own
    // name. Without any types the description and advice are empty.
    const { description = '', advice = [] } = knownShape ?? types[0] ?? {}
    return { name: knownShape?.type_name ?? shape, description, advice }
  })

  function setGender(gender: number): void {
    form.gender = gender
    // Each gender has its own table of ranges. Unlike `loadConfig`, this also moves the member's
    // own measures when they fall outside the new ones.
    clampForm()
  }
  // Ignores anything but a finite number. The value is not held to its range here, so a control
  // has to take its bounds from `rangeOf`.
  function setMeasure(measure: Measure, value: unknown): void {
    if (typeof value !== 'number' || !Number.isFinite(value)) return
    form[measure] = value
    highlighted.value = measure
  }

  return {
    state,
    config,
    form,
    highlighted,
    hasConsent,
    bmi,
    bmiClass,
    shape,
    rangeOf,
    setGender,
    setMeasure,
    loadConfig,
    checkProfile,
    retry,
  }
}
export type Measures = ReturnType<typeof useBodyMeasures>
