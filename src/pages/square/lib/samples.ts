/*
 * Gives query strings for three pages of the square, keyed by page path.
 */
import type { Samples } from '@tests/walk/pages'

export const samples: Samples = {
  'pages/square/store-detail': ['id=1', 'scene=t11_5', 'id=6', 'id=999999'],
  'pages/square/task-detail': ['id=1', 'id=999999'],
  'pages/square/rankings': ['type=daily', 'type=weekly'],
}
