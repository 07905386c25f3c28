import type { Id } from '@/api/types'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'

export const afterSalesApi = {
  cancelAfterSale: (afterSaleId: Id) => requestClient.post(encodePath`/after-sales/${afterSaleId}/cancel`),
}
