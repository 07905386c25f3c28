import type { Id } from '@/api/types'
import type { PaymentOrder } from '@/utils/host-payment'
import { requestClient } from '@/utils/request'

/** Asks the server for a payment order. */
export interface PaymentOrderRequest {
  order_id: Id
  channel: string
  trade_type: string
  scene: string
  order_type?: string
  body?: string
  wx_code?: string
  /** "full_cash" pays for the eggs of the order too. */
  payment_mode?: string
}

/** Payments: the answer of `createPayment` holds what the platform's payment is opened with. */
/** What the member has, and what came and went. */
interface EggStatement {
  integral: number
  total_income?: number
  total_expense?: number
  // Only in some answers, or the same under other names
  points?: unknown
  balance?: unknown
  totalIncome?: unknown
  totalExpense?: unknown
}

export const paymentApi = {
  getPaymentIntegral: () => requestClient.get<EggStatement>('/payment/user-integral'),
  createPayment: (body: PaymentOrderRequest) => requestClient.post<PaymentOrder>('/payment/create', body),
  createAlipayPayment: (body: { order_id: Id; order_type: string; amount: number; subject: string }) =>
    requestClient.post('/payments/alipay', body),
}
