/*
 * Gives four integral pages the query strings to open them with, empty ones and ids like 999 among
 * them.
 */
import type { Samples } from '@tests/walk/pages'

export const samples: Samples = {
  'pages/integral/integral-rental/detail': ['id=1', 'product_id=5', 'id=999', ''],
  'pages/integral/integral-rental/create': ['', 'type=borrow'],
  'pages/integral/integral-recycle/submit': ['', 'catId=3', 'catId=101'],
  'pages/integral/integral-recycle/detail': ['id=1', 'id=2', 'id=999'],
}
