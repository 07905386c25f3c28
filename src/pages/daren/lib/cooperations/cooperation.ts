/** A brand's cooperation as the pages tell it; a record may name its fields in one of two ways. */
import type { CooperationRecord } from '@/api/modules/daren'
import { sayDay } from '@/utils/say-time'

type Served = CooperationRecord & {
  brand_name?: string
  task_title?: string
  cooperation_type?: string
  reward_amount?: number
  commission?: number
}

/** Each status with its colour; the pages have words of their own for it. */
export const TONES: Record<string, string> = {
  pending: 'is-warn',
  negotiating: 'is-warn',
  active: 'is-info',
  reviewing: 'is-info',
  completed: 'is-good',
}

/** Whether the brand waits for the creator's answer. */
export const isOffer = (status = '') => status === 'pending' || status === 'negotiating'
/** Whether something is still going on. */
export const isUnderWay = (status = '') => isOffer(status) || status === 'active'

export const brandOf = (record: Served) => record.merchant_name || record.brand_name || ''
export const titleOf = (record: Served) => record.title || record.task_title || ''
export const kindOf = (record: Served) => record.type || record.cooperation_type || ''
export const rewardOf = (record: Served) => record.reward || record.reward_amount || 0
export const shareOf = (record: Served) => record.commission_rate ?? record.commission ?? 0

/** Empty without either end. */
export const periodOf = ({ start_time, end_time }: CooperationRecord) =>
  start_time || end_time ? `${sayDay(start_time)} - ${sayDay(end_time)}` : ''

export const BOARDS = ['ongoing', 'pending', 'completed', 'rejected'] as const
export type Board = (typeof BOARDS)[number]

/** What came to nothing stands with what was turned down; all else that is neither open nor done goes on. */
export const boardOf = ({ status }: CooperationRecord): Board =>
  status === 'pending' || status === 'completed' || status === 'rejected' ? status : status === 'cancelled' ? 'rejected' : 'ongoing'
