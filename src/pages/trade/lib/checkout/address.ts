import type { AddressRecord } from '@/api/types'

export const NO_ADDRESS = { id: 0, receiver: '', phone: '', fullAddress: '' }

/** Where an order goes, whatever the record calls its parts. */
export function addressFrom({ id, name, consignee, phone, full_address, province, city, district, detail, detail_address, ...old }: AddressRecord & { receiver_name?: string, receiver_phone?: string }) {
  return {
    id,
    receiver: name || consignee || old.receiver_name || '',
    phone: phone || old.receiver_phone || '',
    fullAddress: full_address || [province, city, district, detail || detail_address].filter(Boolean).join('') || detail_address || '',
  }
}
