/** How well the three computer players play, and how long a round may take. */
export interface MahjongLevel {
  id: 'novice' | 'skilled' | 'master'
  icon: string
  /** How often a computer player throws any tile, while it is not ready yet. */
  mistakes: number
  /** Seconds for the round. */
  limit: number
  /** What the hand's points are multiplied by. */
  times: number
  /** Milliseconds that a computer player takes. */
  think: number
}

export const LEVELS: MahjongLevel[] = [
  { id: 'novice', icon: 'smile', mistakes: 0.6, limit: 420, times: 1, think: 800 },
  { id: 'skilled', icon: 'fire', mistakes: 0.3, limit: 360, times: 1.25, think: 650 },
  { id: 'master', icon: 'crown', mistakes: 0.05, limit: 300, times: 1.6, think: 500 },
]

export const levelOf = (id: string): MahjongLevel => LEVELS.find((level) => level.id === id) ?? LEVELS[0]!
