import { encodePath } from '@/api/helpers'
import type { Id } from '@/api/types'
import { requestClient } from '@/utils/request'

export const afterSalesApi = {
  cancelAfterSale: (afterSaleId: Id) => requestClient.post(encodePath`/after-sales/${afterSaleId}/cancel`),
}
