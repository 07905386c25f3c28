import type { Flag, Id } from '@/api/types'
import { requestClient } from '@/utils/request'

/** What members of the level `vip_level` may withdraw; the fee is in percent, a `daily_limit` of 0 means none. */
export interface WithdrawRule {
  vip_level: number
  is_enabled: Flag
  min_integral: number
  max_integral: number
  daily_limit: number
  fee_rate: number
  service_time?: string
  arrival_desc?: string
  pay_channel?: string
}

export interface WithdrawRuleSet {
  global_enabled: Flag
  rules: WithdrawRule[]
}

export interface WithdrawBody {
  integral: number
  account_type: string
  account_info: string
  pay_password: string
}

export const walletApi = {
  /** `status` turns "success" once the gold eggs are credited. */
  getRechargeStatus: (recordId: Id) =>
    requestClient.get<{ status: string; total_integral?: number }>('/wallet/recharge/status', { record_id: recordId }),
  getWithdrawRules: () => requestClient.request<WithdrawRuleSet>({ url: '/wallet/withdraw-rules/all', silent401: true }),
  /** The page says why it was refused. */
  withdraw: (body: WithdrawBody) => requestClient.post<{ withdraw_no?: string }>('/wallet/withdraw', body, false, true),
}
