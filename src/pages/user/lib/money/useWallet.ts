/** What the member has, how it came and went lately, and what can be done with it. */
import { onShow } from '@dcloudio/uni-app'
import { computed, reactive, ref, shallowRef } from 'vue'
import { extractList } from '@/api/helpers'
import { pointsApi, type GoldEggRecord } from '@/api/modules/points'
import { useBalance } from '@/composables/useBalance'
import { useLoadTimeout } from '@/composables/useLoadTimeout'
import { useRefreshOnShow } from '@/composables/useRefreshOnShow'
import { onSessionChanged } from '@/composables/useSessionChange'
import { canRecharge, isCapabilityEnabled, refreshCapabilities } from '@/utils/capabilities'
import { accountOf } from '@/subjects/eggs/account'
import { numberOf } from '@/utils/fields'
import { adCoinsIn, isAdCoinRecord, isAboutWithdrawing, recentRow } from './recent'
import { useWithdraw } from './useWithdraw'

/** Undefined until the server has said it. */
interface Balances {
  available?: number
  withdrawable?: number
  frozen?: number
  expiring?: number
  adCoins?: number
}
const UNKNOWN: Balances = { available: undefined, withdrawable: undefined, frozen: undefined, expiring: undefined, adCoins: undefined }

export function useWallet() {
  const balance = reactive<Balances>({ ...UNKNOWN })
  const records = shallowRef<GoldEggRecord[]>()
  const isLoading = ref(false)
  const canBuy = ref(canRecharge())
  const withdrawal = useWithdraw(balance)
  const tellBalance = useBalance((eggs) => (balance.available = eggs))
  let loads = 0
  const watchdog = useLoadTimeout({ onTimeout: () => (isLoading.value = false) })

  /** Rejects when it did not load; what was shown stays. */
  async function loadWallet(): Promise<void> {
    const current = ++loads
    isLoading.value = true
    watchdog.clear()
    watchdog.arm()
    // They may come later than the balance, and never fail.
    const rules = withdrawal.loadWithdrawRules()
    try {
      const [answer, ledger] = await Promise.all([pointsApi.getIntegralAccount(), pointsApi.getIntegralRecords({ page: 1, limit: 10 })])
      if (current !== loads) return
      const account = accountOf(answer)
      balance.available = account.balance ?? balance.available
      // The account knows best what can be taken out.
      const keepWithdrawable = () => {
        if (current === loads) balance.withdrawable = account.withdrawable ?? balance.withdrawable
      }
      keepWithdrawable()
      void rules.then(keepWithdrawable)
      balance.frozen = account.frozen ?? balance.frozen
      balance.expiring = account.expiring ?? balance.expiring
      if (balance.available !== undefined) tellBalance(balance.available)
      records.value = extractList<GoldEggRecord>(ledger)
      const adCoins = await countAdCoins(account.adCoins, records.value)
      if (current === loads) balance.adCoins = adCoins
    } finally {
      if (current === loads) {
        watchdog.clear()
        isLoading.value = false
      }
    }
  }

  const recent = computed(() =>
    (records.value ?? [])
      .filter((row) => withdrawal.allowance.value.isEnabled || !isAboutWithdrawing(row))
      // The mark speaks of withdrawals, too.
      .map((row) => recentRow(withdrawal.isShown.value ? row : { ...row, is_spend_only: false })),
  )

  onSessionChanged(() => {
    Object.assign(balance, UNKNOWN)
    records.value = undefined
  })
  useRefreshOnShow(loadWallet)
  /** Also while an answer hangs. */
  const retry = () => void loadWallet().catch(() => {})
  onShow(async () => {
    await refreshCapabilities()
    canBuy.value = canRecharge()
    withdrawal.isCapable.value = isCapabilityEnabled('withdraw')
  })

  return { balance, records, recent, isLoading, canBuy, withdrawal, loadWallet, retry }
}

/** Some servers leave the balance of ad coins out, or at 0 while the ledger has them: then it is counted from the ledger. */
async function countAdCoins(toldCoins: number | undefined, latest: GoldEggRecord[]): Promise<number> {
  if (numberOf(toldCoins) > 0) return numberOf(toldCoins)
  if (toldCoins !== undefined && !latest.some(isAdCoinRecord)) return 0
  const lists = await Promise.all(
    ['ad_reward', 'ad_spend', 'task'].map((type) => pointsApi.getIntegralRecords({ type, page: 1, limit: 100 }).catch(() => [])),
  )
  return adCoinsIn(lists.flatMap((list) => extractList<GoldEggRecord>(list)))
}
