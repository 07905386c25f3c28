/** The text of a field for a phone number: the number alone, also when it was copied, or filled in by the phone, as "+86 138 0000 5678". */
import { computed, nextTick, type Ref } from 'vue'
import { plainPhone } from '@/utils/phone'

/** So many letters the field must take: one for the number alone would cut off its end. */
export const PHONE_ROOM = 24

/** Browsers empty a field for figures into which a number with hyphens is pasted. Mini programs don't, and know no keys for phones. */
export let PHONE_KEYS = 'tel'
// #ifdef MP
PHONE_KEYS = 'number'
// #endif

type Text = string | number | undefined

export function usePhoneField<Phone extends Text>(phone: Ref<Phone>, most: () => number = () => 11) {
  async function type(typed: Phone): Promise<void> {
    const before = phone.value
    const number = plainPhone(
      String(typed ?? '')
        .normalize('NFKC')
        .replace(/\D/g, ''),
    )
    phone.value = typed
    // Only what the field has drawn can be taken back.
    await nextTick()
    if (phone.value === typed) phone.value = number.length > most() ? before : (number as Phone)
  }
  return computed({ get: () => phone.value, set: (typed) => void type(typed) })
}
