/** Eight steps from a city and a day to a plan that the server lays out. */
import { reactive, ref } from 'vue'
import type { TextKeys } from '@/utils/i18n'
import { tripApi, type TripCreateRequest, type TripSpotOption, type TripTraveler } from '@/api/modules/trip'
import { useAction } from '@/composables/useAction'
import { letBackGo } from '@/composables/useHeldBack'
import { usePageTimers } from '@/composables/usePageTimers'
import { getAccessToken, getCurrentPageUrl } from '@/utils/auth'
import { normalizeCityName } from '@/subjects/walks/city-name'
import { clamp } from '@/utils/clamp'
import { showToast } from '@/utils/dialog'
import { numberOf, type PlainRecord } from '@/utils/fields'
import { openLogin, openPage, pageUrl } from '@/utils/navigation'
import { isAlreadyTold, reasonOr } from '@/utils/request'
import { randomText, requestKeys } from '@/utils/request-key'
import { cityHere, USUAL_CITY } from '@/stores/city/city-for'
import { insideOf } from '../record'
import { saysLogin } from '../says-login'
import { dropDraft, keepDraft, resumeDraft, type SentWish } from './draft'
import { useForecast } from './forecast'
import { useRoutePlaces } from './useRoutePlaces'
import { useSpotChoice } from './useSpotChoice'
import { useStayAreas } from './useStayAreas'
import { A_DAY_MIN, dayAfter, LAST_STEP, listIn, MOST_DAYS, newWish, requestOf, say, STEPS, TRAVELERS, USUAL_MIN } from './wish'

/**
 * What the page's address may carry; all of it is text, and none of it is certain to be there.
 */
type Query = Partial<Record<'city' | 'minutes' | 'traveler' | 'themes' | 'step' | 'debug' | 'resume_create' | 'spot_ids', string>>

const SHORTEST_MIN = 30
/** So many of the recommended ones go in for who picks none. */
const PICKED_FOR_YOU = 3
const LONGEST_REASON = 30

/**
 * Holds the one wish that all steps fill in and hands it to the helpers for weather, places, areas
 * and route, which read and change the same object. The page calls open once with its query, moves
 * with choose, and ends with create. A change of city has to go through moveTo, which clears what
 * the helpers hold.
 */
export function useTripWizard() {
  const wish = reactive(newWish())
  const step = ref(0)
  // The furthest step so far; choose lets the member jump up to it and no further.
  const reached = ref(0)
  const here = () => STEPS[step.value]
  const isDebug = ref(false)
  /** What went wrong behind the scenes, for whoever looks into it. */
  const trace = ref('')
  const note = (what: string, error?: unknown) => {
    trace.value = error ? `${what}:${((error as Error).message ?? '').slice(0, 40)}` : what
  }

  const forecast = useForecast(wish, note)
  const spots = useSpotChoice(wish, note, () => isDebug.value)
  const stay = useStayAreas(wish)
  const route = useRoutePlaces(wish, moveTo)
  const { isGone } = usePageTimers()

  function read({ city, minutes, traveler, themes = '', step: from, debug }: Query): void {
    if (city) wish.city = normalizeCityName(city) || USUAL_CITY
    if (minutes) {
      // "10" becomes 30, while "0" or a word becomes the usual length.
      wish.durationMin = Math.max(SHORTEST_MIN, Number(minutes) || USUAL_MIN)
      // Anything under a day is one day; longer trips are rounded, so twice A_DAY_MIN gives 2
      // days, within MOST_DAYS.
      wish.days = wish.durationMin < A_DAY_MIN ? 1 : clamp(Math.round(wish.durationMin / A_DAY_MIN), 1, MOST_DAYS)
    }
    if (TRAVELERS.includes(traveler as TripTraveler)) wish.travelerTypes = [traveler as TripTraveler]
    if (listIn(themes).length) wish.prefs = listIn(themes)
    // The address counts steps from 1 and the wizard from 0: "3" opens step 2, and no number or a
    // wrong one opens the first.
    step.value = clamp(Math.floor(Number(from) || 1) - 1, 0, LAST_STEP)
    isDebug.value = debug === '1'
  }

  /** Only as long as nothing was chosen for the other city. */
  async function moveHere(): Promise<void> {
    const { city } = wish
    const here = await cityHere()
    // Finding the city takes a while, and by now the member may have chosen another or picked a
    // place.
    if (city === wish.city && !wish.picked.length) moveTo(here)
  }

  /** What the step in front shows. All of them know of rain. */
  function fillStep(): void {
    void forecast.load()
    if (here() === 'stay') void stay.load()
  }

  async function open(query: Query): Promise<void> {
    // The query is read first, so that the usable fields of a draft go over it.
    read(query)
    const draft = query.resume_create === '1' ? resumeDraft(wish) : undefined
    if (draft) {
      step.value = draft.step
      // The key travels with the draft: the same wish sent after the login is known to the server
      // by it.
      sent = draft.sent ?? sent
    }
    reached.value = step.value
    // Waited for, since the route may lie in another city and change the wish before the rest is
    // loaded. A draft already holds its own picks, so the route is not read again.
    if (query.spot_ids && !draft) await route.open(query.spot_ids)
    else if (!query.city && !draft) void moveHere()
    fillStep()
    spots.load()
  }

  /** What belongs to the other city is of no use. */
  function moveTo(city: string): void {
    const name = normalizeCityName(city)
    // For the same city all stays, picks included.
    if (!name || name === wish.city) return
    wish.city = name
    wish.picked = []
    // Has to come before the loading below: the helpers skip what they already have, and would
    // keep showing the old city.
    for (const part of [route, forecast, spots, stay]) part.forget()
    fillStep()
    spots.load()
  }

  function goTo(next: number): void {
    step.value = clamp(next, 0, LAST_STEP)
    reached.value = Math.max(reached.value, step.value)
    uni.pageScrollTo({ scrollTop: 0, duration: 0 })
    fillStep()
    // Tastes or picks may have changed on other steps since the last advice.
    if (here() === 'spots') void spots.recommend()
  }
  const sayWhyNot = (late: TextKeys['tripWizard']) => void showToast(say(spots.isBare.value ? 'noneInCity' : late, { city: wish.city }))
  /** What lies under the sky would be swapped for roofs on a wet day: those come first at once, after one sight for the dry days. */
  function pickedForYou(): TripSpotOption[] {
    const all = spots.advised.value
    const dates = Array.from({ length: wish.days }, (_, day) => dayAfter(wish.startDate, day))
    // The forecast reaches three days at most; later days of the trip count as dry.
    const wet = dates.filter((date) => forecast.days.value.some((day) => day.rain && day.date === date))
    if (wish.rainMode !== 'indoor' || !wet.length) return all.slice(0, PICKED_FOR_YOU)
    const open = all.filter(({ indoor }) => !indoor)
    // Taken out of open, so that it does not show up twice. With A and B outdoors, C and D
    // indoors, three days and one of them wet, the result is A, C, D; with all days wet it is C,
    // D, A.
    const seen = open.splice(0, wet.length < wish.days ? 1 : 0)
    return [...seen, ...all.filter(({ indoor }) => indoor), ...open].slice(0, PICKED_FOR_YOU)
  }
  function goOn(): void {
    // Nobody leaves this step without a place: the advice fills in, and where there is none the
    // member stays and is told why.
    if (here() === 'spots' && !wish.picked.length) {
      if (!spots.advised.value.length) return sayWhyNot('noSpots')
      wish.picked = pickedForYou()
    }
    goTo(step.value + 1)
  }
  /** Back, on by one, or again to where one has been. */
  function choose(next: number): void {
    // Going forward waits for the places of a route. Once they are there choose runs again, now
    // with nothing awaited; if they fail to come, the step stays.
    if (next > step.value && route.awaited.value) void route.areThere().then((areThere) => areThere && choose(next))
    else if (next === step.value + 1) goOn()
    else if (next <= reached.value) goTo(next)
  }
  // Unlike goOn, this puts none of the recommended places into the wish.
  const skipToFood = () => (wish.picked.length || spots.advised.value.length ? goTo(step.value + 1) : sayWhyNot('noAdvice'))

  let sent: SentWish = { wish: '', key: '' }
  const once = requestKeys<TripCreateRequest>((body) => {
    const text = JSON.stringify(body)
    // A wish that is unchanged to the letter keeps its key, so trying again after a failure makes
    // no second plan; any change gets a new one.
    if (text !== sent.wish) sent = { wish: text, key: `${Date.now()}-${randomText()}` }
    return sent.key
  })

  function logIn(): void {
    keepDraft(wish, step.value, sent)
    const url = getCurrentPageUrl()
    // The mark brings the draft back after the login. It is added once, with & where the address
    // already has a query: "?step=3" becomes "?step=3&resume_create=1".
    void openLogin(/[?&]resume_create=1(?:&|$)/.test(url) ? url : `${url}${url.includes('?') ? '&' : '?'}resume_create=1`)
  }

  const { busy: isCreating, run: create } = useAction(async () => {
    if (!(await route.areThere())) return
    // Checked before anything is sent; the same way out is taken below when the server turns the
    // token down.
    if (!getAccessToken()) return logIn()
    try {
      const answer: { id?: unknown; plan?: PlainRecord } = insideOf(await tripApi.createPlan(once(requestOf(wish))))
      const id = numberOf(answer.plan?.id, answer.id)
      if (!id) throw new Error(say('notCreated'))
      await tripApi.layOut(id)
      // Dropped only once the plan is made and laid out; if either fails, a draft kept earlier is
      // still there.
      dropDraft()
      // The member may have left meanwhile and should not be pulled to the new trip.
      if (isGone()) return
      await letBackGo()
      await openPage(pageUrl('/pages/citywalk/trip-detail', { id }), { replace: true })
    } catch (error) {
      if (saysLogin(error)) return logIn()
      // Spread into characters before the cut, so that an emoji at the thirtieth place is not
      // split into half a pair.
      if (!isAlreadyTold(error)) showToast([...reasonOr(error, say('notLaidOut'))].slice(0, LONGEST_REASON).join(''))
    }
  })

  return { wish, step, isDebug, trace, forecast, spots, stay, route, open, moveTo, choose, skipToFood, isCreating, create }
}
export type TripWizard = ReturnType<typeof useTripWizard>
