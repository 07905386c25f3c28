/** Writing a guide: its places, what matters, a few words, and publishing it. */
import { computed, reactive, ref } from 'vue'
import { answered, bodyOf, extractList, orMissing } from '@/api/helpers'
import { citywalkApi, type CitywalkPlace, type CitywalkZone } from '@/api/modules/citywalk'
import { guideApi, type GuidePlace } from '@/api/modules/guide'
import { useAction } from '@/composables/useAction'
import { useLoadTimeout } from '@/composables/useLoadTimeout'
import { showToast } from '@/utils/dialog'
import { numberIn, textIn } from '@/utils/fields'
import { reasonOr } from '@/utils/request'
import { requestKeys } from '@/utils/request-key'
import { cityFor, USUAL_CITY } from '@/stores/city/city-for'
import { useLoginFirst } from '../quarters/login-first'
import { composeGuideText, say, summaryOf, titleOf, WISHES, type GuideDraft, type Wish } from './compose'

const MOST_PLACES = 12
const MOST_FOUND = 8
const LONG = 2600

export type Candidate = Partial<
  Pick<CitywalkPlace, 'id' | 'spot_id' | 'name' | 'label' | 'address' | 'zone_key' | 'kind' | 'lat' | 'lng'>
> & {
  poi_kind?: string
}
const isPlaced = ({ lat, lng }: Candidate) => [lat, lng].every((degrees) => Number.isFinite(parseFloat(String(degrees))))

export function useGuideEditor() {
  const draft = reactive<GuideDraft>({ city: '', places: [], wishes: ['easy', 'photo'], note: '', reference: '' })
  const ownWords = reactive({ title: '', summary: '' })
  const source = reactive({ pasted: '', isExternal: false, url: '', platform: '', isDeclared: false })
  const mode = ref<'nearby' | 'link' | 'none'>('nearby')
  const isCreated = ref(false)
  /** 0 where the server doesn't say it. */
  const createdId = ref(0)
  const createdTitle = ref('')
  const mayAct = useLoginFirst()
  let once = requestKeys()

  const zones = ref<CitywalkZone[]>([])
  const haveZonesFailed = ref(false)
  const { arm, clear } = useLoadTimeout({ onTimeout: () => (haveZonesFailed.value = true) })
  async function loadZones(): Promise<void> {
    const { city } = draft
    haveZonesFailed.value = false
    clear()
    arm()
    const found = city ? await answered(citywalkApi.getCitywalkZoneMap(city)) : []
    // The city may be another one by now.
    if (city !== draft.city) return
    clear()
    haveZonesFailed.value = !found
    zones.value = extractList<CitywalkZone>(found)
      .map((zone) => ({ ...zone, zone_key: textIn(zone, 'zone_key', 'key') }))
      .filter((zone) => zone.name && isPlaced(zone))
      .slice(0, MOST_FOUND)
  }
  function open(city = ''): void {
    draft.city = cityFor(city)
    void loadZones()
  }
  function moveTo(city: string): void {
    draft.city = city.trim()
    zones.value = []
    found.value = []
    void loadZones()
  }

  const word = ref('')
  const found = ref<Candidate[]>([])
  const { busy: isSearching, run: search } = useAction(async () => {
    const keyword = word.value.trim()
    if (!keyword) return showToast(say('searchEmpty'))
    const city = draft.city || USUAL_CITY
    try {
      found.value = extractList<Candidate>(await citywalkApi.searchCitywalkPlaces({ keyword, city })).slice(0, MOST_FOUND)
      if (found.value.length) return
      const place = bodyOf(await orMissing(citywalkApi.geocodePlace(keyword, city)))
      if (isPlaced(place)) found.value = [{ ...place, label: place.match_name || keyword }]
      else showToast(say('notFound'))
    } catch (error) {
      showToast(reasonOr(error, say('searchFailed')))
    }
  })

  function add(candidate: Candidate): void {
    if (draft.places.length >= MOST_PLACES) return showToast(say('full'))
    const name = (candidate.label || candidate.name || '').trim()
    if (!name || !isPlaced(candidate)) return showToast(say('noPosition'))
    const [lat, lng] = [Number(candidate.lat), Number(candidate.lng)]
    if (draft.places.some((place) => place.name === name && Math.abs(Number(place.lat) - lat) < 0.000001)) return showToast(say('twice'))
    const { address = '', zone_key = '', spot_id, id, poi_kind, kind } = candidate
    draft.places.push({
      name,
      matched_name: name,
      address,
      zone_key,
      lat,
      lng,
      match_score: 100,
      note: '',
      spot_id: Number(spot_id || id) || 0,
      poi_kind: poi_kind || kind || 'selected',
    })
    found.value = []
    word.value = ''
  }
  function move(index: number, step: 1 | -1): void {
    const [place, other] = [draft.places[index], draft.places[index + step]]
    if (place && other) draft.places.splice(Math.min(index, index + step), 2, ...(step > 0 ? [other, place] : [place, other]))
  }
  const takeOff = (index: number) => void draft.places.splice(index, 1)

  /** A text without places leaves the route as it is. */
  const { busy: isParsing, run: parse } = useAction(
    async () => {
      const source_value = source.pasted.trim()
      if (!source_value) return showToast(say('pasteEmpty'))
      if (!mayAct(say('loginFirst'))) return
      const parsedGuide = bodyOf(await guideApi.parseGuide({ source_type: 'external', source_value, city: draft.city, mode: 'walk' }))
      const places: GuidePlace[] = (Array.isArray(parsedGuide.places) ? parsedGuide.places : []).slice(0, MOST_PLACES)
      if (places.length) draft.places = places
      draft.reference = parsedGuide.text ?? ''
      Object.assign(source, { isExternal: true, url: parsedGuide.source_url || source_value, platform: parsedGuide.source_platform ?? '' })
      ownWords.title ||= [...(parsedGuide.title ?? '')].slice(0, 60).join('')
      showToast(places.length ? say('parsed', { n: places.length }) : say('parsedNone'))
    },
    { unsaid: 'guideEdit.parseFailed' },
  )

  function toggle(wish: Wish): void {
    draft.wishes = WISHES.filter((one) => (one === wish) !== draft.wishes.includes(one))
  }

  const title = computed(() => ownWords.title.trim() || titleOf(draft))
  const { busy: isCreating, run: create } = useAction(
    async () => {
      if (isCreated.value) return
      if (!draft.places.length && !draft.wishes.length && !draft.note.trim()) return showToast(say('nothing'))
      if (source.isExternal && !source.isDeclared) return showToast(say('undeclared'), { duration: LONG })
      if (!mayAct(say('loginFirst'))) return
      const called = title.value
      const summary = ownWords.summary.trim() || summaryOf(draft)
      const answer = await guideApi.createGuide(
        once({
          title: called,
          summary,
          content_text: composeGuideText(draft),
          city: draft.city.trim(),
          district: '',
          zone_key: draft.places.find(({ zone_key }) => zone_key)?.zone_key ?? '',
          source_type: source.isExternal ? 'external' : 'manual',
          source_url: source.url,
          source_platform: source.platform,
          source_note: source.isExternal ? say('sourceNote') : '',
          is_public: 1,
          mode: 'walk',
          places: JSON.stringify(draft.places),
        }),
      )
      isCreated.value = true
      createdId.value = numberIn(bodyOf(answer), 'guide_id')
      createdTitle.value = called
      Object.assign(ownWords, { title: called, summary })
      showToast(say('created'), { done: true })
      uni.pageScrollTo({ scrollTop: 0, duration: 260 })
    },
    { unsaid: 'guideEdit.notCreated' },
  )

  /** The route and what matters stay for the next one. */
  function startNew(): void {
    isCreated.value = false
    createdId.value = 0
    createdTitle.value = ''
    once = requestKeys()
    Object.assign(ownWords, { title: '', summary: '' })
    Object.assign(draft, { note: '', reference: '' })
    Object.assign(source, { pasted: '', isExternal: false, url: '', platform: '', isDeclared: false })
    uni.pageScrollTo({ scrollTop: 0, duration: 200 })
  }

  return {
    draft,
    ownWords,
    source,
    mode,
    isCreated,
    createdId,
    createdTitle,
    title,
    open,
    moveTo,
    word,
    found,
    isSearching,
    search,
    zones,
    haveZonesFailed,
    loadZones,
    add,
    move,
    takeOff,
    isParsing,
    parse,
    toggle,
    isCreating,
    create,
    startNew,
  }
}
