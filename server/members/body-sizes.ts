/** The clothing sizes that follow from what a member measured. */
import type { SizeLine } from '@/api/modules/size'
import { baseSizeOf, computeFitSize, shiftSize, type BodyMeasures } from '@/subjects/members/clothing-size'
import type { Database } from '../family'
import { DAY } from '../time'

const CONSENT_LASTS = 365 * DAY

export interface Body extends BodyMeasures {
  member_id: number
  shift: number
  is_proved: number
}

export const bodyOf = (db: Database, memberId: number) => db.one<Body>('SELECT * FROM size_body WHERE member_id = :memberId', { memberId })
export const hasAgreed = (db: Database, memberId: number, now: number) =>
  db.has('SELECT 1 FROM size_consent WHERE member_id = :memberId AND agreed_at > :since', { memberId, since: now - CONSENT_LASTS })

/** `brandOffset`: how many steps the brand's tops differ from the usual. */
export function sizesOf(body: Body, brandOffset = 0): SizeLine[] {
  const { size, shape } = computeFitSize(body, brandOffset)
  const lower = baseSizeOf(body, ['waist_cm', 'hip_cm'])
  return [
    {
      category_l1: '上装',
      category_l2: 'T 恤和衬衫',
      size_value: shiftSize(size, body.shift),
      confidence_tier: body.is_proved ? 'A' : 'B',
      reason_text: body.shift ? '按你反馈的合身程度调整过' : `按三围和${shape}体型推算`,
    },
    {
      category_l1: '下装',
      category_l2: '裤子',
      size_value: lower,
      confidence_tier: 'B',
      reason_text: `按腰围 ${body.waist_cm} 厘米、臀围 ${body.hip_cm} 厘米推算`,
    },
    {
      category_l1: '上装',
      category_l2: '外套',
      size_value: shiftSize(size, body.shift + 1),
      confidence_tier: 'C',
      reason_text: '比 T 恤大一码，里面还能穿一件',
    },
  ]
}
