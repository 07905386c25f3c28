/** Taking out what customers have brought: the sum, and asking for it once. */
import { computed, nextTick, ref } from 'vue'
import { salespersonApi, type SalespersonCommissionRecord } from '@/api/modules/salesperson'
import { userApi } from '@/api/modules/user'
import { bodyOf, orRefused } from '@/api/helpers'
import { useAction } from '@/composables/useAction'
import { usePagedList } from '@/composables/usePagedList'
import { useRecord } from '@/composables/useRecord'
import { confirmDialog, showToast } from '@/utils/dialog'
import { flagIn, numberOf, presentIn } from '@/utils/fields'
import { t, textsOf } from '@/utils/i18n'
import { isAlreadyTold, isRefusal, reasonOr } from '@/utils/request'
import { requestKeys } from '@/utils/request-key'
import { ifSelling } from './selling'

/** In yuan. */
const LEAST = 10
export const QUICK_SUMS = [100, 500, 1000]

/** What was typed, as far as it is an amount of money: whole fen. */
export const asMoney = (typed: string): string => /^\d*(?:\.\d{0,2})?/.exec(typed)![0]

export function useSalesWithdrawal() {
  const say = textsOf('salesmanWithdrawPage')
  const summary = useRecord(() => ifSelling(salespersonApi.getCommissionSummary()), { failure: '加载可提现佣金失败:', keeps: true })
  const isOpen = computed(() => summary.record.value?.withdraw_enabled === true)
  const available = computed(() => numberOf(summary.record.value?.available_balance))
  const records = usePagedList<SalespersonCommissionRecord>(() =>
    ifSelling(salespersonApi.getCommissionList({ type: 'withdraw', per_page: 10 })),
  )
  /** Money only goes to somebody who has shown who they are. */
  const person = useRecord(async () => bodyOf(await orRefused(userApi.getSecurityInfo())))
  /** A server that doesn't say it may know all the same. */
  const isUnknown = computed(
    () => presentIn(person.record.value, 'real_name_verified') !== undefined && !flagIn(person.record.value, 'real_name_verified'),
  )

  const typed = ref('')
  const sum = computed(() => Number.parseFloat(asMoney(typed.value)) || 0)
  const isValid = computed(() => sum.value >= LEAST && sum.value <= available.value)
  /** Which of the quick sums is marked; the one after them is all that is there. */
  const chosen = ref(-1)

  async function type(text: string): Promise<void> {
    typed.value = text
    chosen.value = sum.value ? [...QUICK_SUMS, available.value].indexOf(sum.value) : -1
    // Only what the field has drawn can be taken back.
    await nextTick()
    if (typed.value === text) typed.value = asMoney(text)
  }

  /** One that the balance cuts down is no longer what its button says. */
  function take(index: number): void {
    const wish = QUICK_SUMS[index] ?? available.value
    typed.value = String(Math.min(wish, available.value))
    chosen.value = wish > available.value ? -1 : index
  }

  const reload = () => Promise.all([summary.open(), records.refresh(), person.open()])

  let once = requestKeys()
  const { busy, run: send } = useAction(async (amount: number) => {
    try {
      // What came of it the balance tells.
      if (!(await salespersonApi.withdraw(once({ amount })))) return void reload()
    } catch (error) {
      if (!isAlreadyTold(error)) showToast(reasonOr(error, say('networkError')))
      // Some of it may have been taken out on another phone.
      if (isRefusal(error)) void reload()
      return
    }
    // The same sum may be wanted again.
    once = requestKeys()
    showToast(say('submitted'), { done: true })
    typed.value = ''
    chosen.value = -1
    void reload()
  })
  const { run: submit } = useAction(async () => {
    if (!isValid.value) return
    const amount = sum.value
    const question = { title: say('submitText'), note: say('confirmContent', { amount: amount.toFixed(2) }) }
    if (await confirmDialog({ ...question, yes: say('submitText'), no: t('common.cancel') })) await send(amount)
  })

  return { summary, isOpen, available, records, person, isUnknown, typed, type, isValid, chosen, take, busy, submit, reload }
}
