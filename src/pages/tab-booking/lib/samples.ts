import type { Samples } from '@tests/walk/pages'

export const samples: Samples = { 'pages/tab-booking/index': ['store_id=1', 'mode=reservation&brand_id=2'] }
