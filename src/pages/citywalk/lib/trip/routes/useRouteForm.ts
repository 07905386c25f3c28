/** A member's own route: a quarter, its places in the order in which one walks, and a few words. */
import { computed, reactive, ref } from 'vue'
import { bodyOf, extractList } from '@/api/helpers'
import { tripRouteApi, type RouteDraft, type RouteSpotOption, type TripRoute } from '@/api/modules/trip-route'
import { useAction } from '@/composables/useAction'
import { useKeptForm } from '@/composables/useKeptForm'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { clearSession, getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { figureIn, numberIn, recordOf, rowsOf } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { openLogin, openPage } from '@/utils/navigation'
import { reasonOr } from '@/utils/request'
import { requestKeys } from '@/utils/request-key'
import { cityFor, cityHere } from '@/stores/city/city-for'
import { saysLogin } from '../says-login'
import './texts-own'

export const sayOfForm = textsOf('routeForm')
export const TITLE_LENGTH = 30
const MOST_PLACES = 8
const VAGUE = /附近|约|左右/
const FROM_FOOTPRINTS = { limit: 6, days: 90 }

export interface Quarter {
  id: string
  name: string
}
/** Those through which our own routes lead, each once. */
export function quartersIn(routes: Partial<TripRoute>[]): Quarter[] {
  const names = new Map<string, string>()
  for (const { zone_key: id, zone_name, title } of routes) if (id && !names.has(id)) names.set(id, zone_name || title || id)
  return [...names].map(([id, name]) => ({ id, name }))
}

export function useRouteForm() {
  const city = ref(cityFor())
  const form = reactive({ quarter: '', picked: [] as number[], title: '', summary: '', tag: '' })
  const problems = ref<string[]>([])
  const advice = ref('')
  const { leave } = usePageTimers()

  const {
    record: spots,
    state: spotsState,
    open: readSpots,
    reload: reloadSpots,
  } = useRecord(async (zone_key: string) =>
    rowsOf(extractList<RouteSpotOption>(await tripRouteApi.getRouteSpots({ zone_key, limit: 40 }))).map((spot) => ({
      ...spot,
      spot_id: numberIn(spot, 'spot_id'),
    })),
  )
  /** Another quarter may be chosen while its places load: that choice holds. */
  async function choose(quarter: string, picked: number[] = []): Promise<void> {
    Object.assign(form, { quarter, picked })
    await readSpots(quarter)
    const there = spots.value?.map(({ spot_id }) => spot_id)
    if (form.quarter === quarter && there) form.picked = form.picked.filter((id) => there.includes(id))
  }
  const keptForm = useKeptForm()
  keptForm.keep('trip_route', form, 'quarter', 'picked', 'title', 'summary', 'tag')
  if (form.picked.length) void choose(form.quarter, form.picked)
  else form.quarter = ''

  const {
    record: quarters,
    state,
    open,
  } = useRecord(async () => {
    city.value = await cityHere()
    const found = quartersIn(extractList<TripRoute>(await tripRouteApi.getPlaza({ type: 'official', city: city.value, limit: 30 })))
    if (found[0] && !form.quarter) void choose(found[0].id)
    return found
  })

  function toggle(id: number): void {
    problems.value = []
    if (form.picked.includes(id)) form.picked = form.picked.filter((one) => one !== id)
    else if (form.picked.length < MOST_PLACES) form.picked.push(id)
    else showToast(sayOfForm('most', { n: MOST_PLACES }))
  }

  async function take(draft: Partial<RouteDraft>, ids: number[]): Promise<void> {
    const quarter = String(draft.zone_key ?? '')
    await choose(quarter, ids)
    if (form.quarter !== quarter) return
    if (!form.title) form.title = [...String(draft.title ?? '')].slice(0, TITLE_LENGTH).join('')
    const name = quarters.value?.find(({ id }) => id === quarter)?.name || draft.zone_name || quarter
    const figures = { n: figureIn(draft, 'stops_n') ?? ids.length, km: figureIn(draft, 'km'), min: figureIn(draft, 'walk_min') }
    advice.value = sayOfForm('drafted', { name, ...figures }) + sayOfForm(draft.passes_gate ? 'passes' : 'fails')
  }
  /** What was filled in stays beneath the login. */
  function logInAgain(): void {
    clearSession()
    void openLogin()
  }
  const { busy: isDrafting, run: draftFromFootprints } = useAction(async () => {
    if (!getAccessToken()) return void openLogin()
    advice.value = ''
    try {
      const { draft, message } = bodyOf(await tripRouteApi.draftRoute(FROM_FOOTPRINTS))
      const found = recordOf(draft)
      const ids = Array.isArray(found.spot_ids) ? found.spot_ids.map(Number) : []
      if (ids.length) await take(found, ids)
      else advice.value = String(message || sayOfForm('noFootprints'))
    } catch (error) {
      if (saysLogin(error)) logInAgain()
      else advice.value = reasonOr(error, sayOfForm('draftFailed'))
    }
  })

  const faults = computed(() =>
    [
      form.picked.length < 2 && sayOfForm('tooFew'),
      [...form.title.trim()].length < 4 && sayOfForm('shortTitle'),
      VAGUE.test(form.summary) && sayOfForm('vague'),
    ].filter((fault) => fault !== false),
  )
  const once = requestKeys()
  const { busy: isSending, run: submit } = useAction(async () => {
    if (!getAccessToken()) return void openLogin()
    problems.value = faults.value
    if (problems.value.length) return
    const words = { title: form.title.trim(), summary: form.summary.trim(), owner_tag: form.tag.trim() }
    try {
      await tripRouteApi.submitRoute(once({ ...words, zone_key: form.quarter, spot_ids: [...form.picked] }))
    } catch (error) {
      if (saysLogin(error)) return logInAgain()
      problems.value = [reasonOr(error, sayOfForm('failed'))]
      return
    }
    keptForm.forget()
    showToast(sayOfForm('sent'), { done: true })
    await leave(() => openPage('/pages/citywalk/trip-my-routes', { replace: true }), 800)
  })

  return {
    city,
    form,
    problems,
    advice,
    quarters,
    state,
    open,
    choose,
    spots,
    spotsState,
    reloadSpots,
    toggle,
    isDrafting,
    draftFromFootprints,
    isReady: computed(() => !faults.value.length),
    isSending,
    submit,
  }
}
