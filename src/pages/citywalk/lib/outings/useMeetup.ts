/** Two people, where they are, and the fair place between them. */
import { computed, reactive, ref, shallowRef } from 'vue'
import { bodyOf, extractList, orMissing } from '@/api/helpers'
import { citywalkApi, type CitywalkPlace, type CitywalkZone } from '@/api/modules/citywalk'
import { meetupApi, type MeetupRecord, type MeetupResult } from '@/api/modules/meetup'
import { useAction } from '@/composables/useAction'
import { getAccessToken } from '@/utils/auth'
import { normalizeCityName } from '@/subjects/walks/city-name'
import { showToast } from '@/utils/dialog'
import { rowsOf, textOf } from '@/utils/fields'
import { t, type TextKeys } from '@/utils/i18n'
import { getLocationWithFallbacks, type Coordinates, type LocationError } from '@/utils/location'
import { askToBeFound } from '@/utils/location/place'
import { reasonOr, type ApiRequestError } from '@/utils/request'
import { isPoint, pointIn, problemOf, resultIn, sayOfMeetup as say } from './meetup'
import { cityFor, cityHere, USUAL_CITY } from '@/stores/city/city-for'

const SHOWN = 3
const DIGITS = 6
type Query = Partial<Record<'my_lat' | 'my_lng' | 'peer_lat' | 'peer_lng' | 'city', string>>
const messageOf = (error: unknown, usual: TextKeys['meetup']) => {
  const words = reasonOr(error, say(usual))
  // Of a session that is over, the client says nothing for people.
  return (error as ApiRequestError | null)?.isSilent401 || /登录|10002/.test(words) ? say('loginFirst') : words
}

/** Not every server says where any name lies, but each knows the places of its walks. */
async function placeNamed(keyword: string, city: string): Promise<Partial<CitywalkPlace> | undefined> {
  const answer = citywalkApi.geocodePlace(keyword, city)
  const { match_name, ...place } = bodyOf(await orMissing(answer))
  if (place.lat) return { ...place, label: match_name }
  const [walkPlace] = rowsOf(extractList<CitywalkPlace>(await citywalkApi.searchCitywalkPlaces({ keyword, city })))
  // Found nowhere: what the server said to the name itself is told.
  if (!walkPlace) await answer
  return walkPlace && { ...walkPlace, label: walkPlace.label || walkPlace.name }
}

export function useMeetup() {
  const city = ref('')
  const me = reactive({ state: 'idle' as 'idle' | 'locating' | 'ok' | 'fail', message: '', isManual: false, lat: '', lng: '' })
  const located = shallowRef<Coordinates>()
  const peer = reactive({ lat: '', lng: '', label: '', name: '' })
  const result = shallowRef<MeetupResult>()
  const problem = ref('')
  const history = shallowRef<MeetupRecord[]>([])
  let searches = 0

  const myPoint = computed(() => (me.isManual ? pointIn(me) : located.value))
  const peerPoint = computed(() => pointIn(peer))

  async function locate(isAsked = false): Promise<void> {
    if (me.state === 'locating') return
    Object.assign(me, { state: 'locating', message: '' })
    const current = ++searches
    const wasManual = me.isManual
    if (isAsked) await askToBeFound()
    try {
      const { latitude, longitude } = await getLocationWithFallbacks({ timeout: 12_000 })
      if (current !== searches) return
      if (!isPoint({ latitude, longitude })) return void Object.assign(me, { state: 'fail', message: say('invalidPlace'), isManual: true })
      located.value = { latitude, longitude }
      me.state = 'ok'
      // What was typed while the phone looked counts.
      if (wasManual || !me.isManual) Object.assign(me, { isManual: false, lat: '', lng: '' })
    } catch (error) {
      if (current !== searches) return
      const isDenied = (error as LocationError)?.reason === 'denied'
      Object.assign(me, { state: 'fail', message: isDenied ? t('ownPlace.denied') : say('noSignal'), isManual: true })
    }
  }
  function toggleManual(): void {
    me.isManual = !me.isManual
    if (!me.isManual || me.lat || me.lng || !located.value) return
    me.lat = located.value.latitude.toFixed(DIGITS)
    me.lng = located.value.longitude.toFixed(DIGITS)
  }

  const setPeer = (lat: number, lng: number, label = '') => Object.assign(peer, { lat: String(lat), lng: String(lng), label })
  const { busy: isFinding, run: findPeer } = useAction(async () => {
    const name = peer.name.trim()
    if (!name) return showToast(say('noName'))
    try {
      const found = await placeNamed(name, city.value)
      const place = pointIn({ lat: textOf(found?.lat), lng: textOf(found?.lng) })
      if (!place) return showToast(say('unknown'))
      setPeer(place.latitude, place.longitude)
      showToast(say('located', { name: found?.label || name }))
    } catch (error) {
      showToast(messageOf(error, 'unknown'))
    }
  })
  const chooseZone = ({ name, lat = 0, lng = 0 }: CitywalkZone) => setPeer(lat, lng, name)

  async function loadHistory(): Promise<void> {
    if (!getAccessToken()) return void (history.value = [])
    const { items, list } = bodyOf(await meetupApi.getMine().catch(() => undefined))
    history.value = (rowsOf(items ?? list) as MeetupRecord[]).slice(0, SHOWN)
  }

  const { busy: isComputing, run: compute } = useAction(async () => {
    const mine = myPoint.value
    const wrong = mine ? problemOf(peer) : me.isManual ? 'needMine' : 'needMyPlace'
    problem.value = wrong && say(wrong)
    if (wrong || !mine) return
    const theirs = peerPoint.value!
    try {
      result.value = resultIn(
        await meetupApi.find({
          my_lat: mine.latitude,
          my_lng: mine.longitude,
          peer_lat: theirs.latitude,
          peer_lng: theirs.longitude,
          city: city.value.trim(),
        }),
      )
      if (!result.value) problem.value = say('noResult')
      void loadHistory()
    } catch (error) {
      result.value = undefined
      problem.value = messageOf(error, 'failed')
    }
  })

  /** Where the server finds places for members alone. */
  const needsLogin = computed(() => problem.value === say('loginFirst'))
  /** Whoever had to log in for it gets the result. */
  function welcome(): void {
    if (needsLogin.value && getAccessToken()) void compute()
    else void loadHistory()
  }

  /** A link with both positions shows its result at once, and asks the phone for nothing. */
  function open({ my_lat, my_lng, peer_lat, peer_lng, city: givenCity }: Query): void {
    const isShared = !!my_lat && !!my_lng && !!peer_lat && !!peer_lng
    const first = isShared ? normalizeCityName(givenCity) || USUAL_CITY : cityFor(givenCity)
    city.value = first
    // Whoever has chosen another one meanwhile keeps it.
    if (!isShared && !givenCity) void cityHere().then((name) => void (city.value === first && (city.value = name)))
    void loadHistory()
    if (!isShared) return void locate()
    // What the phone still looks for belongs to no shown result.
    searches++
    located.value = pointIn({ lat: my_lat, lng: my_lng })
    Object.assign(me, { state: 'ok', message: '', lat: my_lat, lng: my_lng })
    Object.assign(peer, { lat: peer_lat, lng: peer_lng, label: '' })
    void compute()
  }
  /** Not every server keeps where the two were. */
  const isKept = ({ my_lat, my_lng, peer_lat, peer_lng }: MeetupRecord) =>
    [my_lat, my_lng, peer_lat, peer_lng].every((degrees) => degrees !== undefined)
  const again = (record: MeetupRecord) => {
    // The answer on its way belongs to other places.
    if (isComputing.value || !isKept(record)) return
    const { my_lat, my_lng, peer_lat, peer_lng, city: of } = record
    me.isManual = false
    open({ my_lat: String(my_lat), my_lng: String(my_lng), peer_lat: String(peer_lat), peer_lng: String(peer_lng), city: of })
  }

  return {
    city,
    me,
    peer,
    myPoint,
    peerPoint,
    result,
    problem,
    history,
    open,
    isKept,
    again,
    locate,
    toggleManual,
    findPeer,
    isFinding,
    chooseZone,
    compute,
    isComputing,
    needsLogin,
    welcome,
  }
}
export type Meetup = ReturnType<typeof useMeetup>
