/** Cooperations as creators see, answer and fulfil them. */
import type { darenApi } from '@/api/modules/daren'
import { cooperationRecord, deliver, ownCooperation, respond, wholeCooperation, type Cooperation } from '../cooperations'
import { workIn } from '../delivered-work'
import { answers, defineFamily, listPage } from '../../family'

export default defineFamily({
  spoken: { '/daren/cooperations': 'title type remark merchant_type requirements name desc' },
  routes: {
    'GET /daren/cooperations': answers<typeof darenApi.getDarenCooperations>(({ db, memberId, input, now }) => {
      if (input.has('id')) return { list: [], info: wholeCooperation(db, ownCooperation(db, input.id(), memberId), now) }
      return listPage(
        db,
        "SELECT * FROM cooperation WHERE member_id = :memberId AND :status IN ('', 'all', status) ORDER BY created_at DESC, id DESC",
        { memberId, status: input.text('status', '') },
        input.page(20),
        (cooperation: Cooperation) => cooperationRecord(db, cooperation, now),
      )
    }),
    'POST /daren/cooperation/:id/respond': answers<typeof darenApi.respondDarenCooperation>(({ db, memberId, input, now }) => ({
      status: respond(db, ownCooperation(db, input.id(), memberId), input.oneOf('action', ['accept', 'reject']) === 'accept', now),
    })),
    'POST /daren/cooperation/:id/deliver': answers<typeof darenApi.deliverDarenCooperation>(({ db, memberId, input, now }) => ({
      status: deliver(db, ownCooperation(db, input.id(), memberId), workIn(input), now),
    })),
  },
})
