/** What there is to see in the city, found by the member or recommended, and what was picked of it. */
import { computed, reactive, ref, shallowRef } from 'vue'
import { extractList } from '@/api/helpers'
import { tripApi, type TripSpotOption } from '@/api/modules/trip'
import { API_BASE_URL } from '@/utils/build-env'
import { flagIn, numberIn, rowsOf, textIn } from '@/utils/fields'
import { callPlatform } from '@/utils/platform'
import { insideOf } from '../record'
import type { TripWish } from './wish'

/** Ids may come as text, and what speaks for a place may be missing. */
export const optionsIn = (answer: { items: TripSpotOption[] } | null | undefined): TripSpotOption[] =>
  rowsOf(insideOf(answer).items).map((spot) => ({
    ...spot,
    spot_id: numberIn(spot, 'spot_id'),
    name: textIn(spot, 'name'),
    match: textIn(spot, 'match'),
    indoor: flagIn(spot, 'indoor'),
  }))

const MOST_FOUND = 20
const MOST_ADVISED = 6

/**
 * Districts, search and advice load on their own and share the wish, whose city and picks they
 * read when they start. Their failures end in an empty list and a note rather than a rejection, so
 * callers may leave them unawaited.
 */
export function useSpotChoice(wish: TripWish, note: (what: string, error?: unknown) => void, isDebug: () => boolean) {
  const districts = shallowRef<{ district: string; spots: number }[]>([])
  const district = ref('')
  const keyword = ref('')
  const found = shallowRef<TripSpotOption[]>([])
  const advised = shallowRef<TripSpotOption[]>([])
  const basis = ref('')
  const matches = ref(0)
  // Both start as loading, so that a city is not called bare before search and advice have
  // answered.
  const state = reactive<Record<'search' | 'advice', 'loading' | 'ready' | 'failed'>>({ search: 'loading', advice: 'loading' })
  // One counter for each kind of question: a new search makes older searches stale, but not the
  // advice still on its way.
  const rounds = { districts: 0, search: 0, advice: 0 }
  /** We know no sights in this city. */
  const isBare = computed(
    () => state.search === 'ready' && state.advice === 'ready' && ![...districts.value, ...found.value, ...advised.value].length,
  )

  async function loadDistricts(): Promise<void> {
    const round = ++rounds.districts
    try {
      const items = extractList(insideOf(await tripApi.getDistricts(wish.city)))
      if (round !== rounds.districts) return
      districts.value = items
      // Keeps a district already chosen, and otherwise takes the first, which the search after it
      // then uses.
      district.value ||= items[0]?.district ?? ''
    } catch (error) {
      if (round !== rounds.districts) return
      districts.value = []
      note('dist', error)
    }
  }

  /** Shows what the server answers before anything of ours has touched it. */
  async function searchPlainly(query: Record<string, string | number>): Promise<TripSpotOption[]> {
    // Values are encoded since city, district and keyword may hold Chinese characters or an
    // ampersand.
    const text = Object.entries(query).map(([name, value]) => `${name}=${encodeURIComponent(value)}`)
    const { statusCode, data } = await callPlatform('request', { url: `${API_BASE_URL}/trip/options/spots?${text.join('&')}` })
    const items = extractList<TripSpotOption>(data)
    note(`raw status=${statusCode} code=${(data as { code?: unknown } | undefined)?.code} n=${items.length}`)
    return items
  }

  async function search(): Promise<void> {
    const round = ++rounds.search
    // Taken once at the start, so the note below names the district that was asked for, even if
    // another has been chosen since.
    const query = { city: wish.city, district: district.value, keyword: keyword.value.trim(), limit: MOST_FOUND }
    state.search = 'loading'
    try {
      const items = isDebug() ? await searchPlainly(query) : optionsIn(await tripApi.searchSpots(query))
      // Someone who switches districts quickly has several searches under way; a slow early answer
      // must not replace the later one.
      if (round !== rounds.search) return
      found.value = items
      state.search = 'ready'
      if (isDebug()) note(`n=${items.length}${query.district && ` @${query.district}`}`)
    } catch (error) {
      if (round !== rounds.search) return
      found.value = []
      state.search = 'failed'
      note('spots', error)
    }
  }

  async function recommend(): Promise<void> {
    const round = ++rounds.advice
    // Places already picked are not to be recommended again.
    const exclude = wish.picked.map(({ spot_id }) => spot_id).join(',')
    // Unlike the search, this does not go back to loading: earlier advice stays in sight until the
    // new answer is there.
    try {
      const answer = await tripApi.getRecommendedSpots({ city: wish.city, prefs: wish.prefs.join(','), exclude, limit: MOST_ADVISED })
      if (round !== rounds.advice) return
      advised.value = optionsIn(answer)
      basis.value = insideOf(answer).basis ?? ''
      state.advice = 'ready'
    } catch (error) {
      if (round !== rounds.advice) return
      advised.value = []
      basis.value = ''
      state.advice = 'failed'
      note('rec', error)
    }
  }

  /** Asks for whatever has not come yet. */
  async function fill(): Promise<void> {
    // Set before the wait for the districts, or the page would show the end of the last search in
    // the meantime.
    if (!found.value.length) state.search = 'loading'
    // Districts go first because the search asks within one. If they fail, the search still runs,
    // with whatever district is set.
    if (!districts.value.length) await loadDistricts()
    if (!found.value.length) await search()
    // Asks again only if the advice is still empty by now; load has already started one question
    // alongside.
    if (!advised.value.length) await recommend()
  }
  function load(): void {
    void recommend()
    void fill()
  }
  function forget(): void {
    districts.value = []
    found.value = []
    advised.value = []
    // With the old district gone, loadDistricts can choose the first one of the new city.
    district.value = keyword.value = ''
    state.search = state.advice = 'loading'
    // Answers still on their way belong to the old city; raising the counters makes them stale.
    rounds.districts += 1
    rounds.search += 1
    rounds.advice += 1
  }

  // The name is that of a district here, not of a city as in the wizard's moveTo.
  const moveTo = (name: string): Promise<void> => {
    district.value = name
    return search()
  }
  const isPicked = (id: number) => wish.picked.some(({ spot_id }) => spot_id === id)
  function toggle({ spot_id, name, kind, match }: Pick<TripSpotOption, 'spot_id' | 'name' | 'kind'> & { match?: string }): void {
    // A second tap takes the place out again, so an id is not added twice.
    if (isPicked(spot_id)) {
      wish.picked = wish.picked.filter((spot) => spot.spot_id !== spot_id)
      return
    }
    wish.picked.push({ spot_id, name, kind })
    if (match) matches.value += 1
  }

  return {
    districts,
    district,
    keyword,
    found,
    advised,
    basis,
    matches,
    state,
    isBare,
    search,
    recommend,
    fill,
    load,
    forget,
    moveTo,
    isPicked,
    toggle,
  }
}
