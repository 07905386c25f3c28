import type { Samples } from '../../../../tests/walk/pages'

export const samples: Samples = {
  'pages/exchange/hot-rank': ['', 'tab=recommend'],
  'pages/exchange/search/index': ['', 'keyword=%E5%92%96%E5%95%A1'],
}
