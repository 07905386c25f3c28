/**
 * Which member came to an activity through whose link. The first link counts, as long as its sender is there: nobody invites
 * themselves, nor whoever brought them.
 */
import { REFUSED } from '@/api/codes'
import { defineFamily, refuse, type Call } from '../../family'
import { DAY } from '../../time'
import { activityById, INVITED_TO, registrationFor } from '../activities'

/** Nobody opens more, but somebody may make up any number of activities. */
const MOST_A_DAY = 100

function invitationOf({ input, memberId }: Call) {
  const invitation = {
    inviter_id: input.id('inviter_user_id'),
    member_id: memberId,
    activity_type: input.text('activity_type', undefined, 50),
    activity_id: input.text('activity_id', undefined, 64),
  }
  return invitation.inviter_id === memberId ? refuse(REFUSED.badRequest, '不能邀请自己') : invitation
}

/** Whoever has a place already comes by nobody's link: friends open each other's anyway. */
const isGoing = (call: Call, { activity_type, activity_id }: ReturnType<typeof invitationOf>) =>
  activity_type === INVITED_TO && !!registrationFor(call.db, activityById(call.db, Number(activity_id)), call.memberId)

export default defineFamily({
  tables: `
    CREATE TABLE activity_invite (
      id INTEGER PRIMARY KEY, inviter_id INTEGER NOT NULL, member_id INTEGER NOT NULL, activity_type TEXT NOT NULL, activity_id TEXT NOT NULL,
      channel TEXT NOT NULL, created_at INTEGER NOT NULL, synced_at INTEGER, UNIQUE (member_id, activity_type, activity_id));
    CREATE INDEX activity_invite_inviter ON activity_invite (inviter_id)`,
  personal: {
    // Friends keep those whom they brought.
    activity_invite: 'keep',
  },
  routes: {
    'POST /activity-invite/entry': (call) => {
      const { db, input, now } = call
      const invitation = invitationOf(call)
      if (!db.has('SELECT id FROM member WHERE id = :id', { id: invitation.inviter_id })) refuse(REFUSED.notThere, '邀请人不存在')
      if (isGoing(call, invitation)) return { is_new: false }
      const { changes } = db.run(
        `INSERT INTO activity_invite (inviter_id, member_id, activity_type, activity_id, channel, created_at)
         SELECT :inviter_id, :member_id, :activity_type, :activity_id, :channel, :now
         WHERE (SELECT COUNT(*) FROM activity_invite WHERE member_id = :member_id AND created_at > :since) < ${MOST_A_DAY}
         AND NOT EXISTS (SELECT 1 FROM activity_invite WHERE member_id = :inviter_id AND inviter_id = :member_id
           AND activity_type = :activity_type AND activity_id = :activity_id)
         ON CONFLICT DO UPDATE SET inviter_id = excluded.inviter_id, channel = excluded.channel, created_at = excluded.created_at, synced_at = NULL
         WHERE EXISTS (SELECT 1 FROM member WHERE id = activity_invite.inviter_id AND disabled_at IS NOT NULL)`,
        { ...invitation, channel: input.oneOf('channel', ['friend', 'timeline'], 'friend'), now, since: now - DAY },
      )
      return { is_new: changes === 1 }
    },
    'POST /activity-invite/sync': (call) => {
      const { db, now } = call
      const invitation = invitationOf(call)
      const { inviter_id, activity_type, activity_id } = invitation
      const { changes } = db.run(
        `UPDATE activity_invite SET synced_at = COALESCE(synced_at, :now)
         WHERE inviter_id = :inviter_id AND member_id = :member_id AND activity_type = :activity_type AND activity_id = :activity_id`,
        { ...invitation, now },
      )
      const invited_count = db.value<number>(
        'SELECT COUNT(*) FROM activity_invite WHERE inviter_id = :inviter_id AND activity_type = :activity_type AND activity_id = :activity_id',
        { inviter_id, activity_type, activity_id },
      )!
      return { is_counted: changes === 1, inviter_user_id: inviter_id, activity_type, activity_id, invited_count }
    },
  },
})
