import type { Samples } from '@tests/walk/pages'

export const samples: Samples = {
  'pages/dining/table/index': ['scene=t11_8', 'store_id=18&table_no=3&scene_code=cold_start', 'table_no=3'],
}
