/** Builds levels: the fixed ones from their maps, and others by pulling boxes away from a warehouse in which all is done. */
import { hashText, seededRandom, shuffleList, type Random } from '@/game-kit/rules/random'
import { sokobanDifficultyOf, type SokobanDifficulty } from './levels'
import { readMap, SOKOBAN_FIXED_LEVELS, SOKOBAN_TEMPLATES, type FixedMap, type SokobanTemplate } from './maps'
import { findShortWay } from './solver'
import { beside, directionOf, isIn, isSameCell, SOKOBAN_DIRECTIONS, type Cell, type DirectionId, type SokobanLevel } from './state'

/** A number is a seed by itself, anything else by its text. */
export function createSokobanRandom(seed: unknown): Random {
  const number = typeof seed === 'number' && Number.isFinite(seed) ? Math.abs(Math.trunc(seed)) : hashText(String(seed ?? 'sokoban'))
  return seededRandom(number, 2654435769)
}

const opposite = (id: DirectionId): DirectionId => SOKOBAN_DIRECTIONS[(SOKOBAN_DIRECTIONS.findIndex((one) => one.id === id) + 2) % 4]!.id

/** Steps backwards from the end; forwards, a pull is a push. */
interface Attempt {
  player: Cell
  boxes: Cell[]
  steps: { isPull: boolean; directionId: DirectionId }[]
  pulls: number
}

const MOST_ATTEMPTS = 14
/** How often a box is pulled on although the keeper could walk. */
const PULL_ON = 0.42

function pullBoxes({ rows, cols, walls, targets, player, portals }: SokobanTemplate, rules: SokobanDifficulty, random: Random): Attempt {
  const isFree = (cell: Cell) =>
    cell.row > 0 && cell.row < rows - 1 && cell.col > 0 && cell.col < cols - 1 && !isIn(walls, cell) && !isIn(portals.flat(), cell)
  const now: Attempt = { player, boxes: [...targets], steps: [], pulls: 0 }

  for (let count = 0; count < rules.proceduralOperations; count++) {
    const options = shuffleList(SOKOBAN_DIRECTIONS, random).flatMap((direction) => {
      const ahead = beside(now.player, direction)
      const behind = beside(now.player, directionOf(opposite(direction.id))!)
      if (isIn(now.boxes, ahead)) {
        const canPull = isFree(behind) && !isIn(now.boxes, behind)
        return canPull ? [{ isPull: true, directionId: direction.id, from: ahead, to: behind }] : []
      }
      return isFree(ahead) ? [{ isPull: false, directionId: direction.id, from: ahead, to: ahead }] : []
    })
    const pullsFirst = now.pulls < rules.proceduralMinPulls || random() < PULL_ON
    const next = options.find(({ isPull }) => isPull === pullsFirst) ?? options[0]
    if (!next) break
    const { isPull, directionId, from, to } = next
    if (isPull) now.boxes = now.boxes.map((box) => (isSameCell(box, from) ? now.player : box))
    now.player = to
    now.pulls += Number(isPull)
    now.steps.push({ isPull, directionId })
  }
  return now
}

function generate(rules: SokobanDifficulty, seed: string, levelIndex: number) {
  const template = SOKOBAN_TEMPLATES[rules.id] ?? SOKOBAN_TEMPLATES.easy!
  const wantedCount = Math.max(1, Math.ceil(template.targets.length * 0.6))
  const displaced = ({ boxes }: Attempt) => boxes.filter((box) => !isIn(template.targets, box)).length
  const isGood = (attempt: Attempt) => attempt.pulls >= rules.proceduralMinPulls && displaced(attempt) >= wantedCount
  const attemptOf = (count: number) => pullBoxes(template, rules, createSokobanRandom(`${seed}:${levelIndex}:${count}`))

  let best = attemptOf(0)
  // All boxes may have come back to a mark: such a level would be over before it begins, and the search goes on.
  for (let count = 1; count < (displaced(best) ? MOST_ATTEMPTS : 200) && !isGood(best); count++) {
    const next = attemptOf(count)
    if (displaced(next) > displaced(best) || (displaced(next) && next.pulls > best.pulls)) best = next
  }
  const way = [...best.steps].reverse().map(({ isPull, directionId }) => (isPull ? directionId : opposite(directionId)))
  return { ...template, player: best.player, boxes: best.boxes, way, pushes: best.pulls }
}

function buildFixed({ id, name, map, solution }: FixedMap) {
  const room = readMap(map)
  const way = Array.from(solution, (letter) => SOKOBAN_DIRECTIONS.find(({ id }) => id.startsWith(letter.toLowerCase()))!.id)
  const pushes = solution.replace(/[^A-Z]/g, '').length
  return { ...room, id, name, seed: id, levelKind: 'fixed' as const, way, pushes }
}

const buildGenerated = (rules: SokobanDifficulty, seed: string, levelIndex: number) => ({
  ...generate(rules, seed, levelIndex),
  id: `generated-${rules.id}-${levelIndex}`,
  name: 'sokobanPage.generated' as const,
  seed,
  levelKind: 'generated' as const,
})

/** Fixed levels do not depend on the seed. */
export function createSokobanLevel(difficultyId = 'easy', seed: unknown = Date.now(), index = 0): SokobanLevel {
  const rules = sokobanDifficultyOf(difficultyId)
  const levelIndex = Math.max(0, Math.floor(index) || 0)
  const fixed = SOKOBAN_FIXED_LEVELS[rules.id]![levelIndex]
  const { way, pushes, ...room } = fixed ? buildFixed(fixed) : buildGenerated(rules, String(seed), levelIndex)
  const level: SokobanLevel = {
    ...room,
    difficultyId: rules.id,
    levelIndex,
    totalBoxes: room.targets.length,
    referenceMoves: way.length,
    referencePushes: pushes,
    referenceSequence: way,
    phase: 'playing',
    moves: 0,
    pushes: 0,
    portalsUsed: 0,
    maxMoves: rules.maxMoves,
    maxPushes: rules.maxPushes,
    history: [],
  }
  if (fixed) return level
  // The way back through the mixing wanders about: measured by it, clumsy play would look neat.
  const short = findShortWay(level)
  if (!short.solved) return level
  return { ...level, referenceMoves: short.moves.length, referencePushes: short.pushes, referenceSequence: short.moves }
}
