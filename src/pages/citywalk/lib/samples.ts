import type { Samples } from '../../../../tests/walk/pages'

export const samples: Samples = {
  'pages/citywalk/index': ['', `city=${encodeURIComponent('杭州')}`, `city=${encodeURIComponent('厦门')}`],
  'pages/citywalk/detail': ['key=hz-canal', 'key=hz-qianjiang', 'key=nowhere'],
  'pages/citywalk/trip-title': ['', 'year=2012'],
  'pages/citywalk/spot': ['id=1', 'id=112', 'id=9999'],
  'pages/citywalk/guide-list': ['', `city=${encodeURIComponent('杭州')}`, `city=${encodeURIComponent('厦门')}`],
  'pages/citywalk/guide-detail': ['key=hz-canal-day', 'key=nowhere', ''],
  'pages/citywalk/guide': ['id=1', 'id=9999', ''],
  'pages/citywalk/guide-edit': ['', `city=${encodeURIComponent('杭州')}`],
}
