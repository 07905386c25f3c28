import type { AddressRecord } from '@/api/modules/user'
import { textIn, type Foreign } from '@/utils/fields'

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

export const phoneIn = (record: Foreign<AddressRecord>) => textIn(record, 'phone', 'receiver_phone', 'tel')
export const streetIn = (record: Foreign<AddressRecord>) => textIn(record, 'detail', 'detail_address', 'address')

/** Whatever the record calls its parts. */
export const orderAddress = (record: AddressRecord): OrderAddress => ({
  id: record.id,
  receiver: textIn(record, 'name', 'consignee', 'receiver_name'),
  phone: phoneIn(record),
  fullAddress: record.full_address || regionText(record) + streetIn(record),
})
