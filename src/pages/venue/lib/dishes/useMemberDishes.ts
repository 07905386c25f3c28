/** What a brand's members eat for less or for nothing, and the way to become one. */
import { computed, ref } from 'vue'
import { bodyOf } from '@/api/helpers'
import { brandApi, type BrandHomeRecord, type BrandMemberCenter } from '@/api/modules/brand'
import { useRecord } from '@/composables/useRecord'
import { rowsOf } from '@/utils/fields'
import { memberDishView } from './member-dish'
import { useJoining } from './useJoining'

const NOBODY = { is_member: false, level_name: '' }

export function useMemberDishes() {
  const ids = ref({ brand_id: 0, homepage_id: 0 })

  async function dishesAtHome() {
    const { homepage_id } = ids.value
    const answer = homepage_id ? await brandApi.getBrandHomeDining(homepage_id).catch(() => undefined) : undefined
    return rowsOf(bodyOf<BrandHomeRecord>(answer).member_dishes)
  }

  const { record, state, open, reload } = useRecord(async () => {
    if (!ids.value.brand_id) return undefined
    const { member, member_dishes } = bodyOf<BrandMemberCenter>(await brandApi.getBrandMemberCenter(ids.value))
    const own = rowsOf(member_dishes)
    return { member: { ...NOBODY, ...member }, dishes: own.length ? own : await dishesAtHome() }
  })
  const member = computed(() => record.value?.member ?? NOBODY)
  const dishes = computed(() => (record.value?.dishes ?? []).map(memberDishView).filter(({ id, name }) => id > 0 && name))

  const { isJoining, join: joinBrand } = useJoining(() => ids.value, reload)
  const join = () => void (member.value.is_member || joinBrand())

  function show(named: { brand_id: number; homepage_id: number }): Promise<void> {
    ids.value = named
    return open()
  }

  return { ids, record, state, member, dishes, isJoining, show, reload, join }
}
