/** Registering for an activity, and the code that one shows at its door. */
import type { registrationApi } from '@/api/modules/registration'
import { REGISTRATION } from '@/api/codes/registration'
import { activityById, activityStatus, registrationFor, rewardFor, statusText } from '../activities'
import { isTended } from '../../brands/left-alone'
import { useUp } from '../../coupons/counter-codes'
import { canCancel, cancelRegistration, closedReason, ownRegistration, register, type Registration } from '../registrations'
import { answers, defineFamily, devOnly, listPage, membersOnly } from '../../family'
import { spanText, timeText } from '../../time'

export default defineFamily({
  spoken: { '/activity-registrations': 'activity_title time_status_text block_reason location_text reward_text' },
  routes: {
    'GET /activity-registrations/form': answers<typeof registrationApi.getRegistrationForm>(({ db, visitorId, input, now }) => {
      const activity = activityById(db, input.id('activity_id'))
      const registration = registrationFor(db, activity, visitorId)
      return {
        activity_title: activity.title,
        cover_image: activity.cover,
        time_status: activityStatus(activity, now),
        time_status_text: statusText(activity, now),
        start_time: timeText(activity.starts_at),
        end_time: timeText(activity.ends_at),
        fields: Object.entries(JSON.parse(activity.fields) as Record<string, boolean>).map(([name, required]) => ({ name, required })),
        show_agreement: true,
        block_reason: registration ? '' : closedReason(activity, now),
        my_status: registration?.status ?? null,
        has_registered: Number(!!registration),
        my_registration_id: registration?.id ?? 0,
        can_cancel: !!registration && canCancel(registration, now),
      }
    }),
    'POST /activity-registrations': answers<typeof registrationApi.submitRegistration>(
      membersOnly(({ db, memberId, input, now }) => {
        const words = {
          real_name: input.text('real_name', '', 20).trim(),
          phone: input.text('phone', '', 20).trim(),
          remark: input.text('remark', '', 500).trim(),
        }
        return { registration_id: register(db, memberId, input.id('activity_id'), words, now).id }
      }),
    ),
    'GET /activity-registrations': answers<typeof registrationApi.getMyRegistrations>(
      membersOnly(({ db, memberId, input, now }) => {
        const counted = db.all<{ status: number; count: number }>(
          'SELECT status, COUNT(*) AS count FROM activity_registration WHERE member_id = :memberId GROUP BY status',
          { memberId },
        )
        const count = (wantedStatus: number) => counted.find(({ status }) => status === wantedStatus)?.count ?? 0
        const page = listPage(
          db,
          'SELECT * FROM activity_registration WHERE member_id = :memberId AND :status IN (-1, status) ORDER BY id DESC',
          { memberId, status: input.integer('status', -1, -1, 2) },
          input.page(20),
          (registration: Registration) => {
            const { id, activity_id, status, starts_at, ends_at, created_at } = registration
            const { title, cover, ends_at: open_until } = activityById(db, activity_id)
            return {
              id,
              activity_id,
              activity_title: title,
              cover_image: cover,
              status,
              start_time: timeText(starts_at),
              end_time: timeText(ends_at),
              created_at: timeText(created_at),
              // It may have come round again.
              activity_is_open: open_until > now,
              can_cancel: canCancel(registration, now),
            }
          },
        )
        const [pending, cancelled, completed] = [REGISTRATION.joined, REGISTRATION.cancelled, REGISTRATION.completed].map(count)
        return { ...page, counts: { all: counted.reduce((sum, row) => sum + row.count, 0), pending, completed, cancelled } }
      }),
    ),
    'POST /activity-registrations/:id/cancel': answers<typeof registrationApi.cancelRegistration>(
      membersOnly(({ db, memberId, input, now }) => cancelRegistration(db, input.id(), memberId, now)),
    ),
    'GET /activity-registrations/:id/voucher': answers<typeof registrationApi.getRegistrationVoucher>(
      membersOnly(({ db, memberId, input, now }) => {
        const registration = ownRegistration(db, input.id(), memberId)
        const { id, status, code, real_name, phone, used_at } = registration
        const activity = activityById(db, registration.activity_id)
        const { title, cover, place, brand_id } = activity
        const reward = rewardFor(db, activity, memberId)
        const isChecked = !!place && isTended(db, brand_id)
        const isOver = status === REGISTRATION.joined && registration.ends_at <= now
        // A cancelled one, or one of last week, must not look valid at the door.
        const isShown = isChecked && status !== REGISTRATION.cancelled && !isOver
        return {
          registration_id: id,
          activity_id: registration.activity_id,
          activity_title: title,
          cover_image: cover,
          time_text: spanText(registration.starts_at, registration.ends_at),
          location_text: place,
          needs_verify: Number(isChecked),
          checked_in: !!place && status === REGISTRATION.completed,
          checked_in_at: used_at ? timeText(used_at) : '',
          verify_code: isShown ? code : '',
          real_name,
          phone,
          reward_text: reward && !isOver ? `${reward} 枚金蛋` : '',
          status,
          is_over: isOver,
          can_cancel: canCancel(registration, now),
        }
      }),
    ),
  },
  siteRoutes: {
    /** Staff at the door, until they have a page of their own. */
    'POST /dev/activities/check-in': devOnly(({ db, input, now }) => useUp(db, input.text('code', undefined, 20), now)),
  },
})
