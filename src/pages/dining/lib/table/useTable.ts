/** A guest at a table: which one it is, what waits there, and the claiming of it. */
import { computed, ref, shallowRef } from 'vue'
import { REFUSED } from '@/api/codes'
import { extractList, orMissing, storeIn } from '@/api/helpers'
import { brandApi, type BrandBenefit, type StoreRecord } from '@/api/modules/brand'
import { squareApi } from '@/api/modules/square'
import { useAction } from '@/composables/useAction'
import { useNow } from '@/composables/useNow'
import { useRecord } from '@/composables/useRecord'
import { onSessionChanged } from '@/composables/useSessionChange'
import { getAccessToken } from '@/utils/auth'
import { confirmDialog, showToast } from '@/utils/dialog'
import { t, textsOf } from '@/utils/i18n'
import { openLogin, openPage, pageUrl } from '@/utils/navigation'
import { failureText, withoutPlatformWords } from '@/utils/platform'
import { isRefusal } from '@/utils/request/errors'
import { hushFailure } from '@/utils/request/failure-words'
import { writeStorageSafe } from '@/utils/storage'
import { benefitsAt, isClaimable, readPlace, tableStore, type TableBenefit } from './table'

const say = textsOf('tableLanding')
const MOST = 10
const EGGS = /^(\d+) ?(?:金蛋|gold egg)/i

/** What an exchange names is its price. */
const eggsIn = (benefits: TableBenefit[]) =>
  benefits.filter(({ kind }) => kind !== 'exchange').reduce((sum, { value }) => sum + Number(EGGS.exec(value)?.[1] ?? 0), 0)

/** More than one may fail at once: the page then says so in one sentence. */
const claimIt = ({ kind, id }: TableBenefit) =>
  kind === 'coupon' ? brandApi.claimFeaturedCoupon({ coupon_id: id }) : brandApi.claimBrandBenefit({ batch_id: id })

/** `dress` puts the page into the look of the brand, which a table's code doesn't name. */
export function useTable(dress: (merchantId: number) => unknown = () => {}) {
  const place = shallowRef(readPlace({}))
  /** Claimed here: not every server's list says so. */
  const justClaimed = ref<string[]>([])

  const {
    record,
    state,
    open: load,
    reload,
  } = useRecord(async (storeId: number): Promise<{ store?: StoreRecord; entries?: BrandBenefit[] }> => {
    const shop = storeId ? await orMissing(squareApi.getSquareStore(storeId, {}, true), REFUSED.notThere) : undefined
    const found = storeIn<StoreRecord>(shop)
    const store = found?.id ? found : undefined
    const merchantId = tableStore(store).merchantId
    if (merchantId) {
      writeStorageSafe('last_merchant_id', String(merchantId))
      writeStorageSafe('last_store_id', String(storeId))
    }
    // Without its benefits the table still knows its shop.
    const [entries] = merchantId
      ? await Promise.all([
          brandApi.getFeaturedBenefits({ merchant_id: merchantId, limit: MOST }).then(
            (answer) => extractList(answer),
            // A server without any has nothing here; what the store itself offers stands all the same.
            (error) => {
              if (isRefusal(error)) return []
              // What only fails takes nothing away, nor the word on what was just claimed.
              if (record.value?.entries) hushFailure()
              return record.value?.entries
            },
          ),
          dress(merchantId),
        ])
      : [[]]
    return { store, entries }
  })

  function open(query: Record<string, string | undefined>): Promise<void> {
    place.value = readPlace(query)
    return load(place.value.storeId)
  }

  const now = useNow()
  const store = computed(() => tableStore(record.value?.store, now.value))
  const benefits = computed(() =>
    benefitsAt(record.value?.store, record.value?.entries, say('cpGiftCond')).map((benefit) => ({
      ...benefit,
      claimed: benefit.claimed || justClaimed.value.includes(benefit.key),
    })),
  )
  const identified = computed(() => {
    const [name, table] = [store.value.name, place.value.tableNo]
    if (name && table) return say('identifiedStoreTable', { store: name, table })
    return name ? say('identifiedStore', { store: name }) : table && say('identifiedTable', { table })
  })

  /** Whoever logs in for something gets it as soon as they are back. */
  let wish: (() => unknown) | undefined
  onSessionChanged(async () => {
    const goOn = getAccessToken() ? wish : undefined
    wish = undefined
    justClaimed.value = []
    if (!goOn) return
    await reload()
    goOn()
  })

  async function mayClaim(goOn: () => unknown): Promise<boolean> {
    if (getAccessToken()) return true
    const words = {
      title: say('claim'),
      note: say('claimNeedLogin'),
      yes: say('claimLoginBtn'),
      no: t('common.cancel'),
    }
    if (await confirmDialog(words)) {
      wish = goOn
      void openLogin()
    }
    return false
  }

  const listState = computed(() => (state.value === 'ready' && !record.value?.entries ? 'error' : state.value))

  const claiming = ref('')
  const one = useAction(
    async (benefit: TableBenefit) => {
      if (!benefit.id) return showToast(say('claimFail'))
      if (benefit.kind === 'exchange') {
        const source = benefit.source === 'merchant' ? 'merchant' : 'integral'
        return void openPage(pageUrl('/pages/exchange/detail', { id: benefit.id, source }), { missing: t('common.loadFailed') })
      }
      claiming.value = benefit.key
      try {
        await claimIt(benefit)
        justClaimed.value.push(benefit.key)
        showToast(say(eggsIn([benefit]) ? 'claimEggs' : 'claimSuccess'), { done: true })
      } finally {
        claiming.value = ''
      }
    },
    { unsaid: 'tableLanding.claimFail', reread: reload },
  )
  const all = useAction(async () => {
    const open = benefits.value.filter(isClaimable)
    if (!open.length) return showToast(say('claimAllNone'))
    const failures: string[] = []
    for (const benefit of open) {
      try {
        await claimIt(benefit)
        justClaimed.value.push(benefit.key)
      } catch (error) {
        failures.push(withoutPlatformWords(failureText(error), ''))
      }
    }
    const [ok, fail] = [open.length - failures.length, failures.length]
    if (fail) void reload()
    if (!fail) showToast(say('claimAllDone', { n: ok }), { done: true })
    else if (ok) showToast(say('claimAllPartial', { ok, fail }))
    else showToast(failures.find(Boolean) || say('claimFail'))
  })

  const isClaiming = () => one.busy.value || all.busy.value
  async function claim(benefit: TableBenefit): Promise<void> {
    if (benefit.claimed || isClaiming()) return
    const again = () => {
      const now = benefits.value.find(({ key }) => key === benefit.key)
      if (now) void claim(now)
    }
    if (await mayClaim(again)) await one.run(benefit)
  }
  async function claimAll(): Promise<void> {
    if (!isClaiming() && (await mayClaim(claimAll))) await all.run()
  }

  /** The eggs that are promised on top, until this guest has had them. */
  const gift = computed(() => eggsIn(benefits.value.filter(({ claimed }) => !claimed)))
  /** What a friend may have here, also when this guest has had it. */
  const giftForFriends = computed(() => eggsIn(benefits.value))
  const canClaim = computed(() => benefits.value.some(isClaimable))

  return {
    place,
    store,
    state: listState,
    benefits,
    gift,
    giftForFriends,
    canClaim,
    identified,
    open,
    reload,
    claiming,
    claim,
    claimingAll: all.busy,
    claimAll,
  }
}
