/** The sizes that the server has worked out for the member, and what the member can do about them. */
import { computed, ref, shallowRef } from 'vue'
import {
  CUT_PREFERENCES,
  FIT_RESULTS,
  sizeApi,
  type FitguideConfig,
  type Measure,
  type SizeLine,
  type SizeProfileRecord,
} from '@/api/modules/size'
import { isRefused, SESSION_OVER } from '@/api/codes'
import { SIZE_REFUSED } from '@/api/codes/size'
import { useLoadTimeout } from '@/composables/useLoadTimeout'
import { usePageTimers } from '@/composables/usePageTimers'
import { getStoredUserInfo } from '@/utils/auth'
import { confirmDialog, noticeDialog, pickDialog, showToast } from '@/utils/dialog'
import { t, textsOf, type TextKey } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { openPage } from '@/utils/navigation'
import { numberOf, textIn, textOf } from '@/utils/fields'
import { bodyOf, orMissing } from '@/api/helpers'
import { reasonOr, type ApiRequestError } from '@/utils/request'
import { hushFailure } from '@/utils/request/failure-words'

const say = textsOf('sizeProfilePage')

export const FIT_GUIDE = '/pages/user-extra/size/fitguide'

export type SizeView = 'loading' | 'login' | 'error' | 'empty' | 'profile' | 'deleted'

/**
 * A session can end in two ways: a 401 that the request layer marked as silent, or one of the
 * refusal codes in `SESSION_OVER`. The optional chaining lets a null reason pass.
 */
const isSessionFailure = (error: unknown) => !!(error as Partial<ApiRequestError> | null)?.isSilent401 || isRefused(error, ...SESSION_OVER)

/**
 * Keys are in upper case, because `sizeLineOf` raises the tier before the lookup. A tier that is
 * not listed gets `REFERENCE`.
 */
const TIERS: Record<string, { label: TextKey; mark: string }> = {
  A: { label: 'sizeProfilePage.confidencePrecise', mark: 'is-good' },
  B: { label: 'sizeProfilePage.confidenceGood', mark: 'is-info' },
}
const REFERENCE = { label: 'sizeProfilePage.confidenceReference', mark: '' } as const

function sizeLineOf({ category_l1, category_l2, size_value, confidence_tier, reason_text }: SizeLine) {
  const { label, mark } = new Map(Object.entries(TIERS)).get(textOf(confidence_tier).toUpperCase()) ?? REFERENCE
  // The narrower category comes first, and blank names are left out: " 上装 " with an empty second
  // level gives just "上装", without a slash.
  return {
    category:
      [category_l2, category_l1]
        .map((name) => name?.trim())
        .filter(Boolean)
        .join(' / ') || say('unknownCategory'),
    size: textOf(size_value),
    confidence: t(label),
    mark,
    reason: reason_text?.trim() ?? '',
  }
}

/**
 * The order here is the order on the page.
 */
const MEASURES: [field: Measure, label: TextKey, unit: TextKey][] = [
  ['height_cm', 'sizeProfilePage.height', 'sizeProfilePage.cm'],
  ['weight_kg', 'sizeProfilePage.weight', 'sizeProfilePage.kg'],
  ['bust_cm', 'sizeProfilePage.bust', 'sizeProfilePage.cm'],
  ['waist_cm', 'sizeProfilePage.waist', 'sizeProfilePage.cm'],
  ['hip_cm', 'sizeProfilePage.hip', 'sizeProfilePage.cm'],
]

export function useSizeProfile() {
  const view = ref<SizeView>('loading')
  // Shallow refs notice only a new object, so an answer has to replace the value as a whole;
  // changing a field inside it would not update the page.
  const profile = shallowRef<Partial<SizeProfileRecord>>({})
  const config = shallowRef<Partial<FitguideConfig>>({})
  const isSending = ref(false)
  const isDeleting = ref(false)
  const { later } = usePageTimers()
  // Numbers the calls of `load`, so that an older one can tell that it has been overtaken.
  let loads = 0
  // Shows the error view when the answers take too long. It does not cancel the requests: if they
  // still arrive and no newer load has begun, their result replaces the error.
  const watchdog = useLoadTimeout({
    onTimeout: () => {
      view.value = 'error'
    },
  })

  // Lines without a size are dropped before they are shaped. `load` takes an empty list for the
  // empty view, and `sendFeedback` speaks of the first entry.
  const sizes = computed(() => (profile.value.profiles ?? []).filter(({ size_value }) => textOf(size_value)).map(sizeLineOf))
  const measures = computed(() =>
    MEASURES.flatMap(([field, label, unit]) => {
      const value = numberOf(profile.value.body?.[field])
      // Only positive numbers are shown, so a 0 or unreadable text leaves its row out instead of
      // showing an empty one.
      return value > 0 ? [{ label: t(label), value, unit: t(unit) }] : []
    }),
  )
  const shape = computed(() => {
    const { body } = profile.value
    const shape_type = textIn(body, 'shape_type')
    if (!shape_type) return undefined
    // The config only adds words to the shape. Without a matching entry the raw type serves as the
    // name, and advice that came with the profile goes before the config's.
    const knownShape = config.value.shape_types?.find(({ type }) => type === shape_type)
    return {
      name: knownShape?.type_name ?? shape_type,
      description: knownShape?.description ?? '',
      advice: body?.shape_advice?.[0] ?? knownShape?.advice?.[0] ?? '',
    }
  })
  // A missing or unreadable reward becomes 0, as `Number` then gives NaN.
  const reward = computed(() => Number(config.value.reward_rules?.fitguide_points) || 0)

  function clear(): void {
    profile.value = {}
    config.value = {}
  }

  async function load(): Promise<void> {
    const current = ++loads
    view.value = 'loading'
    clear()
    // The stored user may carry the id under any of three names. If none gives a number other than
    // 0, the visitor sees the login view and no request goes out.
    const { id, user_id, userId } = (getStoredUserInfo() ?? {}) as { id?: unknown; user_id?: unknown; userId?: unknown }
    if (!Number(id || user_id || userId)) {
      view.value = 'login'
      return
    }
    watchdog.arm()
    // Waits for both answers whatever becomes of either, since the page can do without the config
    // but not without the sizes.
    const [sizesAnswer, configAnswer] = await Promise.allSettled([
      // The guide, which asks for the consent, is the way to a profile.
      orMissing(sizeApi.getSizeProfile(), SIZE_REFUSED.consentMissing),
      sizeApi.getFitguideConfig(),
    ])
    // An overtaken load stops before it touches the views, the data or the watchdog, which now
    // belong to the newer one.
    if (current !== loads) return
    watchdog.clear()
    if (configAnswer.status === 'fulfilled') config.value = bodyOf(configAnswer.value)
    if (sizesAnswer.status === 'fulfilled') {
      // The profile has to be stored first, because `sizes` on the next line is computed from it.
      profile.value = bodyOf(sizesAnswer.value)
      view.value = sizes.value.length ? 'profile' : 'empty'
    } else if (isSessionFailure(sizesAnswer.reason)) {
      view.value = 'login'
    } else {
      logger.error('Size profile load failed:', sizesAnswer.reason)
      view.value = 'error'
    }
  }

  const openGuide = () => openPage(FIT_GUIDE)

  // Shared by feedback and deletion. An ended session changes the view, missing consent leads to
  // the guide, and for anything else the view stays and a toast gives the reason.
  function explain(error: unknown): void {
    if (isSessionFailure(error)) {
      view.value = 'login'
    } else if (isRefused(error, SIZE_REFUSED.consentMissing)) {
      showToast(say('consentRequired'))
      // The delay leaves the toast readable before the page changes.
      later(800, openGuide)
    } else {
      showToast(reasonOr(error, say('requestFailed')))
    }
  }

  async function sendFeedback(): Promise<void> {
    // Sending and deleting shut each other out, as both change the profile.
    if (isSending.value || isDeleting.value) return
    const size = sizes.value[0]?.size
    if (!size) return showToast(say('feedbackNoSize'))
    // The order must match `FIT_RESULTS`, because the picked index is used to read from it.
    const itemList = (['feedbackFit', 'feedbackLoose', 'feedbackTight'] as const).map((key) => say(key))
    const choice = await pickDialog(itemList)
    // Compared with undefined because the first choice has index 0, which a plain truth test would
    // take for a closed dialog.
    const fit_result = choice !== undefined && FIT_RESULTS[choice]
    // Checked again, since another action may have started while the dialog was open.
    if (!fit_result || isSending.value || isDeleting.value) return
    isSending.value = true
    try {
      // The page asks only about the fit, so the actual size repeats the recommended one and the
      // cut is sent as a fixed preference.
      await sizeApi.sendFitFeedback({ product_id: 0, recommended: size, actual: size, fit_result, cut_result: CUT_PREFERENCES[1] })
      showToast(say('feedbackSuccess'), { done: true })
      // The server learns from it.
      const news = bodyOf(await sizeApi.getSizeProfile().catch(() => void hushFailure()))
      // A reload that failed or brought no lines leaves the sizes already on the page; the
      // feedback itself has been taken by then.
      if (news.profiles?.length) profile.value = news
    } catch (error) {
      explain(error)
    }
    isSending.value = false
  }

  async function remove(): Promise<void> {
    if (isDeleting.value || isSending.value) return
    if (
      !(await confirmDialog({
        title: say('deleteTitle'),
        note: say('deleteConfirm'),
        yes: say('deleteConfirmAction'),
        no: t('common.cancel'),
        danger: true,
      }))
    )
      return
    isDeleting.value = true
    try {
      await sizeApi.deleteSizeProfile({ reason: 'user_delete' })
      // Emptied only after the server has deleted the profile, so a failed request leaves the
      // sizes in view.
      clear()
      view.value = 'deleted'
      showToast(say('deleteSuccess'), { done: true })
    } catch (error) {
      explain(error)
    }
    isDeleting.value = false
  }

  const explainPrivacy = () =>
    noticeDialog({
      title: say('privacyTitle'),
      note: say('privacyContent'),
      ok: say('privacyConfirm'),
    })

  return { view, sizes, measures, shape, reward, isSending, isDeleting, load, openGuide, sendFeedback, remove, explainPrivacy }
}
