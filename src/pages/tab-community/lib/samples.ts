import type { Samples } from '@tests/walk/pages'

export const samples: Samples = { 'pages/tab-community/index': ['', { user: '13800000002' }] }
