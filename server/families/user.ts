/** The member's own account. */
import { defineFamily } from '../family'
import { profileOf } from '../domain/members'

/**
 * No id is read from the request: members get their own profile.
 */
export default defineFamily({
  routes: {
    'GET /user/profile': ({ db, memberId, now }) => profileOf(db, memberId, now),
  },
})
