/** Hands in a ticket that was scanned on the home page. */
import { ticketApi, type TicketIntake } from '@/api/modules/ticket'
import { numberOf, textOf } from '@/utils/fields'
import { requestKeys } from '@/utils/request-key'
import { coinsIn, stateOfRefusal, tailOf, TICKET_ANSWERS, type HomeScanResult } from '@/subjects/sales/tickets'
import { isRefusal, reasonOr, type ApiRequestError } from '@/utils/request'

/** Printed codes come with blanks and hyphens between their parts. */
export const normalizeCode = (code: string) => code.trim().toUpperCase().replace(/[\s-]/g, '')
export const isTicketCode = (code: string) => /^\d{14,}$/.test(code) || /^[A-Z]\d{15,}$/.test(code)

const readBalance = async ({ balance }: TicketIntake): Promise<number | null> =>
  coinsIn(await ticketApi.getTicketBalance().catch(() => undefined)) ?? coinsIn(balance)

let once = requestKeys()

/** Nothing when the server does not take the code for a ticket. Fails when nobody knows whether it got there. */
export async function submitTicket(code: string): Promise<HomeScanResult | undefined> {
  try {
    const answer = (await ticketApi.submitTicketIntake(once({ code, device: 'miniprogram', source: 'scanner' }))) ?? {}
    // It was heard: the same code once more is a new scan.
    once = requestKeys()
    const state = TICKET_ANSWERS.find((one) => one === answer.status)
    if (!state) return undefined
    const isOk = state === 'ok'
    return {
      state,
      ticketTypeName: textOf(answer.ticket_type_name),
      faceValue: numberOf(answer.face_value),
      goldEggs: isOk ? numberOf(answer.gold_eggs) : 0,
      code,
      tail: (!isOk && textOf(answer.code_tail)) || tailOf(normalizeCode(code)),
      apiText: textOf(answer.status_text || answer.message),
      balance: isOk ? await readBalance(answer) : null,
      at: Date.now(),
      storeId: numberOf(answer.store_id),
    }
  } catch (error) {
    if ((error as ApiRequestError | null)?.bizCode === undefined) {
      // Turned away by its status alone: this server takes no tickets, or not from here.
      if (isRefusal(error)) return undefined
      throw error
    }
    const apiText = reasonOr(error, '')
    const state = stateOfRefusal(apiText)
    return state === 'unknown'
      ? undefined
      : {
          state,
          ticketTypeName: '',
          faceValue: 0,
          goldEggs: 0,
          code,
          tail: tailOf(normalizeCode(code)),
          apiText,
          balance: null,
          at: Date.now(),
          storeId: 0,
        }
  }
}
