/** Leaving for good: the wish to delete the account, checked by the last digits of the phone, and taking it back. */
import { reactive, ref } from 'vue'
import { isRefused, REFUSED } from '@/api/codes'
import { ACCOUNT_REFUSED } from '@/api/codes/account'
import { bodyOf } from '@/api/helpers'
import { orderApi } from '@/api/modules/order'
import { userApi } from '@/api/modules/user'
import { useAction } from '@/composables/useAction'
import { endLocalSession } from '@/stores/user/logout'
import { getAccessToken } from '@/utils/auth'
import { choiceDialog, confirmDialog, noticeDialog, showToast } from '@/utils/dialog'
import { numberOf, textIn } from '@/utils/fields'
import { t, textsOf } from '@/utils/i18n'
import { openPage } from '@/utils/navigation'
import { isAlreadyTold, type ApiRequestError } from '@/utils/request'
import { requestKeys } from '@/utils/request-key'
import { sayDay } from '@/utils/say-time'
import { within } from '@/utils/within'

const say = textsOf('privacyPage')
const LONG = { duration: 2600 }
const ORDERS_PATIENCE = 3000
const PATIENCE_MS = 6000

export const startAgain = () => openPage('/pages/login/index?logout=1', { relaunch: true })

export function useAccountDeletion() {
  /** The day on which the account ends, once the member asked for it. */
  const endsOn = ref('')
  /** Whether the server refunds what was paid for and not used; others have terms of their own. */
  const hasRefunds = ref(false)
  const check = reactive({ visible: false, value: '', error: '' })

  const once = requestKeys()

  /** Tells whether the account will end, where the server says so. */
  async function readDeletion(): Promise<boolean | undefined> {
    if (!getAccessToken()) return undefined
    const answer = await userApi.getDeleteAccountStatus().catch(() => undefined)
    const { pending, expected_complete_date = '', has_refunds } = bodyOf(answer)
    hasRefunds.value = !!has_refunds
    if (!answer) return undefined
    endsOn.value = pending ? expected_complete_date : ''
    return !!pending
  }

  async function takeBack(digits?: string) {
    try {
      // A masked number ends in the same digits.
      const phone_tail = digits ?? textIn(bodyOf(await userApi.getSecurityInfo()), 'phone_full', 'phone', 'phoneNumber').slice(-4)
      await userApi.cancelDeleteAccount({ phone_tail })
      endsOn.value = ''
      showToast(say('deleteCanceled'))
    } catch {
      // Only the answer may have got lost.
      const isPending = await within(PATIENCE_MS, readDeletion())
      showToast(say(isPending === false ? 'deleteCanceled' : 'deleteCancelFailed'), LONG)
    }
  }

  /** What the member would leave behind unpaid, unsent or unfetched. */
  async function openOrders(): Promise<string> {
    const { pending_payment, pending_ship, pending_receive, after_sale } = bodyOf(
      await within(ORDERS_PATIENCE, orderApi.getOrderStatusCounts()),
    )
    const n = [pending_payment, pending_ship, pending_receive, after_sale].reduce<number>((sum, count) => sum + numberOf(count), 0)
    return n ? say('deleteOpenOrders', { n }) : ''
  }

  /** Its first question waits for the orders: a second tap meanwhile must not ask it twice. */
  const { run: startDeletion } = useAction(async () => {
    if (busy.value) return
    const title = say('deleteAccount')
    if (endsOn.value) {
      const note = say('deletePending', { date: sayDay(endsOn.value) })
      if (await confirmDialog({ title, note, yes: say('deleteCancelAction'), no: say('deleteSuccessOk') })) await takeBack()
      return
    }
    const note = (await openOrders()) + say(hasRefunds.value ? 'deleteTerms' : 'deleteWarnContent')
    if (await confirmDialog({ title, note, yes: say('deleteWarnOk'), no: t('common.cancel'), danger: true }))
      Object.assign(check, { visible: true, value: '', error: '' })
  })

  function typeDigits(text: string): string {
    check.error = ''
    return (check.value = text.replace(/\D/g, '').slice(0, 4))
  }
  function closeCheck() {
    if (!busy.value) check.visible = false
  }

  const { busy, run: confirmDeletion } = useAction(async () => {
    const phone_tail = check.value
    check.error = /^\d{4}$/.test(phone_tail) ? '' : say('deleteVerifyErrFormat')
    if (check.error) return
    try {
      const { request_no, expected_complete_date } = bodyOf(await userApi.deleteAccount(once({ confirm: 1, phone_tail })))
      check.visible = false
      await sayGoodbye(phone_tail, request_no, expected_complete_date)
    } catch (error) {
      await explain(error)
    }
  })

  async function explain(error: unknown) {
    const { message: toldMessage, isWordless } = error as ApiRequestError
    // What codes mean elsewhere says nothing here.
    const message = isWordless ? '' : toldMessage
    if (isRefused(error, ACCOUNT_REFUSED.phoneDiffers, ACCOUNT_REFUSED.phoneMissing)) {
      check.error = message || say('deleteVerifyErrMismatch')
      return
    }
    check.visible = false
    if (isRefused(error, ACCOUNT_REFUSED.commissionLeft)) {
      const words = {
        title: say('deleteAccount'),
        note: message || say('deleteFailed'),
        yes: say('deleteWithdraw'),
        no: t('common.cancel'),
      }
      if (await confirmDialog(words)) openPage('/pages/daren/withdraw')
      return
    }
    if (!isRefused(error, ACCOUNT_REFUSED.closed, REFUSED.loginExpired)) {
      if (!isAlreadyTold(error)) return showToast(message || say('deleteFailed'), LONG)
      await within(PATIENCE_MS, readDeletion())
      // Only the answer got lost.
      if (endsOn.value) showToast(say('deleteSuccessTitle'))
      return
    }
    await endLocalSession()
    await noticeDialog({ title: say('deleteAccount'), note: message || say('deleteAlreadyGone') })
    startAgain()
  }

  async function sayGoodbye(phone_tail: string, no?: string, date?: string) {
    // It stands until it is taken back, which may fail.
    endsOn.value = date || ''
    const facts = no && date ? say('deleteSuccessContent', { no, date }) : say('deleteVerifyHint')
    const choice = await choiceDialog({
      title: say('deleteSuccessTitle'),
      note: `${facts}\n${say('deleteLogsOut')}`,
      yes: say('deleteSuccessOk'),
      no: say('deleteCancelAction'),
    })
    // Closed without a word, the request stands.
    if (choice === false) return takeBack(phone_tail)
    await endLocalSession()
    startAgain()
  }

  return { endsOn, check, busy, readDeletion, startDeletion, typeDigits, closeCheck, confirmDeletion }
}
