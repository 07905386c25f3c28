import { API_BASE_URL } from '@/utils/build-env'

/** A picture of the code that staff scan. */
export const buildVerifyQrUrl = (code?: string, size = 240) =>
  code ? `${API_BASE_URL}/qrcode/generate?code=${encodeURIComponent(code)}&size=${size}` : ''
