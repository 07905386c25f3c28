/*
 * Lists, by page path, the queries with which the pages behind printed codes are opened in tests:
 * ids in a scene, ids in the address and, for some pages, none.
 */
import type { Samples } from '@tests/walk/pages'

/**
 * With "scene=poster" the id beside it is ignored, since activity and campus codes read the
 * address only where there is no scene.
 */
export const samples: Samples = {
  'pages-h5/scan/activity': [
    'scene=activity_1_type_checkin',
    'activity_id=2',
    'activity_id=8',
    'activity_id=999',
    'scene=poster&activity_id=3',
  ],
  'pages-h5/scan/brand': ['scene=brand_1', 'brandId=7', 'brand_id=999', ''],
  'pages-h5/scan/store': ['scene=store_1_brand_1', 'storeId=11', 'storeId=999', ''],
  'pages-h5/scan/campus': ['scene=campus_1_activity_5', 'school_id=8', 'school_id=999', 'scene=poster&school_id=1'],
  'pages-h5/scan/device': ['scene=device_5_brand_1', 'deviceId=9', 'deviceId=999', ''],
  'pages-h5/scan/table': ['scene=table_1_store_11', 'tableId=2&storeId=11', 'tableId=1&storeId=1', 'tableId=1'],
}
