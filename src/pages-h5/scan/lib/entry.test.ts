/*
 * Holds readEntry to its order of precedence, with ids from the scene, from the address and from
 * both at once.
 */
import { expect, it } from 'vitest'
import { readEntry } from './entry'

// A tableId of 14 beats the 12 in the scene, while the store stays 5. For an activity any scene,
// even "poster", shuts out activity_id; only an empty one lets it count.
it.each([
  ['table', { scene: 'table_12_store_5' }, ['12', '5']],
  ['table', { scene: 'table_12_store_5', tableId: '14' }, ['14', '5']],
  ['table', { tableId: '8' }, ['8', '']],
  ['brand', { scene: 'qr_brand_77_v2' }, ['77']],
  ['brand', { scene: 'brand_7', brand_id: '6', brandId: '5' }, ['5']],
  ['activity', { scene: 'activity_7_type_check_in-2' }, ['7', 'check_in']],
  ['activity', { scene: 'poster', activity_id: '3' }, ['', '']],
  ['activity', { scene: '', activity_id: '3' }, ['3', '']],
  ['campus', { scene: 'campus_9_activity_4' }, ['9', '4']],
  ['campus', { scene: 'campus_9' }, ['9', '']],
  ['device', { scene: 'device_3_brand_9', brandId: '10' }, ['3', '10']],
] as const)('reads the code of a %s, %j', (kind, query, ids) => expect(readEntry(kind, query)).toEqual(ids))
