import type { Flag, Id } from '@/api/types'
import { requestClient } from '@/utils/request'

/** Whoever the member wants to write to, and whether they may. */
export interface PrivateContact {
  nickname?: string
  avatar?: string
  can_open?: Flag
  can_send?: Flag
  /** Why not. */
  permission_hint?: string
}

/** Messages between two members. */
export const privateChatApi = {
  getPrivateContact: (target: { to_user_id: Id } | { merchant_id: Id }) =>
    requestClient.get<PrivateContact | null>('/private-chat/contact', target),
}
