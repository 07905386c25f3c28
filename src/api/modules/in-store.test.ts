/*
 * Holds the API modules for tickets, venues, staff, the square, store queues and devices to the
 * requests agreed with the server. Each table given to `expectCalls` is keyed by method name, and
 * a row lists the arguments, the expected HTTP method and path, then the data and the request
 * options where there are some. The last test stands apart: it feeds scanned texts to
 * `parseStaffScanCode` and compares the code that comes out.
 */
import { expect, it } from 'vitest'
import { expectCalls } from '@tests/recording-client'
import { deviceApi } from './device'
import { squareApi } from './square'
import { parseStaffScanCode, staffApi } from './staff'
import { storeQueueApi } from './store-queue'
import { ticketApi } from './ticket'
import { venueApi } from './venue'

/**
 * Stands for whatever query or body a caller passes. The same object is both argument and expected
 * data in the rows, so they check that it goes through unchanged; its fields have no meaning of
 * their own.
 */
const record = { page: 2, name: 'x' }

// The tables are awaited one after the other, so a failure in the first ends the test before the
// next is looked at.
it('calls tickets, venues and staff as agreed', async () => {
  // An object can't hold one key twice, so the second case of `getTicketBalance` has words after
  // the name. With `false` as second argument the row no longer lists `silent401`.
  await expectCalls(ticketApi, {
    submitTicketIntake: [[record], 'POST /ticket/intake', record],
    getTicketBalance: [[], 'GET /ticket/balance', {}, { silent401: true }],
    'getTicketBalance with a login': [[record, false], 'GET /ticket/balance', record],
    getTicketEntry: [[record], 'GET /ticket/entry', record, { silent401: true }],
    getIntegralProducts: [[record], 'GET /integral-products', record, { silent401: true }],
  })
  // A bare id is wrapped under a key that depends on the endpoint: 3 becomes `id` for the venue's
  // detail, `venue_id` for its figures and `order_id` for an order.
  await expectCalls(venueApi, {
    getVenueDetail: [[3], 'GET /venue/detail', { id: 3 }],
    getVenueStats: [[3], 'GET /venue/stats', { venue_id: 3 }],
    endVenueScan: [[record], 'POST /venue-scan/end', record],
    getVenueOrder: [[3], 'GET /venue/order/detail', { order_id: 3 }],
    cancelVenueOrder: [[3], 'POST /venue/order/cancel', { order_id: 3 }],
  })
  // In the rows with two arguments the id goes into the path and the record alone is the body.
  await expectCalls(staffApi, {
    getStaffBrandProfile: [[record], 'GET /staff/brand/me', record, { silent401: true, silentBizError: true }],
    resolveStaffScan: [[record], 'POST /staff/brand/scan-resolve', record, { silent401: true, silentBizError: true }],
    updateDiningOrderStatus: [[3, record], 'POST /staff/brand/dining-orders/3/status', record],
    actOnMenuItem: [[3, record], 'POST /staff/brand/menu-items/3/action', record],
    actOnStore: [[3, record], 'POST /staff/brand/stores/3/action', record],
    actOnCombo: [[3, record], 'POST /staff/brand/combos/3/action', record],
  })
})

it('calls the square and the queue of a store as agreed', async () => {
  await expectCalls(squareApi, {
    getSquareOverview: [[], 'GET /geo/square/overview'],
    getSquareTasks: [[record], 'GET /geo/square/tasks', record],
    getSquareBrands: [[record], 'GET /geo/square/brands', record],
    getSquareStores: [[record], 'GET /geo/square/stores', record],
    getSquareStore: [[3, record], 'GET /geo/square/store/3', record],
    getSquareDynamics: [[record], 'GET /geo/square/dynamics', record],
  })
  // `getQueueStatus` and `pollQueueStatus` share a path and differ in their options: the repeated
  // call is expected to carry both silent flags.
  await expectCalls(storeQueueApi, {
    getBrandRooms: [[3, record], 'GET /brand/3/rooms', record],
    takeQueueNumber: [[record], 'POST /store/queue/take', record, { showLoading: false }],
    getQueueStatus: [[record], 'GET /store/queue/status', record],
    pollQueueStatus: [[record], 'GET /store/queue/status', record, { silent401: true, silentFail: true }],
    cancelQueueNumber: [[record], 'POST /store/queue/cancel', record],
  })
})

it('calls vending devices as agreed', async () => {
  // `confirmDeviceOrder` and `confirmReceiveOrder` are expected to send the same request, so a
  // change to one path must reach the other. For a device's product the order of ids counts: 3 is
  // the device, 4 the product.
  await expectCalls(deviceApi, {
    getDeviceList: [[record], 'GET /devices', record],
    getNearbyDevices: [[record], 'GET /devices/nearby', record],
    getDeviceLocations: [[record], 'GET /devices/locations', record],
    getDeviceDetail: [[3], 'GET /devices/3'],
    getDeviceStatus: [[3], 'GET /devices/3/status'],
    updateDeviceStatus: [[3, record], 'PUT /devices/3/status', record],
    syncDevice: [[3], 'POST /devices/3/sync'],
    batchSyncDevices: [[record], 'POST /devices/batch-sync', record],
    getDeviceStats: [[3], 'GET /devices/3/stats'],
    getDeviceLogs: [[3, record], 'GET /devices/3/logs', record],
    reportDeviceIssue: [[3, record], 'POST /devices/3/issue-report', record],
    getMaintenanceRecords: [[3, record], 'GET /devices/3/maintenance', record],
    scheduleMaintenance: [[3, record], 'POST /devices/3/schedule-maintenance', record],
    getDeviceProducts: [[3], 'GET /devices/3/products'],
    getDeviceProductDetail: [[3, 4], 'GET /devices/3/products/4'],
    createExchangeOrder: [[record], 'POST /devices/orders', record],
    getUserDeviceOrders: [[record], 'GET /devices/orders', record],
    getDeviceOrderDetail: [[3], 'GET /devices/orders/3'],
    cancelDeviceOrder: [[3], 'POST /devices/orders/3/cancel'],
    confirmDeviceOrder: [[3], 'POST /devices/orders/3/confirm'],
    confirmReceiveOrder: [[3], 'POST /devices/orders/3/confirm'],
    confirmLocalPay: [[3], 'POST /devices/orders/3/pay-result', {}, { showLoading: false, silentFail: true }],
    verifyPickupCode: [[record], 'POST /devices/verify-pickup', record],
    confirmPickup: [[record], 'POST /devices/confirm-pickup', record],
    pickupCallback: [[record], 'POST /devices/pickup-callback', record],
    redeemPickupCode: [[record], 'POST /trial/verify-pickup-code', record],
  })
})

// A bare code is trimmed, while `MB`, `MB-20` and a text of digits alone give an empty string.
// From a link the code is taken only under `staff-only`, with or without a slash at the end of the
// path: `%20s%2B7%20` decodes to ` s+7 ` and is trimmed to `s+7`. `%E0%A4` is a cut-off UTF-8
// sequence that can't be decoded, so the raw text is expected instead of an exception.
it.each([
  [' qvmp1.aB-7 ', 'qvmp1.aB-7'],
  ['mb20x', 'mb20x'],
  ['MB', ''],
  ['MB-20', ''],
  ['https://a.cn/h5web/scan/staff-only/?x=1&code=%20s%2B7%20#top', 's+7'],
  ['https://a.cn/h5web/scan/other?code=s7', ''],
  ['https://a.cn/h5web/scan/staff-only?code=%E0%A4', '%E0%A4'],
  ['6901234567892', ''],
  [undefined, ''],
])('finds the staff code in %s', (scanned, code) => {
  // `toBe` compares strictly, so where there is no code the parser must return an empty string,
  // not `null` or `undefined`.
  expect(parseStaffScanCode(scanned)).toBe(code)
})
