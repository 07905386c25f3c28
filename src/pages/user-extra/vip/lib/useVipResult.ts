/** One VIP purchase: what it was, whether the server has booked it, and paying for it after all. */
import { computed, ref, shallowRef } from 'vue'
import { REFUSED } from '@/api/codes'
import { bodyOf, orSaidMissing } from '@/api/helpers'
import { levelApi, type LevelPrivilegeSet, type UserLevelRecord } from '@/api/modules/level'
import { userApi, type VipRecord } from '@/api/modules/user'
import { useFreshness } from '@/composables/useFreshness'
import { useLoadTimeout } from '@/composables/useLoadTimeout'
import { usePageTimers } from '@/composables/usePageTimers'
import { showToast } from '@/utils/dialog'
import { t, textsOf, type TextKeys, sayIfKnown } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { hushFailure } from '@/utils/request/failure-words'
import { daysBetween, parseServerTime, serverNow } from '@/utils/server-time'
import { levelValueIn } from '../../member/lib/member-level'
import { isPaid, payVipOrder } from './payment'
import { isRefunded, orderIn, purchaseOf, type AskedPurchase, type LooseRecord } from './purchase'

const POLL_INTERVAL = 1500
const MOST_POLLS = 20
const MOST_BENEFITS = 6

const startRecord = (): VipRecord => ({
  id: 0,
  order_no: '',
  vip_type: 'month',
  vip_days: 30,
  points_amount: 0,
  cash_amount: 0,
  pay_method: 'integral',
  payment_status: 1,
  status_text: 'paid',
  created_at: '',
})

const statusText = (status: number) => (status === 1 ? 'paid' : 'pending')

/** The record under the names that the page uses. */
export function readRecord(record: LooseRecord, askedPurchase: AskedPurchase = {}): VipRecord {
  const payment_status = Number(record.payment_status ?? record.status ?? record.status_text !== 'pending')
  return {
    ...purchaseOf(record, askedPurchase),
    payment_status,
    status_text: record.status_text || statusText(payment_status),
    created_at: record.created_at || '',
    paid_at: record.paid_at || '',
    expire_at: record.expire_at || '',
    valid_start: record.valid_start || '',
  }
}

export interface Benefit {
  icon: string
  name: string
  note: string
}

export function benefitsOf({
  trial_monthly_quota = 0,
  service_level = 0,
  birthday_integral = 0,
  sign_bonus = 0,
  exclusive_product,
  free_shipping,
}: LevelPrivilegeSet): Benefit[] {
  const word = textsOf('vipResultPage')
  const rows: [applies: boolean, icon: string, name: TextKeys['vipResultPage'], note: string][] = [
    [trial_monthly_quota > 0, 'star-filled', 'benefitTrial', `${word('benefitTrialDesc')} ${trial_monthly_quota}`],
    [service_level > 0, 'chatbubble-filled', 'benefitService', sayIfKnown(`vipResultPage.svc${service_level}`)],
    [birthday_integral > 0, 'gift-filled', 'benefitBirthday', `${word('benefitBirthdayDesc')} ${birthday_integral}`],
    [sign_bonus > 0, 'checkmarkempty', 'benefitSign', `${word('benefitSignDesc')} ${sign_bonus}`],
    [exclusive_product === 1, 'gift', 'benefitProduct', word('benefitProductDesc')],
    [free_shipping === 1, 'cart-filled', 'benefitShipping', word('benefitShippingDesc')],
  ]
  return rows
    .filter(([applies]) => applies)
    .slice(0, MOST_BENEFITS)
    .map(([, icon, name, note]) => ({ icon, name: word(name), note }))
}

export function useVipResult() {
  const record = shallowRef(startRecord())
  const isMissing = ref(false)
  const loading = ref(true)
  /** Whether the server has told how the purchase stands: an address can say anything. */
  const isKnown = ref(false)
  const paying = ref(false)
  /** Asks the server again and again whether the money has come. */
  const isPolling = ref(false)
  const nickname = ref('')
  const level = shallowRef<UserLevelRecord>()
  const { every, isGone } = usePageTimers()
  /** It may have been paid from the list of purchases meanwhile. */
  const freshness = useFreshness(loadAll, () => {
    isKnown.value = false
    loading.value = true
  })
  const watchdog = useLoadTimeout({
    onTimeout: () => {
      loading.value = false
    },
  })
  let id = 0
  /** What the page that paid knows of it. */
  let askedQuery: Record<string, string | undefined> = {}
  let stopPoll: (() => void) | undefined

  const refunded = computed(() => isRefunded(record.value))
  /** Gold eggs are taken at once, so such a purchase is never open. */
  const paid = computed(() => !refunded.value && (isPaid(record.value) || record.value.pay_method === 'integral'))
  /** An old purchase is looked up in the list, too. Its last day still counts. */
  const isOver = computed(() => {
    const end = parseServerTime(record.value.expire_at)
    return paid.value && end !== undefined && daysBetween(end, serverNow()) > 0
  })
  /** Empty while nobody knows it. */
  const levelName = computed(
    () => level.value?.current_level?.name || level.value?.level_name || (level.value ? `Lv.${levelValueIn(level.value) || 1}` : ''),
  )
  const upgradeText = computed(() =>
    level.value?.next_level?.name ? `${t('vipResultPage.upgradeName')} ${level.value.next_level.name}` : '',
  )
  const benefits = computed(() => benefitsOf(level.value?.current_level?.privileges ?? level.value?.privileges ?? {}))

  function poll(): void {
    let ticks = 0
    const stop = () => {
      stopPoll?.()
      stopPoll = undefined
      isPolling.value = false
    }
    isPolling.value = true
    stopPoll ??= every(POLL_INTERVAL, async () => {
      ticks++
      const found = bodyOf(await userApi.getVipRecord(id).catch(() => void hushFailure()))
      if (isPaid(found)) {
        stop()
        record.value = readRecord(found, askedQuery)
        await loadAll()
      } else if (ticks >= MOST_POLLS) {
        stop()
      }
    })
  }

  const warn = (failure: unknown) => logger.warn('加载会员结果失败:', failure)

  async function loadAll(): Promise<void> {
    freshness.loading()
    watchdog.arm()
    // The purchase waits for neither.
    levelApi.getUserLevel().then((answer) => (level.value = bodyOf(answer) as UserLevelRecord), warn)
    userApi.getUserInfo().then((answer) => (nickname.value = bodyOf(answer).nickname || ''), warn)
    try {
      const found = bodyOf(await orSaidMissing(userApi.getVipRecord(id), REFUSED.orderMissing))
      isKnown.value = !!Object.keys(found).length
      isMissing.value = !isKnown.value
      if (isKnown.value) record.value = readRecord(found, askedQuery)
    } catch (failure) {
      warn(failure)
    }
    loading.value = false
    watchdog.clear()
    if (!paid.value && !refunded.value && !isMissing.value) poll()
  }

  /** Without a purchase of the member there is nothing to congratulate on. */
  async function open(query: Record<string, string | undefined>): Promise<void> {
    askedQuery = query
    record.value = readRecord({ payment_status: Number(query.status ?? 1) }, query)
    id = Number(query.record_id || query.id) || 0
    isMissing.value = !id
    if (id) await loadAll()
  }

  function retry(): Promise<void> {
    loading.value = true
    return loadAll()
  }

  async function payAgain(): Promise<void> {
    if (paying.value || paid.value || !record.value.id) return
    paying.value = true
    const outcome = await payVipOrder(orderIn(record.value), isGone)
    if (outcome.state === 'paid') {
      record.value = readRecord(outcome.record, askedQuery)
      showToast(t('vipPage.paySuccessVip'), { done: true })
      void loadAll()
    } else if (outcome.state === 'pending') {
      showToast(t('vipResultPage.pendingDesc'))
    } else if (outcome.state === 'failed') {
      showToast(outcome.errMsg || t('vipPage.payLaunchFailed'))
    }
    paying.value = false
  }

  return {
    record,
    paid,
    refunded,
    isOver,
    loading,
    isKnown,
    isMissing,
    isPolling,
    paying,
    nickname,
    levelName,
    upgradeText,
    benefits,
    open,
    retry,
    payAgain,
  }
}
