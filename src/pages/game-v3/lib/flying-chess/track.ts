/** The track of the dice race, who flies on it, and its difficulties. */
import { type TextKey, type TextKeys } from '@/utils/i18n'

export const FLYING_CHESS_EVENT_TYPES = ['boost', 'setback', 'supply', 'shield', 'skip', 'swap'] as const
export type FlyingChessEventType = (typeof FLYING_CHESS_EVENT_TYPES)[number]

export interface FlyingChessEvent {
  type: FlyingChessEventType
  /** The key of its name. */
  label: TextKey
  /** A picture of the duck's world. */
  icon: string
  /** Steps, points, shields or turns. */
  amount: number
}

const ICONS: Record<FlyingChessEventType, string> = {
  boost: 'rocket',
  setback: 'dash',
  supply: 'gift',
  shield: 'shield',
  skip: 'cloud',
  swap: 'shuffle',
}
const eventOf = (type: FlyingChessEventType, amount = 1): FlyingChessEvent => ({
  type,
  label: `flyingChessPage.${type}`,
  icon: ICONS[type],
  amount,
})
export const FLYING_CHESS_EVENTS = FLYING_CHESS_EVENT_TYPES.map((type) => eventOf(type))

/** The finish. */
export const FLYING_CHESS_TRACK_LENGTH = 55
export const TRACK_COLS = 8
export const TRACK_ROWS = 7

/** Swaps and the two strong winds before the finish let those behind catch up: otherwise the second die of a rival would decide. */
const EVENTS: Record<number, FlyingChessEvent> = {
  4: eventOf('boost', 3),
  7: eventOf('supply', 40),
  10: eventOf('swap'),
  13: eventOf('shield'),
  16: eventOf('skip'),
  19: eventOf('swap'),
  22: eventOf('boost', 4),
  25: eventOf('swap'),
  28: eventOf('supply', 60),
  31: eventOf('swap'),
  33: eventOf('shield'),
  36: eventOf('swap'),
  39: eventOf('boost', 3),
  41: eventOf('swap'),
  44: eventOf('swap'),
  47: eventOf('swap'),
  50: eventOf('setback', 16),
  53: eventOf('setback', 20),
}

/** What happens to whoever lands there. */
export const flyingChessEventAt = (position: number): FlyingChessEvent | undefined => EVENTS[position]

/** The track begins at the lower left and climbs row by row, to and fro. */
export const FLYING_CHESS_TRACK = Array.from({ length: TRACK_COLS * TRACK_ROWS }, (_, position) => {
  const row = Math.floor(position / TRACK_COLS)
  const along = position % TRACK_COLS
  return { position, row: TRACK_ROWS - 1 - row, col: row % 2 ? TRACK_COLS - 1 - along : along }
})

/** The member has the first seat. */
export const FLYING_CHESS_SEATS = [
  { name: 'flyingChessPage.you', icon: 'smile', color: '#f5a623', accent: '#fff0d2' },
  { name: 'flyingChessPage.fox', icon: 'fox', color: '#d9542b', accent: '#ffe1d6' },
  { name: 'flyingChessPage.panda', icon: 'panda', color: '#3b8f6e', accent: '#dcf1e6' },
  { name: 'flyingChessPage.penguin', icon: 'penguin', color: '#3f78c9', accent: '#dde9fb' },
] as const

export interface FlyingChessLevel {
  id: string
  label: TextKey
  icon: string
  /** How many dice a rival throws, to keep the highest. */
  diceRolls: number
  /** Seconds. */
  time: number
  /** Milliseconds before a rival throws. */
  delay: number
  hints: number
}

const row = (
  id: string,
  label: TextKeys['gameKit'],
  icon: string,
  diceRolls: number,
  time: number,
  delay: number,
  hints: number,
): FlyingChessLevel => ({
  id,
  label: `gameKit.${label}`,
  icon,
  diceRolls,
  time,
  delay,
  hints,
})

export const FLYING_CHESS_DIFFICULTIES: FlyingChessLevel[] = [
  row('easy', 'easy', 'smile', 1, 780, 620, 4),
  row('normal', 'medium', 'fire', 1, 720, 520, 3),
  row('hard', 'hard', 'crown', 2, 660, 430, 2),
  row('expert', 'expert', 'skull', 2, 600, 340, 1),
]

export const flyingChessLevelOf = (id: string): FlyingChessLevel =>
  FLYING_CHESS_DIFFICULTIES.find((level) => level.id === id) ?? FLYING_CHESS_DIFFICULTIES[1]!
