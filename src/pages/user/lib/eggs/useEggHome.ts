/** The home of gold eggs: what there is, what it buys, and what moved last. */
import { computed, ref } from 'vue'
import { bodyOf, extractList } from '@/api/helpers'
import { exchangeApi } from '@/api/modules/exchange'
import { pointsApi, type GoldEggRecord } from '@/api/modules/points'
import { userApi } from '@/api/modules/user'
import { useBalance } from '@/composables/useBalance'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken } from '@/utils/auth'
import { accountOf } from '@/subjects/eggs/account'
import { logger } from '@/utils/log'
import { isSilent401, type ApiRequestError } from '@/utils/request/errors'
import { eggProduct } from './products'
import { isTransferOpen } from './transfer'

const PRODUCTS = 4
const LATEST = 5

interface Eggs {
  /** Unknown where the account doesn't tell it. */
  balance?: number
  expiring?: number
  /** Missing when only they did not load. */
  latest?: GoldEggRecord[]
}

export function useEggHome() {
  const { record: settings, open: openSettings } = useRecord(userApi.getTransferSettingsSilent)
  // Quiet: where the session has ended, the page itself offers the login.
  const { record: products, open: openProducts } = useRecord(() => exchangeApi.getProductList({ page: 1, per_page: PRODUCTS }, true))
  const { record: eggs, state, open: openEggs, reload: reloadEggs } = useRecord(loadEggs, { failure: '加载金蛋账户失败' })

  // A reward may come while the page is open.
  useBalance(reloadEggs)

  /** The server has ended the session that this phone still holds. */
  const needsLogin = ref(false)

  /** One after the other: the first call finds out quietly whether somebody is logged in, the second would open the login page. */
  async function loadEggs(): Promise<Eggs | undefined> {
    const answer = await userApi.getUserBalanceSilent().catch((error: ApiRequestError) => {
      needsLogin.value = isSilent401(error) || /登录/.test(error.message)
      if (!needsLogin.value) throw error
    })
    if (needsLogin.value && !answer) return undefined
    needsLogin.value = false
    const { balance, expiring } = accountOf(answer)
    const latest = await pointsApi.getIntegralRecords({ page: 1, limit: LATEST }).then(extractList<GoldEggRecord>, (error: unknown) => {
      logger.warn('加载金蛋账户失败', error)
      return eggs.value?.latest
    })
    return { balance, expiring, latest }
  }

  return {
    eggs,
    needsLogin,
    load: () => Promise.all([openSettings(), openProducts(), openEggs()]),
    isLoading: computed(() => state.value === 'loading'),
    /** A visitor is asked to log in; for a member whose eggs did not load the rest of the page still works. */
    isReady: computed(() => !!eggs.value || (state.value === 'error' && !!getAccessToken())),
    canTransfer: computed(() => isTransferOpen(settings.value && bodyOf(settings.value))),
    products: computed(() => extractList(products.value).slice(0, PRODUCTS).map(eggProduct)),
  }
}
