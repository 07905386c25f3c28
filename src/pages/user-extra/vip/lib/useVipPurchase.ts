/** Choosing a VIP plan and paying for it, with gold eggs or with money. */
import { computed, ref, shallowRef } from 'vue'
import { bodyOf } from '@/api/helpers'
import { requestSubscribeConsent, SUBSCRIBE_SCENES } from '@/api/modules/subscribe'
import { userApi, type VipPurchase } from '@/api/modules/user'
import { usePageTimers } from '@/composables/usePageTimers'
import { canBuyVirtualGoods, getCapabilityReason, refreshCapabilities } from '@/utils/capabilities'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { textOf, withoutNulls } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { accountOf } from '@/subjects/eggs/account'
import { missingEggs } from '@/subjects/eggs/missing'
import { openPage } from '@/utils/navigation'
import { requestKeys } from '@/utils/request-key'
import { parseServerTime } from '@/utils/server-time'
import { reasonOr } from '@/utils/request'
import { inTime } from '@/utils/within'
import { payVipOrder } from './payment'
import { resultUrl, VIP_RECORDS, type LooseRecord } from './purchase'

/** Cash in yuan. */
export const VIP_PLANS = [
  { type: 'month', name: 'vipPage.planMonth', days: 30, points: 990, cash: 9.9, isTrial: true },
  { type: 'quarter', name: 'vipPage.planQuarter', days: 90, points: 9000, cash: 90, isTrial: false },
  { type: 'year', name: 'vipPage.planYear', days: 365, points: 36000, cash: 360, isTrial: false },
] as const

export const VIP_BENEFITS = [
  { icon: 'fire', text: 'vipPage.benefitSpeed', terms: 'vipPage.termsSpeed' },
  { icon: 'gift', text: 'vipPage.benefitChannel', terms: 'vipPage.termsChannel' },
  { icon: 'cart', text: 'vipPage.benefitPrice', terms: 'vipPage.termsPrice' },
  { icon: 'medal', text: 'vipPage.benefitGrowth', terms: 'vipPage.termsGrowth' },
  { icon: 'wallet', text: 'vipPage.benefitCoupon', terms: 'vipPage.termsCoupon' },
] as const

/** 9.9 is "¥9.9", 90 is "¥90". */
export const cashText = (yuan: number) => `¥${Number(yuan.toFixed(2))}`

export type PayMethod = 'integral' | 'wechat'

export function useVipPurchase() {
  const planType = ref('month')
  const method = ref<PayMethod>('integral')
  const buying = ref(false)
  /** Without a balance in the answer the server alone decides whether the eggs are enough. */
  const member = shallowRef({ isLoaded: false, balance: undefined as number | undefined, isVip: false, endsOn: '', hasTerms: false })
  const isLoading = ref(true)
  const canBuy = ref(canBuyVirtualGoods())
  const refusal = ref('')
  const { later, isGone } = usePageTimers()
  let once = requestKeys()

  const plan = computed(() => VIP_PLANS.find(({ type }) => type === planType.value)!)
  const short = computed(() => (method.value === 'integral' ? missingEggs(plan.value.points, member.value.balance) : 0))

  function showMember(answer: Awaited<ReturnType<typeof userApi.getUserInfo>>): void {
    const { available_integral, points, is_vip, vip_expire_time, has_vip_terms } = bodyOf(answer)
    member.value = {
      isLoaded: true,
      balance: accountOf({ available_integral, points }).balance,
      isVip: !!is_vip,
      endsOn: parseServerTime(vip_expire_time) ? textOf(vip_expire_time).slice(0, 10) : '',
      hasTerms: !!has_vip_terms,
    }
  }

  async function loadMember() {
    isLoading.value = true
    try {
      await inTime(userApi.getUserInfo().then(showMember))
    } catch (error) {
      logger.warn('加载会员资料失败:', error)
      // Plans and prices are the app's own: they don't wait for who buys.
      member.value = { ...member.value, isLoaded: !!getAccessToken() }
    }
    isLoading.value = false
  }

  async function checkCapabilities() {
    await refreshCapabilities()
    canBuy.value = canBuyVirtualGoods()
    refusal.value = canBuy.value ? '' : getCapabilityReason('virtual_goods')
  }

  /** What came without a number has been bought all the same, and stands among the purchases. */
  async function showResult(record: LooseRecord): Promise<void> {
    const isOpen = await openPage(resultUrl(record) ?? VIP_RECORDS, { replace: true, missing: '' })
    if (!isOpen) await openPage('/pages/user-extra/member/index')
    buying.value = false
  }

  /** Stays busy until the page has gone, so that a second tap buys nothing twice. */
  const leave = (delay: number, record: LooseRecord) => void later(delay, () => void showResult(record))

  async function payCash(order: Partial<VipPurchase>): Promise<boolean> {
    const outcome = await payVipOrder({ orderId: order.order_id, orderNo: order.order_no, recordId: order.record_id || order.id }, isGone)
    if (outcome.state === 'canceled' || outcome.state === 'failed') {
      showToast(outcome.state === 'failed' ? outcome.errMsg || t('walletPage.payIncomplete') : t('vipPage.payCanceled'))
      return false
    }
    // The host has taken the money, but only the server's record opens the membership.
    const isBooked = outcome.state === 'paid'
    showToast(t(isBooked ? 'vipPage.paySuccessVip' : 'vipResultPage.pendingTitle'), { done: isBooked })
    void loadMember()
    leave(700, isBooked ? outcome.record : order)
    return true
  }

  async function payEggs(order: Partial<VipPurchase>): Promise<boolean> {
    showToast(t('vipPage.vipOpened'), { done: true })
    void loadMember()
    leave(900, order)
    return true
  }

  async function buy() {
    if (buying.value) return
    if (!canBuyVirtualGoods()) return void uni.showToast({ title: getCapabilityReason('virtual_goods'), icon: 'none', duration: 2600 })
    const [type, pay_method] = [planType.value, method.value]
    buying.value = true
    let isLeaving = false
    try {
      await requestSubscribeConsent(SUBSCRIBE_SCENES.MEMBER_UPGRADE)
      // Not every server repeats what was asked for, and an unpaid order must not pass for one paid in gold eggs.
      const order = { vip_type: type, pay_method, ...withoutNulls(bodyOf(await userApi.buyVip(once({ type, pay_method })))) }
      // Whoever does not pay now may pay elsewhere: what is bought here after that is another order.
      once = requestKeys()
      isLeaving = await (pay_method === 'integral' ? payEggs(order) : payCash(order))
    } catch (error) {
      showToast(reasonOr(error, t('vipPage.buyFailed')))
    }
    buying.value = isLeaving
  }

  return { planType, plan, method, member, isLoading, buying, canBuy, refusal, short, loadMember, checkCapabilities, buy }
}
