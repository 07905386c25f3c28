/** The people at a stall on campus: whoever has the pass phrase of an event hands out its samples, until it ends. */
import { REFUSED } from '@/api/codes'
import type { campusOnsiteApi } from '@/api/modules/campus-onsite'
import { CAMPUS_REFUSED } from '@/api/codes/campus'
import { useUp } from '../../coupons/counter-codes'
import { answers, defineFamily, refuse, type Call } from '../../family'
import { memberById } from '../../members/members'
import { notify } from '../../messages/notifications'
import { answerOnce } from '../../eggs/requests'
import { noteTry, wrongTries } from '../../members/tries'
import { timeText } from '../../time'
import type { CampusClaim } from '../claims'
import { eventCounts, OF_THIS_ROUND, type CampusEvent } from '../events'

/** A whole campus may share one address: a few slips must not send the people at other stalls away. */
const MOST_WRONG = 20
/** Six digits are soon tried: whoever has a phrase could use up what students far away hold. */
const MOST_UNKNOWN = 50
const RECENT = 20

function eventOf({ db, visitorId, ip, input, now }: Call): CampusEvent {
  const subject = `campus-onsite:${visitorId ?? ip}`
  if (wrongTries(db, subject, now) >= MOST_WRONG) refuse(REFUSED.notClaimable, '口令错了太多次，过 15 分钟再试')
  const phrase = input.text('token', undefined, 12).toUpperCase()
  const event = db.one<CampusEvent>('SELECT * FROM campus_event WHERE phrase = :phrase AND :now BETWEEN starts_at AND ends_at', {
    phrase,
    now,
  })
  noteTry(db, subject, !!event, now)
  return event ?? refuse(CAMPUS_REFUSED.noPhrase, '口令无效或已过期')
}

export default defineFamily({
  spoken: { '/campus/qr': 'placement.title note' },
  routes: {
    'POST /campus/qr/onsite-login': answers<typeof campusOnsiteApi.logIn>((call) => {
      const event = eventOf(call)
      return {
        placement: { title: event.title, ...eventCounts(call.db, event, call.now) },
        operator: call.visitorId === undefined ? undefined : memberById(call.db, call.visitorId).nickname,
      }
    }),
    'POST /campus/qr/onsite-verify': answers<typeof campusOnsiteApi.verify>((call) => {
      const { db, input, now, address, ip, visitorId = 0 } = call
      const { id } = eventOf(call)
      const code = input.text('code', undefined, 6)
      const subject = `campus-pickup:${id}:${visitorId || ip}`
      if (wrongTries(db, subject, now) >= MOST_UNKNOWN) refuse(REFUSED.overLimit, '认不出的码太多了，过 15 分钟再试')
      const claim = db.one<CampusClaim>('SELECT * FROM campus_claim WHERE code = :code AND event_id = :id', { code, id })
      if (!claim) {
        noteTry(db, subject, false, now)
        return refuse(REFUSED.notThere, '本场没有这个取货码')
      }
      if (claim.member_id === visitorId) refuse(REFUSED.badEntry, '自己的码请同事来扫')
      // Whoever asks again because the answer got lost must not send the student away.
      return answerOnce({ db, input, now, address, memberId: visitorId }, () => {
        const { title } = useUp(db, code, now)
        // Not before: whoever knows a single code would begin the count anew with it.
        noteTry(db, subject, true, now)
        // Whoever heard the phrase could log out and confirm their own: nobody knows that it was handed out.
        if (!visitorId) db.update('campus_claim', claim.id, { is_unseen: 1 })
        // The same news as from a counter: pages that show the code wait for it.
        const notice = { title: '店员核销了你的码', content: `「${title}」交给你了。`, route: '/pages/campus/my-rights' }
        notify(db, claim.member_id, { category: 'order', bizType: 'verified_code', ...notice }, now)
        return { note: `核销成功，请交付：${title}` }
      })
    }),
    'GET /campus/qr/onsite-recent': answers<typeof campusOnsiteApi.getRecent>((call) => ({
      list: call.db
        .all<CampusClaim>(
          `SELECT * FROM campus_claim WHERE event_id = :id AND used_at IS NOT NULL AND ${OF_THIS_ROUND} ORDER BY used_at DESC, id DESC LIMIT ${RECENT}`,
          { id: eventOf(call).id },
        )
        .map(({ id, code, member_id, used_at }) => ({
          id,
          pickup_code: code,
          user_id: member_id,
          pickup_used_at: timeText(used_at!).slice(0, 16),
        })),
    })),
  },
})
