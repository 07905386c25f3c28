import type { Samples } from '@tests/walk/pages'

export const samples: Samples = { 'pages/brand/webview/webview': ['brandId=7'] }
