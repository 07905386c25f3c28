/** The day of a merchant. Each part comes by itself: one that fails keeps what was shown, and the others go on. */
import { computed, ref, watchEffect } from 'vue'
import { extractList } from '@/api/helpers'
import { merchantApi, type LowStockProduct, type PendingTask } from '@/api/modules/merchant'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken } from '@/utils/auth'
import { openPage } from '@/utils/navigation'
import { hasShop, readCompany, readStanding } from '../onboarding/open-shop'
import { figuresIn } from './figures'

const SHOWN = 3

/** Not every server has a name for a shop beside that of its company. */
async function readShop() {
  const { name, company_name, brand_id, ...shop } = await readCompany()
  // Whose shop has a name gets in, also where the application can't be read.
  const standing = brand_id ? {} : await readStanding().catch((error: unknown) => (name ? {} : Promise.reject(error)))
  const isOpen = hasShop({ name, brand_id }, standing)
  return { ...shop, name: name || company_name, isOpen }
}

export function useWorkbench() {
  const info = useRecord(readShop)
  const figures = useRecord(async () => figuresIn(await merchantApi.getMerchantDashboard()))
  const tasks = useRecord(async () => extractList<PendingTask>(await merchantApi.getPendingTasks()))
  const products = useRecord(async () => extractList<LowStockProduct>(await merchantApi.getLowStockProducts()))
  const { isGone } = usePageTimers()
  const isLoading = ref(false)
  const isLeaving = ref(false)
  /** The ways to the other pages stand there, also where the shop's own record did not come, and while that is tried again. */
  const isUsable = ref(false)
  watchEffect(() => {
    if (info.state.value !== 'loading') isUsable.value = info.record.value?.isOpen ?? !!getAccessToken()
  })

  /** Whoever has no shop yet learns how to open one, and is asked for nothing else. */
  async function load(): Promise<void> {
    isLoading.value = true
    const shop = info.open()
    if (!info.record.value?.isOpen) await shop
    if (isGone()) return
    if (info.record.value?.isOpen === false) isLeaving.value = await openPage('/pages/merchant/onboarding-guide', { replace: true })
    else if (getAccessToken()) await Promise.all([shop, figures.open(), tasks.open(), products.open()])
    isLoading.value = false
  }

  return {
    load,
    isLeaving,
    /** Once the shop's own record has failed, the page waits for nothing else. */
    isLoading: computed(() => isLoading.value && info.state.value !== 'error'),
    info: info.record,
    isReady: computed(() => !!info.record.value?.isOpen),
    isUsable,
    figures: figures.record,
    tasks: computed(() => tasks.record.value?.slice(0, SHOWN) ?? []),
    products: computed(() => products.record.value?.slice(0, SHOWN) ?? []),
  }
}
