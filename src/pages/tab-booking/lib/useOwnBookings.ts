/** The numbers and tables that the member holds in any store, so that each is found again from here. */
import { shallowRef } from 'vue'
import { extractList } from '@/api/helpers'
import { reservationApi, type Booking } from '@/api/modules/reservation'
import { getAccessToken } from '@/utils/auth'
import { within } from '@/utils/within'
import type { StoreChoice } from './useStoreChoice'

/** What comes later stands above the page, with a way there. */
const PATIENCE_MS = 3000

export function useOwnBookings(choice: StoreChoice) {
  const bookings = shallowRef<Booking[]>([])

  async function load(): Promise<void> {
    if (!getAccessToken()) return void (bookings.value = [])
    const answer = await reservationApi.getBookings().then(extractList<Booking>, () => undefined)
    if (answer) bookings.value = answer
  }

  /** Where no store was asked for, the page shows the one in which something waits, and returns what that is. */
  async function findFirst(mode?: string): Promise<Booking['mode'] | undefined> {
    await within(PATIENCE_MS, load())
    const first = bookings.value.find((booking) => !mode || booking.mode === mode)
    if (first) choice.setStore(first.store_id)
    return first?.mode
  }

  return { bookings, load, findFirst }
}
