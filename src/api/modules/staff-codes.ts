/** What staff do at the counter with a guest's code, and what they look back at on their own page. */
import { requestClient } from '@/utils/request'
import type { StaffMember } from './staff'

export interface StaffTopupPackage {
  id: number
  name?: string
  /** What the guest pays at the counter. */
  pay_amount?: number
  principal_amount?: number
  bonus_amount?: number
  /** Gold eggs on top. */
  bonus_integral?: number
}

export interface StaffQrCode {
  qr_code_key: string
  qr_code_url: string
  qr_image: string
  scene: string
}

export interface StaffFigures {
  tickets: number
  face_value: number
  new_customers: number
  old_customers: number
  date?: string
  month?: string
}

export interface StaffPerformance {
  staff?: StaffMember
  daily?: Partial<StaffFigures>
  monthly?: Partial<StaffFigures>
}

export interface StaffActionLog {
  id?: number
  created_at?: string
  action_type?: string
  title?: string
  store_id?: number
  store_name?: string
  staff_name?: string
  /** Whom it was for; empty where the reader may not know. */
  guest?: string
  amount?: number
  points?: number
}

export interface StaffLogPage {
  list?: StaffActionLog[]
  has_more?: boolean
  summary?: { total?: number; points?: number }
}

export interface StaffStoredValueReconcile {
  date_from?: string
  date_to?: string
  totals?: { pay_amount?: number; cnt?: number }
  reconcile?: { order_count?: number; log_count?: number; matched?: boolean; diff?: number }
  metric_scope?: { primary?: string }
  trend?: { date?: string; pay_amount?: number }[]
}

export interface StaffReceptionAnswer {
  /** 0 when the phone stood somewhere else; missing when nobody knows. */
  lbs_ok?: unknown
  merchant_id?: number
  brand_id?: number
  homepage_id?: number
}

interface Submission {
  code: string
  brand_id: number
  idempotency_key: string
}

export const staffCodesApi = {
  /** `pays_for` names the guest's open bills that the amount is for. */
  verify: (body: Submission & { action: string; amount: number; pays_for?: string[] }) =>
    requestClient.post<{ message?: string; points?: number }>('/staff/brand/verify', body),
  getPackages: (query: { brand_id: number }) =>
    requestClient.get<{ packages?: StaffTopupPackage[] }>('/staff/brand/stored-value/packages', query),
  topUp: (body: Submission & { package_id: number }) =>
    requestClient.post<{ pay_amount?: number }>('/staff/brand/stored-value/topup', body),
  getMyCode: () => requestClient.get<{ staff?: StaffMember; qrcode?: Partial<StaffQrCode> }>('/staff/my-qrcode'),
  getMyPerformance: (query: { date: string; month: string }) => requestClient.get<StaffPerformance>('/staff/my-performance', query),
  /** The page tells why it failed. */
  getBindCode: (query: { brand_id: number }) => requestClient.get<{ url?: string }>('/staff/brand/bind-code', query, true, true),
  /** A page shows these two only to whoever may read them, so it never tells that they are refused. */
  getLogs: (query: object) => requestClient.get<StaffLogPage>('/staff/brand/logs', query, true, true),
  getReconcile: (query: object) => requestClient.get<StaffStoredValueReconcile>('/staff/brand/stored-value/reconcile', query, true, true),
  recordReception: (body: object) => requestClient.post<StaffReceptionAnswer>('/staff/reception', body),
}
