import type { Flag, Id, PagedList, PageQuery } from '@/api/types'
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

/** What the member may take out now. Everything but the fee, which is in percent, counts gold eggs; a limit of 0 means none. */
export interface WithdrawRules {
  withdraw_enabled?: Flag | string
  level_enabled?: boolean
  /** The level that may withdraw, and why the member's may not. */
  vip_name?: string
  deny_reason?: string
  withdrawable_integral?: number | null
  available_integral?: number
  month_limit_integral?: number
  month_withdrawn?: number
  /** -1 means the whole `daily_limit`. */
  today_left?: number
  /** In how many withdrawals that may leave; unknown where only the eggs count. */
  today_times?: number
  reached_today_limit?: boolean
  rules?: {
    daily_limit?: number
    min_integral?: number
    max_integral?: number
    month_limit_integral?: number
    fee_rate?: number
    fee_desc?: string
    arrival_desc?: string
    pay_channel?: string
  }
}

/** A row as the server sends it; see `WITHDRAWAL` for its states. */
export interface WithdrawalRow {
  id: number
  withdraw_no?: string
  order_no?: string
  integral?: number
  amount?: number
  status: number
  status_text?: string
  account_type?: string
  account_info?: string
  audit_remark?: string
  reject_reason?: string
  created_at?: string
}

/** Money in yuan, and the gold eggs one gets for it. */
export interface RechargePackage {
  id: number
  amount: number
  total_integral: number
}

export interface RechargeOffer {
  list: RechargePackage[]
  /** Gold eggs for one yuan. */
  rate?: number
  min_amount?: number
  max_amount?: number
}

/** What the wallet hands over to the page that asks for the payment password, through the storage. */
export interface WithdrawPayload {
  integral: number
  account_type: string
  account_info: string
}

export interface WithdrawBody extends WithdrawPayload {
  pay_password: string
}

export const walletApi = {
  /** Without an answer, any amount can still be typed. */
  getRechargePackages: () => requestClient.request<RechargeOffer>({ url: '/wallet/recharge-packages', silentFail: true }),
  /** The page shows that it runs, and says why it was refused. */
  recharge: (data: { amount: number; pay_method: 'wechat' }) =>
    requestClient.request<{ record_id?: number }>({
      url: '/wallet/recharge',
      method: 'POST',
      data,
      showLoading: false,
      silentBizError: true,
    }),
  /** `status` turns "success" once the gold eggs are credited. Asked again and again, so it fails quietly. */
  getRechargeStatus: (recordId: Id) =>
    requestClient.request<{ status: string; total_integral?: number }>({
      url: '/wallet/recharge/status',
      data: { record_id: recordId },
      silentFail: true,
    }),
  getWithdrawRules: () => requestClient.request<WithdrawRuleSet>({ url: '/wallet/withdraw-rules/all', silent401: true }),
  getOwnWithdrawRules: () => requestClient.request<WithdrawRules>({ url: '/wallet/withdraw-rules', silent401: true, silentFail: true }),
  getWithdrawRecords: (query?: PageQuery) => requestClient.get<PagedList<WithdrawalRow>>('/wallet/withdraw-records', query),
  /** The page says why it was refused. */
  withdraw: (body: WithdrawBody) => requestClient.post<{ withdraw_no?: string }>('/wallet/withdraw', body, false, true),
}
