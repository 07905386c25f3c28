import type { Id } from '@/api/types'
import { parseQuery } from '@/utils/query'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'
import type { StaffDiningOrder } from './staff-orders'

export interface StaffMember {
  id?: number
  merchant_id?: number
  brand_id?: number
  /** 0 for whoever works for the whole brand. */
  store_id?: number
  name?: string
  brand_name?: string
  brand_logo?: string
  store_name?: string
  role?: string
}

export interface StaffBrandProfile {
  is_staff?: boolean
  staff?: StaffMember
  role?: string
  /** Names such as "staff.verify"; "*" allows everything. */
  permissions?: string[]
  brand_id?: number
  brand_name?: string
  store_id?: number
  store_name?: string
}

export interface StaffMemberCoupon {
  id?: number
  /** "percent" and "discount" lower the price by a rate, all others by an amount. */
  type?: string
  discount_value?: number
  min_amount?: number
  expire_at?: string
}

/** What a guest has had there and not paid for. */
export interface StaffOpenBill {
  id: string
  /** An order at a table, or the time in a room. */
  type: 'meal' | 'venue'
  /** That table or room. */
  place: string
  due: number
}

/** What a code is that a member presents: `type` "unknown" when the server knows no such code. */
export interface StaffScanResolution {
  type?: string
  status?: string
  actions?: string[]
  member_coupons?: StaffMemberCoupon[]
  message?: string
  brand_id?: number
  /** What the guest gets for it, and what that is worth. */
  title?: string
  worth?: number
  /** Who holds it out. */
  member?: { id: number; nickname: string; avatar: string }
  /** The guest's stored value at this brand. */
  balance?: number
  open_bills?: StaffOpenBill[]
  /** What the guest paid with it some minutes ago. */
  last_charge?: { amount: number; time: string; is_top_up?: boolean }
}

/** What store staff do. Who is no staff member learns it without a toast or a login page. */
export const staffApi = {
  getStaffBrandProfile: (query?: object, silent401 = true) =>
    requestClient.get<StaffBrandProfile>('/staff/brand/me', query, silent401, true),
  /** It only reads: a page that shows by itself that it waits asks without the overlay, which takes the place of toasts. */
  resolveStaffScan: (data: { code: string; [field: string]: unknown }, showLoading?: boolean) =>
    requestClient.request<StaffScanResolution>({
      url: '/staff/brand/scan-resolve',
      method: 'POST',
      data,
      showLoading,
      silent401: true,
      silentBizError: true,
    }),
  updateDiningOrderStatus: (diningOrderId: Id, body: object) =>
    requestClient.post<{ order?: StaffDiningOrder }>(encodePath`/staff/brand/dining-orders/${diningOrderId}/status`, body),
  actOnMenuItem: (menuItemId: Id, body: object) => requestClient.post(encodePath`/staff/brand/menu-items/${menuItemId}/action`, body),
  actOnStore: (storeId: Id, body: object) => requestClient.post(encodePath`/staff/brand/stores/${storeId}/action`, body),
  actOnCombo: (comboId: Id, body: object) => requestClient.post(encodePath`/staff/brand/combos/${comboId}/action`, body),
}

/** The staff code in a scanned text: the text itself, or the code that a staff page's address carries; else ''. */
export function parseStaffScanCode(scanned: unknown): string {
  const text = String(scanned ?? '').trim()
  if (/^QVMP1\./i.test(text) || /^MB[a-z\d]+$/i.test(text)) return text
  // Mini programs have no URL class.
  const [, path = '', query = ''] = /^[a-z][a-z\d+.-]*:\/\/[^/?#]+([^?#]*)(?:\?([^#]*))?/i.exec(text) ?? []
  return /\/h5web\/scan\/staff-only\/?$/i.test(path) ? (parseQuery(query).code ?? '').trim() : ''
}
