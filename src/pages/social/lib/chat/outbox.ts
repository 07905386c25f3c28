/** Messages that the server has not taken yet. The device keeps them, so that none is lost with the page or the app. */
import { isPlainObject, numberIn, recordOf, rowsOf, textIn, type PlainRecord } from '@/utils/fields'
import { readStorageSafe, removeStorageSafe, writeStorageSafe } from '@/utils/storage'
import { UNSENT } from '@/utils/unsent'

export interface Unsent {
  /** Its place among them, below 0. */
  id: number
  msg_type: string
  content: string
  extra: PlainRecord
  created_at: string
  key: string
}

const KEY = UNSENT.chatMessages
/** In one conversation. */
const MOST = 50

const readAll = () => recordOf(readStorageSafe<unknown>(KEY, undefined))

export const readUnsent = (conversation: string): Unsent[] =>
  rowsOf(readAll()[conversation])
    .filter((row) => numberIn(row, 'id') < 0 && textIn(row, 'key'))
    .map((row) => ({
      id: numberIn(row, 'id'),
      msg_type: textIn(row, 'msg_type'),
      content: textIn(row, 'content'),
      extra: isPlainObject(row.extra) ? row.extra : {},
      created_at: textIn(row, 'created_at'),
      key: textIn(row, 'key'),
    }))

export function keepUnsent(conversation: string, messages: Unsent[]): void {
  const all = { ...readAll(), [conversation]: messages.slice(-MOST) }
  if (!messages.length) delete all[conversation]
  if (Object.keys(all).length) writeStorageSafe(KEY, all)
  else removeStorageSafe(KEY)
}
