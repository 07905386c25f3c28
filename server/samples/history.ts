import type { Values } from '../database'
import { DAY } from '../time'
import { SAMPLE_MEMBERS } from './members'

/** What stood in the book before today. */
export function openingRows(now: number): Values[] {
  return SAMPLE_MEMBERS.map(({ id, days, eggs }) => (
    { member_id: id, account: 'eggs', amount: eggs, balance: eggs, kind: 'system', title: '新人礼', source: `opening:${id}`, created_at: now - days * DAY }))
}
