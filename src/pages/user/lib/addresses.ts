/** Delivery addresses as the pages read them: the server names two of the fields in two ways. */
import { ref, shallowRef } from 'vue'
import { extractList } from '@/api/helpers'
import { userApi, type AddressRecord } from '@/api/modules/user'

export const receiverOf = ({ consignee, name }: AddressRecord) => consignee || name || ''
export const streetOf = ({ detail_address, detail }: AddressRecord) => detail_address || detail || ''
export const fullAddress = (address: AddressRecord) =>
  [address.province, address.city, address.district, streetOf(address)].filter(Boolean).join('')

export const messageOf = (error: unknown) => (error as { message?: string } | undefined)?.message

/** The list is small and comes whole. A failed reload keeps what is shown. */
export function useAddresses() {
  const addresses = shallowRef<AddressRecord[]>([])
  const state = ref<'loading' | 'ready' | 'error'>('loading')
  let loads = 0

  async function load(): Promise<void> {
    const current = ++loads
    try {
      const answer = await userApi.getAddressList()
      if (current !== loads) return
      addresses.value = extractList<AddressRecord>(answer)
      state.value = 'ready'
    } catch {
      if (current === loads && state.value === 'loading') state.value = 'error'
    }
  }

  return { addresses, state, load }
}
