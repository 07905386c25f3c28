/** A member's trips: all of them, or those that stand as chosen. */
import { computed, ref } from 'vue'
import { tripApi, type TripPlan, type TripStatus } from '@/api/modules/trip'
import { useListPage } from '@/composables/useListPage'
import { numberIn } from '@/utils/fields'
import { keptTrips } from '../package'

const PAGE = 20

export function useTrips() {
  const status = ref<TripStatus | -1>(-1)
  const sums = ref({ total: 0, cities: 0, stops: 0 })

  const { items, state, isGuest, reload, loadMore, reset } = useListPage<TripPlan>(
    async (page) => {
      const answer = await tripApi.getPlans({ status: status.value, page, limit: PAGE })
      sums.value = { total: numberIn(answer, 'total'), cities: numberIn(answer, 'cities'), stops: numberIn(answer, 'stops') }
      return answer
    },
    // Arrivals are also sent by other pages, and the login is a page of its own.
    { own: true, live: true, hasMore: (_, page) => page * PAGE < sums.value.total },
  )

  /** Whoever is out without a signal finds their way back to the trip on the phone. */
  const kept = computed(() => (state.value === 'error' && !items.value.length ? keptTrips() : []))

  function choose(wanted: TripStatus | -1): void {
    if (wanted === status.value) return
    status.value = wanted
    void reset()
  }
  return { items, kept, state, isGuest, status, sums, choose, reload, loadMore }
}
