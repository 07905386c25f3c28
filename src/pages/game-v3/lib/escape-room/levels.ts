/** The difficulties of the escape room, and which rooms its levels lead through. */
import { type TextKey } from '@/utils/i18n'
import type { RoomId } from './rooms'

export const ESCAPE_ROOM_GAME_TYPE = 'escape_room'

export interface EscapeRoomDifficulty {
  id: string
  /** Keys of texts. */
  label: TextKey
  note: TextKey
  icon: string
  /** The lower edge of its card. */
  color: string
  roomCount: number
  fixedLevelCount: number
  /** How many generated levels follow the fixed ones. */
  proceduralLevels: number
  /** Seconds. */
  time: number
  hints: number
  undos: number
  /** The server is told it; nobody is stopped by it. */
  maxActions: number
  baseScore: number
  roomBonus: number
  /** For each second left. */
  timeBonus: number
  actionPenalty: number
  hintPenalty: number
  undoPenalty: number
  winBonus: number
  /** What each star takes. */
  starScores: readonly [number, number, number]
}

const SAME = { fixedLevelCount: 2, timeBonus: 3 }
const difficulty = (
  id: 'easy' | 'medium' | 'hard' | 'expert',
  ownFields: Omit<EscapeRoomDifficulty, 'id' | 'label' | 'note' | keyof typeof SAME>,
): EscapeRoomDifficulty => ({
  id,
  label: `escapeRoomPage.${id}`,
  note: `escapeRoomPage.${id}Note`,
  ...SAME,
  ...ownFields,
})

export const ESCAPE_ROOM_DIFFICULTIES: readonly EscapeRoomDifficulty[] = [
  difficulty('easy', {
    icon: 'smile',
    color: '#55D6BE',
    roomCount: 1,
    proceduralLevels: 4,
    time: 210,
    hints: 5,
    undos: 8,
    maxActions: 90,
    baseScore: 1180,
    roomBonus: 260,
    actionPenalty: 16,
    hintPenalty: 75,
    undoPenalty: 55,
    winBonus: 620,
    starScores: [1450, 1850, 2200],
  }),
  difficulty('medium', {
    icon: 'target',
    color: '#F4C95D',
    roomCount: 2,
    proceduralLevels: 5,
    time: 285,
    hints: 4,
    undos: 6,
    maxActions: 150,
    baseScore: 1720,
    roomBonus: 310,
    actionPenalty: 18,
    hintPenalty: 95,
    undoPenalty: 70,
    winBonus: 880,
    starScores: [2180, 2780, 3320],
  }),
  difficulty('hard', {
    icon: 'fire',
    color: '#F07C5F',
    roomCount: 3,
    proceduralLevels: 5,
    time: 350,
    hints: 3,
    undos: 4,
    maxActions: 205,
    baseScore: 2350,
    roomBonus: 360,
    actionPenalty: 20,
    hintPenalty: 120,
    undoPenalty: 90,
    winBonus: 1160,
    starScores: [3040, 3850, 4580],
  }),
  difficulty('expert', {
    icon: 'crown',
    color: '#A98BFF',
    roomCount: 4,
    proceduralLevels: 6,
    time: 430,
    hints: 2,
    undos: 3,
    maxActions: 270,
    baseScore: 3050,
    roomBonus: 410,
    actionPenalty: 22,
    hintPenalty: 150,
    undoPenalty: 115,
    winBonus: 1480,
    starScores: [4020, 5080, 6040],
  }),
]

export const escapeRoomDifficultyOf = (id: unknown): EscapeRoomDifficulty =>
  ESCAPE_ROOM_DIFFICULTIES.find((one) => one.id === id) ?? ESCAPE_ROOM_DIFFICULTIES[0]!
export const countLevels = ({ fixedLevelCount, proceduralLevels }: EscapeRoomDifficulty): number => fixedLevelCount + proceduralLevels

export const ESCAPE_ROOM_FIXED_LEVELS: Readonly<Record<string, readonly (readonly RoomId[])[]>> = {
  easy: [['power'], ['code']],
  medium: [
    ['power', 'gear'],
    ['code', 'lamp'],
  ],
  hard: [
    ['gear', 'code', 'lamp'],
    ['power', 'code', 'gear'],
  ],
  expert: [
    ['lamp', 'gear', 'code', 'power'],
    ['gear', 'lamp', 'code', 'power'],
  ],
}
/** Where a generated level may begin. */
export const ESCAPE_ROOM_OPENING_ROOMS: readonly RoomId[] = ['power', 'gear', 'code', 'lamp']
