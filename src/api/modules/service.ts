/*
 * Fetches a contact QR code, optionally for one merchant.
 */
import type { Id } from '@/api/types'
import { requestClient } from '@/utils/request'

export interface ContactCode {
  already_bound?: boolean
  qr_image?: string
}

export const serviceApi = {
  // A `merchantId` of 0 is left out like a missing one; the answer's fields may also sit under
  // `data`.
  getContactCode: (merchantId?: Id) =>
    requestClient.get<ContactCode & { data?: ContactCode }>(
      '/wework/bind-qrcode',
      merchantId ? { merchant_id: merchantId } : {},
      true,
      true,
    ),
}
