/** Something tried out that people show each other in a conversation. */
import { defineFamily } from '../family'
import { MOST_CARDS } from '../messages/card-kind'
import { listedRecord, listedTrials } from './trial-applications'

export default defineFamily({
  cards: {
    trial: {
      name: '试用',
      number: 'trial_id',
      read(db, { id }, { senderId, now }) {
        const row = db.one<{ type: string; id: number }>(`SELECT * FROM (${listedTrials()}) WHERE id = :id`, { id, memberId: senderId })
        if (!row) return undefined
        const { product, status_text, type, good_id } = listedRecord(db, row, senderId, now)
        return {
          trial_id: id,
          name: product?.name ?? '',
          cover: product?.image ?? '',
          desc: status_text,
          url: type === 'online' ? `/pages/trial/online/detail?source=brand&id=${good_id}` : '',
        }
      },
      own: (db, { senderId }) =>
        db.all(`SELECT id FROM (${listedTrials()}) ORDER BY created_at DESC LIMIT ${MOST_CARDS}`, { memberId: senderId }),
    },
  },
})
