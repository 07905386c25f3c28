/** Offers a coupon when the server finds that what a member looks at earns one, and tells it what came of the offer. */
import { getCurrentInstance, onUnmounted, ref, shallowRef } from 'vue'
import { behaviorTriggerApi, type OfferedCoupon, type TriggerContext, type TriggerDecision } from '@/api/modules/behavior-trigger'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { flagIn, hasOwn, isPlainObject, type FieldOf, type Foreign } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { shortAmount } from '@/utils/money'
import { openPage } from '@/utils/navigation'
import { sayDay } from '@/utils/say-time'
import { readStorageSafe, writeStorageSafe } from '@/utils/storage'

const say = textsOf('couponOffer')

export type OfferContext = Partial<TriggerContext>

const SESSION = 'bt_popup_session'
const SESSION_AT = 'bt_popup_session_at'
const SESSION_LIFE_MS = 30 * 60 * 1000
const MY_COUPONS = '/pages/exchange/coupon/my-coupons'
const REASONS = ['browse_category', 'browse_brand', 'product_hesitate', 'search_explore', 'cart_unpaid', 'favorite_unpaid'] as const

/** Groups the reports of half an hour, however busy it was. */
export function offerSession(): string {
  const now = Date.now()
  const knownSession = readStorageSafe(SESSION, '')
  const since = Number(readStorageSafe(SESSION_AT, 0)) || 0
  if (knownSession && since && now - since <= SESSION_LIFE_MS) return knownSession
  const made = `s${now}${Math.random().toString(36).slice(2, 8)}`
  writeStorageSafe(SESSION, made)
  writeStorageSafe(SESSION_AT, now)
  return made
}

/** The words and figures on the coupon. */
export function describeOffer(coupon: OfferedCoupon) {
  const isDiscount = Number(coupon.type) === 2
  const value = Number(coupon.discount_value) || 0
  const least = Number(coupon.min_amount) || 0
  const days = Number(coupon.valid_type) === 2 ? Number(coupon.valid_days) || 0 : 0
  return {
    isDiscount,
    figure: isDiscount ? String(value) : shortAmount(value),
    condition: least > 0 ? say('minSpend', { n: least }) : say('noMinimum'),
    validity:
      days > 0
        ? say('validDays', { n: days })
        : coupon.end_time
          ? say('validUntil', { date: sayDay(coupon.end_time) })
          : say('validAlways'),
    reason: say(REASONS.find((reason) => reason === coupon.scene_key) ?? 'recent'),
  }
}

function unwrap<T extends object>(answer: T | { data?: T }, field: FieldOf<T>): Foreign<T> {
  const rawAnswer: unknown = answer
  const record = isPlainObject(rawAnswer) ? rawAnswer : {}
  return (isPlainObject(record.data) && hasOwn(record.data, field) ? record.data : record) as Foreign<T>
}

export function useCouponOffer({ delay, reportStay }: { delay: () => number; reportStay: () => boolean }) {
  const coupon = shallowRef<OfferedCoupon>()
  const isVisible = ref(false)
  const isClaimed = ref(false)
  const isClaiming = ref(false)
  let context: OfferContext = {}
  let shownAt = 0
  let isGone = false

  const secondsShown = () => Math.round((Date.now() - shownAt) / 1000)

  function track(action: 'show' | 'click' | 'close'): void {
    const { scene_key = '', rule_id = 0, template_id = 0 } = coupon.value ?? {}
    const { product_id = 0, from_page = '' } = context
    behaviorTriggerApi
      .trackBehaviorTrigger({
        action,
        scene_key,
        rule_id,
        template_id,
        product_id,
        from_page,
        duration: action === 'close' && shownAt ? secondsShown() : 0,
      })
      .catch(() => {})
  }

  /** Never fails: the page that calls it has other things to do. */
  async function tryShow(wish: OfferContext = {}): Promise<void> {
    if (!getAccessToken()) return
    context = wish
    try {
      if (delay() > 0)
        await new Promise((resolve) => {
          setTimeout(resolve, delay())
        })
      if (isGone) return
      const offer = unwrap<TriggerDecision>(
        await behaviorTriggerApi.evaluateBehaviorTrigger({ ...wish, session_id: offerSession() }),
        'popup',
      )
      if (isGone || !flagIn(offer, 'popup') || !isPlainObject(offer.coupon)) return
      coupon.value = { ...offer.coupon, scene_key: offer.scene_key, rule_id: offer.rule_id } as unknown as OfferedCoupon
      isClaimed.value = false
      isVisible.value = true
      shownAt = Date.now()
      track('show')
    } catch {
      /* without an offer the page is complete too */
    }
  }

  function close(): void {
    isVisible.value = false
    track('close')
  }

  async function act(): Promise<void> {
    if (isClaimed.value) {
      isVisible.value = await openPage(MY_COUPONS)
      return
    }
    if (isClaiming.value || !coupon.value) return
    isClaiming.value = true
    track('click')
    try {
      const answer = await behaviorTriggerApi.grantBehaviorTrigger(coupon.value)
      const { ok, message } = unwrap(answer, 'ok')
      isClaimed.value = !!ok
      showToast(String(message || answer?.message || say(isClaimed.value ? 'granted' : 'notGranted')))
    } catch {
      showToast(say('grantFailed'))
    } finally {
      isClaiming.value = false
    }
  }

  function leave(): void {
    isGone = true
    if (!reportStay() || !shownAt) return
    const { product_id, item_source, from_page } = context
    behaviorTriggerApi
      .reportGoodsEvent({ product_id, item_source, from_page, event_type: 'stay', duration: secondsShown(), session_id: offerSession() })
      .catch(() => {})
  }
  if (getCurrentInstance()) onUnmounted(leave)

  return { coupon, isVisible, isClaimed, isClaiming, tryShow, close, act, leave }
}
