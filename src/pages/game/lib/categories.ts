/** The five kinds of games: what they are called, and the ground on which their pictures stand. */
import type { TextKey } from '@/utils/i18n'
import type { GameCategory } from '@/game-kit/catalogue'

type Ground = 'sand' | 'pond' | 'sky' | 'clay' | 'plum' | 'moss'

export const GAME_CATEGORIES: { key: GameCategory; label: TextKey; ground: Ground }[] = [
  { key: 'luck', label: 'gameHallPage.catLuck', ground: 'sand' },
  { key: 'skill', label: 'gameHallPage.catSkill', ground: 'sky' },
  { key: 'strategy', label: 'gameHallPage.catStrategy', ground: 'pond' },
  { key: 'social', label: 'gameHallPage.catSocial', ground: 'clay' },
  { key: 'fortune', label: 'gameHallPage.catFortune', ground: 'plum' },
]

/** A game of no known kind stands with those of luck. */
export const groundOf = (category: unknown): Ground => (GAME_CATEGORIES.find(({ key }) => key === category) ?? GAME_CATEGORIES[0]!).ground
