import { requestClient } from '@/utils/request'

/** What the people at a stall see of their event. */
export interface OnsiteEvent {
  placement?: { title?: string; done?: number; claimed?: number; stock_left?: number }
  operator?: string
}

export interface OnsitePickup {
  id: number
  pickup_code: string
  user_id: number
  pickup_used_at: string
}

/** For whoever has the pass phrase, with an account or without. The page itself says what failed. */
export const campusOnsiteApi = {
  logIn: (token: string) => requestClient.post<OnsiteEvent>('/campus/qr/onsite-login', { token }, false, true),
  verify: (body: { token: string; code: string; idempotency_key: string }) =>
    requestClient.post<{ note?: string }>('/campus/qr/onsite-verify', body, false, true),
  getRecent: (token: string) => requestClient.get<{ list: OnsitePickup[] }>('/campus/qr/onsite-recent', { token }, false, true),
}
