/** Who gets the parcel: the member's usual address, or one that is chosen from the list. */
import { onShow, onUnload } from '@dcloudio/uni-app'
import { computed, shallowRef } from 'vue'
import { bodyOf } from '@/api/helpers'
import { userApi, type AddressRecord } from '@/api/modules/user'
import { useAddressPicker } from '@/composables/useAddressPicker'
import { onMemberLeft } from '@/composables/useSessionChange'
import { hushFailure } from '@/utils/request/failure-words'
import { NO_ADDRESS, orderAddress, type OrderAddress } from '@/subjects/orders/order-address'

export function useReceiver() {
  const chosen = shallowRef<OrderAddress>()
  let settle: ((address?: OrderAddress) => void) | undefined

  const picker = useAddressPicker(take, {
    url: '/pages/user/address-select?from=trial',
    current: () => chosen.value?.id,
    onCancel: () => settle?.(),
  })
  onShow(picker.cancelPending)
  onUnload(picker.release)
  onMemberLeft(() => (chosen.value = undefined))

  function take(record: AddressRecord): void {
    chosen.value = orderAddress(record)
    settle?.(chosen.value)
  }

  /** Without a name and a phone no parcel arrives. */
  async function loadUsual(): Promise<void> {
    const record = bodyOf(await userApi.getDefaultAddress().catch(() => void hushFailure())) as AddressRecord
    const address = orderAddress(record)
    if (address.receiver && address.phone) chosen.value ??= address
  }

  /** Nothing when the member comes back from the list without a choice. */
  const choose = () =>
    new Promise<OrderAddress | undefined>((resolve) => {
      settle = resolve
      if (!picker.open()) resolve(undefined)
    })

  async function find(): Promise<OrderAddress | undefined> {
    if (!chosen.value) await loadUsual()
    return chosen.value ?? choose()
  }

  return { address: computed(() => chosen.value ?? NO_ADDRESS), loadUsual, choose, find }
}
