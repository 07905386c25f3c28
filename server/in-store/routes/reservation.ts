/** Asking for a table in advance, as the guest does it. */
import { REFUSED } from '@/api/codes'
import type { reservationApi } from '@/api/modules/reservation'
import { RESERVATION } from '@/api/codes/reservation'
import { isCallbackPhone } from '@/utils/phone'
import { fullStoreName, isOpen, mustTake, storeById } from '../../brands/brands'
import { cancelReservation, latestAnswer, openWish, openWishes, reservationById, reservationRecord, tellReserved } from '../reservations'
import { liveTickets } from '../store-queue'
import { askedToday } from '../../members/actions'
import { answers, defineFamily, refuse } from '../../family'
import { DAY, isDay, momentOf } from '../../time'

const FARTHEST = 30 * DAY
/** At one shop, whose phone tells of each. */
const MOST_A_DAY = 5

export default defineFamily({
  spoken: { '/store/reservation/status': 'refusal' },
  routes: {
    'GET /store/bookings': answers<typeof reservationApi.getBookings>(({ db, visitorId, now }) => {
      if (visitorId === undefined) return { list: [] }
      const at = (store_id: number) => ({ store_id, store_name: fullStoreName(db, store_id) })
      return {
        list: [
          ...liveTickets(db, visitorId).map(({ store_id, queue_no }) => ({ ...at(store_id), mode: 'queue' as const, name: queue_no })),
          ...openWishes(db, visitorId, now).map(({ store_id, day, hour }) => ({
            ...at(store_id),
            mode: 'reservation' as const,
            name: `${day} ${hour}`,
          })),
        ],
      }
    }),
    'GET /store/reservation/status': answers<typeof reservationApi.getReservationStatus>(({ db, memberId, input, now }) => {
      const storeId = input.id('store_id')
      const wish = openWish(db, storeId, memberId, now)
      if (wish) return reservationRecord(wish)
      const answer = latestAnswer(db, storeId, memberId, now)
      return answer ? { answer } : {}
    }),
    'POST /store/reservation/create': answers<typeof reservationApi.createReservation>(({ db, memberId, input, now }) => {
      const store = storeById(db, input.id('store_id'))
      const storeId = store.id
      mustTake(store, 'reservation')
      const day = input.text('reservation_date')
      const hour = input.text('reservation_time')
      const phone = input.text('contact_phone')
      if (!isDay(day) || !/^([01]\d|2[0-3]):[0-5]\d$/.test(hour)) refuse(REFUSED.badEntry, '请选择到店时间')
      const moment = momentOf(`${day} ${hour}:00`)
      if (!isOpen({ ...store, is_paused: 0 }, moment)) refuse(REFUSED.badEntry, '这个时间店里没有营业，换一个吧')
      if (!(moment > now)) refuse(REFUSED.badEntry, '这个时间已经过了，换一个吧')
      if (moment > now + FARTHEST) refuse(REFUSED.badEntry, '最多可以预约 30 天内的座位')
      if (!isCallbackPhone(phone)) refuse(REFUSED.badEntry, '请填写正确手机号')
      return db.transaction(() => {
        const wish = {
          day,
          hour,
          guests: input.integer('guest_count', 2, 1, 30),
          hall: input.oneOf('hall_type', ['大厅', '包间'], '大厅'),
          contact: input.text('contact_name', undefined, 20),
          phone,
          remark: input.text('remark', '', 200),
        }
        const openReservation = openWish(db, storeId, memberId, now)
        // The same wish sent twice is one; another one must not seem to be heard.
        if (openReservation && Object.entries(wish).some(([name, value]) => openReservation[name as keyof typeof wish] !== value))
          refuse(REFUSED.badEntry, '你在这家店已经有一个预约，先取消它再改')
        if (!openReservation && askedToday(db, 'reservation', memberId, store, now) >= MOST_A_DAY)
          refuse(REFUSED.badEntry, '今天在这家店预约得够多了，明天再来')
        const row = { ...wish, store_id: storeId, member_id: memberId, status: RESERVATION.pending, created_at: now }
        const reservation = reservationById(db, openReservation?.id ?? db.insert('reservation', row))!
        if (!openReservation) tellReserved(db, reservation, now)
        return reservationRecord(reservation)
      })
    }),
    'POST /store/reservation/cancel': answers<typeof reservationApi.cancelReservation>(({ db, memberId, input, now }) => {
      cancelReservation(db, input.id('reservation_id'), memberId, now)
      return { message: '预约已取消' }
    }),
  },
})
