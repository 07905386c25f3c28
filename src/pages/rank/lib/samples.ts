import type { Samples } from '@tests/walk/pages'

const hangzhou = encodeURIComponent('杭州')
export const samples: Samples = {
  'pages/rank/hall': ['', `city=${hangzhou}`, `city=${encodeURIComponent('厦门')}`],
  'pages/rank/city': ['', `city=${encodeURIComponent('三亚')}`],
  'pages/rank/list': [
    `board=must_eat&scope=${hangzhou}`,
    `board=must_play&scope=${hangzhou}`,
    'board=must_ride&scope=%E5%8C%97%E4%BA%AC',
    'board=nothing',
  ],
  'pages/rank/detail': [`type=sight&id=121&board=must_play&scope=${hangzhou}`, 'type=university&id=1', 'type=sight&id=9999', ''],
}
