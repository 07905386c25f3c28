import type { Samples } from '@tests/walk/pages'

export const samples: Samples = { 'pages/tab-exchange/index': ['', 'brandId=5', { user: '13800000008' }] }
