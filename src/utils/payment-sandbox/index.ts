/**
 * Stands in for the host's payment where there is no host, only in builds with VITE_PAYMENT_SANDBOX. It never says "paid"
 * by itself: what the tester chooses goes to the sandbox provider, and the answer counts.
 */
import { pickDialog } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { callPlatform } from '@/utils/platform'
import { siteRoot } from '@/utils/server-address'

type Outcome = 'paid' | 'failed' | 'cancelled'
interface PaymentOptions {
  package?: string
  /** Where a native app finds what mini programs have beside it. */
  orderInfo?: { package?: string }
  success?: (result: object) => void
  fail?: (error: object) => void
  complete?: (result: object) => void
}

const CHOICES = ['paid', 'failed'] as const

async function chooseOutcome(): Promise<Outcome> {
  const words = CHOICES.map((outcome) => t(`paymentSandbox.${outcome}`))
  return CHOICES[(await pickDialog(words, t('paymentSandbox.title'))) ?? -1] ?? 'cancelled'
}

async function pay(options: PaymentOptions): Promise<object> {
  const { data } = await callPlatform('request', {
    url: `${siteRoot}/dev/sandbox-pay`,
    method: 'POST',
    data: { payment_no: (options.package ?? options.orderInfo?.package)?.replace(/^prepay_id=/, ''), result: await chooseOutcome() },
    header: { 'Content-Type': 'application/json' },
  })
  const { data: payment, message } = data as { data?: { status?: Outcome }; message?: string }
  if (payment?.status === 'paid') return { errMsg: 'requestPayment:ok' }
  throw { errMsg: `requestPayment:fail ${payment?.status === 'cancelled' ? 'cancel' : payment ? 'declined' : message}` }
}

export function installPaymentSandbox(): void {
  Object.assign(uni, {
    requestPayment(options: PaymentOptions = {}) {
      const { success, fail, complete } = options
      const payment = pay(options)
      if (!success && !fail && !complete) return payment
      payment.then(
        (result) => {
          success?.(result)
          complete?.(result)
        },
        (error) => {
          fail?.(error)
          complete?.(error)
        },
      )
    },
  })
}
