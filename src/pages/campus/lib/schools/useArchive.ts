/** The universities of one city, narrowed by name, type, level and category. */
import { computed, reactive, ref, shallowRef } from 'vue'
import { UNIVERSITY_LEVELS } from '@/api/codes/campus'
import { bodyOf, extractList, readPagination } from '@/api/helpers'
import { campusApi, type UniversityCounts, type UniversityRecord } from '@/api/modules/campus'
import { universityApi, type UniversityCity } from '@/api/modules/university'
import { usePagedList } from '@/composables/usePagedList'
import { normalizeCityName } from '@/subjects/walks/city-name'
import { countOf, numberOf, rowsOf, textOf, withoutNulls } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { readStorageSafe, writeStorageSafe } from '@/utils/storage'
import { within } from '@/utils/within'

const say = textsOf('campus')
const CITY_KEY = 'campus_city'
const FIRST_CITY = '广州'
/** So long the list waits to learn which cities there are. */
const PATIENCE_MS = 6000
const ALL = { keyword: '', type: '', feature: '', category: '' }

const plainName = (city: string) => normalizeCityName(city) || city

export function useArchive() {
  const wish = reactive({ city: '', ...ALL })
  /** What stands in the field. */
  const word = ref('')
  const cities = shallowRef<UniversityCity[]>([])
  /** Unknown until the server has answered. */
  const counts = shallowRef<UniversityCounts>()

  const list = usePagedList<UniversityRecord>(
    async (page) => {
      if (!wish.city) await findCity()
      return campusApi.getUniversities({ ...wish, page, limit: 20 })
    },
    {
      keyOf: ({ univ_key }) => univ_key,
      // Only the newest answer is read.
      read(answer) {
        const { features, categories } = bodyOf(answer as UniversityCounts)
        counts.value = { features: features ?? { all: readPagination(answer).total }, categories: rowsOf(categories) }
        return extractList<UniversityRecord>(answer).map(withoutNulls)
      },
    },
  )

  async function readCities(): Promise<void> {
    cities.value = await universityApi.getCities().then(
      (answer) => extractList<UniversityCity>(answer),
      () => cities.value,
    )
    // A link may write the city otherwise than the list, by which schools are found.
    const names = cities.value.map(({ city }) => city)
    const listed = names.find((name) => plainName(name) === plainName(wish.city))
    if (wish.city && listed && !names.includes(wish.city)) choose({ city: listed })
  }

  async function findCity(): Promise<void> {
    await within(PATIENCE_MS, readCities())
    const names = cities.value.map(({ city }) => city)
    // Somebody may have chosen meanwhile.
    wish.city ||= names.includes(FIRST_CITY) ? FIRST_CITY : (names[0] ?? FIRST_CITY)
  }

  /** The city of the address, or the one of last time, or the first one that there is. */
  async function open(givenCity = ''): Promise<void> {
    const namedCity = plainName(givenCity)
    if (namedCity) writeStorageSafe(CITY_KEY, namedCity)
    wish.city = namedCity || textOf(readStorageSafe(CITY_KEY, ''))
    if (wish.city) void readCities()
    await list.refresh()
  }

  const refresh = () => Promise.all([cities.value.length || !wish.city ? undefined : readCities(), list.refresh()])

  /** The type has categories of its own, a level doesn't. A word that stands in the field counts with any choice. */
  function choose(newWish: Partial<typeof wish>): void {
    const change = { keyword: word.value.trim(), ...newWish }
    if (Object.entries(change).every(([name, value]) => wish[name as keyof typeof wish] === value)) return
    Object.assign(wish, change.type === undefined ? {} : { category: '' }, change)
    if (change.city) writeStorageSafe(CITY_KEY, change.city)
    void list.reset()
  }
  const search = (words: string) => choose({ keyword: words.trim() })
  function showAll(): void {
    word.value = ''
    choose(ALL)
  }

  const levels = computed(() => {
    const { features } = counts.value ?? {}
    /** A server that counts none of them says at least how many there are. */
    const level = (id: string, name: string, count?: number) => ({ id, name, ...(count !== undefined && { count: countOf(count) }) })
    return [
      level('', say('allLevels'), features?.all),
      ...UNIVERSITY_LEVELS.map((id) => level(id, id === '双一流' ? say('levelTop') : id, features?.[id])),
    ]
  })
  /** The chosen one stays, also where it has no schools: it could not be taken back otherwise. */
  const categories = computed(() => {
    const { categories: found = [], features } = counts.value ?? {}
    const shown = found.filter(({ name, count }) => numberOf(count) > 0 || name === wish.category)
    if (wish.category && !shown.some(({ name }) => name === wish.category)) shown.push({ name: wish.category, count: 0 })
    if (!shown.length) return []
    const sum = found.reduce((total, { count }) => total + numberOf(count), 0)
    // A server may count the schools of the chosen category alone, in either place.
    const all = Math.max(sum, numberOf(features?.[(wish.feature || 'all') as 'all']))
    return [{ id: '', name: say('allCategories'), count: all }, ...shown.map(({ name, count }) => ({ id: name, name, count }))]
  })
  const isNarrowed = computed(() => !!(wish.keyword || wish.type || wish.feature || wish.category))

  const total = computed(() => (counts.value && list.state.value !== 'error' ? list.total.value : undefined))

  return { wish, word, total, cities, list, levels, categories, isNarrowed, open, refresh, choose, search, showAll }
}
