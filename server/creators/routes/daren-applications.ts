/** Applying to announcements for creators, and handing in the work. */
import type { announcementApi } from '@/api/modules/daren-announcement'
import { APPLICATION } from '@/api/codes/daren-announcement'
import type { Application } from '../application'
import { applicationRecord, applyTo, choose, handIn, ownApplication } from '../daren-applications'
import { workIn } from '../delivered-work'
import { answerOnce } from '../../eggs/requests'
import { answers, defineFamily, listPage } from '../../family'

/**
 * Passed to input.text as the limit for apply_message, which falls back to '{}', an empty JSON
 * object, and not to an empty string.
 */
const MOST_WORDS = 3000

/**
 * Each handler hands memberId on to the query or function behind it, so that an id from the
 * address is looked at together with who asks. In the list a missing status is -1, and -1 IN (-1,
 * status) holds for each row; status 2 leaves only the rows with 2.
 */
export default defineFamily({
  spoken: {
    '/daren/applications':
      'reward remark card_platform_name announcement.title announcement.description announcement.budget_status_text announcement.reward_display',
  },
  routes: {
    'POST /daren/announcements/:id/apply': answers<typeof announcementApi.apply>((call) => {
      const { db, memberId, input, now } = call
      const wish = {
        announcementId: input.id(),
        cardId: input.integer('card_id', 0, 0),
        message: input.text('apply_message', '{}', MOST_WORDS),
      }
      // applyTo sits inside the callback so that a repeat with the same idempotency_key gets the
      // first id again and does not apply twice.
      return answerOnce(call, () => ({ id: applyTo(db, memberId, wish, now) }))
    }),
    'GET /daren/applications': answers<typeof announcementApi.getMyApplications>(({ db, memberId, input, now }) =>
      listPage(
        db,
        'SELECT * FROM announcement_application WHERE member_id = :memberId AND :status IN (-1, status) ORDER BY created_at DESC, id DESC',
        { memberId, status: input.integer('status', -1) },
        input.page(20),
        (application: Application) => applicationRecord(db, application, now),
      ),
    ),
    'GET /daren/applications/:id': answers<typeof announcementApi.getMyApplicationDetail>(({ db, memberId, input, now }) =>
      applicationRecord(db, ownApplication(db, input.id(), memberId), now),
    ),
    'POST /daren/applications/:id/choose': answers<typeof announcementApi.choose>(({ db, memberId, input, now }) => {
      return { status: choose(db, input.id(), memberId, input.flag('approve'), input.text('reason', '', 200), now) }
    }),
    'POST /daren/applications/:id/submit': answers<typeof announcementApi.submitContent>((call) => {
      const { db, memberId, input, now } = call
      // Read before answerOnce, so the last argument below judges the status from before this
      // request. On a plain repeat it is no longer accepted and the earlier answer stands; once it
      // is accepted again, handIn runs anew.
      const application = ownApplication(db, input.id(), memberId)
      const work = { ...workIn(input), contentType: input.integer('actual_content_type', 0, 0, 2) }
      return answerOnce(
        call,
        () => {
          handIn(db, application, work, now)
          return { status: APPLICATION.handedIn }
        },
        // What was sent back may come again as it was: the post behind its link has changed.
        () => application.status !== APPLICATION.accepted,
      )
    }),
  },
})
