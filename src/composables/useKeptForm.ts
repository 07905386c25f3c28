/** Keeps what is typed into a form until it has been sent: one step back, or a phone call, must not cost a long text. */
import { watch } from 'vue'
import { KEPT_FORMS } from '@/subjects/members/member-keys'
import { recordOf } from '@/utils/fields'
import { readStorageSafe, removeStorageSafe, writeStorageSafe } from '@/utils/storage'

export function useKeptForm() {
  let key = ''

  /** Puts back what was typed for the same thing before, and keeps these fields of a reactive form from now on. */
  function keep<Form extends object>(name: string, form: Form, ...fields: (keyof Form & string)[]): void {
    key = KEPT_FORMS + name
    const kept = recordOf(readStorageSafe<unknown>(key, {})) as Partial<Form>
    for (const field of fields) if (typeof kept[field] === typeof form[field]) form[field] = kept[field] as Form[typeof field]
    watch(
      () => fields.map((field) => form[field]),
      (values) => key && writeStorageSafe(key, Object.fromEntries(fields.map((field, index) => [field, values[index]]))),
    )
  }

  /** It has been sent. */
  function forget(): void {
    if (key) removeStorageSafe(key)
    key = ''
  }

  return { keep, forget }
}
