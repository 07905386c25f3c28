import type { PlayingCard } from '@/game-kit/rules/cards'

export interface CardMarks {
  /** It stands for any other: a star takes the place of its suit. */
  wild?: boolean
  /** It counts above the ace in this round. */
  level?: boolean
}
/** A card as tables show it. The id is the game's own word for it. */
export interface TableCard extends PlayingCard, CardMarks {
  id: string
}

/** Who else sits at the table. */
export interface CardRival {
  id: string | number
  name: string
  /** A picture of the duck's world, for a computer player; or another member. */
  icon?: string
  person?: { nickname?: string; avatar?: string }
  /** How many cards they hold, as far as that is known. */
  left?: number
  /** Such as "landlord" or "partner", with a crown for whoever plays alone. */
  role?: string
  crowned?: boolean
  /** What they did last, such as "pass". */
  did?: string
  /** They are to act. */
  lit?: boolean
}

/** One of the keys below a hand. */
export interface CardKey {
  id: string
  name: string
  /** It can't act now. A tap still comes, so that the game says why. */
  off?: boolean
  /** The move itself. */
  gold?: boolean
  /** Made for quick taps: each of them counts. */
  quick?: boolean
}
