/** An activity that people show each other in a conversation. */
import { defineFamily } from '../family'
import { activityPage, brandActivities } from '../brands/brand-activities'
import { MOST_CARDS } from '../messages/card-kind'
import { INVITED_TO, type Activity } from './activities'

export default defineFamily({
  cards: {
    activity: {
      name: '活动',
      number: 'activity_id',
      betweenMembers: true,
      read(db, { id, activity_type = 'activity' }, { senderId, viewerId, brandId, now }) {
        // Those of the platform belong to no brand.
        const at = brandId || db.one<Activity>('SELECT * FROM activity WHERE id = :id', { id })?.brand_id
        const found = at !== undefined && brandActivities(db, at, now).find((entry) => entry.id === id && entry.type === activity_type)
        if (!found) return undefined
        const { title, image, type_name, time_text } = found
        const page = activityPage(activity_type)
        // Whoever shows it to a friend invites to it.
        const invitation = !brandId && viewerId !== senderId ? `&inviter=${senderId}&atype=${INVITED_TO}` : ''
        const url = page && page + id + invitation
        return { activity_id: id, activity_type, title, cover: image, type_label: type_name, desc: time_text, url }
      },
      own: (db, { brandId, now }) =>
        brandId
          ? brandActivities(db, brandId, now)
              .filter(({ status_key }) => status_key !== 'ended')
              .map(({ id, type }) => ({ id, activity_type: type }))
          : db.all(`SELECT id FROM activity WHERE ends_at > :now ORDER BY taken DESC LIMIT ${MOST_CARDS}`, { now }),
    },
  },
})
