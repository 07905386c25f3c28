import type { Samples } from '../../../../tests/walk/pages'

/** Opened without a number, which only a broken link does. */
const astray = { to: 'pages/home/index' }

export const samples: Samples = {
  'pages/marketing/seckill/detail': ['id=1', 'id=6', 'id=999', astray],
  'pages/marketing/group-buy/detail': ['id=21', 'id=24', 'id=25', 'id=999', astray],
}
