/** Taking gold eggs out as money: the rules for it, and the way to the payment password, where the server is asked. */
import { computed, ref, shallowRef } from 'vue'
import { walletApi, type WithdrawPayload, type WithdrawRules } from '@/api/modules/wallet'
import { useAction } from '@/composables/useAction'
import { isCapabilityEnabled } from '@/utils/capabilities'
import { showToast, writeDialog } from '@/utils/dialog'
import { hasOwn } from '@/utils/fields'
import { formatCount } from '@/utils/gold-eggs'
import { textsOf } from '@/utils/i18n'
import { WITHDRAW_PAYLOAD_KEY } from '@/subjects/members/member-keys'
import { openPage, pageUrl } from '@/utils/navigation'
import { writeStorageSafe } from '@/utils/storage'
import { allowanceOf, amountProblem, readAmount, readRules } from './withdraw-rules'

const say = textsOf('walletPage')

/** In Chinese for every member: it goes to the server, which says it in their language. */
const WECHAT_ACCOUNT = '微信零钱（审核后打款）'

export function useWithdraw(balance: { available?: number; withdrawable?: number }) {
  const rules = shallowRef<WithdrawRules>()
  const isLoaded = ref(false)
  const isCapable = ref(isCapabilityEnabled('withdraw'))
  const allowance = computed(() => allowanceOf(rules.value, balance.available))
  /** Whether the wallet speaks of withdrawals at all. */
  const isShown = computed(() => isLoaded.value && allowance.value.isEnabled && isCapable.value)

  /** Never fails: without rules there are no withdrawals to offer. */
  async function loadWithdrawRules(): Promise<void> {
    try {
      const found = readRules(await walletApi.getOwnWithdrawRules())
      if (!found) return
      rules.value = found
      if (hasOwn(found, 'withdrawable_integral')) balance.withdrawable = found.withdrawable_integral ?? found.available_integral ?? 0
      isLoaded.value = true
    } catch {
      isLoaded.value = false
    }
  }

  function askAmount(): Promise<string | undefined> {
    const { least } = allowance.value
    return writeDialog({
      title: say('withdraw'),
      hint: least > 0 ? say('withdrawPlaceholderMin', { n: formatCount(least) }) : say('withdrawPlaceholder'),
      yes: say('withdrawNext'),
    })
  }

  const { run: startWithdraw } = useAction(async () => {
    const { isEnabled, isForLevel, denial, isTodayOver, isMonthOver } = allowance.value
    if (!isEnabled) return
    if (!isForLevel) return showToast(denial)
    if (isTodayOver) return showToast(say('todayLimitToast'))
    if (isMonthOver) return showToast(say('monthLimitToast'))
    const typed = await askAmount()
    if (!typed) return
    const integral = readAmount(typed)
    // A balance that did not load is the server's to judge.
    const problem = amountProblem(integral, allowance.value, balance.available ?? Infinity)
    if (problem) return showToast(problem)
    writeStorageSafe(WITHDRAW_PAYLOAD_KEY, { integral, account_type: 'wechat', account_info: WECHAT_ACCOUNT } satisfies WithdrawPayload)
    await openPage(pageUrl('/pages/account-security/pay-password', { mode: 'confirm-withdraw' }), {
      missing: say('withdrawError'),
    })
  })

  return { rules, allowance, isShown, isCapable, loadWithdrawRules, startWithdraw }
}
