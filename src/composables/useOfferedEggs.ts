import { computed, ref } from 'vue'
import { isRefusal } from '@/utils/request'

/**
 * Where money stands in for missing eggs, they decide the price. Those with which an order was sent off count for it until its answer
 * has come: they may have gone into it, and asked for again it costs the same. `wish` is what is ordered: anything else is paid for
 * with the eggs that are left.
 */
export function useOfferedEggs(balance: () => number, wish: () => object) {
  const wishText = computed(() => JSON.stringify(wish()))
  const offered = ref({ eggs: 0, for: '' })
  const eggs = computed(() => Math.max(balance(), offered.value.for === wishText.value ? offered.value.eggs : 0))

  async function order<Answer>(send: () => Promise<Answer>): Promise<Answer> {
    // Where nobody says how many there are, the server judges whether they are enough.
    offered.value = { eggs: Number.isFinite(eggs.value) ? eggs.value : 0, for: wishText.value }
    try {
      const answer = await send()
      offered.value.eggs = 0
      return answer
    } catch (error) {
      if (isRefusal(error)) offered.value.eggs = 0
      throw error
    }
  }
  return { eggs, order }
}
