/** Sends the member to the address list and takes over what is chosen there. */
import { bodyOf, extractList } from '@/api/helpers'
import { userApi, type AddressRecord } from '@/api/modules/user'
import { isBlank } from '@/utils/fields'
import { openPage } from '@/utils/navigation'

const CHOSEN = 'address-selected'

export interface AddressPickerOptions {
  url?: string
  /** The address that is used now: choosing begins there. */
  current?: () => number | undefined
  onCancel?: () => void
}

/**
 * Call `cancelPending` whenever the page is shown again: a choice has arrived by then, so who still waits came back
 * without one. Call `release` when the page goes away.
 */
export function useAddressPicker(onSelect: (address: AddressRecord) => void, defaults: AddressPickerOptions = {}) {
  let pending: ((address?: AddressRecord) => void) | undefined

  function release(): void {
    if (pending) uni.$off(CHOSEN, pending)
    pending = undefined
  }

  function cancelPending(): void {
    const wasPending = !!pending
    release()
    if (wasPending) defaults.onCancel?.()
  }

  function open({ url = defaults.url ?? '/pages/user/address-select?from=order' }: { url?: string } = {}): boolean {
    cancelPending()
    if (typeof uni.$on !== 'function') return false
    const listener = (address?: AddressRecord) => {
      if (!address) return
      release()
      onSelect(address)
    }
    pending = listener
    uni.$on(CHOSEN, listener)
    const id = defaults.current?.()
    openPage(id ? `${url}&id=${id}` : url).then((isOpen) => !isOpen && pending === listener && cancelPending())
    return true
  }

  return { open, cancelPending, release }
}

/** Some servers send no address alone: the list has it, too, unless it is gone. Rejects when neither can be read. */
export async function findAddress(id: number | string): Promise<AddressRecord | undefined> {
  const found = await userApi.getAddressDetail(id).then(bodyOf, () => undefined)
  if (found) return isBlank(found) ? undefined : ({ id, ...found } as AddressRecord)
  return extractList<AddressRecord>(await userApi.getAddressList()).find((address) => String(address.id) === String(id))
}
