/** Sending gold eggs to another member: checked here by the server's rules, asked once more, and done there. */
import { computed, reactive } from 'vue'
import { bodyOf, orRefused } from '@/api/helpers'
import { communityApi } from '@/api/modules/community'
import { userApi, type TransferSettings } from '@/api/modules/user'
import { useAction } from '@/composables/useAction'
import { useBalance } from '@/composables/useBalance'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { confirmDialog, showToast } from '@/utils/dialog'
import { accountOf } from '@/subjects/eggs/account'
import { parseAmount } from '@/utils/gold-eggs'
import { textsOf } from '@/utils/i18n'
import { feeOf } from '@/utils/money'
import { goBack } from '@/utils/navigation'
import { isAlreadyTold, reasonOr, whileLoading } from '@/utils/request'
import { isUnanswered, requestKeys } from '@/utils/request-key'
import { within } from '@/utils/within'
import { problemOf, rulesOf } from './transfer'

const say = textsOf('integralTransferPage')
const READ_MS = 1200
const PATIENCE_MS = 6000

/** The request client leaves refusals of these calls to the page. */
function orTell(error: unknown): never {
  const { data } = error as { data?: { message?: string } }
  if (!isAlreadyTold(error)) showToast(data?.message || reasonOr(error, say('failed')))
  throw error
}

export function useTransfer() {
  const settings = useRecord(
    async (): Promise<Partial<TransferSettings>> => (await orRefused(userApi.getTransferSettings())) ?? settings.record.value ?? {},
  )
  const account = useRecord(userApi.getUserBalance)
  const form = reactive({ to: '', amount: '', message: '' })
  const { leave, isHere } = usePageTimers()
  const once = requestKeys()

  const load = () => Promise.all([settings.open(), account.open()])
  useBalance(load)
  const isLoading = computed(() => [settings, account].some(({ state }) => state.value === 'loading'))
  const rules = computed(() => rulesOf(settings.record.value && bodyOf(settings.record.value)))
  const reason = computed(() => (!isLoading.value && rules.value.off ? say(rules.value.off) : ''))

  /** Unknown until one of the two answers has told it. */
  const balance = computed(() => {
    const { available_integral } = bodyOf(settings.record.value)
    const eggs = accountOf({ available_integral }).balance ?? accountOf(account.record.value).balance
    return eggs === undefined ? undefined : Math.max(0, eggs)
  })
  const amount = computed(() => parseAmount(form.amount))
  const fee = computed(() => feeOf(amount.value, rules.value.feeRate))

  const { busy, run: send } = useAction(async () => {
    if (isLoading.value) return showToast(say('loadingRules'))
    const wish = { to: form.to.trim(), amount: amount.value, balance: isUnanswered() ? Infinity : (balance.value ?? 0) }
    const problem = problemOf(wish, rules.value)
    if (problem) return showToast(say(problem.key, { n: problem.n }))
    // A number alone is soon mistyped. Some members show their page to nobody: whether there is such a member, the transfer tells.
    const found = await communityApi.getUserProfile(Number(wish.to)).catch(() => undefined)
    if (!isHere()) return
    const name = bodyOf(found).user?.nickname || say('member')
    const isSure = await confirmDialog({
      title: say('modalTitle'),
      note: say('modalContentFee', { name, amount: wish.amount, id: wish.to, fee: fee.value }),
      yes: say('modalYes'),
      no: say('modalNo'),
    })
    if (!isSure) return
    const answer = await whileLoading(say('transferring'), () =>
      userApi.transferIntegral({ ...once({ to_user_id: Number(wish.to), amount: wish.amount }), message: form.message.trim() }),
    ).catch(orTell)
    // Nobody has confirmed it then. The balance, read anew, shows whether the eggs have left.
    if (!answer) return void (await within(PATIENCE_MS, load()))
    showToast(say('success'), { done: true })
    await leave(goBack, READ_MS)
  })

  return { form, rules, reason, balance, amount, fee, busy, load, send }
}
