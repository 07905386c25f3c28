/** One restaurant, the member's marks of it, and their review. */
import { ref } from 'vue'
import { bodyOf, orMissing } from '@/api/helpers'
import { foodApi, type FoodReview, type FoodShop } from '@/api/modules/food'
import { useAction } from '@/composables/useAction'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { numberOf } from '@/utils/fields'
import { showPlace } from '@/utils/location/place'
import { useLoginFirst } from '../quarters/login-first'
import { turned, type Mark } from '../quarters/marks'
import { sayOfSpot } from '../quarters/spot-facts'
import { useReviewForm } from '../quarters/useReviewForm'
import { useSentPictures } from '../quarters/useSentPictures'
import { addressOf, joined, pointOf, sayOfFood as say } from './food-shop'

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
    const answer = bodyOf(await orMissing(foodApi.getFoodShop(shopId)))
    const found = answer.shop ?? (answer as Partial<FoodShop>)
    return found.id ? joined(found, shop.value) : undefined
  })
  function open(shopId: number): Promise<void> | void {
    id.value = shopId
    if (shopId) return load(shopId)
    state.value = 'missing'
  }

  function keep(kind: Mark, answer: { active?: boolean; count?: number } | null): void {
    if (!shop.value) return
    const { active, count } = bodyOf(answer)
    const interactions = turned(shop.value.interactions, kind, { [`my_${kind}`]: active, [`${kind}_count`]: count })
    shop.value = { ...shop.value, interactions }
  }
  const marking = (kind: 'visit' | 'like', on: string, off: string) =>
    useAction(
      async () => {
        if (!mayAct(sayOfSpot('needLogin'))) return
        keep(kind, await foodApi.interactFoodShop(id.value, kind))
        showToast(shop.value?.interactions[`my_${kind}`] ? on : off)
      },
      { unsaid: 'citywalkSpotPage.markFailed' },
    ).run
  const toggleVisit = marking('visit', say('ateOn'), say('ateOff'))
  const toggleLike = marking('like', sayOfSpot('likeOn'), sayOfSpot('likeOff'))
  const { run: recordShare } = useAction(async () => {
    if (id.value && getAccessToken()) keep('share', await foodApi.recordFoodShare(id.value))
  })

  const pictures = useSentPictures(() => ({ formData: { category: 'citywalk_food_review' } }), {
    sending: () => sayOfSpot('sending'),
    failed: () => sayOfSpot('notSent'),
    barred: () => sayOfSpot('noPicker'),
    enough: () => sayOfSpot('enough'),
  })
  const editor = useReviewForm(
    () => `food_${id.value}`,
    pictures,
    async ({ scores, ...review }) => {
      const rated = Object.fromEntries(FIELDS.map((field) => [field, scores[field] || null])) as Pick<FoodReview, (typeof FIELDS)[number]>
      await foodApi.reviewFoodShop(id.value, { ...review, ...rated })
      showToast(sayOfSpot(shop.value?.my_review ? 'reviewChanged' : 'reviewed'), { done: true })
      void reload()
    },
  )
  function write(): void {
    if (!mayAct(sayOfSpot('needLogin'))) return
    if (shop.value?.block_reason) return showToast(shop.value.block_reason)
    const ownReview = shop.value?.my_review
    if (!ownReview) return editor.open()
    const { rating, content = '', images = [] } = ownReview
    editor.open({ rating, content, images, scores: Object.fromEntries(FIELDS.map((field) => [field, numberOf(ownReview[field])])) })
  }

  function navigate(): void {
    const point = shop.value && pointOf(shop.value)
    if (!point) return showToast(sayOfSpot('noPlace'))
    const { name, is_guess } = shop.value!
    void showPlace({ ...point, isGuess: !!is_guess, name, address: addressOf(shop.value!), scale: 18 }).catch(() => {})
  }

  return { id, shop, state, open, reload, toggleVisit, toggleLike, recordShare, editor, write, navigate }
}
