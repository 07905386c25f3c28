import type { Samples } from '@tests/walk/pages'

export const samples: Samples = {
  'pages/venue/brand/index': ['id=1', 'homepage_id=7', 'id=999'],
  'pages/venue/brand/member': ['brand_id=1', 'brand_id=7&homepage_id=7'],
  'pages/venue/brand/products': ['brand_id=1&homepage_id=1', 'brand_id=7'],
}
