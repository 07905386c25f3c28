// #ifdef H5
import { installAdSandbox } from '@/utils/ad-sandbox'

if (import.meta.env.VITE_PAYMENT_SANDBOX === '1') installAdSandbox()
// #endif
