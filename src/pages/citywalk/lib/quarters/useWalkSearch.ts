/** One search in two waves: places of the city at once, then what the whole app has for the word. The newest search counts. */
import { computed, ref, shallowRef } from 'vue'
import { answered, bodyOf, extractList, readPagination } from '@/api/helpers'
import { citywalkApi } from '@/api/modules/citywalk'
import { searchApi } from '@/api/modules/search'
import { numberIn, rowsOf, textIn, type PlainRecord } from '@/utils/fields'
import { formatCount } from '@/utils/gold-eggs'
import { textsOf } from '@/utils/i18n'
import { computeLevelPrice, getMemberLevelContext } from '@/composables/useLevelPrice'
import { formatYuanShort } from '@/utils/money'
import { saySpan } from '@/utils/say-time'
import { isOneOf } from '@/utils/tables'
import { within } from '@/utils/within'
import './texts-home'

export interface Found {
  type: string
  id: string
  title: string
  subtitle: string
  image: string
  /** Stands where there is no picture. */
  placeholder: string
  source?: string
  city?: string
}
export interface FoundGroup {
  key: string
  label: string
  count: number
  items: Found[]
}

const PLACES = ['zone', 'district', 'food', 'hotel', 'mall', 'street', 'sight', 'metro'] as const
const OFFERS = ['coupon', 'activity', 'task', 'product'] as const
type Offer = (typeof OFFERS)[number]
const ORDER = [...PLACES, ...OFFERS]
const SHOWN = 5
/** So long each wave is waited for. */
const PATIENCE = 6000
const say = textsOf('citywalk')
const first = (text: string) => Array.from(text)[0] ?? ''
const joined = (...parts: (string | number | false)[]) => parts.filter(Boolean).join(' · ')

const costOf = (eggs: number, cash: number) =>
  [eggs > 0 && say('eggs', { n: formatCount(eggs) }), cash > 0 && `¥${formatYuanShort(cash)}`].filter(Boolean).join(' + ')

const WORDED: Record<Offer, (row: PlainRecord) => Pick<Found, 'title' | 'subtitle' | 'image'>> = {
  coupon: (row) => ({ title: textIn(row, 'title') || say('couponName'), subtitle: textIn(row, 'desc') || say('couponNote'), image: '' }),
  activity: (row) => ({
    title: textIn(row, 'title') || say('activityName'),
    subtitle: joined(textIn(row, 'desc'), saySpan(textIn(row, 'time_text'))) || say('activityNote'),
    image: textIn(row, 'cover_image'),
  }),
  task: (row) => ({
    title: textIn(row, 'title') || say('taskName'),
    subtitle: joined(textIn(row, 'brand'), costOf(numberIn(row, 'reward_integral'), numberIn(row, 'reward_cash'))),
    image: '',
  }),
  product: (row) => {
    const { points, cash } = computeLevelPrice(row, getMemberLevelContext())
    return {
      title: textIn(row, 'title', 'name') || say('productName'),
      subtitle: joined(textIn(row, 'kind_text'), costOf(points, cash)),
      image: textIn(row, 'image'),
    }
  },
}
const SUMMED: Record<Offer, string> = { coupon: 'coupons', activity: 'activities', task: 'tasks', product: 'products' }

function placeGroups(answer: unknown): FoundGroup[] {
  return rowsOf((answer as { groups?: unknown } | undefined)?.groups).map((group) => {
    const key = textIn(group, 'key')
    const label = isOneOf(PLACES, key) ? say(`type_${key}`) : textIn(group, 'label')
    const items = rowsOf(group.items).map((row) => ({
      type: textIn(row, 'type') || key,
      // Others name the quarter in which they lie.
      id: key === 'zone' ? textIn(row, 'zone_key', 'id') : textIn(row, 'id'),
      title: textIn(row, 'title'),
      subtitle: textIn(row, 'subtitle'),
      image: textIn(row, 'image'),
      city: textIn(row, 'city'),
      placeholder: first(label) || '地',
    }))
    return { key, label, count: numberIn(group, 'count') || items.length, items }
  })
}

function offerGroup(type: Offer, answer: unknown): FoundGroup[] {
  const rows = extractList<PlainRecord>(answer)
  const items = rows
    .filter((row) => row.type === type)
    .map((row) => ({
      type,
      id: textIn(row, 'id'),
      placeholder: say(`letter_${type}`),
      ...WORDED[type](row),
      ...(type === 'product' && { source: textIn(row, 'source') || 'platform' }),
    }))
  if (!items.length) return []
  const { summary } = bodyOf(answer as { summary?: PlainRecord })
  const total = readPagination(answer).total || numberIn(summary, SUMMED[type]) || rows.length
  return [{ key: type, label: say(`type_${type}`), count: total, items }]
}

/** In one order, whichever wave came first; a later group takes the place of one with the same name. */
export const inOrder = (groups: FoundGroup[]): FoundGroup[] =>
  ORDER.flatMap((key) => groups.filter((group) => group.key === key && group.items.length).slice(-1))

export function useWalkSearch(city: () => string) {
  const word = ref('')
  /** What `groups` answers; empty while nobody searches. */
  const searched = ref('')
  const groups = shallowRef<FoundGroup[]>([])
  const isSearching = ref(false)
  const isMoreComing = ref(false)
  /** The places could not be asked for, so that an empty result means nothing. */
  const hasFailed = ref(false)
  let turns = 0

  function leave(): void {
    turns++
    searched.value = ''
    groups.value = []
    isSearching.value = isMoreComing.value = hasFailed.value = false
  }

  async function search(): Promise<void> {
    const keyword = word.value.trim()
    if (!keyword) return leave()
    const turn = ++turns
    const isOld = () => turn !== turns
    searched.value = keyword
    groups.value = []
    isSearching.value = true
    isMoreComing.value = hasFailed.value = false

    const show = (found: FoundGroup[]) => {
      if (!isOld()) groups.value = inOrder([...groups.value, ...found])
    }
    const showPlaces = (answer: object | undefined) => {
      if (!isOld()) hasFailed.value = !answer
      show(placeGroups(bodyOf(answer)))
    }
    const places = answered(citywalkApi.searchCitywalk({ city: city(), keyword, limit: SHOWN }, { quiet: true }))
    showPlaces(await within(PATIENCE, places))
    if (isOld()) return
    isSearching.value = !groups.value.length
    isMoreComing.value = true
    // What comes late joins the rest.
    void places.then(showPlaces)

    const offers = OFFERS.map(async (type) =>
      offerGroup(type, await answered(searchApi.searchByType({ keyword, type, page: 1, per_page: SHOWN }, { quiet: true }))),
    )
    const quick = await Promise.all(offers.map((offer) => within(PATIENCE, offer)))
    if (isOld()) return
    show(quick.flatMap((group) => group ?? []))
    isSearching.value = isMoreComing.value = false
    void Promise.all(offers).then((all) => show(all.flat()))
  }

  const total = computed(() => groups.value.reduce((sum, { count }) => sum + count, 0))
  return { word, searched, groups, total, isSearching, isMoreComing, hasFailed, search, leave }
}
