import { encodePath } from '@/api/helpers'
import type { Id } from '@/api/types'
import { requestClient } from '@/utils/request'

/** The discovery square: brands and stores around, and what is new there. */
export const squareApi = {
  getSquareOverview: () => requestClient.get('/geo/square/overview'),
  getSquareTasks: (query?: object) => requestClient.get('/geo/square/tasks', query),
  getSquareBrands: (query?: object) => requestClient.get('/geo/square/brands', query),
  getSquareStores: (query?: object) => requestClient.get('/geo/square/stores', query),
  getSquareStore: (storeId: Id, query?: object) => requestClient.get(encodePath`/geo/square/store/${storeId}`, query),
  getSquareDynamics: (query?: object) => requestClient.get('/geo/square/dynamics', query),
}
