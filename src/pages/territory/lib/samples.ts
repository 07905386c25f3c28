/*
 * Lists the queries to open each territory page with; '' means none.
 */
import type { Samples } from '@tests/walk/pages'

export const samples: Samples = {
  'pages/territory/board': ['', 'zone_key=hz-canal', 'zone_key=nowhere'],
  'pages/territory/events': ['', 'zone_key=hz-canal'],
}
