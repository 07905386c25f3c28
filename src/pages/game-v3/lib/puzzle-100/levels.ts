/** The four bands of the hundred levels, and what their questions are made of. */
import { type TextKey, type TextKeys } from '@/utils/i18n'
import type { MascotIcon } from '@/game-kit/icons/names'

export const PUZZLE_100_GAME_TYPE = 'puzzle_100'
export const PUZZLE_100_LEVEL_COUNT = 100

export interface Puzzle100Difficulty {
  id: string
  /** The key of its name. */
  label: TextKey
  icon: MascotIcon
  startLevel: number
  endLevel: number
  /** Seconds for a level. */
  time: number
  hints: number
  /** So many wrong answers end a level. */
  maxMistakes: number
  baseScore: number
  /** For each level that lies below. */
  levelBonus: number
  /** For each second left. */
  timeBonus: number
  hintPenalty: number
  wrongPenalty: number
  /** For each press more than needed. */
  movePenalty: number
  /** Lights on each side. */
  mechanismSize: number
  minimumPresses: number
  maximumPresses: number
  /** Presses to spare. */
  extraMoves: number
}

type Row = [
  id: TextKeys['gameKit'],
  icon: MascotIcon,
  time: number,
  hints: number,
  maxMistakes: number,
  baseScore: number,
  mechanismSize: number,
  minimumPresses: number,
  maximumPresses: number,
]
// On a side of four, more than six presses make nothing harder, and eight may cancel each other out.
const ROWS: Row[] = [
  ['easy', 'smile', 60, 2, 3, 300, 3, 2, 3],
  ['medium', 'fire', 75, 2, 3, 400, 3, 3, 5],
  ['hard', 'crown', 90, 1, 2, 500, 4, 3, 4],
  ['expert', 'skull', 120, 1, 2, 650, 4, 5, 6],
]
const BAND = PUZZLE_100_LEVEL_COUNT / ROWS.length

export const PUZZLE_100_DIFFICULTIES = ROWS.map(
  ([id, icon, time, hints, maxMistakes, baseScore, mechanismSize, minimumPresses, maximumPresses], i): Puzzle100Difficulty => ({
    id,
    label: `gameKit.${id}`,
    icon,
    startLevel: i * BAND + 1,
    endLevel: (i + 1) * BAND,
    time,
    hints,
    maxMistakes,
    baseScore,
    levelBonus: 2,
    timeBonus: 3,
    hintPenalty: 100,
    wrongPenalty: 60,
    movePenalty: 10,
    mechanismSize,
    minimumPresses,
    maximumPresses,
    extraMoves: 6,
  }),
)

export const puzzle100Difficulty = (id: string): Puzzle100Difficulty =>
  PUZZLE_100_DIFFICULTIES.find((row) => row.id === id) ?? PUZZLE_100_DIFFICULTIES[0]!

export const puzzle100DifficultyOfLevel = (levelNumber: number): Puzzle100Difficulty =>
  PUZZLE_100_DIFFICULTIES.find(({ endLevel }) => levelNumber <= endLevel) ?? PUZZLE_100_DIFFICULTIES.at(-1)!

/** No picture stands in two of these lists. The first ones look the same from both sides, since patterns of them are mirrored. */
export const PUZZLE_100_BASE_ICONS: MascotIcon[] = [
  'heart_red',
  'clover',
  'gem',
  'panda',
  'butterfly',
  'snowflake',
  'basketball',
  'mushroom',
  'zodiac_rabbit',
  'robot',
]
export const PUZZLE_100_ODD_ICONS: MascotIcon[] = ['strawberry', 'rose', 'frog', 'blossom', 'crab', 'football', 'cherries']
export const PUZZLE_100_OPTION_ICONS: MascotIcon[] = ['balloon', 'rainbow', 'rocket', 'watermelon', 'cake', 'ship', 'music', 'ufo']

/** The names of the questions, one for each variant; their words lie in the texts under these names. */
export const PUZZLE_100_BRAIN_TITLES = ['growing', 'steps', 'store', 'turns', 'bus'] as const
export const PUZZLE_100_VISUAL_TITLES = ['odd', 'lamps', 'mirror', 'cycle', 'path'] as const
export const PUZZLE_100_MECHANISM_TITLES = ['lightsTitle1', 'lightsTitle2', 'lightsTitle3'] as const
