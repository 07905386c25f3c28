/** What may become of a paper ticket that is handed in, on the home page and on its own. */
import type { KeyPart } from '@/utils/i18n'
import { isPlainObject } from '@/utils/fields'

/** Read by the ticket page, which shows the result and removes it. */
export const HOME_SCAN_RESULT_KEY = 'home_scan_ticket_result'

/** What an answer says of a ticket. Any other word means that it is none. */
export const TICKET_ANSWERS = ['ok', 'duplicate', 'not_member_store', 'not_in_ledger'] as const
export type TicketState = (typeof TICKET_ANSWERS)[number] | 'unknown' | 'fail'

export interface HomeScanResult {
  state: TicketState
  ticketTypeName: string
  /** In yuan. */
  faceValue: number
  goldEggs: number
  code: string
  tail: string
  apiText: string
  balance: number | null
  at: number
  storeId: number
}

const LOOKS: Record<TicketState, { icon: string; tone: string; key: KeyPart<'ticketIntakePage', 'state', 'Title'> }> = {
  ok: { icon: 'checkmarkempty', tone: 'success', key: 'Ok' },
  duplicate: { icon: 'info', tone: 'info', key: 'Duplicate' },
  not_member_store: { icon: 'location', tone: 'warning', key: 'NotMemberStore' },
  not_in_ledger: { icon: 'list', tone: 'warning', key: 'NotInLedger' },
  unknown: { icon: 'closeempty', tone: 'danger', key: 'Unknown' },
  fail: { icon: 'closeempty', tone: 'danger', key: 'Fail' },
}
export const lookOf = (state: TicketState) => LOOKS[state] ?? LOOKS.fail

/** The last signs of a code, by which one knows the ticket again. */
export const tailOf = (code: string) => code.replace(/[^a-z\d]/gi, '').slice(-6)

/** Servers tell some outcomes only in the words of a refusal. */
export function stateOfRefusal(message: string): TicketState {
  if (message.includes('已录入')) return 'duplicate'
  if (message.includes('台账') && message.includes('未在')) return 'not_in_ledger'
  if (message.includes('号段') || message.includes('合作门店')) return 'not_member_store'
  return message.includes('票种') ? 'unknown' : 'fail'
}

/** The ad coins that an answer names, by themselves or in a record; null where it names none. */
export function coinsIn(balance: unknown): number | null {
  const coins = isPlainObject(balance) ? balance.ad_integral : balance
  return coins === undefined || coins === null || coins === '' || !Number.isFinite(Number(coins)) ? null : Number(coins)
}
