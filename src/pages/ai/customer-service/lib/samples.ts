import type { Samples } from '@tests/walk/pages'

const PRODUCT = 'product_id=1&product_name=%E5%92%96%E5%95%A1&product_integral=20&source=exchange_detail'

export const samples: Samples = {
  'pages/ai/customer-service/index': [
    '',
    'brand_id=3',
    `brand_id=1&merchant_id=1&${PRODUCT}`,
    'merchant_id=6&homepage_id=10',
    'brand_id=999',
  ],
}
