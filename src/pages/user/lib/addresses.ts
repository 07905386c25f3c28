/** Delivery addresses as the pages read them: servers name some of the fields in several ways. */
import { computed } from 'vue'
import { extractList } from '@/api/helpers'
import { userApi, type AddressRecord } from '@/api/modules/user'
import { useRecord } from '@/composables/useRecord'
import { regionText, streetIn } from '@/subjects/orders/order-address'
import { textIn } from '@/utils/fields'

export const receiverOf = (address: AddressRecord) => textIn(address, 'consignee', 'name', 'receiver_name')
export const streetOf = (address: AddressRecord) => address.detail_address || streetIn(address)
export const fullAddress = (address: AddressRecord) => regionText(address) + streetOf(address) || address.full_address || ''

/** The list is small and comes whole. */
export function useAddresses() {
  const { record, state, open: load } = useRecord(async () => extractList<AddressRecord>(await userApi.getAddressList()))
  const addresses = computed({ get: () => record.value ?? [], set: (list) => (record.value = list) })
  return { addresses, state, load }
}
