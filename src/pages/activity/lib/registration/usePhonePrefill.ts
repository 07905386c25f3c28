/** Fills in name and number as far as the account knows them; what somebody has typed meanwhile stays. */
import { ref } from 'vue'
import { bodyOf } from '@/api/helpers'
import type { UserInfo } from '@/api/modules/session'
import { userApi, type SecurityInfo, type UserProfile } from '@/api/modules/user'
import { getAccessToken, getStoredUserInfo } from '@/utils/auth'
import { recordOf, textIn, textOf, type Foreign, type FieldOf } from '@/utils/fields'
import { isPhone, type FieldName } from './form'

type Hint = '' | 'filled' | 'unbound' | 'masked'

/** The full number, and whether only a part of it is told. */
function numberIn(answer: Foreign<SecurityInfo & UserProfile> | undefined, ...names: FieldOf<SecurityInfo & UserProfile>[]) {
  const body = bodyOf(answer)
  const full = textOf(body.phone_full)
  const other = textIn(body, ...names)
  const found = [full, other].find(isPhone) ?? ''
  return { found, isMasked: !found && !!(full || other) }
}

export function usePhonePrefill(words: Record<FieldName, string>) {
  const hint = ref<Hint>('')

  function fill(phone: string): void {
    if (words.phone) return
    words.phone = phone
    hint.value = 'filled'
  }

  const ownInfo = (): Foreign<UserInfo> => (getAccessToken() ? recordOf(getStoredUserInfo()) : {})
  function fillName(): void {
    words.real_name ||= textIn(ownInfo(), 'real_name', 'nickname').slice(0, 20)
  }

  async function prefill(): Promise<void> {
    if (!getAccessToken()) return
    fillName()
    const member = ownInfo()
    const stored = textIn(member, 'phone', 'mobile')
    if (!words.phone && isPhone(stored)) return fill(stored)
    if (isPhone(words.phone)) return
    const safe = numberIn(await userApi.getSecurityInfo().catch(() => undefined), 'phone', 'phoneNumber')
    const knownPhone = safe.found || safe.isMasked ? safe : numberIn(await userApi.getUserInfo().catch(() => undefined), 'phone', 'mobile')
    if (knownPhone.found) return fill(knownPhone.found)
    hint.value = knownPhone.isMasked ? 'masked' : 'unbound'
  }

  return { hint, fillName, prefill }
}
