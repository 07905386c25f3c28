/** Taking a number for a table: at which store, for how many, for when. */
import { computed, reactive, ref } from 'vue'
import { REFUSED } from '@/api/codes'
import { extractList, orSaidMissing, storeIn } from '@/api/helpers'
import type { StoreRecord } from '@/api/modules/brand'
import { squareApi } from '@/api/modules/square'
import { useNow } from '@/composables/useNow'
import { useQueue } from '@/composables/useQueue'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken } from '@/utils/auth'
import { confirmDialog, pickDialog, showToast } from '@/utils/dialog'
import { isNo } from '@/utils/fields'
import { t, textsOf } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { openLogin } from '@/utils/navigation'
import { firstStoreOf } from '@/composables/first-store'
import { isOpenAt, nextOpening } from '@/subjects/brands/opening-hours'
import { storeOf } from '@/subjects/brands/store'
import { callPlatform } from '@/utils/platform'
import { reasonOr } from '@/utils/request'
import { clockText } from '@/utils/server-time'
import { readStorageSafe, removeStorageSafe, writeStorageSafe } from '@/utils/storage'

const say = textsOf('queuePage')

export const PARTIES = [
  { id: 2, label: 'partySize12' },
  { id: 4, label: 'partySize34' },
  { id: 6, label: 'partySize56' },
  { id: 8, label: 'partySize6plus' },
] as const
const ARRIVALS = ['now', '18:00', '19:00']
/** Those still to come today. */
export const arrivalsAfter = (time: string) => ARRIVALS.filter((arrival) => arrival === 'now' || arrival > time)

const STORE_KEY = 'last_store_id'
/** As many as a platform's sheet holds. */
const MOST_STORES = 6

/** Other stores to choose from: those of the same merchant where the page knows it. */
export function otherStores(stores: StoreRecord[], storeId: number, merchantId: number): StoreRecord[] {
  const ownStores = merchantId ? stores.filter(({ merchant_id }) => Number(merchant_id) === merchantId) : []
  return (ownStores.length ? ownStores : stores).filter(({ id }) => Number(id) > 0 && Number(id) !== storeId).slice(0, MOST_STORES)
}

export function useDineQueue() {
  const storeId = ref(0)
  /** As the page was told, until the store itself says it. */
  const givenName = ref('')
  const form = reactive({ party: 2, arrival: 'now' })
  const queue = useQueue(storeId, () => void reloadStore())
  const { ticket, submitting, nextReward } = queue
  const arrivals = ref(arrivalsAfter(clockText()))
  /** The store that the page was opened for does not exist: another one has to be chosen. */
  const isGone = ref(false)

  const {
    record: store,
    state: storeState,
    open: loadStore,
    reload: reloadStore,
  } = useRecord(
    async (id: number) => {
      const found = storeIn<StoreRecord>(await orSaidMissing(squareApi.getSquareStore(id), REFUSED.notThere))
      if (found) return { ...storeOf(found), isWalkIn: isNo(found.queue_enabled) }
      if (id !== storeId.value) return undefined
      isGone.value = true
      storeId.value = 0
      removeStorageSafe(STORE_KEY)
    },
    { failure: '[queue] 门店详情加载失败' },
  )
  const storeName = computed(() => store.value?.shortName || givenName.value)
  const now = useNow()
  /** Its hours, or the words in their place, while it takes nobody. Hours that nobody can read close no door. */
  const closed = computed(() => (store.value && !isOpenAt(store.value.hours, now.value, true) ? store.value.hours : ''))
  /** When its doors open, while they are closed. Whether it gives numbers before, the store itself says. */
  const opensAt = computed(() => nextOpening(closed.value)?.clock ?? '')
  /** Tables before whoever takes a number now, their own included until it is gone; unknown where the store gives none. */
  const waiting = computed(() => (store.value?.hasQueue ? store.value.waiting : undefined))
  /** Nobody takes a number there. */
  const isWalkIn = computed(() => !ticket.value && !!store.value?.isWalkIn)
  /** For the number that is held, else for one taken now. */
  const reward = computed(() => ticket.value?.reward ?? nextReward.value)

  function load(): void {
    if (!storeId.value) return
    isGone.value = false
    writeStorageSafe(STORE_KEY, String(storeId.value))
    void loadStore(storeId.value)
    void queue.refresh()
  }

  /** Time has passed since the page was last seen. */
  function show(): void {
    arrivals.value = arrivalsAfter(clockText())
    if (!arrivals.value.includes(form.arrival)) form.arrival = 'now'
    if (storeId.value) void queue.refresh({ quiet: true })
  }

  async function open(query: Record<string, string | undefined>): Promise<void> {
    const askedStore = Number(query.store_id || query.storeId)
    storeId.value =
      askedStore > 0
        ? askedStore
        : query.brand_id
          ? await firstStoreOf(query.brand_id)
          : Number.parseInt(String(readStorageSafe<unknown>(STORE_KEY, 0)), 10) || 0
    givenName.value = query.store_name || query.storeName || ''
    load()
  }

  async function take(): Promise<void> {
    if (submitting.value) return
    if (!storeId.value) return showToast(say('needStore'))
    if (!getAccessToken()) return void openLogin()
    // A store gives one number to each guest, so there is only news to ask for. Whoever has one without knowing gets the same again.
    if (ticket.value) return queue.refresh()
    const { party, arrival } = form
    const isNow = arrival === 'now'
    try {
      const taken = await queue.take({ party_size: party, arrive_type: isNow ? 'now' : 'slot', arrive_at: isNow ? '' : arrival })
      if (taken === 'left') return
      if (!taken) return showToast(say('takeFail'))
      const words = !taken.reward ? 'takeOk' : taken.checked_in === 'not_yet' ? 'takeOkRewardLater' : 'takeOkReward'
      showToast(say(words, { n: taken.reward }), { duration: 2500 })
    } catch (error) {
      showToast(reasonOr(error, say('takeFail')))
    }
  }

  async function cancel(): Promise<void> {
    const isSure = await confirmDialog({
      title: say('confirmTitle'),
      note: say(queue.checkedIn.value === 'not_yet' && reward.value ? 'confirmEggs' : 'confirmContent'),
      yes: say('cancelYes'),
      no: say('cancelNo'),
    })
    if (!isSure) return
    try {
      await queue.cancel()
      showToast(say('cancelOk'))
      void reloadStore()
    } catch {
      showToast(say('cancelFail'))
    }
  }

  async function switchStore(): Promise<void> {
    const answer = await squareApi.getSquareStores({ per_page: 20, scene: 'booking' }).catch((error: unknown) => {
      logger.warn('[queue] 门店列表加载失败', error)
    })
    const choices = otherStores(extractList<StoreRecord>(answer), storeId.value, store.value?.brandId ?? 0)
    if (!choices.length) return showToast(say('switchEmpty'))
    const picked = await pickDialog(choices.map((choice) => storeOf(choice).shortName))
    const next = picked !== undefined && choices[picked]
    if (!next) return
    storeId.value = Number(next.id)
    givenName.value = storeOf(next).shortName
    queue.clear()
    // What the other one gives is no promise of this one.
    nextReward.value = 0
    load()
  }

  async function askForRoom(): Promise<void> {
    const phone = store.value?.phone ?? ''
    const phoneNumber = phone.replace(/[^\d+()-]/g, '')
    if (!phoneNumber) return showToast(say('roomNoPhone'))
    const wantsCall = await confirmDialog({
      title: say('roomTitle'),
      note: say('roomModal', { phone }),
      yes: say('roomCall'),
      no: t('common.cancel'),
    })
    if (wantsCall) await callPlatform('makePhoneCall', { phoneNumber }).catch(() => {})
  }

  return {
    ...queue,
    storeId,
    storeName,
    storeState,
    isGone,
    form,
    arrivals,
    closed,
    opensAt,
    waiting,
    isWalkIn,
    reward,
    show,
    open,
    reloadStore,
    take,
    cancel,
    switchStore,
    askForRoom,
  }
}
