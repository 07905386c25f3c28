import type { Flag, Id } from '@/api/types'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'

/** What a creator says about an account elsewhere beyond its name and followers. */
export interface DarenCardExtra {
  /** What one piece of work costs, in yuan. */
  price?: number
  tags?: string[]
  description?: string
  bio?: string
}

/** An account that a creator runs on another platform, as brands see it. */
export interface DarenCard {
  id: number
  nickname: string
  /** A code of `subjects/creators/creator-platforms`, or one that has gone out of use. */
  platform: string
  platform_name?: string
  card_url?: string
  fans_count?: number
  /** The same count under the name that lists read. */
  followers?: number
  avatar_url?: string
  is_default?: Flag
  extra_data?: DarenCardExtra
  // Only in some answers, or the same under other names
  url?: unknown
  link?: unknown
  avatar?: unknown
  price?: unknown
  tags?: unknown
  description?: unknown
}

/** Without a picture the stored one stays. */
export type DarenCardDraft = Omit<DarenCard, 'id' | 'followers'>

export const darenCardApi = {
  listDarenCards: () => requestClient.get<{ list: DarenCard[] }>('/daren-cards'),
  getDarenCard: (id: Id) => requestClient.get<DarenCard>(encodePath`/daren-cards/${id}`),
  addDarenCard: (card: DarenCardDraft) => requestClient.post<DarenCard>('/daren-cards', card),
  updateDarenCard: (id: Id, card: DarenCardDraft) => requestClient.put<DarenCard>(encodePath`/daren-cards/${id}`, card),
  setDefaultDarenCard: (id: Id) => requestClient.post<DarenCard>(encodePath`/daren-cards/${id}/default`),
  deleteDarenCard: (id: Id) => requestClient.delete<DarenCard>(encodePath`/daren-cards/${id}`),
}
