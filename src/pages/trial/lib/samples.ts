import type { Samples } from '@tests/walk/pages'

export const samples: Samples = {
  'pages/trial/device/products': ['id=7', 'id=9', 'id=999'],
  'pages/trial/device/detail': ['id=31&device_id=7', 'id=999&device_id=7'],
  'pages/trial/device/pay': [{ query: 'order_id=35&device_id=2', to: 'pages/trial/device/pickup' }],
  'pages/trial/device/pickup': ['id=35', 'id=999'],
}
