/** 36 endgames, twelve for each level of the computer. The member is the landlord and leads. */
import type { FixedDeal } from '@/game-kit/rules/doudizhu/round'
import { TIERS } from './tiers'

/**
 * A fixed deal together with its place in the lists and its target. `par` holds only for the given
 * hands, seed and tier, because the computer players' choices depend on all three; change one and
 * the fewest plays must be searched anew.
 */
export interface DoudizhuLevel extends FixedDeal {
  /** In whose list it stands. */
  tier: string
  /** In so few plays one can go out. */
  par: number
}

/** Chance of the computer players, plays needed, and the hands of the three seats. */
const ENDGAMES: [seed: number, par: number, ...hands: [string, string, string]][] = [
  [948938, 5, 'H2 HA S8 S5 H3', 'CK C9 D3', 'D8 S7'],
  [584232, 3, 'rj bj H2 SK', 'S8 D5', 'D2 H8 D6'],
  [201504, 4, 'DA DJ HT ST H8', 'HJ C8 D5', 'C5 H3'],
  [760088, 5, 'C2 D2 CT S8 D4', 'HK D8', 'SA SQ H5'],
  [467509, 5, 'C2 H2 CA HJ S9 D8', 'HA SK H9', 'DJ S3'],
  [143239, 4, 'bj D7 C6 D6 S4', 'C9 S5', 'S9 D8 C3'],
  [847465, 5, 'D2 H2 CK DJ D5 D4 H4', 'DA D8 H7', 'H6 H3'],
  [843141, 4, 'S2 DA HA DJ SJ S9', 'CJ C5', 'HJ S8 D6'],
  [376884, 6, 'S2 DQ H8 S8 H7 S5 D4', 'C7 S6 H3', 'CQ S3'],
  [515176, 4, 'D2 HA DJ C9 D9 S9 C8', 'HK H6', 'CA SQ S8'],
  [887854, 6, 'rj bj S2 DQ D5 S5 H4 S3', 'S8 S7 D4', 'DA D8'],
  [411571, 7, 'bj SQ DJ DT S8 H7 S4', 'S6 C3', 'CT H9 H5'],
  [214458, 5, 'D2 HA CJ SJ HT C3 H3', 'HK SQ S5 C4', 'H8 H7 C6'],
  [550528, 5, 'C2 D2 SA CT S8 C3', 'HQ H5 H3', 'H9 H7 H6 C4'],
  [521485, 5, 'rj SJ D9 S9 D4 H4 D3', 'H8 S8 D6 H6', 'DA CJ C6'],
  [325313, 6, 'rj C2 DJ CT D6 C5 S5', 'CJ S7 H3', 'DA S9 D7 S3'],
  [616014, 4, 'CA DA SA CJ SJ S8 D5 D4', 'HK ST H7 S4', 'CT H5 C4'],
  [415754, 7, 'HA HK CJ HT D7 C6 S3', 'D2 C8 H6', 'C2 H7 H5 H3'],
  [943905, 6, 'rj H2 HT C7 H7 S7 C6 D5 D4', 'SK D8 S6 S4', 'DK D7 H4'],
  [194532, 7, 'rj CA HA SQ CJ CT C9 C3', 'DK S7 H4', 'HK H9 H7 S4'],
  [695550, 6, 'DA CK SQ DT C9 S8 C3 H3 S3', 'CT HT D8 H4', 'bj DK S9'],
  [357345, 4, 'C2 H2 HK CT H9 D8 S8 C7 S6', 'D2 HJ D7', 'DA SA CJ H5'],
  [446668, 7, 'rj bj H2 HJ SJ H9 C8 D8 D6 H5', 'DQ HQ DJ D4', 'DA ST S8'],
  [548233, 4, 'CA SJ DJ C7 S6 C5 D4 H4 S3', 'DK HK S4', 'C2 H2 ST D8'],
  [829282, 7, 'S2 HA HQ DJ SJ D7 H7 D6 D4', 'H2 HJ H9 H4', 'DA D9 S3'],
  [700277, 6, 'rj bj DA DK H6 S5 C4 H4', 'H2 D9 D5', 'HA SQ H7 D4'],
  [820757, 4, 'SA CQ SJ HT ST H9 H8 C7 C5', 'H2 SK C9 H7', 'CA D8 D5'],
  [355541, 6, 'D2 SA HK CJ SJ C6 H6 D3 S3', 'HA DJ C8', 'D8 C5 C4 H3'],
  [409854, 5, 'rj DA SA HK C8 S8 D7 C5 D5 H5', 'DQ SJ ST S6', 'S2 H8 S3'],
  [330324, 5, 'H2 HT ST S8 S5 C4 D4 H4 H3', 'SK HQ S6', 'CA DK S9 C6'],
  [328574, 5, 'H2 S2 SK CQ HJ HT D9 S9 H6 S6 C4', 'DA HK D8 C3', 'D6 D3 S3'],
  [374809, 7, 'D2 CA HA CK HK DQ DJ D8 C4 S4', 'H2 CJ S3', 'SK CQ SJ D9'],
  [704307, 7, 'S2 DK HT C9 S9 H8 S8 D4 H4 C3 D3', 'DJ H9 H7 D5', 'DT H5 S3'],
  [171478, 8, 'bj H2 DQ S9 H9 C8 D8 C6 D5 C4 S4', 'C2 CK S7', 'SQ DT HT H4'],
  [442007, 6, 'rj C2 S2 DJ SJ ST H8 C5 H5 S5 C3 H3', 'CK CQ DT C8', 'CA DQ C6'],
  [266816, 7, 'SA HK DQ HQ SQ ST S9 H8 S8 D5 S4', 'H2 D8 C7', 'CJ C8 S6 S5'],
]
/**
 * Rows are assigned to tiers by position alone. A row inserted in the middle pushes the last one
 * of each later dozen into the next tier, and `TIERS` must have an entry for each dozen begun, or
 * reading its `id` throws on load.
 */
const IN_TIER = 12

/**
 * The row's position also gives the id: index 12 becomes level 13, and floor(12 / 12) = 1 puts it
 * in the second tier. Reordering rows thus renumbers levels.
 */
export const LEVELS: readonly DoudizhuLevel[] = ENDGAMES.map(([seed, par, ...hands], i) => ({
  id: i + 1,
  tier: TIERS[Math.floor(i / IN_TIER)]!.id,
  landlord: 0,
  seed,
  par,
  hands: hands.map((cards) => cards.split(' ')),
}))

/**
 * Takes an id as text too: '7' reads index 6. Zero, a number past the end or text that is no
 * number finds nothing and gives undefined.
 */
export const levelById = (id: number | string): DoudizhuLevel | undefined => LEVELS[Number(id) - 1]
/**
 * Keeps the order of the ids; an unknown tier gives an empty list.
 */
export const levelsOfTier = (tier: string): DoudizhuLevel[] => LEVELS.filter((level) => level.tier === tier)

/** The next one in the same list. */
export function nextLevelOf(id: number): DoudizhuLevel | undefined {
  // For 12 this finds level 13, whose tier differs, so the result is undefined; for 36 there is
  // nothing to find.
  const next = levelById(id + 1)
  return next && next.tier === levelById(id)?.tier ? next : undefined
}
