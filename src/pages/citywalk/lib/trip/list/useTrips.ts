/** A member's trips: all of them, or those that stand as chosen. */
import { computed, ref, shallowRef } from 'vue'
import { tripApi, type TripPlan, type TripStatus } from '@/api/modules/trip'
import { bodyOf, extractList } from '@/api/helpers'
import { useListPage } from '@/composables/useListPage'
import { numberIn, rowsOf } from '@/utils/fields'
import { keptTrips } from '../package'
import { planOf } from '../record'

const PAGE = 20

export function useTrips() {
  const status = ref<TripStatus | -1>(-1)
  /** What the server has counted of all that fit, also of those that aren't loaded yet. */
  const counted = shallowRef<{ cities?: number; stops?: number }>({})

  const { items, state, total, isGuest, reload, loadMore, reset } = useListPage<TripPlan>(
    (page) => tripApi.getPlans({ status: status.value, page, limit: PAGE }),
    {
      // Only answers that count are read: a late one for another choice is not.
      read: (answer) => {
        counted.value = bodyOf(answer as object)
        return rowsOf(extractList<TripPlan>(answer)).map(planOf)
      },
      own: true,
      // Arrivals are also sent by other pages, and the login is a page of its own.
      live: true,
    },
  )
  const sums = computed(() => ({
    total: total.value,
    cities: numberIn(counted.value, 'cities') || new Set(items.value.map(({ city }) => city).filter(Boolean)).size,
    stops: numberIn(counted.value, 'stops') || items.value.reduce((sum, { progress_stops }) => sum + progress_stops, 0),
  }))

  /**
   * Whoever is out without a signal finds their way back to the trip on the phone, also where the list was empty
   * when it was last read.
   */
  const tripsOnPhone = computed(() =>
    !items.value.length && (state.value === 'error' || (state.value === 'empty' && status.value < 0)) ? keptTrips() : [],
  )

  function choose(wantedStatus: TripStatus | -1): void {
    if (wantedStatus === status.value) return
    status.value = wantedStatus
    void reset()
  }
  return { items, tripsOnPhone, state, isGuest, status, sums, choose, reload, loadMore }
}
