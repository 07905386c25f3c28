import { requestClient } from '@/utils/request'
import type { StaffMember } from './staff'
import type { StaffPlaceQuery, StaffStore } from './staff-orders'

/** Of one store, or of all that this person works in. Amounts in yuan. */
export interface StaffReport {
  metrics?: Partial<
    Record<
      | 'sales_amount'
      | 'order_count'
      | 'verify_count'
      | 'new_members'
      | 'dining_sales_amount'
      | 'dining_order_count'
      | 'product_sales_amount'
      | 'product_order_count'
      | 'stored_topup_amount'
      | 'stored_topup_count'
      | 'app_topup_amount'
      | 'app_topup_count'
      | 'other_sales_amount'
      | 'other_order_count'
      | 'pending_dining_count',
      number
    >
  >
  /** The days up to the one that was asked for. */
  trend?: { date: string; label: string; sales_amount: number }[]
  by_day?: { date: string; sales_amount: number; order_count: number; verify_count: number }[]
  by_store?: { store_id: number; store_name: string; order_count: number; verify_count: number; sales_amount: number }[]
  stores?: StaffStore[]
  store_id?: number
  /** What was paid back later is missing on the day of the payment. */
  takes_off_refunds?: boolean
}

type CounterFigures = Record<'verify_count' | 'stored_consume_amount' | 'stored_consume_count' | 'points_issued' | 'new_members', number>

export interface StaffDashboard {
  staff?: StaffMember
  /** "store" or "brand". */
  scope?: string
  stats?: Partial<
    CounterFigures & {
      /** Until the same hour. */
      yesterday: CounterFigures
      queue: Partial<Record<'waiting_count' | 'today_completed' | 'avg_wait_minutes', number>>
    }
  >
}

/** What a brand and its stores have taken and done. */
export const staffReportApi = {
  getDailyReport: (query: StaffPlaceQuery & { date: string }) => requestClient.get<StaffReport>('/staff/brand/reports/daily', query),
  getReconciliation: (query: StaffPlaceQuery & { date_from: string; date_to: string }) =>
    requestClient.get<StaffReport>('/staff/brand/reports/reconcile', query),
  getDashboard: (query: StaffPlaceQuery) => requestClient.get<StaffDashboard>('/staff/brand/dashboard', query),
}
