/*
 * Lists the sports on offer and finds one by its name, so that "RUN" gives 'run' and a name
 * outside the list gives undefined.
 */
import type { SportType } from '@/api/modules/sport-run'
import type { GlyphName } from '@/generated/glyphs'

export const SPORTS: { type: SportType; icon: GlyphName; far: string }[] = [
  { type: 'walk', icon: 'walk', far: '1–5 km' },
  { type: 'hike', icon: 'hike', far: '5–20 km' },
  { type: 'run', icon: 'run', far: '5–50 km' },
  { type: 'ride', icon: 'ride', far: '50–100 km' },
]

/** Links may write it in any case. */
export const sportNamed = (name: unknown): SportType | undefined =>
  SPORTS.find(({ type }) => type === String(name ?? '').toLowerCase())?.type
