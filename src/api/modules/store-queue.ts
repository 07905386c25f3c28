import type { Done, Id, PagedList } from '@/api/types'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'

/** A member's place in the queue of a store. */
export interface QueueTicket {
  queue_id: number
  queue_no: string
  /** 0 and 1 still wait, 2 sits, 5 was called and passed. */
  status: number
  status_text?: string
  /** Tables before this one. */
  ahead?: number
  /** The hour that was chosen, such as "18:00", until it has come: nobody is called before. */
  arrive_at?: string
  /** Minutes to wait. */
  estimate?: number
  /** Gold eggs for taking the number. */
  reward?: number
  /** Gold eggs that one more number would bring today. */
  next_reward?: number
  /** The last words that the store sent to whoever waits. */
  reminder?: string
  /** Why the number has ended, where nobody had called it. */
  reason?: string
  /** Where the party sits. */
  table_name?: string
  /** Where the member has checked in today, seen from this store. It goes once a day, and the eggs come with it; where nothing is said, with the number. */
  checked_in?: 'here' | 'elsewhere' | 'not_yet'
}

export interface BrandRoom {
  id: number
  name?: string
  type_text?: string
  description?: string
  /** 1 open, 2 full, 3 closed. */
  status?: number
  current_members?: number
  max_members?: number
  owner_nickname?: string
  /** A colour or gradient behind its picture. */
  coverBg?: string
  /** The shop in which it lies. */
  cover_image?: string
}

export interface QueueWish {
  store_id: Id
  party_size: number
  arrive_type: 'now' | 'slot'
  /** A full hour such as "18:00", or '' for now. */
  arrive_at: string
}

/** Waiting for a table, and the rooms that a brand lets. */
export const storeQueueApi = {
  getBrandRooms: (brandId: Id, query?: object) => requestClient.get<PagedList<BrandRoom>>(encodePath`/brand/${brandId}/rooms`, query),
  /** Whoever waits for its answer may see the number before, and is not held up: the button shows that it is on its way. */
  takeQueueNumber: (body: QueueWish, isSettled?: () => boolean) =>
    requestClient.request<QueueTicket>({ url: '/store/queue/take', method: 'POST', data: body, showLoading: false, isSettled }),
  /** With `include_closed` also a ticket that is no longer live. Without a ticket the answer has no `queue_no`. */
  getQueueStatus: (query: { store_id: Id; include_closed?: 1 }) => requestClient.get<Partial<QueueTicket>>('/store/queue/status', query),
  /** The same for a page that asks again and again: a lost answer is no news. */
  pollQueueStatus: (query: { store_id: Id; include_closed?: 1 }) =>
    requestClient.request<Partial<QueueTicket>>({ url: '/store/queue/status', data: query, silent401: true, silentFail: true }),
  cancelQueueNumber: (body: { queue_id: Id }) => requestClient.post<Done>('/store/queue/cancel', body),
}
