import { installPaymentSandbox } from '@/utils/payment-sandbox'

if (import.meta.env.VITE_PAYMENT_SANDBOX === '1') installPaymentSandbox()
