import type { Id, PaymentOrderRequest } from '@/api/types'
import { requestClient } from '@/utils/request'

/** Payments: the answer of `createPayment` holds what the platform's payment is opened with. */
export const paymentApi = {
  getPaymentIntegral: () => requestClient.get('/payment/user-integral'),
  createPayment: (body: PaymentOrderRequest) => requestClient.post('/payment/create', body),
  createAlipayPayment: (body: { order_id: Id; order_type: string; amount: number; subject: string }) =>
    requestClient.post('/payments/alipay', body),
}
