/** Keeps what is typed into a form until it has been sent: one step back, or a phone call, must not cost a long text. */
import { effectScope, getCurrentInstance, watch } from 'vue'
import { KEPT_FORMS } from '@/subjects/members/member-keys'
import { getOwnId } from '@/utils/auth'
import { recordOf } from '@/utils/fields'
import { readStorageSafe, removeStorageSafe, writeStorageSafe } from '@/utils/storage'
import { stillThere } from '@/utils/upload/choose'
import { onSessionChanged } from './useSessionChange'

/** `pictures` names the fields with those that lie on the phone until the form is sent: by the next time they may be gone. */
export function useKeptForm(...pictures: string[]) {
  let key = ''
  let stop = () => {}
  let empty = () => {}
  /** By `begin`, which knows what the next member begins with. */
  let isBegun = false
  let owner = getOwnId()
  // A page may outlive a login. What a visitor typed stays theirs as they log in.
  if (getCurrentInstance())
    onSessionChanged(() => {
      const id = getOwnId()
      if (id && owner && id !== owner) empty()
      owner = id || owner
    })

  /**
   * Puts back what was typed for the same thing before, and keeps from now on what changes in these fields of a reactive form.
   * What stands there already, from the server or by default, is not kept: it may be another one next time.
   */
  function keep<Form extends object>(name: string, form: Form, ...fields: (keyof Form & string)[]): void {
    if (key === KEPT_FORMS + name) return
    key = KEPT_FORMS + name
    stop()
    const begun = fields.map((field) => JSON.stringify(form[field]))
    empty = () => {
      // Whoever came next may have gone on writing in it before they logged in.
      forget()
      fields.forEach((field, index) => (form[field] = begun[index] === undefined ? begun[index] : JSON.parse(begun[index])))
      if (!isBegun) keep(name, form, ...fields)
    }
    const keptFields = recordOf(readStorageSafe<unknown>(key, {})) as Partial<Form>
    for (const field of fields) {
      // A figure that somebody typed over is text, and what is still empty may become one.
      const isFigure = typeof form[field] === 'number' || form[field] === ''
      const kinds = isFigure ? ['number', 'string'] : [typeof form[field]]
      if (form[field] === undefined || kinds.includes(typeof keptFields[field])) form[field] = keptFields[field] as Form[typeof field]
    }
    const changed = () => fields.filter((field, index) => JSON.stringify(form[field]) !== begun[index])
    // Not with the page: whoever sends a comment and leaves at once must not find it unsent.
    stop = effectScope(true).run(() =>
      watch(
        () => JSON.stringify(Object.fromEntries(changed().map((field) => [field, form[field]]))),
        (typed) => key && (typed === '{}' ? removeStorageSafe(key) : writeStorageSafe(key, JSON.parse(typed))),
      ),
    )!
    const onPhone = form as Record<string, string[]>
    for (const name of pictures.filter((field) => keptFields[field as keyof Form])) {
      const picturesLeft = stillThere(onPhone[name]!)
      // Where all are gone, what the server has stands there again.
      const isLost = !picturesLeft.length && onPhone[name]!.length > 0
      onPhone[name] = isLost ? JSON.parse(begun[(fields as string[]).indexOf(name)] ?? '[]') : picturesLeft
    }
  }

  /** The same for a form that serves one thing after the other: each begins with what is `fresh`, from the server or empty. */
  function begin<Form extends object>(name: string, form: Form, fresh: Partial<Form>): void {
    if (key === KEPT_FORMS + name) return
    isBegun = true
    stop()
    Object.assign(form, fresh)
    keep(name, form, ...(Object.keys(fresh) as (keyof Form & string)[]))
  }

  /** It has been sent. */
  function forget(): void {
    if (key) removeStorageSafe(key)
    key = ''
  }

  return { keep, begin, forget }
}
