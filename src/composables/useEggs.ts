/** How many gold eggs the member has; nothing until the server has said it. */
import { ref } from 'vue'
import { bodyOf } from '@/api/helpers'
import { paymentApi } from '@/api/modules/payment'
import { useBalance } from '@/composables/useBalance'
import { figureIn } from '@/utils/fields'

export function useEggs() {
  const eggs = ref<number>()
  const tell = useBalance((balance) => {
    eggs.value = balance
  })
  async function loadEggs(): Promise<void> {
    const balance = figureIn(bodyOf(await paymentApi.getPaymentIntegral().catch(() => undefined)), 'integral', 'balance', 'points')
    if (balance === undefined) return
    eggs.value = balance
    tell(balance)
  }
  return { eggs, loadEggs }
}
