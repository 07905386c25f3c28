/** Telling others what a trial was like, and reading what they say. */
import type { trialApi } from '@/api/modules/trial'
import { answerOnce } from '../../eggs/requests'
import { commentReport, ownStand, reportRecord, subjectOf, subjectRecord, voices, writeReport, writeReview } from '../trial-reports'
import { answers, defineFamily } from '../../family'

export default defineFamily({
  spoken: { '/trial/report/detail': 'tags', '/trial/comments': 'block_reason' },
  routes: {
    'GET /trial/comments': answers<typeof trialApi.getTrialComments>((call) => {
      const subject = subjectOf(call)
      return {
        ...voices(call, subject),
        my: ownStand(call.db, call.visitorId, subject, call.now),
        product: subjectRecord(call.db, subject),
      }
    }),
    'POST /trial/comment': answers<typeof trialApi.submitTrialComment>((call) => answerOnce(call, () => writeReport(call))),
    'POST /trial/submit-report': answers<typeof trialApi.submitTrialReport>((call) => answerOnce(call, () => writeReview(call))),
    'GET /trial/report/detail': answers<typeof trialApi.getTrialReport>(({ db, input, visitorId }) =>
      reportRecord(db, input.id('report_id'), visitorId),
    ),
    'POST /trial/report/comment': answers<typeof trialApi.commentReport>((call) => answerOnce(call, () => commentReport(call))),
  },
})
