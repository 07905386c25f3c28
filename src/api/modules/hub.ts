import { requestClient } from '@/utils/request'

export interface HubModule {
  id: number
  /** What kind of task it is; the page's `module-kinds` lists them. */
  type: string
  title: string
  description: string
  reward?: string
  sort_order?: number
  disabled?: boolean
  brand_id?: number
  config?: { url?: string }
  coupon_info?: { discount?: string; condition?: string }
  /** The name of what the shop hands over. */
  benefit?: string
  label?: string
}

export interface HubHeader {
  logo: string
  name: string
  description: string
  title: string
  store_name: string
  background?: string
}

/** Behind the code of a shop: small tasks, and what they bring. */
export interface HubRecord {
  header: HubHeader
  modules: HubModule[]
  /** By module: "completed", "disabled", "processing" or "pending"; none for what can be done. */
  user_module_status: Record<string, string>
  /** Unknown where the server doesn't count. */
  benefit_stats: { completed?: number; total?: number; points?: number }
  verify_code: string
  /** Until then the code is good. */
  verify_until?: string
  campaign_id: number
  /** Why nothing can be done here any more. */
  closed_reason?: string
}

export interface HubGain {
  message?: string
  points?: number
  coupon?: string
  benefit?: string
}

interface Place {
  qr_code_id: number
  campaign_id: number
}

export const hubApi = {
  /** The record lies one level deeper. Whoever only looks again says nothing of a failure. */
  getHub: (id: number, silentFail = false): Promise<{ data: HubRecord }> => requestClient.request({ url: `/hub/${id}`, silentFail }),
  completeModule: (body: Place & { module_id: number }): Promise<HubGain> => requestClient.post('/hub/module/complete', body),
  issueVerifyCode: (body: Place): Promise<{ verify_code: string; verify_until: string }> =>
    requestClient.post('/hub/module/physical-verify-code', body),
}
