/** What a distributor has taken out, as long as money can be taken out at all. */
import { computed } from 'vue'
import { bodyOf, orRefused } from '@/api/helpers'
import { distributionApi } from '@/api/modules/distribution'
import { welfareApi } from '@/api/modules/welfare'
import { useRecord } from '@/composables/useRecord'
import { useRefreshOnShow } from '@/composables/useRefreshOnShow'
import { hushFailure } from '@/utils/request/failure-words'
import { ifDistributor, rowsIn } from '../answers'
import { toWithdrawal } from './withdrawals'

interface Wish {
  say: (key: 'methodWechat' | 'methodAlipay') => string
  /** Begins the line of the log about a load that failed. */
  failure: string
  withBalance?: boolean
}

/** The records stand without it. */
const readBalance = () =>
  distributionApi.getWithdrawableBalance().catch(() => {
    hushFailure()
    return undefined
  })

export function useWithdrawals({ say, failure, withBalance }: Wish) {
  /** As the server last said it: a switch that can't be read again leaves the page as it is. */
  let isOpen = false
  const { record, state, open } = useRecord(
    async () => {
      const status = await orRefused(welfareApi.getChestStatus())
      if (status) isOpen = Number(bodyOf(status).cash_withdraw_enabled) === 1
      if (!isOpen) return { isOpen, list: [] }
      const [answer, balance] = await Promise.all([
        ifDistributor(distributionApi.getDistributionWithdrawList()),
        withBalance ? readBalance() : undefined,
      ])
      return answer && { isOpen, list: rowsIn(answer).map((row) => toWithdrawal(row, say)), balance: balance && bodyOf(balance) }
    },
    { failure },
  )
  // Money arrives while nobody looks.
  useRefreshOnShow(open)

  return { record, state, open, list: computed(() => record.value?.list ?? []) }
}
