/** All that the home page of a brand is made of, asked for in the right order: the brand first, then what hangs on it. */
import { computed } from 'vue'
import { claimScanTicket } from '@/composables/scan-ticket'
import { useLoadTimeout } from '@/composables/useLoadTimeout'
import { useRefreshOnShow } from '@/composables/useRefreshOnShow'
import { onSessionChanged } from '@/composables/useSessionChange'
import type { BrandEntry } from './entry'
import { useBrandCode } from './useBrandCode'
import { useBrandHome } from './useBrandHome'
import { useBrandLists } from './useBrandLists'
import { useDining } from './useDining'
import { askCenter, useMemberCards } from './useMemberCards'
import { useStaffTools } from './useStaffTools'
import { useTicketEntry } from './useTicketEntry'

export function useBrandPage() {
  const home = useBrandHome(() => Promise.all([lists.load(), refreshOwn()]))
  const { brand, brandId, homepageId, entry } = home
  const knownIds = () => ({
    brandId: brandId.value,
    homepageId: homepageId.value,
    askedHomepageId: entry.value?.homepageId ?? 0,
    staffBrandId: brand.value?.staffBrandId || brandId.value,
    name: brand.value?.name ?? '',
  })
  const lists = useBrandLists(knownIds)
  const codes = useBrandCode(knownIds)
  const cards = useMemberCards(knownIds)
  const kitchen = useDining(knownIds)
  const staffTools = useStaffTools(knownIds)
  const ticket = useTicketEntry(knownIds)

  /** What is the member's own here may have changed on another page. */
  const { refresh: refreshOwn } = useRefreshOnShow(
    () => {
      if (!brand.value) return undefined
      const center = askCenter(knownIds())
      return Promise.all([staffTools.check(), cards.load(center), kitchen.load(center), ticket.load()])
    },
    { mount: false },
  )
  onSessionChanged(() => Promise.all([home.refreshFollow(), claimScanTicket()]))

  /** As the server counts them; else as the brand says, or as many as came. */
  const activities = computed(() => {
    const { counted, found = 0 } = lists.feed.record.value ?? {}
    return counted ?? (brand.value?.activities || found)
  })

  /** After six seconds whoever waits may try again; what still comes is shown all the same. */
  const watchdog = useLoadTimeout({ onTimeout: () => uni.stopPullDownRefresh() })
  function watched(load: () => Promise<unknown>): Promise<unknown> {
    watchdog.clear()
    watchdog.arm()
    return load().finally(watchdog.clear)
  }

  return {
    home,
    lists,
    codes,
    cards,
    kitchen,
    staffTools,
    ticket,
    activities,
    isLoading: computed(() => home.state.value === 'loading' && !watchdog.timedOut.value),
    open: (askedEntry: BrandEntry) => watched(() => home.start(askedEntry)),
    refresh: () => watched(home.refresh),
    refreshOwn,
  }
}
