import { requestClient } from '@/utils/request'

/** Scanned tickets turned into gold eggs. What can be read without a session never asks for a login. */
export const ticketApi = {
  submitTicketIntake: (body: object) => requestClient.post('/ticket/intake', body),
  getTicketBalance: (query?: object, silent401 = true) => requestClient.get('/ticket/balance', query, silent401),
  getTicketEntry: (query?: object, silent401 = true) => requestClient.get('/ticket/entry', query, silent401),
  getIntegralProducts: (query?: object, silent401 = true) => requestClient.get('/integral-products', query, silent401),
}
