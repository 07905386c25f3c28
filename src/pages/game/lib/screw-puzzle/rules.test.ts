import { expect, it } from 'vitest'
import { SCREW_DIFFICULTIES, SCREW_LEVELS } from './levels'
import {
  createScrewPuzzleState,
  findAtPoint,
  findCoveringPlates,
  isScrewFree,
  isScrewPuzzleCleared,
  pickScrewHint,
  removeLoosePlate,
  removeScrewToSlot,
  scoreScrewRound,
  type ScrewPuzzle,
} from './rules'

const take = (puzzle: ScrewPuzzle, ...screws: string[]) => screws.reduce((now, id) => removeScrewToSlot(now, id).state, puzzle)

it.each(SCREW_DIFFICULTIES.flatMap(({ id }) => SCREW_LEVELS[id]!.map((level, index) => ({ difficulty: id, index, ...level }))))(
  'clears $id by its hints, in as many steps as are counted, with every slot full',
  ({ difficulty, index, reference_actions, plates, screws }) => {
    let puzzle = createScrewPuzzleState(difficulty, index)
    const lowest = plates.reduce((low, plate) => (plate.z < low.z ? plate : low))
    expect(screws.some(({ id, plateId }) => plateId === lowest.id && !isScrewFree(puzzle, id))).toBe(true)
    let steps = 0
    for (let hint = pickScrewHint(puzzle); hint; hint = pickScrewHint(puzzle), steps++)
      puzzle = hint.type === 'remove_plate' ? removeLoosePlate(puzzle, hint.plateId).state : removeScrewToSlot(puzzle, hint.screwId).state
    expect([steps, isScrewPuzzleCleared(puzzle), puzzle.slots.every(({ complete }) => complete)]).toEqual([reference_actions, true, true])
  },
)

it('goes round through the levels of a difficulty', () =>
  expect([2, -1].map((index) => createScrewPuzzleState('easy', index).level_id)).toEqual(['easy-01', 'easy-02']))

it('keeps a screw under a higher plate until that is gone', () => {
  const start = createScrewPuzzleState()
  expect(findCoveringPlates(start, 'e1s4').map(({ id }) => id)).toEqual(['p1'])
  expect(removeScrewToSlot(start, 'e1s4')).toMatchObject({ reason: 'blocked', blocking_plate_ids: ['p1'], state: start })
  // The edge of a plate covers too.
  const onEdge = { ...start, screws: start.screws.map((screw) => (screw.id === 'e1s4' ? { ...screw, x: 66, y: 50 } : screw)) }
  expect(isScrewFree(onEdge, 'e1s4')).toBe(false)

  expect(removeLoosePlate(start, 'p1')).toMatchObject({ reason: 'attached', remaining_screws: 3 })
  const loose = take(start, 'e1s1', 'e1s2', 'e1s3')
  expect(loose.plates[0]).toMatchObject({ loose: true, removed: false })
  const open = removeLoosePlate(loose, 'p1').state
  expect([isScrewFree(open, 'e1s4'), removeLoosePlate(open, 'p1').reason]).toEqual([true, 'already_removed'])
})

it('takes a screw into the slot of its colour alone', () => {
  const start = createScrewPuzzleState()
  const reasons = ['slot-teal', 'teal', 'slot-coral', 'coral', ''].map((slot) => removeScrewToSlot(start, 'e1s1', slot).reason)
  expect(reasons).toEqual(['color_mismatch', 'color_mismatch', 'removed', 'removed', 'removed'])
  const full = { ...start, slots: start.slots.map((slot) => ({ ...slot, count: slot.capacity, complete: true })) }
  expect(removeScrewToSlot(full, 'e1s1').reason).toBe('slot_full')
  expect(removeScrewToSlot({ ...start, slots: [] }, 'e1s1').reason).toBe('slot_not_found')
  expect([removeScrewToSlot(start, 'x').reason, removeScrewToSlot(take(start, 'e1s1'), 'e1s1').reason]).toEqual([
    'not_found',
    'already_removed',
  ])
  expect(removeScrewToSlot(take(start, 'e1s1', 'e1s2'), 'e1s3')).toMatchObject({ slot_complete: true, plate_became_loose: true })
})

it('finds under a finger the nearest free screw, then the plate on top, and a covered screw only under a held plate', () => {
  const start = createScrewPuzzleState()
  expect(findAtPoint(start, 58, 37)).toEqual({ screwId: 'e1s3' })
  expect(findAtPoint(start, 50, 48)).toEqual({ screwId: 'e1s4' })
  expect(findAtPoint(start, 30, 30)).toEqual({ plateId: 'p1' })
  expect(findAtPoint(take(start, 'e1s1', 'e1s2', 'e1s3'), 50, 48)).toEqual({ plateId: 'p1' })
  expect(findAtPoint(start, 2, 98)).toEqual({ plateId: undefined })
})

const played = { difficultyId: 'medium', operations: 17, referenceActions: 15, hintsUsed: 1, undosUsed: 1, elapsedSeconds: 80 }
it.each([
  [played, { score: 785, stars: 2, extra_actions: 2, time_bonus: 40 }],
  [
    { ...played, hintsUsed: 0, undosUsed: 0 },
    { score: 900, stars: 3 },
  ],
  [
    { ...played, operations: 3, elapsedSeconds: 500 },
    { score: 785, extra_actions: 0, time_bonus: 0 },
  ],
  [
    { ...played, operations: 99 },
    { score: 0, stars: 1 },
  ],
])('scores %o', (round, scored) => expect(scoreScrewRound(round)).toMatchObject(scored))
