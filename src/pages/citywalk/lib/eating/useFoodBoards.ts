/** The must-eat boards of a city. They always belong to the city that the pickers show. */
import { computed, ref, shallowRef } from 'vue'
import { foodApi, type FoodBoards } from '@/api/modules/food'
import { useRecord } from '@/composables/useRecord'
import { normalizeCityName } from '@/subjects/walks/city-name'
import { boardsIn } from './board-rows'
import './texts'

const FIRST_CITY = '广州'
const MOST = 30
type Province = FoodBoards['provinces'][number]

const firstOf = (province?: Province) => province?.cities.find(({ available }) => available) ?? province?.cities[0]
const holds = (city: string) => (province: Province) => province.cities.some(({ name }) => name === city)

export function useFoodBoards() {
  const city = ref(FIRST_CITY)
  const category = ref<'bbq' | 'hotpot'>('bbq')
  const provinces = shallowRef<Province[]>([])
  const province = computed(() => provinces.value.find(holds(city.value)))

  const read = async (name: string): Promise<Partial<FoodBoards>> =>
    boardsIn(await foodApi.getFoodBoards({ city: name, category: category.value, limit: MOST }))

  const { record, state, open, reload } = useRecord(async (name: string) => {
    const found = await read(name)
    if (found.provinces?.length) provinces.value = found.provinces
    const isKnown = !provinces.value.length || provinces.value.some(holds(name))
    const next = isKnown ? undefined : firstOf(provinces.value.find((each) => each.cities.some(({ available }) => available)))
    // Somebody chose another one meanwhile.
    if (!next || city.value !== name) return found
    // Opened under its own name, so that the next reload asks for it, too. This answer is then a late one.
    await choose(next.name)
    return undefined
  })

  function choose(name: string): Promise<void> {
    city.value = name
    return open(name)
  }
  const chooseProvince = (name: string) => {
    const next = firstOf(provinces.value.find((each) => each.name === name))
    return next && choose(next.name)
  }
  function start({ city: givenCity, category: kind }: { city?: string; category?: string }): Promise<void> {
    if (kind === 'hotpot') category.value = kind
    return choose(normalizeCityName(givenCity) || FIRST_CITY)
  }
  return { city, category, provinces, province, boards: record, state, start, choose, chooseProvince, reload }
}
