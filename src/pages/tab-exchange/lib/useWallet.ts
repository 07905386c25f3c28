/** The member's gold eggs, and how much of the mall they are enough for. */
import { ref } from 'vue'
import { readPagination } from '@/api/helpers'
import { exchangeApi } from '@/api/modules/exchange'
import { userApi } from '@/api/modules/user'
import { useBalance } from '@/composables/useBalance'
import { getAccessToken, getEndedSessions } from '@/utils/auth'
import { accountOf } from '@/subjects/eggs/account'
import { isSilent401, type ApiRequestError } from '@/utils/request/errors'

export function useWallet({ isOn, context }: { isOn: () => boolean; context: () => object }) {
  const loggedIn = ref(!!getAccessToken())
  const balance = ref(0)
  const affordableCount = ref(0)
  /** Until the first answer there is no figure to show. */
  const isKnown = ref(false)
  /** The last answer never came: the figure may be old, or missing. */
  const hasFailed = ref(false)

  const tellBalance = useBalance((eggs) => {
    if (eggs === balance.value) return
    balance.value = eggs
    void countAffordable()
  })

  async function countAffordable(): Promise<void> {
    const eggs = balance.value
    const answer =
      eggs > 0 && isOn()
        ? await exchangeApi
            .getProductList({ page: 1, limit: 1, max_integral: eggs, available: 1, stock: 'in_stock', ...context() })
            .catch(() => undefined)
        : undefined
    if (eggs === balance.value) affordableCount.value = readPagination(answer).total
  }

  async function loadWalletCard(): Promise<void> {
    loggedIn.value = !!getAccessToken()
    if (!loggedIn.value) return clear()
    if (!isOn()) return
    const ended = getEndedSessions()
    try {
      const account = accountOf(await userApi.getUserBalanceSilent())
      if (ended !== getEndedSessions()) return
      balance.value = account.balance ?? 0
      isKnown.value = account.balance !== undefined
      hasFailed.value = false
      if (isKnown.value) tellBalance(balance.value)
    } catch (error) {
      if (ended !== getEndedSessions()) return
      if (isSilent401(error as ApiRequestError)) {
        loggedIn.value = false
        return clear()
      }
      hasFailed.value = true
    }
    await countAffordable()
  }

  function clear(): void {
    balance.value = 0
    affordableCount.value = 0
    isKnown.value = false
    hasFailed.value = false
  }

  return { loggedIn, balance, affordableCount, isKnown, hasFailed, loadWalletCard, clearWallet: clear }
}
