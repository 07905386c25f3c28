// #ifdef H5
import { installAdSandbox } from '@/utils/ad-sandbox'

if (import.meta.env.DEV) installAdSandbox()
// #endif
