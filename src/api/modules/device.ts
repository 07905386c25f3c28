import type { Id } from '@/api/types'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'

export interface DeviceLocation {
  id: number
  name: string
  address: string
  latitude: number
  longitude: number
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
  getDeviceList: (query?: object) => requestClient.get('/devices', query),
  getNearbyDevices: (query?: object) => requestClient.get('/devices/nearby', query),
  getDeviceLocations: (query?: object, silent = false) =>
    requestClient.get<{ locations: DeviceLocation[] }>('/devices/locations', query, silent, silent),
  getDeviceDetail: (deviceId: Id) => requestClient.get(encodePath`/devices/${deviceId}`),
  getDeviceStatus: (deviceId: Id) => requestClient.get(encodePath`/devices/${deviceId}/status`),
  updateDeviceStatus: (deviceId: Id, body: object) => requestClient.put(encodePath`/devices/${deviceId}/status`, body),
  syncDevice: (deviceId: Id) => requestClient.post(encodePath`/devices/${deviceId}/sync`),
  batchSyncDevices: (body: object) => requestClient.post('/devices/batch-sync', body),
  getDeviceStats: (deviceId: Id) => requestClient.get(encodePath`/devices/${deviceId}/stats`),
  getDeviceLogs: (deviceId: Id, query?: object) => requestClient.get(encodePath`/devices/${deviceId}/logs`, query),
  reportDeviceIssue: (deviceId: Id, body: object) => requestClient.post(encodePath`/devices/${deviceId}/issue-report`, body),
  getMaintenanceRecords: (deviceId: Id, query?: object) => requestClient.get(encodePath`/devices/${deviceId}/maintenance`, query),
  scheduleMaintenance: (deviceId: Id, body: object) => requestClient.post(encodePath`/devices/${deviceId}/schedule-maintenance`, body),

  getDeviceProducts: (deviceId: Id) => requestClient.get(encodePath`/devices/${deviceId}/products`),
  getDeviceProductDetail: (deviceId: Id, productId: Id) => requestClient.get(encodePath`/devices/${deviceId}/products/${productId}`),

  createExchangeOrder: (body: object) => requestClient.post('/devices/orders', body),
  getUserDeviceOrders: (query?: object) => requestClient.get('/devices/orders', query),
  getDeviceOrderDetail: (orderId: Id) => requestClient.get(encodePath`/devices/orders/${orderId}`),
  cancelDeviceOrder: (orderId: Id) => requestClient.post(encodePath`/devices/orders/${orderId}/cancel`),
  confirmDeviceOrder: (orderId: Id) => requestClient.post(encodePath`/devices/orders/${orderId}/confirm`),
  confirmReceiveOrder: (orderId: Id) => requestClient.post(encodePath`/devices/orders/${orderId}/confirm`),
  confirmLocalPay: (orderId: Id) => requestClient.post(encodePath`/devices/orders/${orderId}/pay-result`),

  verifyPickupCode: (body: object) => requestClient.post<HandedOut>('/devices/verify-pickup', body),
  confirmPickup: (body: object) => requestClient.post('/devices/confirm-pickup', body),
  pickupCallback: (body: object) => requestClient.post('/devices/pickup-callback', body),
  redeemPickupCode: (body: object) => requestClient.post('/trial/verify-pickup-code', body),
}
