/** Paying a VIP order with money. Only the server's own record says that it is paid. */
import { bodyOf } from '@/api/helpers'
import { paymentApi } from '@/api/modules/payment'
import { userApi, type VipRecord } from '@/api/modules/user'
import { payAtHost, paymentScene, untilPaid, type PaymentOrder } from '@/utils/host-payment'
import { t } from '@/utils/i18n'
import { reasonOr, whileLoading } from '@/utils/request'

export interface VipPaymentResult {
  success: boolean
  canceled: boolean
  errMsg: string
}

const failed = (errMsg: string, canceled = false): VipPaymentResult => ({ success: false, canceled, errMsg })

/** Never rejects. Success means that the host took the money; see `waitForVipPaid`. */
export async function startVipPayment({ orderId }: { orderId?: number; orderNo?: string }): Promise<VipPaymentResult> {
  if (!orderId) return failed(t('vipPayment.noOrder'))
  try {
    const answer = (await paymentApi.createPayment({
      order_id: orderId,
      order_type: 'vip',
      channel: 'wechat',
      ...(await paymentScene()),
    })) as PaymentOrder & { data?: PaymentOrder }
    const order = answer?.data ?? answer
    if (!order?.timeStamp && !order?.timestamp && order?.channel !== 'xpay') return failed(t('vipPayment.noParameters'))
    const { success, canceled = false, errMsg } = await payAtHost(order)
    return { success, canceled, errMsg }
  } catch (error) {
    return failed(reasonOr(error, t('vipPayment.notStarted')))
  }
}

export const isPaid = ({ payment_status, status, status_text }: Partial<VipRecord> & { status?: number }) =>
  Number(payment_status ?? status) === 1 || status_text === 'paid'

/** The record once the server has booked the payment, or null when it has not by then. `isGone` ends it with the page. */
export const waitForVipPaid = async (recordId: number, tries = 15, pause = 1200, isGone = () => false): Promise<VipRecord | null> =>
  (await untilPaid(
    async () => {
      const record = bodyOf(await userApi.getVipRecord(recordId)) as VipRecord
      return isPaid(record) ? record : undefined
    },
    isGone,
    { tries, pause },
  )) ?? null

export type VipOutcome =
  { state: 'paid'; record: VipRecord } | { state: 'pending' } | { state: 'canceled' } | { state: 'failed'; errMsg: string }

/** The whole way from an open order to the server's word on it. */
export async function payVipOrder(
  order: { orderId?: number; orderNo?: string; recordId?: number },
  isGone: () => boolean,
): Promise<VipOutcome> {
  const { success, canceled, errMsg } = await startVipPayment(order)
  if (!success) return canceled ? { state: 'canceled' } : { state: 'failed', errMsg }
  const record = await whileLoading(t('vipResultPage.pendingTitle'), () =>
    waitForVipPaid(order.recordId ?? order.orderId!, 15, 1200, isGone),
  )
  return record ? { state: 'paid', record } : { state: 'pending' }
}
