/** What the form of an activity asks for, and whether it is filled in. */
import type { RegistrationForm } from '@/api/modules/registration'
import { numberOf } from '@/utils/fields'
import { t, type TextKeys } from '@/utils/i18n'
import { sayMoment, saySpan } from '@/utils/say-time'
import { statusOfNumber, TONES, type ActivityStatus } from '../activity/activity'

const NAMES = ['real_name', 'phone', 'remark'] as const
export type FieldName = (typeof NAMES)[number]
/** Those that show, and whether each must be filled in. */
export type Fields = Partial<Record<FieldName, boolean>>

export function fieldsIn(form?: RegistrationForm): Fields {
  const list = form?.fields ?? []
  if (!list.length) return { real_name: false, phone: false, remark: false }
  const knownFields = list.filter(({ name }) => NAMES.includes(name as FieldName))
  return Object.fromEntries(knownFields.map(({ name, required }) => [name, !!required]))
}

export const isPhone = (text: string) => /^1\d{10}$/.test(text.trim())

const MISSING = { real_name: 'nameRequired', phone: 'phoneRequired', remark: 'remarkRequired' } as const

/** The first thing that keeps the form from being sent, as the name of its words. */
export function problemIn(fields: Fields, words: Record<FieldName, string>): TextKeys['activityRegistrationPage'] | '' {
  const isMissing = (name: FieldName) => fields[name] && !words[name].trim()
  if (isMissing('real_name')) return MISSING.real_name
  if (words.phone.trim() && !isPhone(words.phone)) return 'phoneInvalid'
  const missing = NAMES.find(isMissing)
  return missing ? MISSING[missing] : ''
}

function statusIn({ time_status, status }: RegistrationForm): ActivityStatus {
  if (time_status) return time_status in TONES ? (time_status as ActivityStatus) : 'disabled'
  return statusOfNumber(status) ?? 'disabled'
}

function timeIn({ start_time_text, end_time_text, start_time = '', end_time = '' }: RegistrationForm): string {
  if (start_time_text && end_time_text) return `${start_time_text} - ${end_time_text}`
  if (start_time && end_time) return saySpan(`${start_time} - ${end_time}`)
  return start_time || !end_time ? sayMoment(start_time) : `${t('activityPromotionPage.timeUntil')} ${sayMoment(end_time)}`
}

export function summaryOf(form: RegistrationForm = {}) {
  return {
    title: form.activity_title || form.activity_name || t('activityRegistrationPage.titleFallback'),
    cover: form.cover_image ?? '',
    time: timeIn(form),
    statusText: form.time_status_text || form.status_text || '',
    tone: form.block_reason && statusIn(form) === 'ongoing' ? 'is-warn' : TONES[statusIn(form)],
  }
}

/** Where the member stands: nothing to undo once they have been there. */
export const ownIn = ({ has_registered, my_status, my_registration_id, can_cancel }: RegistrationForm = {}) => ({
  isRegistered: Number(has_registered) === 1 || String(my_status ?? '') === '0',
  id: numberOf(my_registration_id),
  canCancel: numberOf(my_registration_id) > 0 && can_cancel !== false,
})
