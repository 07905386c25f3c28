/** Gold eggs from the shop's staff for a guest: to whom, how many, and what may still be given. */
import { computed, reactive, ref, shallowRef } from 'vue'
import { isRefused, REFUSED } from '@/api/codes'
import { bodyOf } from '@/api/helpers'
import { staffApi, type StaffScanResolution } from '@/api/modules/staff'
import { staffOfficeApi, type CoinGift, type CoinGiftOptions } from '@/api/modules/staff-office'
import { useAction, useReading } from '@/composables/useAction'
import { getAccessToken } from '@/utils/auth'
import { confirmDialog, showToast } from '@/utils/dialog'
import { numberOf, textOf, withoutNulls } from '@/utils/fields'
import { t, textsOf } from '@/utils/i18n'
import { isCallbackPhone, plainPhone } from '@/utils/phone'
import { isRefusal } from '@/utils/request'
import { canConsume } from './codes'
import { scanGuestCode } from './scan-code'
import { reasonFor } from './staff-failures'

const say = textsOf('staffCoinGiftPage')

const newKey = () => `scg_${Date.now().toString(36)}_${Math.random().toString(36).slice(2, 10)}`

/** A mobile number, or that of a member. */
export function recipientOf(text: string): Pick<CoinGift, 'to_phone' | 'to_user_id'> | undefined {
  const [typed, to_phone] = [text.trim(), plainPhone(text)]
  if (isCallbackPhone(to_phone)) return { to_phone }
  return /^\d+$/.test(typed) ? { to_user_id: Number(typed) } : undefined
}

/** What an answer leaves out stays as it was. */
const optionsIn = ({ block_reason, ...limits }: Partial<CoinGiftOptions>) => ({
  ...Object.fromEntries(Object.entries(withoutNulls(limits)).map(([name, value]) => [name, numberOf(value)])),
  block_reason: textOf(block_reason),
})

const wordsFor = (failure: unknown, failed = say('giftFailed')) => reasonFor(failure, { sessionOver: say('sessionExpired'), failed })

export function useCoinGift() {
  let merchantId = 0
  const isLoggedIn = ref(!!getAccessToken())
  const options = reactive<CoinGiftOptions>({
    balance: 0,
    single_limit: 0,
    daily_limit: 0,
    today_transferred: 0,
    remaining_daily: 0,
    block_reason: '',
  })
  /** Without the limits nobody can tell what may be given. */
  const isKnown = ref(false)
  const form = reactive({ recipient: '', amount: '', remark: '' })
  /** Whose member pass was scanned; a number typed over it is somebody else. */
  const scanned = shallowRef<StaffScanResolution['member']>()
  const guest = computed(() => (String(scanned.value?.id) === form.recipient.trim() ? scanned.value : undefined))
  const problem = ref('')
  /** Whoever works elsewhere, or has another job there, gives none. */
  const isBarred = ref(false)
  const lastGift = shallowRef<Partial<Awaited<ReturnType<typeof staffOfficeApi.sendCoinGift>>>>()

  const open = (id: unknown) => {
    merchantId = numberOf(id)
  }

  const { busy: loading, run: load } = useReading(async () => {
    isLoggedIn.value = !!getAccessToken()
    if (!isLoggedIn.value) return
    problem.value = ''
    try {
      const answer = await staffOfficeApi.getCoinGiftOptions(merchantId > 0 ? { merchant_id: merchantId } : undefined)
      Object.assign(options, optionsIn(bodyOf(answer)))
      isKnown.value = true
      isBarred.value = false
    } catch (failure) {
      isBarred.value = isRefused(failure, REFUSED.notAllowed)
      // A gift may have arrived just before.
      problem.value = wordsFor(failure, t('common.loadFailed'))
    }
  })

  const { busy: scanning, run: scan } = useAction(async () => {
    const code = await scanGuestCode(say('scanFailed'))
    if (!code) return
    try {
      // The code tells whose it is: a merchant's number is not that of its brand.
      const found = bodyOf(await staffApi.resolveStaffScan({ code, brand_id: 0 }))
      if (!canConsume(found)) return showToast(say('noPass'))
      // Not every server tells whose pass it is.
      if (!found.member) return showToast(say('noName'))
      scanned.value = found.member
      form.recipient = String(found.member.id)
    } catch (failure) {
      showToast(reasonFor(failure, { noStaff: t('staffShared.barred'), sessionOver: say('sessionExpired'), failed: say('scanFailed') }))
    }
  })

  /** The answer may have got lost: the same gift keeps its key until it is known to have arrived. */
  let [wish, key] = ['', newKey()]
  const wishOf = ({ to_phone, to_user_id, amount }: Partial<CoinGift>) => JSON.stringify([to_phone, to_user_id, amount])
  function once(gift: Omit<CoinGift, 'request_id'>): CoinGift {
    if (wish && wishOf(gift) !== wish) key = newKey()
    wish = wishOf(gift)
    return { ...gift, request_id: key }
  }

  function problemOf(to: object | undefined, amount: number): string {
    if (!to) return say('invalidRecipient')
    if (!(amount > 0)) return say('amountRequired')
    // Less may be left because this very gift has arrived: the server knows.
    if (wishOf({ ...to, amount }) === wish) return ''
    if (options.single_limit > 0 && amount > options.single_limit) return say('singleLimitToast', { n: options.single_limit })
    if (amount > options.balance) return say('insufficientBalance')
    return amount > options.remaining_daily ? say('dailyLimitExceeded') : ''
  }

  const submitting = ref(false)
  const { run: give } = useAction(async () => {
    if (!isLoggedIn.value) return
    const [to, amount] = [recipientOf(form.recipient), Number(form.amount) || 0]
    const wrong = problemOf(to, amount)
    if (wrong) return showToast(wrong)
    if (
      !(await confirmDialog({
        title: say('confirmGift'),
        about: guest.value?.nickname || form.recipient.trim(),
        note: say('confirmContent', { n: amount }),
        yes: say('give'),
        no: t('parts.notNow'),
      }))
    )
      return
    submitting.value = true
    problem.value = ''
    lastGift.value = undefined
    try {
      const gift = once({ ...to, merchant_id: merchantId, amount, remark: form.remark.trim() })
      lastGift.value = { amount, ...withoutNulls(bodyOf(await staffOfficeApi.sendCoinGift(gift))) }
      // Also where the limits can't be read anew.
      options.balance = numberOf(lastGift.value.balance_after, options.balance - amount)
      options.remaining_daily -= amount
      ;[wish, key] = ['', newKey()]
      Object.assign(form, { amount: '', remark: '' })
      void load()
    } catch (failure) {
      // Less may be left to give than the page says.
      if (isRefusal(failure)) void load()
      problem.value = wordsFor(failure)
    } finally {
      submitting.value = false
    }
  })

  return { open, isLoggedIn, isBarred, isKnown, options, form, guest, scanning, scan, problem, lastGift, loading, submitting, load, give }
}
