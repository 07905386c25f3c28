/** Paying in a sale: the host takes the money, and only the server knows whether it has come. */
import type { SalePayment } from '@/api/modules/seckill'
import { payAtHost } from '@/utils/host-payment'
import { inTime } from '@/utils/within'

const ASKS = 5
const PAUSE = 1000
/** Who has paid waits no longer than this, however slowly the server answers. */
const PATIENCE_MS = 10_000

/** "unopened" where the server sent nothing to pay with. */
export async function paySale(params: SalePayment | null | undefined): Promise<'paid' | 'unpaid' | 'unopened'> {
  if (!params?.package) return 'unopened'
  return (await payAtHost(params)).success ? 'paid' : 'unpaid'
}

/** The provider's word reaches the server a little later. Nothing when it has not come by then: the money is on its way all the same. */
export async function confirmSale<Answer>(ask: () => Promise<Answer>, isGone: () => boolean): Promise<{ answer: Answer } | undefined> {
  const end = Date.now() + PATIENCE_MS
  for (let tries = 0; tries < ASKS && Date.now() < end && !isGone(); tries++) {
    if (tries) await new Promise((resolve) => setTimeout(resolve, PAUSE))
    try {
      return { answer: await inTime(ask(), end - Date.now()) }
    } catch {
      /* asked again */
    }
  }
}
