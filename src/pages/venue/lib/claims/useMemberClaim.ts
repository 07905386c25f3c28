/** Eggs for what a member bought from brands before, claimed at one of them, with what else that brand offers. */
import { reactive, ref } from 'vue'
import { bodyOf, extractList } from '@/api/helpers'
import { brandApi, type BrandHomeRecord, type BrandRecord } from '@/api/modules/brand'
import { consumerClaimApi, type ConsumerClaimProfile } from '@/api/modules/consumer-claim'
import { loadSubscribeTemplates, SUBSCRIBE_EVENT_TYPES } from '@/api/modules/subscribe'
import type { TaskRecord } from '@/api/modules/task'
import { useAction } from '@/composables/useAction'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken } from '@/utils/auth'
import { getPlatformName } from '@/utils/build-env'
import { showToast } from '@/utils/dialog'
import { numberIn, numberOf, type Foreign } from '@/utils/fields'
import { t, type KeyPart } from '@/utils/i18n'
import { openPage } from '@/utils/navigation'
import { brandOf } from '@/subjects/brands/brand'
import { isToDo, taskOf, type TaskItem } from '@/subjects/tasks/task'
import { isSilent401, type ApiRequestError } from '@/utils/request/errors'
import type { ClaimEntry } from './entry'
import { useCountUp } from './useCountUp'
import { useSizes } from './useSizes'

/** The host takes no longer list. */
const MOST_TEMPLATES = 3
const GUIDE_AFTER = 900
const MOST_TASKS = 5

const isSessionGone = (error: unknown) => isSilent401(error as ApiRequestError) || Number((error as ApiRequestError)?.statusCode) === 401

export function useMemberClaim() {
  const brand = reactive({ id: 0, homepageId: 0, name: '', logo: '' })
  const isLoggedIn = ref(!!getAccessToken())
  const reminders = ref<string[]>([])
  const isGuideShown = ref(false)
  const { later } = usePageTimers()
  const counter = useCountUp()
  const sizes = useSizes(() => brand.id)
  let merchantId = 0
  /** No link named a brand: the one where the member bought something is taken, once. */
  let isPicking = false

  const profile = useRecord(async () => {
    isLoggedIn.value = !!getAccessToken()
    if (!isLoggedIn.value) return undefined
    try {
      // One claim takes the eggs of all brands, so their sum is what counts.
      return bodyOf(await consumerClaimApi.getConsumerClaimProfile()) as ConsumerClaimProfile
    } catch (error) {
      if (!isSessionGone(error)) throw error
      isLoggedIn.value = false
      return undefined
    }
  })
  const tasks = useRecord(async () =>
    brand.id
      ? extractList<TaskRecord>(await brandApi.getBrandTasks({ brand_id: brand.id, page: 1, page_size: 30 }))
          // Nobody has said that it can be done only once.
          .map((task) => ({ ...taskOf(task), task_period: task.task_period ?? '' }))
          .filter(isToDo)
          .slice(0, MOST_TASKS)
      : [],
  )

  function read(record: Foreign<BrandRecord>) {
    const { id, homepageId, name, logo } = brandOf(record)
    brand.name ||= name
    brand.logo ||= logo
    return { id, homepageId }
  }
  /** The page does without what it cannot learn. */
  async function findBrand(): Promise<void> {
    if (brand.id && brand.name) return
    let detailId = 0
    if (!brand.homepageId && (merchantId || brand.id)) {
      const detail = await brandApi.getDetail({ id: merchantId || brand.id }, true).catch(() => undefined)
      const found = read(bodyOf(detail))
      detailId = found.id
      brand.homepageId = found.homepageId
    }
    const answer = brand.homepageId ? await brandApi.getBrandHomeDining(brand.homepageId).catch(() => undefined) : undefined
    const { id } = read(bodyOf<BrandHomeRecord>(answer).brand ?? {})
    // Not every brand has a home page of its own.
    brand.id ||= id || detailId
  }

  function pickMerchant(): void {
    if (!isPicking || !profile.record.value) return
    isPicking = false
    const { merchant_id, accounts } = profile.record.value as ConsumerClaimProfile & { merchant_id?: number }
    merchantId = numberOf(merchant_id) || numberIn(accounts?.[0], 'merchant_id', 'm')
  }

  async function load(): Promise<void> {
    await profile.reload()
    pickMerchant()
    await findBrand()
    await Promise.all([isLoggedIn.value && sizes.load(), tasks.reload()])
  }

  async function open(entry: ClaimEntry): Promise<void> {
    void loadSubscribeTemplates().then((templates) => {
      reminders.value = templates
        .filter(({ scene }) => scene === SUBSCRIBE_EVENT_TYPES.INTEGRAL_EXPIRE)
        .map(({ tmpl_id }) => tmpl_id)
        .slice(0, MOST_TEMPLATES)
    })
    merchantId = entry.merchantId
    Object.assign(brand, { id: entry.brandId, homepageId: entry.homepageId, name: entry.brandName })
    if (!merchantId && !brand.id && !brand.homepageId) {
      if (await openPage('/pages/user/consumer-equity', { replace: true, missing: '' })) return
      isPicking = true
    }
    if (merchantId && getPlatformName() !== 'devtools')
      consumerClaimApi
        .touchClaim({ merchant_id: merchantId, src: entry.src, store_id: entry.storeId, table_no: entry.tableNo })
        .catch(() => {})
    await load()
  }

  const { busy: isClaiming, run: claim } = useAction(
    async () => {
      const { granted_points, claim_gift_points } = bodyOf(await consumerClaimApi.claimConsumerPoints())
      const granted = numberOf(granted_points) + numberOf(claim_gift_points)
      showToast(t(`venueBrandMemberClaimPage.${granted > 0 ? 'claimDone' : 'claimAlready'}`, { n: granted }), { done: granted > 0 })
      if (profile.record.value) profile.record.value = { ...profile.record.value, claimable_points: 0, claim_gift_points: 0 }
      if (granted <= 0) return
      counter.play(granted)
      later(GUIDE_AFTER, () => {
        isGuideShown.value = true
      })
    },
    { afterwards: () => Promise.all([profile.reload(), sizes.load()]) },
  )

  return {
    brand,
    isLoggedIn,
    profile: profile.record,
    state: profile.state,
    tasks: tasks.record,
    sizes,
    counter,
    reminders,
    isGuideShown,
    open,
    load,
    isClaiming,
    claim,
  }
}

/** "每天一次 · 还剩 12 个名额" */
export function taskMeta({ task_period, total_count, remaining_quota }: TaskItem): string {
  const periods = new Map<unknown, KeyPart<'venueBrandMemberClaimPage', 'period'>>([
    ['daily', 'Daily'],
    ['weekly', 'Weekly'],
    ['once', 'Once'],
  ])
  const period = periods.get(task_period)
  return [
    period && t(`venueBrandMemberClaimPage.period${period}`),
    total_count > 0 && t('venueBrandMemberClaimPage.taskLeft', { n: remaining_quota }),
  ]
    .filter(Boolean)
    .join(' · ')
}
