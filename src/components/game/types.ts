import type { Ref } from 'vue'
import type { TextKey } from '@/utils/i18n'
import type { GameSettlement } from '@/api/modules/game'
import type { GamePhase, RewardState } from '@/composables/useGameRound'

/** One difficulty, as the card before a game shows it. */
export interface GameLevel {
  id: string | number
  name: string
  /** A picture of the duck's world, such as "fire". */
  icon?: string
  /** Short ones: the size of the board, the time, what can be won at most. */
  facts?: string[]
  /** What the eggs are multiplied by, such as "×1.2". */
  reward?: string
  /** The lower edge of its card. */
  color?: string
}

/** A count with its name, as the bar over a game and the card after it show it. */
export interface Figure {
  label: string
  value: number | string
  /** It runs out, and turns red. */
  isShort?: boolean
}

/** The words of the dialog that tells how a game is played. */
export interface GameRules {
  title?: string
  text: string
  /** Replaces the word on the button. */
  yes?: string
}

/** What the card says of a round that is over. */
export interface RoundEnding {
  title: string
  message?: string
  /** A picture of the duck's world. */
  icon?: string
  lost?: boolean
  /** A lost round has its stars, too. */
  starred?: boolean
  /** A tap beside the card shows the board as it stopped. */
  closes?: boolean
  /** The best one kept on this phone, beside the score. null for a moving game that keeps none. */
  best?: number | string | null
  /** What else this game counts, four at most. */
  figures?: Figure[]
  /** Replace the words of the buttons: once more, and on to the next level. Without a word for it, there is no next one. */
  again?: string
  /** Replaces "another difficulty". */
  other?: string
  /** Replaces "back to the games". */
  wayOut?: string
  onward?: string
}

/** What `GameRound` needs of a game's model. */
export interface RoundModel {
  phase: Ref<GamePhase>
  /** No round has begun: difficulty and start are offered. */
  isBefore: Ref<boolean>
  /** A round is being opened. */
  busy: Ref<boolean>
  levelId?: Ref<string>
  /** What is said of a move, for a moment: a key, and what its words name. */
  notice?: Ref<{ key: TextKey; values?: Record<string, unknown>; icon?: string } | undefined>
  /** Without a score, the last card shows none. */
  result?: Ref<{ score?: number; stars?: number } | undefined>
  /** null where nothing can be earned, as against other members. */
  reward: Ref<{
    reward: number | null
    rewardState?: RewardState
    refusal?: string
    rewardLimit?: GameSettlement['reward_limit']
    beaten?: number
  }>
  /** Counts touches, as `useGameRound` does. */
  touched?: (count?: number) => void
  play: () => unknown
  /** Begins the next level, in games that have some. */
  next?: () => unknown
  sendAgain: () => unknown
  /** Back from a round that is over to the choice of a difficulty. */
  changeLevel?: () => void
  /** Asks whether the round is given up: `useLeaveQuestion`. */
  mayLeave?: () => Promise<boolean>
  /** Then comes the way out, for games that settle this themselves. One that answers false keeps the member. */
  leave?: () => unknown
  /** It is being asked: the card of a round that rests waits meanwhile. */
  asking?: Ref<boolean>
  /** Played against members, who don't wait: in place of the pause stands a key to give up. `withRoom` makes such a model. */
  inRoom?: Ref<boolean>
  resign?: () => void

  /** Games that can rest have a key for it, and those against the clock the seconds that are left, and that there were. */
  pause?: () => void
  resume?: () => void
  /** Those without such a key rest all the same while somebody reads the rules. */
  holdClock?: () => void
  /** Whoever has read the rules goes on by the card: all hands must be back first. */
  staysPaused?: boolean
  /** Two play on one phone: one taps on while the other pauses, which must not end the rest. */
  forTwo?: boolean
  secondsLeft?: Ref<number>
  limit?: Ref<number>
}
