/** What became of a scanned ticket, and how it is told. */
import { ticketApi, type TicketIntake } from '@/api/modules/ticket'
import { isPlainObject, numberOf, textOf } from '@/utils/fields'

/** Read by the ticket page, which shows the result and removes it. */
export const HOME_SCAN_RESULT_KEY = 'home_scan_ticket_result'

const KEPT_STATES = ['ok', 'duplicate', 'not_member_store', 'not_in_ledger'] as const
export type TicketState = (typeof KEPT_STATES)[number] | 'unknown' | 'fail'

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

const LOOKS: Record<TicketState, { icon: string; tone: string; key: string }> = {
  ok: { icon: 'checkmarkempty', tone: 'success', key: 'Ok' },
  duplicate: { icon: 'info', tone: 'info', key: 'Duplicate' },
  not_member_store: { icon: 'location', tone: 'warning', key: 'NotMemberStore' },
  not_in_ledger: { icon: 'list', tone: 'warning', key: 'NotInLedger' },
  unknown: { icon: 'closeempty', tone: 'danger', key: 'Unknown' },
  fail: { icon: 'closeempty', tone: 'danger', key: 'Fail' },
}
export const lookOf = (state: TicketState) => LOOKS[state] ?? LOOKS.fail

/** Printed codes come with blanks and hyphens between their parts. */
export const normalizeCode = (code: string) => code.trim().toUpperCase().replace(/[\s-]/g, '')
export const isTicketCode = (code: string) => /^\d{14,}$/.test(code) || /^[A-Z]\d{15,}$/.test(code)
const tailOf = (code: string) =>
  normalizeCode(code)
    .replace(/[^A-Z\d]/g, '')
    .slice(-6)

/** Servers tell some outcomes only in the words of a refusal. */
export function stateOfRefusal(message: string): TicketState {
  if (message.includes('已录入')) return 'duplicate'
  if (message.includes('台账') && message.includes('未在')) return 'not_in_ledger'
  if (message.includes('号段') || message.includes('合作门店')) return 'not_member_store'
  return message.includes('票种') ? 'unknown' : 'fail'
}

const finite = (value: unknown) =>
  value === undefined || value === null || value === '' || !Number.isFinite(Number(value)) ? null : Number(value)

async function readBalance({ balance }: TicketIntake): Promise<number | null> {
  const current = await ticketApi.getTicketBalance().catch(() => undefined)
  return finite(current?.ad_integral) ?? finite(isPlainObject(balance) ? balance.ad_integral : balance)
}

/** Nothing when the server does not take the code for a ticket. */
export async function submitTicket(code: string): Promise<HomeScanResult | undefined> {
  try {
    const answer = (await ticketApi.submitTicketIntake({ code, device: 'miniprogram', source: 'scanner' })) ?? {}
    const state = KEPT_STATES.find((known) => known === answer.status)
    if (!state) return undefined
    const isOk = state === 'ok'
    return {
      state,
      ticketTypeName: textOf(answer.ticket_type_name),
      faceValue: numberOf(answer.face_value),
      goldEggs: isOk ? numberOf(answer.gold_eggs) : 0,
      code,
      tail: (!isOk && textOf(answer.code_tail)) || tailOf(code),
      apiText: textOf(answer.status_text || answer.message),
      balance: isOk ? await readBalance(answer) : null,
      at: Date.now(),
      storeId: numberOf(answer.store_id),
    }
  } catch (error) {
    const apiText = textOf((error as { message?: string } | undefined)?.message)
    const state = stateOfRefusal(apiText)
    return state === 'unknown' || state === 'fail'
      ? undefined
      : {
          state,
          ticketTypeName: '',
          faceValue: 0,
          goldEggs: 0,
          code,
          tail: tailOf(code),
          apiText,
          balance: null,
          at: Date.now(),
          storeId: 0,
        }
  }
}
