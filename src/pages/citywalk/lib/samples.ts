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
  'pages/citywalk/mine': ['', 'tab=trip'],
  'pages/citywalk/treasure': ['', `city=${encodeURIComponent('杭州')}`, 'id=1', 'id=99'],
  'pages/citywalk/meetup': ['', 'my_lat=30.319&my_lng=120.1367&peer_lat=30.2069&peer_lng=120.2107'],
  'pages/citywalk/activity-map': ['', 'lat=30.319&lng=120.1367&radius_m=10000'],
  'pages/citywalk/activity': ['id=1', 'id=99', ''],
  'pages/citywalk/coupon': ['id=2', 'id=99', ''],
  'pages/citywalk/join': ['', 'module=hotel&zone=hz-canal'],
  'pages/citywalk/food-shop': ['id=1001', 'id=3', 'id=9999', ''],
  'pages/citywalk/food-rank': ['', `category=hotpot&city=${encodeURIComponent('厦门')}`],
  'pages/citywalk/food-brand': ['brand_key=hongtang', 'brand_key=b7', ''],
  'pages/citywalk/claim': ['id=1002', 'id=3', ''],
  'pages/citywalk/mobility-shop': ['id=1', ''],
}
