import { computed, ref } from 'vue'
import { isRefusal } from '@/utils/request'

/**
 * Where money stands in for missing eggs, they decide the price. Those with which an order was sent off count for it until its answer
 * has come: they may have gone into it, and asked for again it costs the same.
 */
export function useOfferedEggs(balance: () => number) {
  const offered = ref(0)
  const eggs = computed(() => Math.max(balance(), offered.value))

  async function order<Answer>(send: () => Promise<Answer>): Promise<Answer> {
    // Where nobody says how many there are, the server judges whether they are enough.
    offered.value = Number.isFinite(eggs.value) ? eggs.value : 0
    try {
      const answer = await send()
      offered.value = 0
      return answer
    } catch (error) {
      if (isRefusal(error)) offered.value = 0
      throw error
    }
  }
  return { eggs, order }
}
