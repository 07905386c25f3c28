/** One task after another: a colour, a direction, some taps. Each operation gives the round as it is afterwards. */
import { shuffleList, type Random } from '@/game-kit/rules/random'
import { COLOURS, comboFactor, DIRECTIONS, flashLevel, TASK_TYPES, type FlashLevel, type TaskType } from './levels'

export interface FlashTask {
  id: string
  type: TaskType
  /** What is to be chosen; "tap" where one key is tapped `required` times. */
  correct: string
  options: readonly string[]
  required: number
  /** Milliseconds. */
  limit: number
}
export interface FlashRound {
  level: FlashLevel
  score: number
  combo: number
  bestCombo: number
  hits: number
  misses: number
  taps: number
  /** None once the round is over. */
  task: FlashTask | undefined
}
export type FlashEvent =
  | { type: 'ignored' }
  | { type: 'progress'; taps: number; required: number }
  | { type: 'hit'; points: number; combo: number; factor: number }
  | { type: 'miss'; reason: 'wrong' | 'timeout'; isOver: boolean }
type Outcome = [round: FlashRound, event: FlashEvent]

const TAP_POINTS = 6
const CHOICES = 4

function newTask(level: FlashLevel, index: number, random: Random): FlashTask {
  const type = TASK_TYPES[index % TASK_TYPES.length]!
  const task = { id: `${level.id}-${type}-${index}`, type, limit: level.time[type], required: 1 }
  const pick = <T,>(list: readonly T[]) => list[Math.floor(random() * list.length)]!
  if (type === 'tap') {
    const [least, most] = level.taps
    return { ...task, correct: 'tap', options: ['tap'], required: least + Math.floor(random() * (most - least + 1)) }
  }
  if (type === 'direction') {
    const options = Object.keys(DIRECTIONS)
    return { ...task, correct: pick(options), options }
  }
  const colours = Object.keys(COLOURS)
  const correct = pick(colours)
  const others = shuffleList(
    colours.filter((id) => id !== correct),
    random,
  )
  return { ...task, correct, options: shuffleList([correct, ...others.slice(0, CHOICES - 1)], random) }
}

export function openFlash(levelId: string, random: Random): FlashRound {
  const level = flashLevel(levelId)
  return { level, score: 0, combo: 0, bestCombo: 0, hits: 0, misses: 0, taps: 0, task: newTask(level, 0, random) }
}

/** A mistake costs no points, but the combo. */
export function missTask(round: FlashRound, reason: 'wrong' | 'timeout', random: Random): Outcome {
  if (!round.task) return [round, { type: 'ignored' }]
  const misses = round.misses + 1
  const isOver = misses >= round.level.mistakes
  const task = isOver ? undefined : newTask(round.level, round.hits + misses, random)
  return [
    { ...round, misses, combo: 0, taps: 0, task },
    { type: 'miss', reason, isOver },
  ]
}

/** `elapsed` are the milliseconds since the task was shown. */
export function answerTask(round: FlashRound, choice: string, elapsed: number, random: Random): Outcome {
  const { task, level, combo } = round
  if (!task) return [round, { type: 'ignored' }]
  if (elapsed > task.limit) return missTask(round, 'timeout', random)
  if (choice !== task.correct) return missTask(round, 'wrong', random)
  const factor = comboFactor(combo)
  const taps = round.taps + 1
  if (taps < task.required) {
    const score = round.score + Math.max(1, Math.round(TAP_POINTS * factor))
    return [
      { ...round, taps, score },
      { type: 'progress', taps, required: task.required },
    ]
  }
  const share = elapsed / task.limit
  const speed = share <= 0.35 ? 1.5 : share <= 0.7 ? 1.2 : 1
  const points = Math.max(1, Math.round(level.base * speed * factor))
  const hits = round.hits + 1
  const next = {
    ...round,
    score: round.score + points,
    combo: combo + 1,
    bestCombo: Math.max(round.bestCombo, combo + 1),
    hits,
    taps: 0,
    task: newTask(level, hits + round.misses, random),
  }
  return [next, { type: 'hit', points, combo: combo + 1, factor }]
}

/** Whoever lasted has one, and three without a mistake. */
export function flashStars({ misses, level }: FlashRound): number {
  if (misses >= level.mistakes) return 0
  return misses ? (misses <= level.mistakes / 2 ? 2 : 1) : 3
}
