/**
 * One guest at the counter: what the code is that was held out, and charging, topping up or using it up. Only what the server
 * has just told of can be acted on: a new code empties the page, and an answer for the one before comes to nothing.
 */
import { computed, ref, shallowRef } from 'vue'
import { isRefused } from '@/api/codes'
import { COUPON_REFUSED } from '@/api/codes/coupon'
import { bodyOf } from '@/api/helpers'
import { staffApi, type StaffScanResolution } from '@/api/modules/staff'
import { staffCodesApi, type StaffTopupPackage } from '@/api/modules/staff-codes'
import { useAction } from '@/composables/useAction'
import { usePageTimers } from '@/composables/usePageTimers'
import { getAccessToken } from '@/utils/auth'
import { noticeDialog, showToast } from '@/utils/dialog'
import { numberOf } from '@/utils/fields'
import { t, textsOf } from '@/utils/i18n'
import { yuanText } from '@/utils/money'
import { goBack } from '@/utils/navigation'
import { isRefusal, reasonOr } from '@/utils/request'
import { randomText, requestKeys } from '@/utils/request-key'
import { withoutGroups } from '@/utils/scan-code'
import { actionFor, billsIn, canConsume, canTopUp, CONSUME } from './codes'
import { scanGuestCode } from './scan-code'

const say = textsOf('staffVerifyPage')
const verifyKeys = () => requestKeys(({ action }: { action: string }) => `brand-staff:${action}:${Date.now()}:${randomText()}`)
const topUpKeys = () => requestKeys(({ brand_id }: { brand_id: number }) => `mp:svt:${brand_id}:${Date.now()}`)
/** Before a code is known. One that is known may have no field at all. */
const NOTHING: StaffScanResolution = {}
/** "12.5", as far as it is typed. */
const AMOUNT = /^(?:0|[1-9]\d{0,5})?(?:\.\d{0,2})?$/

export function useCounter() {
  const code = ref('')
  const brandId = ref(0)
  const found = shallowRef(NOTHING)
  const problem = ref('')
  /** The session has ended, or there was none. */
  const needsLogin = ref(false)
  const resolving = ref(false)
  const amount = ref('')
  const { isGone } = usePageTimers()
  let askCount = 0
  let [onceVerified, onceToppedUp] = [verifyKeys(), topUpKeys()]
  /** An answer got lost: a no that comes after it may mean that it is done. */
  let isInDoubt = false

  const isKnown = computed(() => found.value !== NOTHING && found.value.type !== 'unknown')
  const action = computed(() => actionFor(found.value))
  /** Whoever works for several brands need not choose one: the code tells whose it is. */
  const brandOf = () => numberOf(found.value.brand_id) || brandId.value
  const canVerify = computed(() => isKnown.value && found.value.type !== 'member_pass' && !!action.value)

  async function resolve(next = code.value, isSame = false): Promise<void> {
    code.value = withoutGroups(next)
    const current = ++askCount
    problem.value = ''
    needsLogin.value = false
    if (!isSame) {
      found.value = NOTHING
      amount.value = ''
      asksWhatFor.value = false
      isInDoubt = false
    }
    resolving.value = !!code.value
    if (!code.value) return
    try {
      const answer = bodyOf(await staffApi.resolveStaffScan({ code: code.value, brand_id: brandId.value }, false))
      if (current !== askCount) return
      found.value = answer
      if (answer.type === 'unknown') problem.value = answer.message || say('errorUnknown')
    } catch (error) {
      if (current !== askCount) return
      found.value = NOTHING
      needsLogin.value = !getAccessToken()
      problem.value = needsLogin.value ? t('common.loginFirst') : reasonOr(error, say('errorResolveFailed'))
    }
    resolving.value = false
  }

  function open(query: { code?: string; brand_id?: string }): void {
    brandId.value = numberOf(query.brand_id)
    void resolve(query.code ?? '')
  }

  const { busy: scanning, run: scan } = useAction(async () => {
    // Nobody can be charged while the next guest holds out a code. Only who goes back gets the former one, read anew.
    const former = code.value
    void resolve('')
    void resolve((await scanGuestCode(say('scanFailed'))) ?? former)
  })

  /** A colleague who read the same code may have been quicker: the page shows what they did. */
  function seeWhatHappened(error: unknown): never {
    if (isRefusal(error)) {
      // Some servers repeat their no under the same key, also once the guest has topped up.
      if (!isInDoubt) [onceVerified, onceToppedUp] = [verifyKeys(), topUpKeys()]
      void resolve(code.value, true)
    } else isInDoubt = true
    throw error
  }

  const { busy: submitting, run: submit } = useAction(
    async (action: string, sum: number, paysFor: string[] = []) => {
      const body = { code: code.value, brand_id: brandOf(), action, amount: sum, ...(paysFor.length && { pays_for: paysFor }) }
      const answer = bodyOf(await staffCodesApi.verify(onceVerified(body)).catch(seeWhatHappened))
      onceVerified = verifyKeys()
      const message = answer.message || say('successTitle')
      const note = action === CONSUME ? say('detailPoints', { message, points: numberOf(answer.points) }) : message
      // What was used up can't be acted on again while the page goes.
      const current = askCount
      const isSeen = await noticeDialog({ title: say('successTitle'), note, ok: say('done') })
      if (isGone()) return
      if (isSeen) goBack()
      else if (current === askCount) void resolve('')
    },
    { failure: '核销失败:' },
  )

  const verify = () => (canVerify.value ? submit(action.value, 0) : showToast(say('hintNotVerifiable')))

  function type(key: string): void {
    const next = key === 'del' ? amount.value.slice(0, -1) : amount.value + key
    if (AMOUNT.test(next)) amount.value = next
    else if (amount.value === '0' && /^\d$/.test(key)) amount.value = key
  }
  const sum = computed(() => numberOf(amount.value))
  /** A guest who owes something may also buy other things: only the person at the till knows which of them this is. */
  const asksWhatFor = ref(false)
  function consume() {
    if (!canConsume(found.value)) return undefined
    if (!(sum.value > 0)) return showToast(say('errAmountRequired'))
    if (!found.value.open_bills?.length) return submit(CONSUME, sum.value)
    asksWhatFor.value = true
    return undefined
  }
  function chargeFor(choice: string) {
    asksWhatFor.value = false
    return submit(CONSUME, sum.value, billsIn(found.value, choice))
  }

  const packages = shallowRef<StaffTopupPackage[]>([])
  const chosen = shallowRef<StaffTopupPackage>()
  const { busy: loadingPackages, run: openTopUp } = useAction(
    async () => {
      if (!canTopUp(found.value)) return
      const current = askCount
      const list = bodyOf(await staffCodesApi.getPackages({ brand_id: brandOf() })).packages ?? []
      if (current !== askCount) return
      if (list.length) packages.value = list
      else showToast([say('topupNoPkg'), t('common.backOffice')].join('\n'))
    },
    { failure: '加载储值套餐失败:' },
  )
  function choose(id?: string): void {
    chosen.value = packages.value.find((entry) => String(entry.id) === id)
    packages.value = []
  }
  const { busy: toppingUp, run: topUp } = useAction(
    async () => {
      if (!chosen.value || !canTopUp(found.value)) return
      const body = { code: code.value, brand_id: brandOf(), package_id: chosen.value.id }
      try {
        const { pay_amount = chosen.value.pay_amount } = bodyOf(await staffCodesApi.topUp(onceToppedUp(body)))
        showToast(`${say('topupOk')} ${yuanText(pay_amount)}`, { done: true })
      } catch (error) {
        // A colleague who read the same page was quicker: what they did is shown.
        if (!isRefused(error, COUPON_REFUSED.codeOver)) seeWhatHappened(error)
      }
      onceToppedUp = topUpKeys()
      chosen.value = undefined
      await resolve(code.value, true)
    },
    { failure: '储值充值失败:' },
  )

  return {
    code,
    found,
    problem,
    needsLogin,
    resolving,
    isKnown,
    canVerify,
    open,
    resolve,
    scanning,
    scan,
    submitting,
    verify,
    amount,
    sum,
    type,
    consume,
    asksWhatFor,
    chargeFor,
    packages,
    chosen,
    loadingPackages,
    openTopUp,
    choose,
    toppingUp,
    topUp,
  }
}
