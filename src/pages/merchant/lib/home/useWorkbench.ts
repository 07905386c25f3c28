/** The day of a merchant. Each part comes by itself: one that fails keeps what was shown, and the others go on. */
import { computed, ref } from 'vue'
import { bodyOf, extractList } from '@/api/helpers'
import { merchantApi, type LowStockProduct, type MerchantDashboard, type PendingTask } from '@/api/modules/merchant'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken } from '@/utils/auth'
import { openPage } from '@/utils/navigation'
import { readCompany } from '../onboarding/open-shop'

const SHOWN = 3

/** Some servers put the figures under `stats`. */
const figuresIn = (answer: unknown) => {
  const body = bodyOf(answer as Partial<MerchantDashboard> & { stats?: Partial<MerchantDashboard> })
  return bodyOf(body.stats ?? body) as Partial<MerchantDashboard>
}

export function useWorkbench() {
  const info = useRecord(readCompany)
  const figures = useRecord(async () => figuresIn(await merchantApi.getMerchantDashboard()))
  const tasks = useRecord(async () => extractList<PendingTask>(await merchantApi.getPendingTasks()))
  const products = useRecord(async () => extractList<LowStockProduct>(await merchantApi.getLowStockProducts()))
  const isLeaving = ref(false)

  /** Whoever has no shop yet learns how to open one, and is asked for nothing else. */
  async function load(): Promise<void> {
    if (!getAccessToken()) return info.open()
    if (!info.record.value?.name) {
      await info.open()
      if (info.state.value === 'ready' && !info.record.value?.name) {
        isLeaving.value = await openPage('/pages/merchant/onboarding-guide', { replace: true })
        return
      }
      await Promise.all([figures.open(), tasks.open(), products.open()])
    } else await Promise.all([info.open(), figures.open(), tasks.open(), products.open()])
  }

  return {
    load,
    isLeaving,
    info: info.record,
    isLoading: computed(() => info.state.value === 'loading'),
    figures: figures.record,
    tasks: computed(() => tasks.record.value?.slice(0, SHOWN) ?? []),
    products: computed(() => products.record.value?.slice(0, SHOWN) ?? []),
  }
}
