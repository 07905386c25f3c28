/** One dish of a brand, and whether whoever looks is a member there. */
import { ref } from 'vue'
import { REFUSED } from '@/api/codes'
import { bodyOf, orMissing } from '@/api/helpers'
import { brandApi, type BrandHomeRecord, type BrandDish } from '@/api/modules/brand'
import { useRecord } from '@/composables/useRecord'
import { showToast } from '@/utils/dialog'
import { numberIn, numberOf, rowsOf, type Foreign } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { dishOf, type Dish } from '@/subjects/brands/dish'
import { membershipOf, NOBODY, type BrandMember } from '../member/membership'
import { findOnPages } from './first-page'
import { useJoining } from './useJoining'

/** Pages that know the brand alone send a 0 for its home. */
export const readDishQuery = (query: Record<string, string | undefined>) => ({
  homepageId: numberOf(query.homepage_id) || numberOf(query.brand_id),
  brandId: numberOf(query.brand_id),
  storeId: numberOf(query.store_id),
  itemId: numberOf(query.item_id),
  kind: query.kind || 'signature',
})
type DishQuery = ReturnType<typeof readDishQuery>

export function useDish() {
  const query = ref<DishQuery>({ homepageId: 0, brandId: 0, storeId: 0, itemId: 0, kind: 'signature' })
  const member = ref<BrandMember>(NOBODY)
  const isWanted = (dish: Foreign<BrandDish>) => numberIn(dish, 'id') === query.value.itemId

  async function findAtHome(): Promise<BrandDish | undefined> {
    const { homepageId, kind } = query.value
    const answer = await orMissing(brandApi.getBrandHomeDining(homepageId), REFUSED.notThere)
    const { member_dishes, signature_dishes } = bodyOf<BrandHomeRecord>(answer)
    const lists = [rowsOf(member_dishes), rowsOf(signature_dishes)]
    return (kind === 'member' ? lists : lists.reverse()).flat().find(isWanted)
  }

  async function findOnMenu(): Promise<BrandDish | undefined> {
    const { homepageId, brandId, storeId } = query.value
    if (!storeId) return undefined
    return findOnPages([homepageId, brandId], async (id) =>
      rowsOf(bodyOf(await brandApi.getBrandMenuItems(id, { store_id: storeId })).items).find(isWanted),
    )
  }

  /** Each store has prices of its own, and the brand's home names the lowest: whoever comes from a menu sees those of the menu. */
  const find = async () => (query.value.kind === 'menu' ? ((await findOnMenu()) ?? findAtHome()) : ((await findAtHome()) ?? findOnMenu()))

  async function readMember(): Promise<void> {
    const { brandId: brand_id, homepageId: homepage_id } = query.value
    const answer = brand_id ? await brandApi.getBrandMemberCenter({ brand_id, homepage_id }, true, true).catch(() => undefined) : undefined
    member.value = membershipOf(answer).member
  }

  const { record, state, open, reload } = useRecord(async (): Promise<Dish | undefined> => {
    if (!query.value.homepageId || !query.value.itemId) return undefined
    const [found] = await Promise.all([find(), readMember()])
    return found && dishOf(found)
  })

  const joining = useJoining(
    () => ({ brand_id: query.value.brandId, homepage_id: query.value.homepageId }),
    () => {
      member.value = { ...member.value, is_member: true }
    },
  )
  const join = () => (member.value.is_member ? showToast(t('dishDetailPage.unlocked')) : joining.join())

  function show(wantedDish: DishQuery): Promise<void> {
    query.value = wantedDish
    return open()
  }

  return { query, dish: record, state, member, isJoining: joining.isJoining, show, reload, join }
}
