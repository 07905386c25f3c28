/**
 * Ways by metro and bus to a place: from where the member is, or from a start that they chose. The newest question wins, and
 * another start leads to the same place.
 */
import { computed, reactive, ref } from 'vue'
import { bodyOf, extractList } from '@/api/helpers'
import { citywalkApi, type CitywalkPlace, type TransitPlan } from '@/api/modules/citywalk'
import { usePageTimers } from '@/composables/usePageTimers'
import { showToast } from '@/utils/dialog'
import { rowsOf } from '@/utils/fields'
import { textsOf, type TextKeys } from '@/utils/i18n'
import { getGcj02Location, type LocationError } from '@/utils/location'
import { askToBeFound } from '@/utils/location/place'
import { reasonOr } from '@/utils/request'
import './texts-transit'

export interface Point {
  lat: number
  lng: number
}
export type TransitQuestion = (from: Point, to?: Point) => Promise<TransitPlan>
type Start = Point & { label: string }
type Place = Partial<Pick<CitywalkPlace, 'name' | 'label' | 'lat' | 'lng'>>

const LOCATING_MS = 12000
const TYPING_MS = 400
const FAILURES: Record<LocationError['reason'], TextKeys['citywalkDetail']> = {
  denied: 'originFailPermission',
  timeout: 'originFailTimeout',
  unavailable: 'originFailGeneric',
}
const say = textsOf('citywalkDetail')

export const hasPlace = ({ lat, lng }: Partial<Point> = {}): boolean => !!Number(lat) && !!Number(lng)

/** A way without its legs still says how long it takes. */
function planIn(answer: unknown): TransitPlan {
  const plan = bodyOf(answer as TransitPlan)
  const routes = rowsOf(plan.routes).map((route) => ({ ...route, steps: rowsOf(route.steps) }))
  return { ...plan, source: plan.source ?? '', routes, nearest_stations: plan.nearest_stations && rowsOf(plan.nearest_stations) }
}

export function useTransit(ask: TransitQuestion, city: () => string, patience: () => number | undefined = () => undefined) {
  const transit = reactive({
    plan: undefined as TransitPlan | undefined,
    isBusy: false,
    problem: '',
    /** The route whose legs are shown. */
    open: -1,
    start: undefined as Start | undefined,
    isPicking: false,
  })
  let to: Point | undefined
  let turns = 0

  async function readStart(turn: number, isAsked: boolean): Promise<Start | undefined> {
    if (isAsked) await askToBeFound()
    try {
      const { latitude, longitude } = await getGcj02Location({ timeout: patience() ?? LOCATING_MS })
      return { lat: latitude, lng: longitude, label: say('currentLocation') }
    } catch (error) {
      if (turn === turns) transit.problem = say(FAILURES[(error as LocationError).reason])
      return undefined
    }
  }

  /** `isAsked`: upon a tap, which leads whoever refused to tell their place to the settings. */
  async function plan(isAsked = false): Promise<void> {
    const turn = ++turns
    Object.assign(transit, { isBusy: true, problem: '', plan: undefined, open: -1 })
    const start = transit.start ?? (await readStart(turn, isAsked))
    if (turn !== turns) return
    if (start && !hasPlace(start)) transit.problem = say('originInvalid')
    if (!start || !hasPlace(start)) return void Object.assign(transit, { isBusy: false, isPicking: true })
    transit.start = start
    try {
      const found = await ask({ lat: start.lat, lng: start.lng }, to)
      if (turn === turns) transit.plan = planIn(found)
    } catch (error) {
      if (turn === turns) transit.problem = reasonOr(error, say('transitFail'))
    }
    if (turn === turns) transit.isBusy = false
  }

  /** Without a destination the way leads to what the card stands for. */
  function planTo(destination?: Point): Promise<void> {
    to = destination
    return plan()
  }

  const word = ref('')
  const found = ref<CitywalkPlace[]>([])
  const isSearching = ref(false)
  /** The word for which `found` stands; empty before a search. */
  const searched = ref('')
  let searches = 0
  const { later, isGone } = usePageTimers()
  let cancelTyping = () => {}

  function forgetSearch() {
    searches++
    cancelTyping()
    found.value = []
    searched.value = ''
    isSearching.value = false
  }

  async function search(): Promise<void> {
    const keyword = word.value.trim()
    forgetSearch()
    if (!keyword) return
    const turn = searches
    searched.value = keyword
    isSearching.value = true
    const answer = await citywalkApi.searchCitywalkPlaces({ keyword, city: city() }).catch(() => undefined)
    if (turn !== searches) return
    found.value = rowsOf(extractList<CitywalkPlace>(answer))
    isSearching.value = false
  }

  function type(text: string) {
    word.value = text
    cancelTyping()
    cancelTyping = later(TYPING_MS, search)
  }

  function pick(place: Place): void {
    if (!hasPlace(place)) return
    const label = place.label || place.name || say('currentLocation')
    transit.start = { lat: Number(place.lat), lng: Number(place.lng), label }
    transit.isPicking = false
    word.value = ''
    forgetSearch()
    showToast(say('originSelected', { name: label }))
    void plan()
  }

  /** The first place for the word that stands there now. */
  async function confirm(): Promise<void> {
    const keyword = word.value.trim()
    if (!keyword) return showToast(say('originSearchPh'))
    if (searched.value !== keyword || isSearching.value) await search()
    if (isSearching.value) return
    const [first] = found.value
    if (first) pick(first)
    else showToast(say('originNoResult'))
  }

  async function useOwnPlace(): Promise<void> {
    Object.assign(transit, { isPicking: false, start: undefined })
    await plan(true)
    if (!isGone() && !transit.plan && transit.problem) showToast(transit.problem)
  }

  const toggle = (route: number) => {
    transit.open = transit.open === route ? -1 : route
  }
  const isUnfound = computed(() => !!searched.value && !isSearching.value && !found.value.length)

  return { transit, plan, planTo, toggle, pick, useOwnPlace, word, found, isSearching, isUnfound, type, search: confirm }
}
