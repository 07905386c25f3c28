/** The restaurants of a quarter, narrowed by what the member feels like; the newest wish counts. */
import { computed, reactive, ref, shallowRef } from 'vue'
import { bodyOf } from '@/api/helpers'
import { citywalkApi, type CitywalkZone, type FoodCard, type FoodFilters, type FoodList, type FoodQuery } from '@/api/modules/citywalk'
import { foodApi, type FoodShop } from '@/api/modules/food'
import { useLoadTimeout } from '@/composables/useLoadTimeout'
import { encrypted } from '@/subjects/walks/encrypted'
import { showToast } from '@/utils/dialog'
import { numberIn, rowsOf } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { hushFailure, sayUnsaid } from '@/utils/request/failure-words'
import { useLoginFirst } from './login-first'
import { marksIn, turned } from './marks'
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
  const foods = shallowRef<FoodCard[]>([])
  const filters = shallowRef(NO_FILTERS)
  const total = ref(0)
  const pages = ref(1)
  const isBusy = ref(false)
  /** The page that did not arrive; 0 while nothing is missing. */
  const missed = ref(0)
  let page = 1
  let turns = 0
  let askedPage = 1
  const { arm, clear } = useLoadTimeout({
    onTimeout: () => {
      isBusy.value = false
      missed.value = askedPage
    },
  })
  const mayAct = useLoginFirst()

  /** Another page joins what is shown. */
  async function load(next = 1): Promise<void> {
    const turn = ++turns
    isBusy.value = true
    askedPage = next
    clear()
    arm()
    const answer = await citywalkApi
      .getFoodList({ ...wish, keyword: wish.keyword.trim(), city: quarter().city ?? '', page: next })
      .catch(() => undefined)
    if (turn !== turns) return
    clear()
    isBusy.value = false
    missed.value = answer ? 0 : next
    if (next === 1) foods.value = []
    if (!answer) return
    const found: Partial<FoodList> = encrypted(bodyOf(answer))
    foods.value = [...foods.value, ...(rowsOf(found.list) as FoodCard[])]
    page = next
    total.value = numberIn(found, 'total')
    pages.value = numberIn(found, 'pages') || 1
    filters.value = Object.fromEntries(
      Object.keys(NO_FILTERS).map((name) => [name, listOf(found.filters?.[name as 'categories'])]),
    ) as unknown as FoodFilters
    if (wish.zone_key) wish.district ||= filters.value.zone_groups.find(({ children }) => holdsQuarter(children))?.district ?? ''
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
      // Perhaps only the answer got lost: the next tap would take back what nobody saw.
      const answer = bodyOf(await foodApi.getFoodShop(shop.id).catch(() => void hushFailure()))
      keep(marksIn((answer.shop ?? (answer as Partial<FoodShop>)).interactions, before))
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
  const hasMore = () => page < pages.value
  return {
    wish,
    foods,
    filters,
    total,
    isBusy,
    missed,
    isNarrowed,
    choose,
    load,
    more: () => (hasMore() && !isBusy.value ? load(page + 1) : undefined),
    hasMore,
    mark,
  }
}
