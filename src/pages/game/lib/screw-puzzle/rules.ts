/** The screw puzzle: what lies over what, which screw and which plate can be taken, and what a cleared board is worth. */
import { SCREW_LEVELS, screwDifficultyOf, type Screw, type ScrewColor, type ScrewPlate } from './levels'

export interface PlateInPlay extends ScrewPlate {
  /** Its last screw is out. */
  loose: boolean
  removed: boolean
}
export interface ScrewInPlay extends Screw {
  removed: boolean
}
export interface ScrewSlot {
  id: string
  color: ScrewColor
  count: number
  capacity: number
  complete: boolean
}
/** It is never changed: each step gives a new one. */
export interface ScrewPuzzle {
  difficulty: string
  level_id: string
  plates: PlateInPlay[]
  screws: ScrewInPlay[]
  slots: ScrewSlot[]
}

export type ScrewHint =
  | { type: 'remove_plate'; plateId: string; plateName: ScrewPlate['name'] }
  | { type: 'remove_screw'; screwId: string; plateId: string; color: ScrewColor }

/** Each difficulty has two levels; they come again and again, whatever the index. */
export function screwLevelOf(difficultyId: string, levelIndex: number) {
  const levels = SCREW_LEVELS[screwDifficultyOf(difficultyId).id]!
  return levels[((levelIndex % levels.length) + levels.length) % levels.length]!
}

export function createScrewPuzzleState(difficultyId = 'easy', levelIndex = 0): ScrewPuzzle {
  const { id, plates, screws, slot_colors } = screwLevelOf(difficultyId, levelIndex)
  return {
    difficulty: screwDifficultyOf(difficultyId).id,
    level_id: id,
    plates: plates.map((plate) => ({ ...plate, loose: false, removed: false })),
    screws: screws.map((screw) => ({ ...screw, removed: false })),
    slots: [...new Set(slot_colors)].map((color) => ({
      id: `slot-${color}`,
      color,
      count: 0,
      capacity: screws.filter((screw) => screw.color === color).length,
      complete: false,
    })),
  }
}

const findById = <T extends { id: string }>(list: T[], id: string) => list.find((thing) => thing.id === id)
const replace = <T extends { id: string }>(list: T[], id: string, change: Partial<T>) =>
  list.map((thing) => (thing.id === id ? { ...thing, ...change } : thing))
const holds = (plate: ScrewPlate, x: number, y: number) =>
  x >= plate.x && x <= plate.x + plate.width && y >= plate.y && y <= plate.y + plate.height

/** By its id or its colour. */
const findSlot = ({ slots }: ScrewPuzzle, key: string) => slots.find(({ id, color }) => id === key || color === key)

export const remainingScrewsOf = ({ screws }: ScrewPuzzle, plateId: string): number =>
  screws.filter((screw) => screw.plateId === plateId && !screw.removed).length

/** The highest first. */
export function findCoveringPlates({ plates, screws }: ScrewPuzzle, screwId: string): PlateInPlay[] {
  const screw = findById(screws, screwId)
  const ownPlate = screw && findById(plates, screw.plateId)
  if (!ownPlate || screw.removed) return []
  return plates.filter((plate) => !plate.removed && plate.z > ownPlate.z && holds(plate, screw.x, screw.y)).sort((a, b) => b.z - a.z)
}
export const isScrewFree = (puzzle: ScrewPuzzle, screwId: string): boolean => !findCoveringPlates(puzzle, screwId).length

export function canRemovePlate(puzzle: ScrewPuzzle, plateId: string): boolean {
  const plate = findById(puzzle.plates, plateId)
  return !!plate && !plate.removed && !remainingScrewsOf(puzzle, plateId)
}
export const isScrewPuzzleCleared = ({ plates }: ScrewPuzzle): boolean => plates.every(({ removed }) => removed)

/** `slot` is the id or the colour of the slot that was meant; without it the screw finds its own. */
export function removeScrewToSlot(puzzle: ScrewPuzzle, screwId: string, slot = '') {
  const refuse = <Reason extends string>(reason: Reason) => ({ removed: false as const, reason, state: puzzle })
  const screw = findById(puzzle.screws, screwId)
  if (!screw) return refuse('not_found')
  if (screw.removed) return refuse('already_removed')
  const blocking = findCoveringPlates(puzzle, screwId)
  if (blocking.length)
    return {
      ...refuse('blocked'),
      blocking_plate_ids: blocking.map(({ id }) => id),
      blocking_plate_names: blocking.map(({ name }) => name),
    }
  const namedSlot = findSlot(puzzle, slot)
  const target = findSlot(puzzle, screw.color)
  if (!target) return refuse('slot_not_found')
  if (namedSlot && namedSlot !== target) return refuse('color_mismatch')
  if (target.count >= target.capacity) return refuse('slot_full')

  const count = target.count + 1
  const complete = count >= target.capacity
  const isLoose = remainingScrewsOf(puzzle, screw.plateId) === 1
  const state: ScrewPuzzle = {
    ...puzzle,
    screws: replace(puzzle.screws, screwId, { removed: true }),
    slots: replace(puzzle.slots, target.id, { count, complete }),
    plates: isLoose ? replace(puzzle.plates, screw.plateId, { loose: true }) : puzzle.plates,
  }
  const { color } = screw
  return {
    removed: true as const,
    reason: 'removed' as const,
    color,
    slot_id: target.id,
    slot_complete: complete,
    plate_became_loose: isLoose,
    state,
  }
}

export function removeLoosePlate(puzzle: ScrewPuzzle, plateId: string) {
  const refuse = <Reason extends string>(reason: Reason) => ({ removed: false as const, reason, state: puzzle })
  const plate = findById(puzzle.plates, plateId)
  if (!plate) return refuse('not_found')
  if (plate.removed) return refuse('already_removed')
  if (!canRemovePlate(puzzle, plateId)) return { ...refuse('attached'), remaining_screws: remainingScrewsOf(puzzle, plateId) }
  const state: ScrewPuzzle = { ...puzzle, plates: replace(puzzle.plates, plateId, { removed: true, loose: false }) }
  return { removed: true as const, reason: 'plate_removed' as const, plate_id: plateId, state }
}

/** A loose plate first; then a screw of the highest plate, and there of the one that is nearly loose. */
export function pickScrewHint(puzzle: ScrewPuzzle): ScrewHint | undefined {
  const [loose] = puzzle.plates.filter(({ id }) => canRemovePlate(puzzle, id)).sort((a, b) => b.z - a.z)
  if (loose) return { type: 'remove_plate', plateId: loose.id, plateName: loose.name }

  const [screw] = puzzle.screws
    .filter(({ id, removed, color }) => !removed && isScrewFree(puzzle, id) && !findSlot(puzzle, color)?.complete)
    .map((free) => ({ ...free, z: findById(puzzle.plates, free.plateId)!.z, left: remainingScrewsOf(puzzle, free.plateId) }))
    .sort((a, b) => b.z - a.z || a.left - b.left)
  return screw && { type: 'remove_screw', screwId: screw.id, plateId: screw.plateId, color: screw.color }
}

/** How near to a screw counts as on it. */
const REACH = 8

/**
 * What a finger at (x, y) means: a free screw nearby, else the plate on top. A covered screw shows through its plate and can
 * be asked about, unless that plate is loose and about to be taken.
 */
export function findAtPoint(puzzle: ScrewPuzzle, x: number, y: number): { screwId?: string; plateId?: string } {
  const near = puzzle.screws
    .filter(({ removed }) => !removed)
    .map((screw) => ({ screwId: screw.id, distance: Math.hypot(screw.x - x, screw.y - y), isFree: isScrewFree(puzzle, screw.id) }))
    .filter(({ distance }) => distance <= REACH)
    .sort((a, b) => a.distance - b.distance)
  const [top] = puzzle.plates.filter((plate) => !plate.removed && holds(plate, x, y)).sort((a, b) => b.z - a.z)
  const screw = near.find(({ isFree }) => isFree) ?? (top?.loose ? undefined : near[0])
  return screw ? { screwId: screw.screwId } : { plateId: top?.id }
}

interface Played {
  difficultyId: string
  operations?: number
  referenceActions?: number
  hintsUsed?: number
  undosUsed?: number
  elapsedSeconds?: number
}

export function scoreScrewRound({ difficultyId, ...counts }: Played) {
  const { operations = 0, referenceActions = 0, hintsUsed = 0, undosUsed = 0, elapsedSeconds = 0 } = counts
  const { targetSeconds, baseScore, actionPenalty } = screwDifficultyOf(difficultyId)
  const extra_actions = Math.max(0, operations - referenceActions)
  const time_bonus = Math.round(2 * Math.max(0, targetSeconds - Math.max(0, elapsedSeconds)))
  const aids = 70 * Math.max(0, hintsUsed) + 45 * Math.max(0, undosUsed)
  const score = Math.max(0, Math.round(baseScore + time_bonus - extra_actions * actionPenalty - aids))
  const ratio = score / baseScore
  return { score, stars: ratio >= 0.95 ? 3 : ratio >= 0.72 ? 2 : 1, extra_actions, time_bonus }
}
export type ScrewScore = ReturnType<typeof scoreScrewRound>
