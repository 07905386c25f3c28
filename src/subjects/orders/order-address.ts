import type { AddressRecord } from '@/api/modules/user'

/** Where an order goes, as pages show it and orders take it. */
export interface OrderAddress {
  id: number
  receiver: string
  phone: string
  fullAddress: string
}

/** A city that is its own province stands once: 北京市东城区. */
export const regionText = ({ province, city, district }: Partial<Pick<AddressRecord, 'province' | 'city' | 'district'>>, between = '') =>
  [...new Set([province, city, district])].filter(Boolean).join(between)

export const NO_ADDRESS: OrderAddress = { id: 0, receiver: '', phone: '', fullAddress: '' }

/** Whatever the record calls its parts. */
export function orderAddress({
  id,
  name,
  consignee,
  phone,
  full_address,
  province,
  city,
  district,
  detail,
  detail_address,
  ...old
}: AddressRecord & { receiver_name?: string; receiver_phone?: string }): OrderAddress {
  return {
    id,
    receiver: name || consignee || old.receiver_name || '',
    phone: phone || old.receiver_phone || '',
    fullAddress: full_address || regionText({ province, city, district }) + (detail || detail_address || ''),
  }
}
