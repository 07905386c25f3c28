/** What members think of a quarter, a place or a restaurant, and the member's own marks there. */
import { bodyOf } from '@/api/helpers'
import type { CitywalkInteractions } from '@/api/modules/citywalk'
import { numberOf, presentIn } from '@/utils/fields'

export const NO_MARKS: CitywalkInteractions = {
  target_type: 'zone',
  target_id: 0,
  visit_count: 0,
  favorite_count: 0,
  like_count: 0,
  share_count: 0,
  my_visit: false,
  my_favorite: false,
  my_like: false,
  my_share: false,
}
const KINDS = ['visit', 'favorite', 'like', 'share'] as const
export type Mark = (typeof KINDS)[number]
type Marks = Partial<CitywalkInteractions>

/** What an answer leaves out stays as it was. */
export function marksIn<Known extends Marks>(answer: unknown, before: Known): Known {
  const newMarks = bodyOf(answer as Marks)
  const next: Marks = { ...before }
  const target = numberOf(newMarks.target_id)
  if (target) next.target_id = target
  for (const kind of KINDS) {
    const [count, ownMark] = [presentIn(newMarks, `${kind}_count`), presentIn(newMarks, `my_${kind}`)]
    if (count !== undefined) next[`${kind}_count`] = numberOf(count)
    if (ownMark !== undefined) next[`my_${kind}`] = Number(ownMark) > 0
  }
  return next as Known
}

/** After a tap, which turns a mark: where the answer says how it stands now, that counts. */
export function turned<Known extends Marks>(before: Known, kind: Mark, answer: unknown): Known {
  const isOn = kind === 'share' || !before[`my_${kind}`]
  const count = Math.max(0, numberOf(before[`${kind}_count`]) + (isOn ? 1 : -1))
  return marksIn(answer, { ...before, [`my_${kind}`]: isOn, [`${kind}_count`]: count })
}
