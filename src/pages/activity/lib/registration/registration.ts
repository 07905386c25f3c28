/** How a registration is shown in the list and on its voucher. */
import { REGISTRATION } from '@/api/codes/registration'
import type { RegistrationRecord, RegistrationVoucher } from '@/api/modules/registration'
import { t, textsOf, type TextKeys } from '@/utils/i18n'
import { sayEnds, sayMoment, saySpan } from '@/utils/say-time'

const say = textsOf('myRegistrationsPage')
const STATUS: Record<number, [text: TextKeys['myRegistrationsPage'], tone: string]> = {
  [REGISTRATION.joined]: ['statusJoined', 'is-good'],
  [REGISTRATION.cancelled]: ['statusCancelled', ''],
  [REGISTRATION.completed]: ['statusCompleted', 'is-brand'],
}

/** Undefined where the server names none. */
const stateOf = ({ status }: RegistrationRecord | RegistrationVoucher) => ((status ?? '') === '' ? undefined : Number(status))

/** Also where the server does not say that it is too late. */
const canCancel = (record: RegistrationRecord | RegistrationVoucher) =>
  stateOf(record) === REGISTRATION.joined && record.can_cancel !== false

export function registrationRow(record: RegistrationRecord) {
  const { id, status, start_time, end_time, created_at } = record
  const [name, tone] = STATUS[stateOf(record) ?? -1] ?? []
  // It may have come round again since.
  const isMissed = stateOf(record) === REGISTRATION.joined && !canCancel(record)
  const over = record.activity_is_open ? isMissed && 'roundEnded' : 'activityEnded'
  return {
    id,
    activityId: record.activity_id || record.activity?.id || 0,
    title: record.activity_title || record.title || say('activityFallback'),
    cover: record.cover_image,
    tone: tone ?? '',
    statusText: name ? say(name) : String(status ?? ''),
    time: start_time ? `${say('activityTime')}: ${sayEnds(start_time, end_time).filter(Boolean).join(' - ')}` : '',
    line: [created_at && say('registeredAtLine', { time: sayMoment(created_at) }), id && say('registrationNo', { no: id })]
      .filter(Boolean)
      .join(' · '),
    isOpen: !!record.activity_is_open,
    over: over && say(over),
    canCancel: canCancel(record),
    hasActions: stateOf(record) === REGISTRATION.joined || !!record.activity_is_open,
  }
}

export const maskPhone = (phone = '') => (phone.length < 7 ? phone : `${phone.slice(0, 3)}****${phone.slice(-4)}`)

export function voucherView(voucher: RegistrationVoucher) {
  const { registration_id, needs_verify, checked_in, checked_in_at = '', verify_code = '' } = voucher
  const isCancelled = stateOf(voucher) === REGISTRATION.cancelled
  const isOnSite = Number(needs_verify ?? 1) === 1
  const rows = [
    ['registrationNo', registration_id],
    ['realName', voucher.real_name],
    ['phone', maskPhone(voucher.phone)],
    ['reward', isCancelled ? '' : voucher.reward_text],
  ] as const
  return {
    id: registration_id!,
    activityId: voucher.activity_id,
    title: voucher.activity_title,
    cover: voucher.cover_image,
    time: saySpan(voucher.time_text),
    place: voucher.location_text,
    isOnSite,
    isCancelled,
    isUsed: !!checked_in,
    isOver: !!voucher.is_over,
    // Whoever has cancelled must have nothing to show at the door.
    code: isCancelled ? '' : verify_code,
    band: isCancelled
      ? t('voucherPage.cancelled')
      : checked_in
        ? t('voucherPage.checkedInAt', { time: sayMoment(checked_in_at) })
        : stateOf(voucher) === REGISTRATION.completed
          ? say('statusCompleted')
          : t(`voucherPage.${voucher.is_over ? 'over' : isOnSite ? 'notCheckedIn' : 'onlineNoVerify'}`),
    rows: rows.filter(([, value]) => value).map(([name, value]) => ({ name: t(`voucherPage.${name}`), value: value! })),
    canCancel: canCancel(voucher),
  }
}
