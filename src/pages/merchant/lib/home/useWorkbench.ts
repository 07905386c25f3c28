/** The day of a merchant. Each part comes by itself: one that fails keeps what was shown, and the others go on. */
import { computed, ref, watchEffect } from 'vue'
import { extractList } from '@/api/helpers'
import { merchantApi, type LowStockProduct, type MerchantInfo, type PendingTask } from '@/api/modules/merchant'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken } from '@/utils/auth'
import { isBlank } from '@/utils/fields'
import { openPage } from '@/utils/navigation'
import { within } from '@/utils/within'
import { hasShop, readCompany, readStanding } from '../onboarding/open-shop'
import { figuresIn } from './figures'

const SHOWN = 3
const PATIENCE = 6000

/** Not every server has a name for a shop beside that of its company. */
type Shop = Partial<MerchantInfo> & { isOpen: boolean }
async function readShop(knownShop?: Shop): Promise<Shop> {
  const company = await readCompany()
  // Nobody loses a shop because it isn't told of again.
  if (knownShop?.isOpen && isBlank(company)) return knownShop
  const { name, company_name, brand_id, ...shop } = company
  // Whose shop has a name gets in, also where the application can't be read.
  const standing = brand_id ? {} : await readStanding().catch((error: unknown) => (name ? {} : Promise.reject(error)))
  const isOpen = hasShop({ name, brand_id }, standing)
  return { ...shop, brand_id, name: name || company_name, isOpen }
}

/** No answer is no empty list. */
const listIn = <Row,>(answer: unknown): Row[] | undefined => (answer ? (extractList<Row>(answer) as Row[]) : undefined)

export function useWorkbench() {
  const info = useRecord((): Promise<Shop> => readShop(info.record.value))
  const figures = useRecord(async () => figuresIn(await merchantApi.getMerchantDashboard()), { keeps: true })
  const tasks = useRecord(async () => listIn<PendingTask>(await merchantApi.getPendingTasks()), { keeps: true })
  const products = useRecord(async () => listIn<LowStockProduct>(await merchantApi.getLowStockProducts()), { keeps: true })
  const { isGone } = usePageTimers()
  const isLoading = ref(false)
  const isLeaving = ref(false)
  /** The ways to the other pages stand there, also where the shop's own record did not come, and while that is tried again. */
  const isUsable = ref(false)
  watchEffect(() => {
    if (info.state.value !== 'loading') isUsable.value = info.record.value?.isOpen ?? !!getAccessToken()
  })

  /** Whoever has no shop yet learns how to open one. */
  async function findShop(): Promise<void> {
    await info.open()
    if (!isGone() && info.record.value?.isOpen === false)
      isLeaving.value = await openPage('/pages/merchant/onboarding-guide', { replace: true })
  }
  /** They are asked for nothing else; but where nobody tells for long whether there is a shop, the rest comes without it. */
  async function load(): Promise<void> {
    isLoading.value = true
    const shop = findShop()
    if (!isUsable.value) await within(PATIENCE, shop)
    if (isGone()) return
    if (info.record.value?.isOpen !== false && getAccessToken()) await Promise.all([shop, figures.open(), tasks.open(), products.open()])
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
