import type { Id, PaymentOrderRequest } from '@/api/types'
import type { PaymentOrder } from '@/utils/host-payment'
import { requestClient } from '@/utils/request'

/** Payments: the answer of `createPayment` holds what the platform's payment is opened with. */
export const paymentApi = {
  getPaymentIntegral: () => requestClient.get<{ integral: number }>('/payment/user-integral'),
  createPayment: (body: PaymentOrderRequest) => requestClient.post<PaymentOrder>('/payment/create', body),
  createAlipayPayment: (body: { order_id: Id; order_type: string; amount: number; subject: string }) =>
    requestClient.post('/payments/alipay', body),
}
