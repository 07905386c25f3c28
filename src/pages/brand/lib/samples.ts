import type { Samples } from '@tests/walk/pages'

export const samples: Samples = {
  'pages/brand/webview/webview': ['brandId=7'],
  'pages/brand/table/index': ['scene=t11_8', 'table_no=3'],
  'pages/brand/home/index': ['homepage_id=1', 'id=7', ''],
}
