import type { Done, Id, PagedList, PageQuery } from '@/api/types'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'

/** What one order was about: shown to its member, and to the friends they share it with. */
export interface ConsumerReportCard {
  id: number
  user_id?: number
  /** Only in the member's own view. */
  order_no?: string
  /** In yuan. */
  cash_amount: number
  points_amount: number
  /** How many goods the member's balance buys. */
  redeemable_count: number
  recommended_benefit?: { name: string }
  recommended_benefit_name?: string
  lines?: { key: string; text: string }[]
  generated_at?: string
  created_at?: string
  /** Who sends it. */
  sender?: { nickname: string; avatar: string }
  /** What the order was for. */
  product?: { id: number; name: string; image: string; source: string }
  /** Whose friends they are who come by this card. */
  share?: { invite_code?: string; inviter_user_id?: number }
}

/** What came of sharing it. */
export interface ReportCardReceipt {
  share_count: number
  registered_count: number
  consumption_count: number
}

interface Place {
  latitude?: number
  longitude?: number
}

const placeQuery = ({ latitude, longitude }: Place = {}) => ({ latitude: latitude || 0, longitude: longitude || 0 })

/** One card is asked for quietly: that it is not there, or not one's own, is no failure to the pages. */
export const reportCardApi = {
  getMyReportCards: (query?: PageQuery) => requestClient.get<PagedList<ConsumerReportCard>>('/consumer-report-cards/mine', query),
  getReportCardByOrder: (orderId: Id, orderType = 'integral', place?: Place) =>
    requestClient.get<ConsumerReportCard>(
      encodePath`/consumer-report-cards/by-order/${orderId}`,
      { order_type: orderType, ...placeQuery(place) },
      true,
      true,
    ),
  getReportCard: (cardId: Id, place?: Place) =>
    requestClient.get<ConsumerReportCard>(encodePath`/consumer-report-cards/${cardId}`, placeQuery(place), true, true),
  getReportCardPreview: (cardId: Id) =>
    requestClient.get<ConsumerReportCard>(encodePath`/consumer-report-cards/${cardId}/preview`, {}, true, true),
  getReportCardReceipt: (cardId: Id) =>
    requestClient.get<ReportCardReceipt>(encodePath`/consumer-report-cards/${cardId}/receipt`, {}, true, true),
  shareReportCard: (cardId: Id, channel = 'friend') =>
    requestClient.request<Done>({
      url: encodePath`/consumer-report-cards/${cardId}/share`,
      method: 'POST',
      data: { channel },
      headers: { isSilent: true },
      silent401: true,
      silentFail: true,
    }),
}
