/*
 * Lists under each page path the queries to open that page with. An entry is a plain query string,
 * or an object that adds a user to it.
 */
import type { Samples } from '@tests/walk/pages'

export const samples: Samples = {
  'pages/community/detail': ['id=25', 'id=104', 'id=999999', { query: 'id=1', user: '13800000002' }],
  'pages/community/publish': ['', 'topicId=3'],
  'pages/community/topic-detail': ['id=3', 'id=999999'],
  'pages/community/comment': ['postId=1'],
  'pages/community/donate/index': ['creatorId=2', ''],
  'pages/community/reward': ['user_id=2'],
  'pages/community/product-detail': ['id=9', 'id=999999'],
  'pages/community/exchange-confirm': ['product_id=105', 'product_id=15'],
}
