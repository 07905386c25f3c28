/** The reservations of one day: what is looked for, one of them in full, and the steps from the question to the empty table. */
import { ref, shallowRef } from 'vue'
import { RESERVATION } from '@/api/codes/reservation'
import { bodyOf } from '@/api/helpers'
import { staffFloorApi, type ReservationAction, type StaffReservation, type StaffReservationFigures } from '@/api/modules/staff-floor'
import { confirmDialog } from '@/utils/dialog'
import { t, textsOf } from '@/utils/i18n'
import { dayText } from '@/utils/server-time'
import { useDesk } from './useDesk'
import { useOpenRow } from './useOpenRow'
import { useRowReader } from './useRowReader'
import { useRowSteps } from './useRowSteps'
import { useSoughtWords } from './useSoughtWords'
import { useTableChoice } from './useTableChoice'

const say = textsOf('staffReservationsPage')

interface Look {
  tone: string
  next?: ReservationAction
}
const LOOKS: Record<number, Look> = {
  [RESERVATION.pending]: { tone: 'is-warn', next: 'confirm' },
  [RESERVATION.confirmed]: { tone: 'is-info', next: 'arrived' },
  [RESERVATION.arrived]: { tone: 'is-good', next: 'complete' },
  [RESERVATION.cancelled]: { tone: 'is-bad' },
  [RESERVATION.done]: { tone: '' },
}
export const lookOf = ({ status }: StaffReservation): Look => LOOKS[Number(status)] ?? { tone: '' }

export function useReservationDesk() {
  const date = ref(dayText())
  const status = ref('')
  const { keyword, soughtFor } = useSoughtWords()
  const desk = useDesk<StaffReservation, StaffReservationFigures>(
    (place, page, isQuiet) => {
      const wish = { ...place, date: date.value, status: status.value, keyword: soughtFor(page, isQuiet), page, per_page: 50 }
      return staffFloorApi.getReservations(wish, isQuiet)
    },
    {
      isLive: true,
      open: (query) => {
        if (query.date) date.value = query.date
      },
      keepsStore: true,
      failure: '加载预订失败:',
    },
  )
  const { items, place, canManage } = desk

  /** Whoever waits for an answer comes before whoever is expected. */
  const { openedId, openId } = useOpenRow(items, () => {
    const first = (which: number) => items.value.find((row) => Number(row.status) === which)
    return canManage.value ? (first(RESERVATION.pending) ?? first(RESERVATION.confirmed)) : undefined
  })

  const shown = shallowRef<StaffReservation>()
  const openDetail = useRowReader(
    ({ id }: StaffReservation) => staffFloorApi.getReservation(id, { brand_id: place.value.brand_id }),
    (answer, row) => {
      shown.value = bodyOf(answer).reservation ?? row
    },
    { failure: '加载预订详情失败:' },
  )

  const { isActing, step } = useRowSteps(desk.reload)
  const send = ({ id }: StaffReservation, action: ReservationAction, more: { reason?: string; table_id?: number } = {}) =>
    step(id, async (once) => {
      const answer = await staffFloorApi.actOnReservation(id, once({ brand_id: place.value.brand_id, action, ...more }))
      const { reservation } = bodyOf(answer)
      if (reservation) items.value = items.value.map((row) => (Number(row.id) === Number(id) ? reservation : row))
      // Whoever was tapped meanwhile stays open.
      if (openedId.value === id) openedId.value = 0
    })

  const tables = useTableChoice<StaffReservation>(
    ({ store_id }) => staffFloorApi.getReservationTables({ ...place.value, store_id: store_id || place.value.store_id }),
    ({ contact_name, guest_count = 0 }) => ({ name: contact_name || say('guest'), count: guest_count }),
    (row, table_id) => send(row, 'arrived', { table_id }),
  )

  const declining = shallowRef<StaffReservation>()
  async function decline(reason: string) {
    if (declining.value && (await send(declining.value, 'decline', { reason }))) declining.value = undefined
  }

  async function act(row: StaffReservation, action: ReservationAction): Promise<void> {
    if (action === 'arrived') return void tables.ask(row)
    if (action === 'decline') return void (declining.value = row)
    const { contact_name, guest_count = 0, reservation_time } = row
    const isSure = await confirmDialog({
      title: say(`${action}Title`),
      note: say(`${action}Note`, { name: contact_name || say('guest'), n: guest_count, time: reservation_time || say('anyTime') }),
      yes: say(action),
      no: t('staffFloor.keep'),
    })
    if (isSure) await send(row, action)
  }

  return { ...desk, date, status, keyword, openId, openedId, shown, openDetail, isActing, act, tables, declining, decline }
}
