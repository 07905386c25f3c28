import type { Flag } from '@/api/types'
import { requestClient } from '@/utils/request'

/** The member's welfare chest today. */
export interface ChestStatus {
  /** Any other word than these means that the next opening needs a video. */
  next_action: 'free' | 'video' | 'limit' | (string & {})
  next_reward: number
  next_seq: number
  opened_today_count: number
  /** Seconds to wait after an opening, and now. */
  countdown_seconds: number
  cooldown_remaining: number
  next_open_at: string
  video_reward_min: number
  video_reward_max: number
  daily_limit: number
  ad_unit_id: string
  /** Goes back as `video_watch_id`. */
  video_watch_token: string
}

/** A reward for so many tasks done today; `done` tells how many there are. */
export interface LadderStep {
  count: number
  reward_integral: number
  can_claim: boolean
  claimed?: boolean
  done?: number
}

export interface WelfareStatus {
  chest: Partial<ChestStatus> & { can_open?: boolean; opened_today?: Flag }
  ladder: LadderStep[]
  cash_withdraw_enabled: Flag
}

export interface WatchedVideo {
  video_completed: true
  video_watch_id: string
  video_watched_seconds: number
}
export interface ChestOpening {
  reward_integral: number
  opened_seq: number
  next_open_at: string
}

/** Small gifts of each day. The pages that call show by themselves that something runs, and why it failed. */
const claim = <Answer,>(url: string, data: object) =>
  requestClient.request<Answer>({ url, method: 'POST', data, showLoading: false, silentBizError: true })

export const welfareApi = {
  /** Asked for in the background: no message, and no way to the login page. */
  getChestStatus: () => requestClient.request<WelfareStatus>({ url: '/welfare/chest-status', silent401: true, silentFail: true }),
  /** A repeated key opens nothing again. */
  openChest: (idempotencyKey: string, video?: WatchedVideo) =>
    claim<ChestOpening>('/welfare/chest/open', { idempotency_key: idempotencyKey, ...video }),
  claimLadderReward: (count: number) => claim<{ reward_integral: number }>('/welfare/ladder/claim', { count }),
}
