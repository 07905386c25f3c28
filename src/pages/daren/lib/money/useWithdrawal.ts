/** Taking commission out: what is there, where it can go, and sending it once. */
import { computed, ref } from 'vue'
import { bodyOf, extractList, orRefused } from '@/api/helpers'
import { darenApi, type CreatorCommission } from '@/api/modules/daren'
import { userApi, type BankCardRecord } from '@/api/modules/user'
import { useAction } from '@/composables/useAction'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { showToast } from '@/utils/dialog'
import { flagIn, numberOf, presentIn, textIn } from '@/utils/fields'
import { t, type TextKey } from '@/utils/i18n'
import { goBack } from '@/utils/navigation'
import { isAlreadyTold, reasonOr } from '@/utils/request'
import { requestKeys } from '@/utils/request-key'
import { orTurnedAway } from '../turned-away'
import { isWithdrawOpen } from './commission'

/** In yuan. */
export const LEAST = 10
const READ_MS = 1500

export type PayoutWay = 'wechat' | 'bank'

/** The sum at the start of what was typed; 0 when there is none. */
export const sumIn = (typed: string): number => Number.parseFloat(typed) || 0

/** The key of what stands in the way of a sum. */
export function sumProblem(sum: number, available: number): TextKey | undefined {
  if (sum < LEAST) return 'darenWithdrawPage.minAmountToast'
  return sum > available ? 'darenWithdrawPage.exceedBalanceToast' : undefined
}

export function useWithdrawal() {
  const {
    record,
    state,
    open: load,
  } = useRecord((): Promise<CreatorCommission | undefined> => orTurnedAway(darenApi.getDarenCommission(), !!record.value), {
    failure: '加载可提现佣金失败:',
  })
  const isOpen = computed(() => isWithdrawOpen(record.value))
  const available = computed(() => numberOf(record.value?.summary?.available_commission))
  /** What can leave in one go. */
  const most = computed(() => Math.min(available.value, numberOf(record.value?.summary?.withdraw_limit, available.value)))

  /** Where money may go: none of it is invented, and without a card there is no way to a bank. */
  const {
    record: accounts,
    state: accountsState,
    open: loadAccounts,
  } = useRecord(async () => {
    const answers = await orRefused(Promise.all([userApi.getSecurityInfo(), userApi.getBankCards()]))
    if (!answers) return undefined
    const [info, cards] = answers
    const list = extractList<BankCardRecord>(cards)
    return {
      phone: textIn(bodyOf(info), 'phone', 'phoneNumber'),
      isVerified: presentIn(bodyOf(info), 'real_name_verified') === undefined || flagIn(bodyOf(info), 'real_name_verified'),
      card: list.find(({ isDefault }) => isDefault) ?? list[0],
    }
  })

  const typed = ref('')
  const way = ref<PayoutWay>('wechat')
  const sum = computed(() => sumIn(typed.value))
  const takeAll = () => (typed.value = String(most.value))

  let programme = ''
  const once = requestKeys()
  const { leave } = usePageTimers()
  const { busy, run: submit } = useAction(async () => {
    const problem = sumProblem(sum.value, available.value)
    if (problem) return showToast(t(problem))
    try {
      await darenApi.withdrawDaren(once({ amount: sum.value, account_type: way.value, account_info: { method: way.value }, programme }))
    } catch (error) {
      if (!isAlreadyTold(error)) showToast(reasonOr(error, t('darenWithdrawPage.failedRetry')))
      return
    }
    showToast(t('darenWithdrawPage.submitted'), { done: true })
    await leave(goBack, READ_MS)
  })

  /** `from` is the programme whose pages led here. */
  function open(from = programme) {
    programme = from
    return Promise.all([load(), loadAccounts()])
  }
  return { record, state, isOpen, available, most, accounts, accountsState, loadAccounts, typed, way, sum, takeAll, busy, submit, open }
}
