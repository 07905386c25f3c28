/** What a brand's members eat for less or for nothing, and the way to become one. */
import { computed, ref } from 'vue'
import { bodyOf } from '@/api/helpers'
import { brandApi, type BrandHomeRecord } from '@/api/modules/brand'
import { useRecord } from '@/composables/useRecord'
import { rowsOf } from '@/utils/fields'
import { afterJoining, NOBODY, readMembership } from '../member/membership'
import { memberDishView } from './member-dish'
import { useJoining } from './useJoining'

export function useMemberDishes() {
  const ids = ref({ brand_id: 0, homepage_id: 0 })

  async function dishesAtHome() {
    const { homepage_id } = ids.value
    const answer = homepage_id ? await brandApi.getBrandHomeDining(homepage_id).catch(() => undefined) : undefined
    return rowsOf(bodyOf<BrandHomeRecord>(answer).member_dishes)
  }

  const { record, state, open, reload } = useRecord(async () => {
    if (!ids.value.brand_id) return undefined
    const membership = await readMembership(ids.value)
    if (!membership) return undefined
    const { member, dishes } = membership
    return { member, dishes: dishes.length ? dishes : await dishesAtHome() }
  })
  const member = computed(() => record.value?.member ?? NOBODY)
  const dishes = computed(() => (record.value?.dishes ?? []).map(memberDishView).filter(({ id, name }) => id > 0 && name))

  const { isJoining, join: joinBrand } = useJoining(
    () => ids.value,
    () => {
      if (record.value) record.value = afterJoining(record.value)
      void reload()
    },
  )
  const join = () => void (member.value.is_member || joinBrand())

  function show(named: { brand_id: number; homepage_id: number }): Promise<void> {
    ids.value = named
    return open()
  }

  return { ids, record, state, member, dishes, isJoining, show, reload, join }
}
