/** The restaurants of a quarter, narrowed by what the member feels like; the newest wish counts. */
import { computed, reactive, shallowRef } from 'vue'
import { bodyOf } from '@/api/helpers'
import { citywalkApi, type CitywalkZone, type FoodCard, type FoodFilters, type FoodList, type FoodQuery } from '@/api/modules/citywalk'
import { foodApi } from '@/api/modules/food'
import { usePagedList } from '@/composables/usePagedList'
import { encrypted } from '@/subjects/walks/encrypted'
import { showToast } from '@/utils/dialog'
import { numberIn, rowsOf } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { sayUnsaid } from '@/utils/request/failure-words'
import { useLoginFirst } from './login-first'
import { turned } from './marks'
import './texts'

export type FoodWish = Required<Omit<FoodQuery, 'city' | 'page'>>
const NO_WISH: FoodWish = {
  zone_key: '',
  district: '',
  category_group: '',
  cat: '',
  chain: '',
  score_range: '',
  price_range: '',
  keyword: '',
  sort: '',
}
const NO_FILTERS: FoodFilters = { categories: [], category_groups: [], zones: [], zone_groups: [] }
const say = textsOf('citywalkDetail')
const listOf = <Row,>(rows: Row[] | undefined): Row[] => (Array.isArray(rows) ? rows : [])

export function useZoneFoods(quarter: () => CitywalkZone) {
  const wish = reactive({ ...NO_WISH, zone_key: quarter().zone_key })
  const filters = shallowRef(NO_FILTERS)
  /** The wish as it was sent last: a word that is still being typed narrows nothing. */
  let sentWish = { ...wish }
  const mayAct = useLoginFirst()
  const list = usePagedList<FoodCard>(
    async (page) => {
      const query = sentWish
      const found: Partial<FoodList> = encrypted(bodyOf(await citywalkApi.getFoodList({ ...query, city: quarter().city ?? '', page })))
      if (query !== sentWish) return found
      filters.value = Object.fromEntries(
        Object.keys(NO_FILTERS).map((name) => [name, listOf(found.filters?.[name as 'categories'])]),
      ) as unknown as FoodFilters
      if (wish.zone_key) wish.district ||= filters.value.zone_groups.find(({ children }) => holdsQuarter(children))?.district ?? ''
      return found
    },
    {
      read: (answer) => rowsOf((answer as Partial<FoodList>).list) as FoodCard[],
      hasMore: (answer, page) => page < numberIn(answer as Partial<FoodList>, 'pages'),
    },
  )
  const { items: foods, state } = list

  function load(): Promise<void> {
    sentWish = { ...wish, keyword: wish.keyword.trim() }
    return list.reset()
  }
  const holdsQuarter = (zones: { zone_key: string }[] = []) => zones.some(({ zone_key }) => zone_key === wish.zone_key)

  function choose(field: keyof FoodWish, value: string): void {
    Object.assign(wish, { [field]: value })
    if (field !== 'district') return
    // The quarter goes with its district: both are asked for at once.
    const zones = filters.value.zone_groups.find(({ district }) => district === value)?.children
    if (!holdsQuarter(zones)) wish.zone_key = ''
  }

  const running = new Set<string>()
  async function mark(shop: FoodCard, action: 'visit' | 'like'): Promise<void> {
    const name = `${shop.id} ${action}`
    if (running.has(name) || !mayAct(say('needLoginMarks'))) return
    running.add(name)
    const before = { my_visit: !!shop.my_visit, my_like: !!shop.my_like }
    const keep = ({ my_visit, my_like }: typeof before) => {
      foods.value = foods.value.map((other) => (other.id === shop.id ? { ...other, my_visit, my_like } : other))
    }
    try {
      const { active } = bodyOf(await foodApi.interactFoodShop(shop.id, action))
      const marks = turned(before, action, { [`my_${action}`]: active })
      keep(marks)
      showToast(say(`${action === 'visit' ? 'ate' : 'like'}${marks[`my_${action}`] ? 'On' : 'Off'}`))
    } catch (error) {
      sayUnsaid(error, say('markFailed'))
    } finally {
      running.delete(name)
    }
  }

  /** Whether anything is asked for beyond the quarter: then an empty list is an answer, and no reason to hide it. */
  const isNarrowed = computed(() =>
    Object.entries(wish).some(([name, value]) =>
      name === 'zone_key' ? value !== quarter().zone_key : value && name !== 'sort' && name !== 'district',
    ),
  )
  return { wish, foods, state, filters, isNarrowed, choose, load, more: list.loadMore, reload: list.reload, mark }
}
