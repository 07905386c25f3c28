/** Which quarters are good to stay in, and where hotels there can be looked up. */
import { ref, shallowRef } from 'vue'
import { tripApi, type TripStaySuggestion } from '@/api/modules/trip'
import { copyText } from '@/utils/clipboard'
import { recordOf, rowsOf, type PlainRecord } from '@/utils/fields'
import { hotelSearches, type HotelSearch } from '@/subjects/walks/hotel-search'
import { insideOf } from '../record'
import { headsOf } from './advice'
import { say, type TripWish } from './wish'

export type StayArea = Partial<TripStaySuggestion & { name: string }>

const SHOWN = 3
/** Counts that say nothing about how one stays there. */
const BARE_COUNT = /(?:地铁站?|点位|酒店)\s*\d/

export const nameOfArea = ({ zone_name, name }: StayArea): string => zone_name || name || ''
/**
 * A reason such as "地铁站 3 个" is hidden, since it merely counts; one without such a count stays as
 * it is. The hint on the budget stands in where no reason is given.
 */
export function reasonOfArea({ why, budget_hint }: StayArea): string {
  const reason = why || budget_hint || ''
  return BARE_COUNT.test(reason) ? '' : reason
}

export function useStayAreas(wish: TripWish) {
  const areas = shallowRef<StayArea[]>([])
  const isLoading = ref(false)
  const hasFailed = ref(false)
  let isLoaded = false
  let rounds = 0

  async function load(): Promise<void> {
    // A failure leaves isLoaded false, so the next visit to the step asks again, without the pause
    // that the weather keeps.
    if (isLoaded || isLoading.value) return
    const round = ++rounds
    const { city, days, hotelBudget, roomType } = wish
    isLoading.value = true
    try {
      // The question goes out as a sentence too, such as "杭州 2天 预算300" followed by the kind of
      // room.
      const text = `${city} ${days}天 预算${hotelBudget} ${roomType}`
      const answer = insideOf(await tripApi.askConcierge({ text, city, days, people: headsOf(wish) }, true)) as PlainRecord
      if (round !== rounds) return
      const stay = recordOf(answer.stay) as PlainRecord
      // Answers come in several shapes. The first of these four that is a list wins, even if it is
      // empty.
      const found = [stay.items, stay.zones, answer.items, answer.zones].find(Array.isArray)
      areas.value = rowsOf(found).slice(0, SHOWN) as StayArea[]
      isLoaded = true
      hasFailed.value = false
    } catch {
      if (round !== rounds) return
      areas.value = []
      hasFailed.value = true
    } finally {
      if (round === rounds) isLoading.value = false
    }
  }
  function forget(): void {
    areas.value = []
    // isLoading has to be cleared here: the run that was dropped no longer does so, and load would
    // refuse to start for the new city.
    isLoaded = hasFailed.value = isLoading.value = false
    rounds += 1
  }

  // The first area narrows the search; without any area it is the city alone.
  const links = (): HotelSearch[] => hotelSearches(wish.city, areas.value[0] && nameOfArea(areas.value[0]))
  function copyLink(kind: string): void {
    // An unknown kind falls back to the first link, and without links nothing is copied.
    const link = links().find((search) => search.kind === kind) ?? links()[0]
    if (link) void copyText(link.url, say('linkCopied'))
  }

  return { areas, isLoading, hasFailed, load, forget, links, copyLink }
}
