import type { Done, Flag, Id, PagedList } from '@/api/types'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'
import type { DeviceProductRecord, DeviceGoodsList } from './popup-store'

export interface DeviceLocation {
  id: number
  name: string
  address: string
  latitude: number
  longitude: number
  // Only in some answers, or the same under other names
  device_name?: unknown
  device_addr?: unknown
  location?: unknown
}

export interface VendingDeviceRecord {
  id: number
  name: string
  address: string
  latitude: number
  longitude: number
  /** The brand whose machine it is. */
  merchant_id?: number
  /** From the place that was asked about: in kilometres, and in words. */
  distance?: number
  distance_formatted?: string
  is_online?: Flag
  status?: number
  type_name?: string
  product_count?: number
  products_count?: number
  configuration?: { marketing_text?: string }
  // Only in some answers, or the same under other names
  device_id?: unknown
  device_name?: unknown
  device_addr?: unknown
  location?: unknown
  nearby_benefits?: unknown
  lat?: unknown
  lng?: unknown
  store_name?: unknown
}

/** An order of a sample. `claim_status`: 0 waits at the machine, 1 fetched, 2 waited too long, 3 cancelled. */
export interface DeviceTrialOrderRecord {
  id: number
  out_trade_no: string
  /** 2 once it is paid, also where nothing was to pay. */
  pay_status: number
  money: number
  integral: number
  claim_status: number
  pick_up_code: string
  /** While money is due: when others may have it. */
  pay_until?: string
  pickup_expired_at: string
  create_time: string
  product_title: string
  product_image: string
  good_id: number
  device_id: number
  /** Whatever was paid comes back when it is called off or not fetched. */
  pays_back?: Flag
  device_info?: { device_name?: string; device_addr?: string }
  /** What the member has told of it, 0 for nothing yet. */
  report_id?: number
  /** Once it has ended: whether the member may have the same again, and the order by which that was done. */
  can_take_again?: Flag
  newer_id?: number
  // Only in some answers, or the same under other names
  order_id?: unknown
  status?: unknown
  pay_status_text?: unknown
  product_name?: unknown
  device_name?: unknown
  device_addr?: unknown
}

/** What the machine gives out for a code. */
export interface HandedOut {
  order_id: number
  device_id: number
  product_id: number
  name: string
  quantity: number
}

/** Vending devices: where they stand, what they hold, and the orders that are picked up there. */
export const deviceApi = {
  getDeviceList: (query?: object) => requestClient.get<PagedList<VendingDeviceRecord>>('/devices', query),
  getNearbyDevices: (query?: object) => requestClient.get('/devices/nearby', query),
  getDeviceLocations: (query?: object, silent = false) =>
    requestClient.get<{ locations: DeviceLocation[] }>('/devices/locations', query, silent, silent),
  getDeviceDetail: (deviceId: Id) => requestClient.get<VendingDeviceRecord>(encodePath`/devices/${deviceId}`),
  getDeviceStatus: (deviceId: Id) => requestClient.get(encodePath`/devices/${deviceId}/status`),
  updateDeviceStatus: (deviceId: Id, body: object) => requestClient.put(encodePath`/devices/${deviceId}/status`, body),
  syncDevice: (deviceId: Id) => requestClient.post(encodePath`/devices/${deviceId}/sync`),
  batchSyncDevices: (body: object) => requestClient.post('/devices/batch-sync', body),
  getDeviceStats: (deviceId: Id) => requestClient.get(encodePath`/devices/${deviceId}/stats`),
  getDeviceLogs: (deviceId: Id, query?: object) => requestClient.get(encodePath`/devices/${deviceId}/logs`, query),
  reportDeviceIssue: (deviceId: Id, body: object) => requestClient.post(encodePath`/devices/${deviceId}/issue-report`, body),
  getMaintenanceRecords: (deviceId: Id, query?: object) => requestClient.get(encodePath`/devices/${deviceId}/maintenance`, query),
  scheduleMaintenance: (deviceId: Id, body: object) => requestClient.post(encodePath`/devices/${deviceId}/schedule-maintenance`, body),

  getDeviceProducts: (deviceId: Id) => requestClient.get<DeviceGoodsList>(encodePath`/devices/${deviceId}/products`),
  getDeviceProductDetail: (deviceId: Id, productId: Id) =>
    requestClient.get<{ product: DeviceProductRecord; device_info?: { name: string; location: string; is_online?: Flag } }>(
      encodePath`/devices/${deviceId}/products/${productId}`,
    ),

  createExchangeOrder: (body: object) =>
    requestClient.post<{ order_id?: number; need_pay?: boolean; money?: number; message?: string }>('/devices/orders', body),
  getUserDeviceOrders: (query?: object) => requestClient.get('/devices/orders', query),
  getDeviceOrderDetail: (orderId: Id) => requestClient.get<{ order: DeviceTrialOrderRecord }>(encodePath`/devices/orders/${orderId}`),
  cancelDeviceOrder: (orderId: Id) => requestClient.post<Done>(encodePath`/devices/orders/${orderId}/cancel`),
  confirmDeviceOrder: (orderId: Id) => requestClient.post<Done>(encodePath`/devices/orders/${orderId}/confirm`),
  confirmReceiveOrder: (orderId: Id) => requestClient.post(encodePath`/devices/orders/${orderId}/confirm`),
  /** Asks whether the money has come; refused until then. */
  confirmLocalPay: (orderId: Id) =>
    requestClient.request<Done>({
      url: encodePath`/devices/orders/${orderId}/pay-result`,
      method: 'POST',
      silentFail: true,
      showLoading: false,
    }),

  verifyPickupCode: (body: object) => requestClient.post<HandedOut>('/devices/verify-pickup', body),
  confirmPickup: (body: object) => requestClient.post('/devices/confirm-pickup', body),
  pickupCallback: (body: object) => requestClient.post('/devices/pickup-callback', body),
  redeemPickupCode: (body: object) => requestClient.post('/trial/verify-pickup-code', body),
}
