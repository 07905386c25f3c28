/** The last tickets that were handed in on this device, the newest first. */
import { numberIn, rowsOf, textIn } from '@/utils/fields'
import { TICKET_INTAKE_HISTORY_KEY } from '@/subjects/members/member-keys'
import { clockText, dayText } from '@/utils/server-time'
import { readStorageSafe, writeStorageSafe } from '@/utils/storage'
import { lookOf, type TicketState } from '@/subjects/sales/tickets'

const MOST = 20

export interface TicketIntakeHistoryEntry {
  state: TicketState
  tail: string
  goldEggs: number
  faceValue: number
  ticketTypeName: string
  /** "03-05 09:07" */
  timeText: string
  at: number
}

export function readHistory(): TicketIntakeHistoryEntry[] {
  let stored: unknown = readStorageSafe<unknown>(TICKET_INTAKE_HISTORY_KEY, '')
  try {
    if (typeof stored === 'string') stored = JSON.parse(stored)
  } catch {
    return []
  }
  return rowsOf(stored)
    .slice(0, MOST)
    .map((entry) => ({
      state: textIn(entry, 'state') as TicketState,
      tail: textIn(entry, 'tail'),
      goldEggs: numberIn(entry, 'goldEggs'),
      faceValue: numberIn(entry, 'faceValue'),
      ticketTypeName: textIn(entry, 'ticketTypeName'),
      timeText: textIn(entry, 'timeText'),
      at: numberIn(entry, 'at'),
    }))
}

export function addToHistory(
  entries: TicketIntakeHistoryEntry[],
  entry: Omit<TicketIntakeHistoryEntry, 'timeText'>,
): TicketIntakeHistoryEntry[] {
  const timeText = `${dayText(entry.at).slice(5)} ${clockText(entry.at)}`
  const keptEntries = [{ ...entry, timeText }, ...entries].slice(0, MOST)
  writeStorageSafe(TICKET_INTAKE_HISTORY_KEY, JSON.stringify(keptEntries))
  return keptEntries
}

/** The key of the words for a state, as in "stateOkTitle". */
export const stateKey = (state: TicketState) => `ticketIntakePage.state${lookOf(state).key}` as const
