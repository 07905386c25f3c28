/** How a duck's life can end. The first of the endings that fits is told, those that are hard to reach first. */
import type { KeyPart } from '@/utils/i18n'
import type { Attribute, LifeState } from './life-types'

/**
 * Taken from the text keys between `ending_` and `_desc`, which ties the name of an ending to its
 * texts.
 */
type Name = KeyPart<'duckLifePage', 'ending_', '_desc'>

export interface Ending {
  id: `end_${Name}`
  tier: 'rare' | 'good' | 'normal' | 'bad'
  /** The smaller, the sooner it is tried. */
  priority: number
  icon: string
  when: (life: LifeState) => boolean
}

/** What ended the life, where that alone decides how it is told. */
export const FORCED_ENDING_BY_REASON: Readonly<Record<string, string>> = { bankrupt: 'end_bankrupt', illness: 'end_illness' }
/**
 * Holds the two endings forced by a reason and two more; all four are also rows of `ENDINGS` with
 * conditions of their own.
 */
export const FORCED_ENDINGS: readonly string[] = ['end_bankrupt', 'end_illness', 'end_depress', 'end_outcast']

/**
 * One of the flags is enough: `own_shop` or `stall` both make a shopkeeper.
 */
const has = (life: LifeState, ...flags: string[]) => flags.some((flag) => life.flags.includes(flag))
/**
 * Looks at the peak, not at the present value in `attrs`, so a later decline takes no ending away.
 */
const peaked = (life: LifeState, attribute: Attribute, least: number) => life.peakAttrs[attribute] >= least

/**
 * Adds the prefix `end_`, so rows are written with the bare name while other lists need the full
 * id.
 */
const row = (id: Name, tier: Ending['tier'], priority: number, icon: string, when: Ending['when']): Ending => ({
  id: `end_${id}`,
  tier,
  priority,
  icon,
  when,
})

/**
 * Conditions overlap, and `priority` decides, not the place in the list: `explorer` with 19 comes
 * before `scholar` with 21, though it stands below it. A shop owner with 300,000 fits both `boss`
 * and `shopkeep`, and 23 beats 41. At 40 with a mood of 0, `outcast` (60) goes before `depress`
 * (63). There is no row that fits every life: at 30, with no flags, good mood, no debts, sound
 * physique and low peaks, none does. A new row needs a number that puts it before the broader ones
 * it overlaps.
 */
export const ENDINGS: readonly Ending[] = [
  row('phoenix', 'rare', 1, 'fire', (life) => has(life, 'revived')),
  row('duck_tycoon', 'rare', 5, 'coin_bag', (life) => life.money >= 400_000 && peaked(life, 'intelligence', 9)),
  row('legend_scholar', 'rare', 6, 'book', (life) => peaked(life, 'intelligence', 12) && life.age >= 70),
  row('global_star', 'rare', 7, 'glow_star', (life) => peaked(life, 'appearance', 9) && life.mood >= 78),
  row('iron_elder', 'rare', 8, 'muscle', (life) => peaked(life, 'physique', 9) && life.age >= 75),
  row('lucky_king', 'rare', 9, 'clover', (life) => peaked(life, 'luck', 8) && life.money >= 150_000),
  row('scholar', 'good', 21, 'scroll', (life) => peaked(life, 'intelligence', 11) && life.age >= 60),
  row('comfortable', 'good', 22, 'house', (life) => life.money >= 250_000 && life.mood >= 65 && life.age >= 70),
  row('boss', 'good', 23, 'briefcase', (life) => has(life, 'own_shop') && life.money >= 300_000),
  row('artist', 'good', 24, 'theater', (life) => has(life, 'artist') && peaked(life, 'appearance', 7)),
  row('doctor', 'good', 20, 'heart_glow', (life) => has(life, 'healer') && peaked(life, 'intelligence', 10) && life.money >= 150_000),
  row('explorer', 'good', 19, 'earth', (life) => has(life, 'voyage') && peaked(life, 'luck', 7) && life.age >= 55),
  row('athlete', 'good', 26, 'trophy', (life) => has(life, 'champion') && peaked(life, 'physique', 7)),
  row('farmer', 'normal', 40, 'cactus', (life) => has(life, 'pond_keep') && life.money < 150_000),
  row('shopkeep', 'normal', 41, 'basket', (life) => has(life, 'own_shop', 'stall') && life.money >= 60_000),
  row(
    'teacher',
    'normal',
    42,
    'book',
    (life) => has(life, 'teach') && peaked(life, 'intelligence', 9) && !peaked(life, 'intelligence', 11),
  ),
  row('freelance', 'normal', 43, 'briefcase', (life) => has(life, 'freelance')),
  row('worker', 'normal', 44, 'hammer', (life) => has(life, 'job') || life.age >= 55),
  row('plain', 'normal', 39, 'full_moon', (life) => Object.values(life.peakAttrs).every((peak) => peak <= 7) && life.age >= 55),
  row('outcast', 'bad', 60, 'cloud', (life) => life.mood <= 0 && life.age >= 36),
  row('bankrupt', 'bad', 61, 'receipt', (life) => life.money <= -20_000),
  row('illness', 'bad', 62, 'upside_smile', (life) => life.attrs.physique <= 0),
  row('depress', 'bad', 63, 'sad', (life) => life.mood <= 0),
  row('early', 'bad', 64, 'cloud', (life) => life.age < 18),
]
