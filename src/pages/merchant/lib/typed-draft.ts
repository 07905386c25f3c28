/** What was typed into a form waits on the device until it is sent, also over a reload. What is private never does. */
import { watch } from 'vue'
import { getStoredUserInfo } from '@/utils/auth'
import { readStorageSafe, removeStorageSafe, writeStorageSafe } from '@/utils/storage'

/** `given` is what the form began with or the server has: only what differs from it was typed. */
export function keepTyped<Form extends object>(name: string, form: Form, given: Partial<Form>, secret: (keyof Form)[] = []) {
  const key = `merchant_${name}_draft`
  const member = getStoredUserInfo()?.id
  const kept = readStorageSafe<{ member?: unknown; typed?: Partial<Form> }>(key, {})
  if (member && kept.member === member) Object.assign(form, kept.typed)

  const stop = watch(form, () => {
    const typed = Object.entries(form).filter(([field, value]) => {
      const own = field as keyof Form
      return !secret.includes(own) && value !== given[own]
    })
    if (member) writeStorageSafe(key, { member, typed: Object.fromEntries(typed) })
  })
  function forget(): void {
    stop()
    removeStorageSafe(key)
  }
  return { forget }
}
