/** What a look is worth: how well its pieces fit the theme, raised by what goes together, lowered by what does not. */
import { rowsOf } from '@/utils/fields'
import type { WardrobeSlot } from '@/game-kit/wardrobe'
import { wholeOf } from '../round-config'
import { CONFLICT_SIGNATURE, SLOT_NAMES, STYLING_RULES, themeOf, type StyleTag, type StylingItem, type StylingTheme } from './catalogue'

export type Picks = Record<WardrobeSlot, string | null>
export interface ScoredItem extends StylingItem {
  score: number
  matchedTags: StyleTag[]
}
export type SetType = 'same3' | 'same2' | 'conflict' | 'mixed' | 'none'

export interface LookEvaluation {
  items: ScoredItem[]
  baseTotal: number
  setBonus: number
  setType: SetType
  /** The style that is shared. */
  setTag: string
  total: number
}

/** Of two pieces for one slot the later one is worn. */
function resolvePickedItems(picks: Partial<Picks> | readonly (StylingItem | string)[], wardrobe: readonly StylingItem[]): StylingItem[] {
  const chosen = Array.isArray(picks) ? picks : SLOT_NAMES.map((slot) => (picks as Partial<Picks>)[slot])
  const worn = chosen.flatMap((pick) => (typeof pick === 'string' ? (wardrobe.find(({ id }) => id === pick) ?? []) : rowsOf([pick])))
  return SLOT_NAMES.flatMap((slot) => worn.filter((item) => item.slot === slot).slice(-1)) as StylingItem[]
}

function scoreItemForTheme(item: StylingItem, { weights }: StylingTheme): ScoredItem {
  const worth = (tag: StyleTag) => Math.max(0, Number(weights[tag]) || 0)
  const matchedTags = item.tags.filter(worth)
  return { ...item, tags: [...item.tags], matchedTags, score: Math.floor(matchedTags.reduce((sum, tag) => sum + worth(tag), 0)) }
}

function computeSetBonus(items: readonly StylingItem[]): Pick<LookEvaluation, 'setBonus' | 'setType' | 'setTag'> {
  if (items.length < 2) return { setBonus: 1, setType: 'none', setTag: '' }
  const carriers = (tag: StyleTag) => items.filter(({ tags }) => tags.includes(tag)).length
  const [setTag = '', most = 0] = [...new Set(items.flatMap(({ tags }) => tags))]
    .sort()
    .map((tag) => [tag, carriers(tag)] as const)
    .reduce<readonly [string?, number?]>((best, next) => (next[1] > (best[1] ?? 0) ? next : best), [])
  if (most >= 3) return { setBonus: 1.5, setType: 'same3', setTag }
  if (most >= 2) return { setBonus: 1.2, setType: 'same2', setTag }
  const directions = items.map(({ tags }) => tags[0] ?? '').sort()
  const isClash = directions.join('|') === CONFLICT_SIGNATURE
  return isClash ? { setBonus: 0.8, setType: 'conflict', setTag: '' } : { setBonus: 1, setType: 'mixed', setTag: '' }
}

export function evaluateLook(
  picks: Partial<Picks> | readonly (StylingItem | string)[],
  theme: StylingTheme | string,
  wardrobe: readonly StylingItem[],
): LookEvaluation {
  const knownTheme = typeof theme === 'string' ? themeOf(theme) : theme
  const items = resolvePickedItems(picks, wardrobe).map((item) => scoreItemForTheme(item, knownTheme))
  const baseTotal = items.reduce((sum, { score }) => sum + score, 0)
  const set = computeSetBonus(items)
  // What is worn besides the pieces that a look needs shares their worth, or whoever puts on anything at all would be perfect.
  const share = Math.min(1, STYLING_RULES.lookSize / items.length)
  // In tenths, which are exact: 1.2 times a whole number may fall short of its half.
  const total = Math.round((share * baseTotal * Math.round(set.setBonus * 10)) / 10) || 0
  return { items, baseTotal, ...set, total: Math.min(STYLING_RULES.maxScorePerLook, total) }
}

export function starsForLook(score: number) {
  const points = wholeOf(score)
  if (points >= STYLING_RULES.starThree) return { stars: 3, label: 'spotlight' }
  return points >= STYLING_RULES.starTwo ? { stars: 2, label: 'balanced' } : { stars: 1, label: 'simple' }
}
