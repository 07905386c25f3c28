import type { Samples } from '@tests/walk/pages'

/** Opened without a number, which only a broken link does. */
const astray = { to: 'pages/home/index' }

export const samples: Samples = {
  'pages/marketing/seckill/detail': ['id=1', 'id=6', 'id=999', astray],
  'pages/marketing/punch-card/detail': ['id=1', 'id=4', 'id=5', 'id=999', astray],
  'pages/marketing/punch-card/use': ['id=1', 'id=3', 'id=999'],
  'pages/marketing/brand-room/index': ['brand_id=7', 'brand_id=2'],
  'pages/marketing/brand-room/detail': ['brand_id=7&room_id=1', 'brand_id=7&room_id=3', 'brand_id=7&room_id=999'],
  'pages/marketing/event-signin/index': ['', 'id=1'],
  'pages/marketing/survey/index': ['', 'id=1', 'id=999'],
  'pages/marketing/vote/index': ['', 'id=201', 'id=999'],
  'pages/marketing/group-buy/detail': ['id=21', 'id=24', 'id=25', 'id=999', astray],
}
