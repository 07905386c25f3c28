/** Delivery addresses as the pages read them: the server names two of the fields in two ways. */
import { computed } from 'vue'
import { extractList } from '@/api/helpers'
import { userApi, type AddressRecord } from '@/api/modules/user'
import { useRecord } from '@/composables/useRecord'
import { regionText } from '@/subjects/orders/order-address'

export const receiverOf = ({ consignee, name }: AddressRecord) => consignee || name || ''
export const streetOf = ({ detail_address, detail }: AddressRecord) => detail_address || detail || ''
export const fullAddress = (address: AddressRecord) => regionText(address) + streetOf(address)

/** The list is small and comes whole. */
export function useAddresses() {
  const { record, state, open: load } = useRecord(async () => extractList<AddressRecord>(await userApi.getAddressList()))
  return { addresses: computed(() => record.value ?? []), state, load }
}
