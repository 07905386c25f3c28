/** What was typed about the company waits on the device until it is sent. The ID card never does. */
import { watch } from 'vue'
import type { CompanyForm } from '@/api/modules/merchant'
import { getStoredUserInfo } from '@/utils/auth'
import { readStorageSafe, removeStorageSafe, writeStorageSafe } from '@/utils/storage'

const KEY = 'merchant_company_draft'
const PRIVATE = ['legal_person_id', 'id_card_front', 'id_card_back']

/** `given` is what the server has: only what differs from it was typed. */
export function useCompanyDraft(form: CompanyForm, given: CompanyForm) {
  const member = getStoredUserInfo()?.id
  const kept = readStorageSafe<{ member?: unknown; typed?: Partial<CompanyForm> }>(KEY, {})
  if (member && kept.member === member) Object.assign(form, kept.typed)

  const stop = watch(form, () => {
    const typed = Object.entries(form).filter(([field, value]) => !PRIVATE.includes(field) && value !== given[field as keyof CompanyForm])
    if (member) writeStorageSafe(KEY, { member, typed: Object.fromEntries(typed) })
  })
  function forget(): void {
    stop()
    removeStorageSafe(KEY)
  }
  return { forget }
}
