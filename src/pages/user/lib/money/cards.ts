/** How card numbers are shown, and what a card that is added must look like. */
import { BANKS } from '@/subjects/eggs/banks'
import { ENGLISH, getLocale, type TextKeys } from '@/utils/i18n'
import { isMobile } from '@/utils/phone'

/** The two ends of a number; the server sends no more of it. */
export const maskCard = (givenNumber?: string | null, number = givenNumber ?? ''): string =>
  number.length > 8 ? `${number.slice(0, 4)} **** **** ${number.slice(-4)}` : number

/** What is typed in groups of four, and dots for the groups that wait. A longer number ends in a longer group. */
export function previewCard(typed: string): string {
  const digits = typed.replace(/\D/g, '')
  return [0, 4, 8, 12].map((start) => digits.slice(start, start < 12 ? start + 4 : undefined) || '••••').join(' ')
}

export const bankName = (code: string): string => BANKS[code]?.[getLocale() === ENGLISH ? 1 : 0] ?? ''

export const emptyCard = () => ({
  bank: '',
  holder: '',
  idCard: '',
  number: '',
  phone: '',
  code: '',
  isDefault: false,
  hasAgreed: false,
})
export type CardForm = ReturnType<typeof emptyCard>

export const isReady = ({ bank, holder, idCard, number, phone, code, hasAgreed }: CardForm): boolean =>
  hasAgreed && [bank, holder, idCard, number, phone, code].every((text) => text.trim())

/** The key of what is wrong first. */
export function cardProblem({ bank, holder, idCard, number, phone, code, hasAgreed }: CardForm): TextKeys['bankCardAddPage'] | undefined {
  if (!bank) return 'bankPlaceholder'
  if (!holder.trim()) return 'fillHolderName'
  if (!/^\d{17}[\dXx]$/.test(idCard)) return 'invalidIdCard'
  if (!/^\d{16,19}$/.test(number)) return 'invalidCardNumber'
  if (!isMobile(phone)) return 'invalidPhone'
  if (!/^\d{6}$/.test(code)) return 'invalidCode'
  return hasAgreed ? undefined : 'needAgree'
}
