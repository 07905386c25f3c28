/** A review of one of a brand's stores. */
import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { bodyOf } from '@/api/helpers'
import { brandApi, type StoreRecord } from '@/api/modules/brand'
import { squareApi } from '@/api/modules/square'
import { taskApi } from '@/api/modules/task'
import type { Flag } from '@/api/types'
import { useAction } from '@/composables/useAction'
import { useKeptForm } from '@/composables/useKeptForm'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRefreshOnShow } from '@/composables/useRefreshOnShow'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { flagIn, isNo, isPlainObject, type Foreign } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { goBack } from '@/utils/navigation'
import { reasonOr, requestClient } from '@/utils/request'
import { requestKeys } from '@/utils/request-key'
import { rememberUploads } from '@/utils/upload/remembered'
import { inTime } from '@/utils/within'

const say = textsOf('taskReviewFormPage')

export const MOST_PHOTOS = 3
const LEAST_WORDS = 5

interface ReviewStore {
  id: number
  name: string
  address: string
  /** Nobody can check in where it is. */
  isGuess: boolean
}

const storeOf = (row: Foreign<StoreRecord>): ReviewStore => ({
  id: Number(row.id) || 0,
  name: String(row.store_name || row.name || ''),
  address: String(row.address || row.store_address || ''),
  isGuess: flagIn(row, 'is_guess'),
})
const brandIn = (record?: Foreign<Pick<StoreRecord, 'merchant_id' | 'brand_id'>>) =>
  isPlainObject(record) ? Number(record.merchant_id || record.brand_id) || 0 : 0

/** The store's own brand, else the task's. Whoever cannot be asked counts as none. */
async function findBrand(storeId: number, taskId: number): Promise<number> {
  if (storeId) {
    const body: { store?: StoreRecord } & Partial<StoreRecord> = bodyOf(
      await inTime(squareApi.getSquareStore(storeId)).catch(() => undefined),
    )
    const brand = brandIn(body.store ?? body)
    if (brand) return brand
  }
  return taskId ? brandIn(bodyOf(await inTime(taskApi.getTaskDetail(taskId, true)).catch(() => undefined))) : 0
}

export function useStoreReview() {
  const stores = shallowRef<ReviewStore[]>([])
  const form = reactive({ storeId: 0, rating: 5, content: '', photos: [] as string[] })
  /** Nothing while nobody knows: logged out, or not loaded. The server asks again in any case. */
  const visits = shallowRef<{ store_ids?: number[]; reward: number; can_check_in?: Flag; block_reason?: string }>()
  const isOpen = (storeId: number) => visits.value?.store_ids?.includes(storeId) ?? true
  const canWrite = computed(() => stores.value.some(({ id }) => isOpen(id)))
  const loading = ref(false)
  const error = ref('')
  watch(
    () => [form.content, form.photos.length],
    () => {
      error.value = ''
    },
    { flush: 'sync' },
  )
  const { leave } = usePageTimers()
  const upload = rememberUploads('store_review')
  const keptForm = useKeptForm('photos')
  let askedIds = { taskId: 0, brandId: 0, storeId: 0 }
  /** Sent, perhaps published, and to be tried again as it stands. */
  let isUnsure = false

  /** Where there is no choice, nobody has to make it. */
  function chooseOnly() {
    const open = stores.value.filter(({ id }) => isOpen(id))
    if (!form.storeId && open.length === 1) form.storeId = open[0]!.id
  }

  /** Read again when the member comes back, perhaps from checking in. */
  const { refresh: readVisits } = useRefreshOnShow(
    async () => {
      if (isUnsure) return
      const { brandId: brand_id } = askedIds
      visits.value = getAccessToken() ? await inTime(brandApi.getStoresToReview({ brand_id })).catch(() => undefined) : undefined
      const wantedStore = form.storeId || askedIds.storeId
      form.storeId = isOpen(wantedStore) ? wantedStore : 0
      chooseOnly()
    },
    { mount: false },
  )

  async function load() {
    loading.value = true
    error.value = ''
    askedIds.brandId ||= await findBrand(askedIds.storeId, askedIds.taskId)
    try {
      if (!askedIds.brandId) throw new Error('No brand')
      const { list } = await inTime(brandApi.getBrandStores({ brand_id: askedIds.brandId, page: 1, page_size: 50 }))
      await readVisits()
      stores.value = list.map(storeOf).filter(({ id, name }) => id && name)
      chooseOnly()
    } catch {
      stores.value = []
      error.value = say('loadFailed')
    }
    loading.value = false
  }

  function open(query: Record<string, string | undefined>) {
    const id = (...names: string[]) => Number(names.map((name) => query[name]).find(Boolean)) || 0
    askedIds = { taskId: id('task_id', 'id'), brandId: id('brand_id', 'merchant_id'), storeId: id('store_id') }
    form.storeId = askedIds.storeId
    keptForm.keep(`store_review_${Object.values(askedIds).join('_')}`, form, 'storeId', 'rating', 'content', 'photos')
    return load()
  }

  function choose(storeId: number) {
    if (!isOpen(storeId)) return showToast(say('notVisited'))
    form.storeId = storeId
    error.value = ''
  }

  const once = requestKeys()
  const { busy: submitting, run: submit } = useAction(async () => {
    const content = form.content.trim()
    error.value = !form.storeId ? say('noStoreSelected') : content.length < LEAST_WORDS ? say('contentTooShort') : ''
    if (error.value) return
    try {
      const images = await upload(form.photos)
      const answer = await requestClient.post<{ message?: string }>(
        '/review/store',
        once({ store_id: form.storeId, rating: form.rating, content, images }),
      )
      isUnsure = false
      keptForm.forget()
      showToast(answer?.message || say('submitSuccess'), { done: true })
    } catch (failure) {
      isUnsure = !!(failure as { isInDoubt?: boolean } | null)?.isInDoubt
      error.value = reasonOr(failure, say('submitFailed'))
      return
    }
    await leave(goBack, 1200)
  })

  /** Where to check in first: in the store that one came for, else in the brand's nearest. */
  const toVisit = () => ({ store_id: askedIds.storeId || undefined, brand_id: askedIds.brandId })
  /** What opens a review. There is one check-in a day, in whichever shop. */
  const how = computed(() => {
    if (stores.value.every(({ id, isGuess }) => isGuess || ![0, id].includes(askedIds.storeId))) return 'howToEat'
    return isNo(visits.value?.can_check_in) ? 'howTomorrow' : 'howToVisit'
  })

  const canRetry = computed(() => !loading.value && !stores.value.length && !!error.value)
  return { stores, visits, isOpen, canWrite, toVisit, how, form, loading, submitting, error, canRetry, open, load, choose, submit }
}
