import type { Samples } from '../../../../tests/walk/pages'

export const samples: Samples = {
  'pages/marketing/seckill/detail': ['id=1', 'id=6', 'id=999', ''],
  'pages/marketing/group-buy/detail': ['id=21', 'id=24', 'id=25', 'id=999', ''],
}
