/** What members write to the operator. */
import { REFUSED } from '@/api/codes'
import type { feedbackApi } from '@/api/modules/feedback'
import { answers, defineFamily, refuse } from '../../family'
import { addedToday } from '../actions'

const TYPES = ['customer_service', 'bug', 'suggest', 'experience', 'suggestion', 'complaint', 'other']
const MOST_PICTURES = 3
/** Nobody has more to say, and each is kept. */
const MOST_A_DAY = 50

export default defineFamily({
  tables: `CREATE TABLE feedback (
    id INTEGER PRIMARY KEY, member_id INTEGER NOT NULL, type TEXT NOT NULL, title TEXT NOT NULL, content TEXT NOT NULL,
    contact TEXT NOT NULL, images TEXT NOT NULL, created_at INTEGER NOT NULL);
    CREATE INDEX feedback_member ON feedback (member_id, created_at)`,
  personal: { feedback: 'delete' },
  routes: {
    'POST /user/feedback': answers<typeof feedbackApi.sendFeedback>(({ db, memberId, input, now }) => {
      if (addedToday(db, 'feedback', memberId, now) >= MOST_A_DAY) refuse(REFUSED.tooOften, '发得太快了，过一会儿再来')
      const id = db.insert('feedback', {
        member_id: memberId,
        type: input.oneOf('type', TYPES, 'other'),
        title: input.text('title', '', 100),
        content: input.text('content', undefined, 2000),
        contact: input.text('contact', '', 100),
        images: input.pictures('images', MOST_PICTURES),
        created_at: now,
      })
      return { id, message: '已收到' }
    }),
  },
})
