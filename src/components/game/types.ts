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
  title: string
  text: string
  /** Replaces the word on the button. */
  yes?: string
}
