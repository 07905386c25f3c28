import type { StyleLook } from '@/api/modules/user'
import { isPlainObject, recordOf } from '@/utils/fields'

/** The look that a member wears: the server sends it by itself or under a name, or says that there is none. */
export function lookIn(answer: unknown): StyleLook | undefined {
  const body = recordOf(answer)
  const look: StyleLook = isPlainObject(body.look) ? body.look : body
  return isPlainObject(look.slots) || look.render_image ? look : undefined
}
