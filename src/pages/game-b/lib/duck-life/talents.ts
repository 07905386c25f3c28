/** What a duck can be born with. Three are offered. */
import { type TextKey, type KeyPart } from '@/utils/i18n'
import type { Random } from '@/game-kit/rules/random'
import type { Effects, TalentRules } from './life-types'

/**
 * What `fx` holds is applied once, at birth. `flags` and `rules` are copied into the life and go
 * on working each year.
 */
export interface Talent {
  id: string
  icon: string
  rarity: 'common' | 'uncommon' | 'rare' | 'epic'
  fx: Effects
  flags: string[]
  rules: TalentRules
  nameKey: TextKey
  descKey: TextKey
}

/**
 * One short name gives the id and both text keys, so the texts must be there under the same name.
 * An empty flag becomes an empty list, not a list with an empty word in it.
 */
const row = (
  name: KeyPart<'duckLifePage', 'talent_', '_desc'>,
  icon: string,
  rarity: Talent['rarity'],
  fx: Effects,
  flag = '',
  rules: TalentRules = {},
): Talent => ({
  id: `talent_${name}`,
  icon,
  rarity,
  fx,
  rules,
  flags: flag ? [flag] : [],
  nameKey: `duckLifePage.talent_${name}_name`,
  descKey: `duckLifePage.talent_${name}_desc`,
})

export const TALENTS: readonly Talent[] = [
  row('pretty', 'glow_star', 'common', { appearance: 2 }),
  row('memory', 'bulb', 'common', { intelligence: 2 }),
  row('ironbone', 'muscle', 'common', { physique: 2 }),
  row('spoon', 'crown', 'uncommon', { family: 3 }),
  row('chosen', 'clover', 'uncommon', { luck: 2 }),
  row('scholar', 'book', 'common', { intelligence: 1, mood: 5 }, 'study'),
  row('social', 'handshake', 'common', { mood: 8 }, '', { moodDriftUp: 1 }),
  row('frugal', 'coin_bag', 'common', { money: 800 }, '', { expenseScale: 0.85 }),
  row('late_bloom', 'tower', 'rare', {}, 'late_bloom', { decayResist: true }),
  row('comeback', 'refresh', 'rare', {}, 'comeback'),
  row('revive', 'fire', 'epic', {}, 'revive', { reviveOnce: true }),
  row('finance', 'chart', 'uncommon', {}, '', { incomeScale: 1.5 }),
  row('iron_stomach', 'box', 'common', { physique: 1, mood: 3 }),
  row('romantic', 'heart_red', 'common', { appearance: 1, mood: 5 }),
  row('tough', 'shield', 'uncommon', { mood: 3 }, 'tough', { stressResist: true }),
  row('pond_noble', 'lantern', 'uncommon', { family: 2, appearance: 1 }),
  row('lucky_star', 'star', 'uncommon', { luck: 1, money: 300 }),
  row('artisan', 'hammer', 'common', { intelligence: 1, physique: 1 }, 'craft'),
  row('wanderer', 'earth', 'rare', { luck: 1, mood: 4 }, 'explorer'),
  row('second_spring', 'full_moon', 'rare', { physique: 1, mood: 6 }, 'second_spring', { stressResist: true }),
]

/** Different ones, each as likely as the others. */
export function offerTalents(random: Random, count = 3): Talent[] {
  // A copy, because drawing takes rows out and TALENTS is shared.
  const talentsLeft = [...TALENTS]
  // At least one is drawn and at most all there are: 0 gives one, 99 gives all twenty.
  const draws = Math.min(Math.max(1, count), talentsLeft.length)
  // Each drawn talent is spliced out, so it can't come twice. `random` must stay below 1, or the
  // index would point past the end. With 20 left, 0.5 takes index 10.
  return Array.from({ length: draws }, () => talentsLeft.splice(Math.floor(random() * talentsLeft.length), 1)[0]!)
}
