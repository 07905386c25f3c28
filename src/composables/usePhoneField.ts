/** The text of a field for a phone number: the number alone, also when it was copied, or filled in by the phone, as "+86 138 0000 5678". */
import { computed, nextTick, type Ref } from 'vue'
import { plainPhone } from '@/utils/phone'

/** So many letters the field must take: one for the number alone would cut off its end. */
export const PHONE_ROOM = 24

type Text = string | number | undefined

export function usePhoneField<Phone extends Text>(phone: Ref<Phone>, most: () => number = () => 11) {
  async function type(typed: Phone): Promise<void> {
    const before = phone.value
    const number = plainPhone(String(typed ?? ''))
    phone.value = typed
    // Only what the field has drawn can be taken back.
    await nextTick()
    if (phone.value === typed) phone.value = number.length > most() ? before : (number as Phone)
  }
  return computed({ get: () => phone.value, set: (typed) => void type(typed) })
}
