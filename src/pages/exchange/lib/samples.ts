import type { Samples } from '../../../../tests/walk/pages'

export const samples: Samples = {
  'pages/exchange/detail': ['id=1', 'id=101&source=merchant', 'id=24'],
  'pages/exchange/hot-rank': ['', 'tab=recommend'],
  'pages/exchange/search/index': ['', 'keyword=%E5%92%96%E5%95%A1'],
}
