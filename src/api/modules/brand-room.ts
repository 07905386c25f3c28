import type { Done, Id } from '@/api/types'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'
import type { BrandRoom } from './store-queue'

export interface BrandRoomMember {
  user_id: number
  nickname?: string
  avatar?: string
  /** Behind the first character of their name. */
  avatarBg?: string
  joined_at?: string
  /** 1 is the owner. */
  role?: number
}

export interface RoomReward {
  /** "points" are gold eggs, all else is a coupon. */
  reward_type?: string
  reward_value?: number
}

export interface RoomRewardConfig {
  inviter_reward?: RoomReward
  invitee_reward?: RoomReward
}

export interface BrandRoomRecord extends BrandRoom {
  is_member?: boolean
  /** Where everybody meets. */
  store?: { id: number; name: string; address: string }
  members?: BrandRoomMember[]
  reward_config?: RoomRewardConfig
}

/** Rooms of a brand in which friends gather; `storeQueueApi.getBrandRooms` lists them. */
export const brandRoomApi = {
  getRoom: (brandId: Id, roomId: Id) => requestClient.get<BrandRoomRecord>(encodePath`/brand/${brandId}/rooms/${roomId}`),
  /** With the code of whoever invited, both get what the room promises. */
  join: (brandId: Id, roomId: Id, body: { invite_code: string }) =>
    requestClient.post<Done>(encodePath`/brand/${brandId}/rooms/${roomId}/join`, body),
  invite: (brandId: Id, roomId: Id) => requestClient.post<{ invite_code?: string }>(encodePath`/brand/${brandId}/rooms/${roomId}/invite`),
}
