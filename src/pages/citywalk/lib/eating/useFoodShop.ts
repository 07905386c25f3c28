/** One restaurant, the member's marks of it, and their review. */
import { ref } from 'vue'
import { REFUSED } from '@/api/codes'
import { bodyOf, orMissing } from '@/api/helpers'
import { foodApi, type FoodReview, type FoodShop } from '@/api/modules/food'
import { useAction } from '@/composables/useAction'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { showPlace } from '@/utils/location/place'
import { useLoginFirst } from '../quarters/login-first'
import { sayOfSpot } from '../quarters/spot-facts'
import { useReviewForm } from '../quarters/useReviewForm'
import { useSentPictures } from '../quarters/useSentPictures'
import { addressOf, joined, pointOf, sayOfFood as say } from './food-shop'

type Mark = 'visit' | 'like' | 'share'
/** As the server and as the page call them. */
const RATED = { taste_score: 'taste', env_score: 'environment', service_score: 'service' } as const
const FIELDS = Object.keys(RATED) as (keyof typeof RATED)[]
export const ratedParts = () => FIELDS.map((id) => ({ id, name: say(RATED[id]) }))

export function useFoodShop() {
  const id = ref(0)
  const mayAct = useLoginFirst()

  const {
    record: shop,
    state,
    open: load,
    reload,
  } = useRecord(async (shopId: number): Promise<FoodShop | undefined> => {
    const answer = bodyOf(await orMissing(foodApi.getFoodShop(shopId), REFUSED.notThere))
    const found = answer.shop ?? (answer as Partial<FoodShop>)
    return found.id ? joined(found, shop.value) : undefined
  })
  function open(shopId: number): Promise<void> | void {
    id.value = shopId
    if (shopId) return load(shopId)
    state.value = 'missing'
  }

  function keep(kind: Mark, { active = false, count = 0 }): void {
    if (!shop.value) return
    const interactions = { ...shop.value.interactions, [`${kind}_count`]: count, [`my_${kind}`]: active }
    shop.value = { ...shop.value, interactions }
  }
  const marking = (kind: 'visit' | 'like', on: string, off: string) =>
    useAction(async () => {
      if (!mayAct(sayOfSpot('needLogin'))) return
      const answer = bodyOf(await foodApi.interactFoodShop(id.value, kind))
      keep(kind, answer)
      showToast(answer.active ? on : off)
    }).run
  const toggleVisit = marking('visit', say('ateOn'), say('ateOff'))
  const toggleLike = marking('like', sayOfSpot('likeOn'), sayOfSpot('likeOff'))
  const { run: recordShare } = useAction(async () => {
    if (id.value && getAccessToken()) keep('share', bodyOf(await foodApi.recordFoodShare(id.value)))
  })

  const pictures = useSentPictures(() => ({ formData: { category: 'citywalk_food_review' } }), {
    sending: () => sayOfSpot('sending'),
    failed: () => sayOfSpot('notSent'),
    barred: () => sayOfSpot('noPicker'),
  })
  const editor = useReviewForm(pictures, async ({ scores, ...review }) => {
    const rated = Object.fromEntries(FIELDS.map((field) => [field, scores[field] || null])) as Pick<FoodReview, (typeof FIELDS)[number]>
    await foodApi.reviewFoodShop(id.value, { ...review, ...rated })
    showToast(sayOfSpot(shop.value?.my_review ? 'reviewChanged' : 'reviewed'), { done: true })
    void reload()
  })
  function write(): void {
    if (!mayAct(sayOfSpot('needLogin'))) return
    if (shop.value?.block_reason) return showToast(shop.value.block_reason)
    const own = shop.value?.my_review
    const { rating = 5, content = '', images = [] } = own ?? {}
    editor.open({ rating, content, images, scores: Object.fromEntries(FIELDS.map((field) => [field, own?.[field] ?? 0])) })
  }

  function navigate(): void {
    const point = shop.value && pointOf(shop.value)
    if (!point) return showToast(sayOfSpot('noPlace'))
    void showPlace({ ...point, name: shop.value!.name, address: addressOf(shop.value!), scale: 18 }).catch(() => {})
  }

  return { id, shop, state, open, reload, toggleVisit, toggleLike, recordShare, editor, write, navigate }
}
