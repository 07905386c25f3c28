/** The restaurants of a quarter, narrowed by what the member feels like; the newest wish counts. */
import { computed, reactive, ref, shallowRef } from 'vue'
import { bodyOf } from '@/api/helpers'
import { citywalkApi, type CitywalkZone, type FoodCard, type FoodFilters, type FoodList, type FoodQuery } from '@/api/modules/citywalk'
import { foodApi } from '@/api/modules/food'
import { showToast } from '@/utils/dialog'
import { textsOf } from '@/utils/i18n'
import { useLoginFirst } from './login-first'
import './texts'

export type FoodWish = Required<Omit<FoodQuery, 'city' | 'page'>>
const NO_WISH: FoodWish = {
  ...{ zone_key: '', district: '', category_group: '', cat: '', chain: '', score_range: '', price_range: '', keyword: '', sort: '' },
}
const NO_FILTERS: FoodFilters = { categories: [], category_groups: [], zones: [], zone_groups: [] }
const say = textsOf('citywalkDetail')
const listOf = <Row,>(rows: Row[] | undefined): Row[] => (Array.isArray(rows) ? rows : [])

export function useZoneFoods(quarter: () => CitywalkZone) {
  const wish = reactive({ ...NO_WISH })
  const foods = shallowRef<FoodCard[]>([])
  const filters = shallowRef(NO_FILTERS)
  const total = ref(0)
  const pages = ref(1)
  const isBusy = ref(false)
  let page = 1
  let turns = 0
  const mayAct = useLoginFirst()

  /** Another page joins what is shown. */
  async function load(next = 1): Promise<void> {
    const turn = ++turns
    wish.zone_key ||= quarter().zone_key
    isBusy.value = true
    const answer = await citywalkApi
      .getFoodList({ ...wish, keyword: wish.keyword.trim(), city: quarter().city ?? '', page: next })
      .catch(() => undefined)
    if (turn !== turns) return
    const found = bodyOf(answer) as Partial<FoodList>
    foods.value = next > 1 && answer ? [...foods.value, ...listOf(found.list)] : listOf(found.list)
    page = next
    total.value = found.total ?? 0
    pages.value = found.pages ?? 1
    filters.value = Object.fromEntries(
      Object.keys(NO_FILTERS).map((name) => [name, listOf(found.filters?.[name as 'categories'])]),
    ) as unknown as FoodFilters
    wish.district ||=
      filters.value.zone_groups.find(({ children }) => children.some(({ zone_key }) => zone_key === wish.zone_key))?.district ?? ''
    isBusy.value = false
  }

  const running = new Set<string>()
  async function mark(shop: FoodCard, action: 'visit' | 'like'): Promise<void> {
    const name = `${shop.id} ${action}`
    if (running.has(name) || !mayAct(say('needLoginMarks'))) return
    running.add(name)
    const answer = await foodApi.interactFoodShop(shop.id, action).catch(() => undefined)
    running.delete(name)
    if (!answer) return
    const { active = false } = bodyOf(answer)
    foods.value = foods.value.map((other) => (other.id === shop.id ? { ...other, [`my_${action}`]: active } : other))
    showToast(say(`${action === 'visit' ? 'ate' : 'like'}${active ? 'On' : 'Off'}`))
  }

  /** Whether anything is asked for beyond the quarter: then an empty list is an answer, and no reason to hide it. */
  const isNarrowed = computed(() =>
    Object.entries(wish).some(
      ([name, value]) => value && name !== 'sort' && name !== 'district' && !(name === 'zone_key' && value === quarter().zone_key),
    ),
  )
  const hasMore = () => page < pages.value
  return {
    wish,
    foods,
    filters,
    total,
    isBusy,
    isNarrowed,
    load,
    more: () => (hasMore() && !isBusy.value ? load(page + 1) : undefined),
    hasMore,
    mark,
  }
}
