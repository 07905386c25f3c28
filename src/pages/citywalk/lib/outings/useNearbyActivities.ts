/** What is on around the member, or in a city while nobody knows where they are. The newest choice wins. */
import { computed, ref, shallowRef } from 'vue'
import { bodyOf } from '@/api/helpers'
import { cityArchiveApi, type NearbyActivities, type NearbyActivity } from '@/api/modules/city-archive'
import '@/components/map/texts'
import { useFreshness } from '@/composables/useFreshness'
import { useLoadTimeout } from '@/composables/useLoadTimeout'
import { normalizeCityName } from '@/subjects/walks/city-name'
import { encrypted } from '@/subjects/walks/encrypted'
import { showToast } from '@/utils/dialog'
import { rowsOf } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { getLocationWithFallbacks, type Coordinates, type LocationError } from '@/utils/location'
import { askToBeFound } from '@/utils/location/place'
import { logger } from '@/utils/log'
import { isPoint, pointIn } from './meetup'
import { RADII, sayOfNearby as say } from './nearby'
import { cityFor } from '@/stores/city/city-for'

const WIDEST = 10_000
const MOST = 50
const rounded = (degrees: number) => Number(degrees.toFixed(6))

export function useNearbyActivities() {
  const radius = ref(5000)
  const mode = ref<'geo' | 'city'>('geo')
  const ownPlace = shallowRef<Coordinates>()
  const isLocating = ref(false)
  const hasFailed = ref(false)
  const city = ref('')
  const answer = shallowRef<Partial<NearbyActivities>>()
  const isBusy = ref(true)
  const isFailed = ref(false)
  const selected = ref(-1)
  let loads = 0
  let searches = 0
  const { arm, clear } = useLoadTimeout({
    onTimeout: () => {
      isBusy.value = false
      isFailed.value = true
    },
  })

  const list = computed(() => rowsOf(answer.value?.list) as NearbyActivity[])

  // A coupon that the member has taken is no longer offered. The list stays in sight until the new one is there.
  const freshness = useFreshness(
    () => load(!isBusy.value && !!answer.value),
    () => (answer.value = undefined),
  )

  async function load(isReread = false): Promise<void> {
    const current = ++loads
    freshness.loading()
    isBusy.value = !isReread
    isFailed.value = false
    clear()
    if (!isReread) arm()
    const here = mode.value === 'geo' && ownPlace.value
    try {
      const found = bodyOf(
        await cityArchiveApi.getNearbyActivities({
          radius_m: radius.value,
          limit: MOST,
          ...(here && { lat: rounded(here.latitude), lng: rounded(here.longitude) }),
          ...((!here || city.value) && { city: city.value }),
        }),
      )
      if (current !== loads) return
      const chosen = isReread ? list.value[selected.value] : undefined
      answer.value = encrypted(found)
      isFailed.value = false
      if (found.mode === 'city' || (found.mode === 'geo' && ownPlace.value)) mode.value = found.mode
      city.value = normalizeCityName(found.city) || city.value
      selected.value = list.value.findIndex(({ source, id }) => source === chosen?.source && id === chosen?.id)
    } catch (error) {
      if (current !== loads) return
      logger.warn('附近活动加载失败:', error)
      freshness.failed()
      if (!isReread) answer.value = undefined
      isFailed.value = !isReread
    }
    clear()
    isBusy.value = false
  }

  /** `isAsked`: the member did, and hears why there is no position. */
  async function locate(isAsked = false): Promise<void> {
    if (isLocating.value) return
    const current = ++searches
    isLocating.value = true
    if (isAsked) await askToBeFound()
    try {
      const { latitude, longitude } = await getLocationWithFallbacks({ timeout: 12_000 })
      if (current !== searches) return
      if (!isPoint({ latitude, longitude })) throw { reason: 'unavailable' }
      ownPlace.value = { latitude, longitude }
      mode.value = 'geo'
      hasFailed.value = false
    } catch (error) {
      if (current !== searches) return
      ownPlace.value = undefined
      mode.value = 'city'
      hasFailed.value = true
      const { reason = 'unavailable' } = (error ?? {}) as Partial<LocationError>
      if (isAsked) showToast(reason === 'denied' ? say('barred') : t(`ownPlace.${reason}`), { duration: 2400 })
    }
    isLocating.value = false
    await load()
  }

  function open({
    city: givenCity,
    radius_m,
    lat = '',
    lng = '',
  }: Partial<Record<'city' | 'radius_m' | 'lat' | 'lng', string>>): Promise<void> {
    city.value = cityFor(givenCity)
    radius.value = RADII.find((option) => option === Number(radius_m)) ?? radius.value
    ownPlace.value = pointIn({ lat, lng })
    return ownPlace.value ? load() : locate()
  }
  function reach(next: number): void {
    if (next === radius.value) return
    radius.value = next
    void load()
  }
  /** False where it goes no farther. */
  function widen(): boolean {
    const isWidest = radius.value === WIDEST
    if (isWidest) showToast(say('widest'))
    else reach(WIDEST)
    return !isWidest
  }
  /** Another city is not where the member is: neither a search for them that still runs nor the next pull leads back there. */
  function browse(next: string): void {
    searches++
    isLocating.value = hasFailed.value = false
    city.value = next
    ownPlace.value = undefined
    mode.value = 'city'
    void load()
  }
  const refresh = () => (hasFailed.value ? locate() : load())

  return {
    radius,
    mode,
    ownPlace,
    isLocating,
    city,
    answer,
    list,
    isBusy,
    isFailed,
    selected,
    open,
    load,
    locate,
    reach,
    widen,
    browse,
    refresh,
  }
}
