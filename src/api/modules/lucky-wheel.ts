import type { PagedList, PageQuery } from '@/api/types'
import { requestClient } from '@/utils/request'
import type { LuckyRecord } from './game'

export type LuckyPrizeType = 'integral' | 'coupon' | 'physical' | 'free_try' | 'thanks'

export interface LuckyWheelPrize {
  id: number
  name: string
  type: LuckyPrizeType
  /** Only of what there is a number of. */
  remaining_stock?: number
}

export interface LuckyWheelConfig {
  brand_name?: string
  description?: string
  /** In wheel order. */
  prizes: LuckyWheelPrize[]
  cost_per_draw?: number
  points_cost_per_draw?: number
  remaining_free?: number
  /** Further rules that this wheel has, in the server's words. */
  rules?: string[]
}

export interface LuckyWheelDrawResult {
  id: number
  /** Its place on the wheel. */
  prize_index?: number
  prize_id?: number
  prize_name?: string
  is_win: boolean
  need_address?: boolean
  description?: string
  remaining_free?: number
}

export interface LuckyWheelRecord extends LuckyRecord {
  prize_type: LuckyPrizeType
  /** 0 pending, 1 issued, 2 claimed, 3 shipping, 4 shipped; none where nothing was won. */
  prize_status?: number
  /** What doesn't fit into a day follows by itself. */
  eggs_to_come?: number
}

export interface LuckyWheelAddressForm {
  recordId: string
  name: string
  phone: string
  province: string
  city: string
  address: string
}

/** The platform's wheel without a brand, else the brand's. */
export const luckyWheelApi = {
  getLuckyWheelConfig: (brand_id: string, extra?: object) =>
    requestClient.get<LuckyWheelConfig>('/lucky-wheel/config', { brand_id, ...extra }),
  drawLuckyWheel: (brand_id: string, extra: { source: string; task_id: number; draw_type: 'free' | 'points'; idempotency_key?: string }) =>
    requestClient.request<LuckyWheelDrawResult>({
      url: '/lucky-wheel/draw',
      method: 'POST',
      data: { brand_id, ...extra },
      silentBizError: true,
    }),
  getLuckyWheelPrizes: (brand_id: string) => requestClient.get<{ list: LuckyWheelPrize[] }>('/lucky-wheel/prizes', { brand_id }),
  submitLuckyWheelAddress: (body: LuckyWheelAddressForm & { idempotency_key?: string }) =>
    requestClient.post<{ id: number }>('/lucky-wheel/address', body),
  getLuckyWheelRecords: (query: PageQuery & { brand_id?: string } = {}) =>
    requestClient.get<PagedList<LuckyWheelRecord>>('/lucky-wheel/records', query),
}
