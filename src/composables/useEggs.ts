/** How many gold eggs the member has; nothing until the server has said it. */
import { ref } from 'vue'
import { bodyOf } from '@/api/helpers'
import { paymentApi } from '@/api/modules/payment'
import { useBalance } from '@/composables/useBalance'

export function useEggs() {
  const eggs = ref<number>()
  const tell = useBalance((balance) => {
    eggs.value = balance
  })
  async function loadEggs(): Promise<void> {
    const { integral } = bodyOf(await paymentApi.getPaymentIntegral().catch(() => undefined))
    if (integral === undefined) return
    eggs.value = integral
    tell(integral)
  }
  return { eggs, loadEggs }
}
