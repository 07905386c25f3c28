/*
 * Checks the box pushing rules, the search for hints and the making of levels against small
 * warehouses drawn as text. The drawings become full levels through `store`, and `walk` plays a
 * list of directions on them, so a case reads as a picture, some steps and the state expected
 * afterwards. Fixed and generated levels are checked for each difficulty by playing their own
 * reference solution to the end. The cases share no state: each step gives back a new level, so
 * one level can serve several expectations.
 */
import { afterEach, expect, it } from 'vitest'
import { createSokobanLevel, createSokobanRandom } from './create'
import { SOKOBAN_DIFFICULTIES } from './levels'
import { readMap, SOKOBAN_FIXED_LEVELS } from './maps'
import { applySokobanStep, resolveSokobanStep, summarizeSokobanRound, undoSokobanStep } from './rules'
import { findSokobanHint, solveSokoban } from './solver'
import { countDelivered, isDelivered, normalizeSokobanState, type DirectionId, type SokobanLevel } from './state'

/** A warehouse as it is drawn, in the difficulty that allows 150 steps. */
const store = (...map: string[]): SokobanLevel => {
  // In the drawings @ is the keeper, $ a box, . a target, # a wall, and 1 and 2 the two ends of a
  // portal. Columns count from 0, so in '@$ .' the box stands at column 1 and the target at column
  // 3.
  const room = readMap(map)
  return normalizeSokobanState({ ...room, totalBoxes: room.targets.length, maxMoves: 150, maxPushes: 75 })
}
/**
 * A blocked or ignored step leaves the state as it was and reports nothing here. A wrong way
 * therefore shows only in the end state, for example as a `moves` lower than the number of
 * directions.
 */
const walk = (level: SokobanLevel, ways: readonly DirectionId[]) => ways.reduce((now, way) => applySokobanStep(now, way).state, level)

// The searches take long on a busy machine, and who runs the tests waits a minute at most for a word.
afterEach(() => new Promise((resolve) => void setTimeout(resolve)))

it.each(SOKOBAN_DIFFICULTIES)(
  'has fixed levels of the difficulty $id that their solutions solve, and hints that come quickly',
  ({ id, ...rules }) => {
    expect(SOKOBAN_FIXED_LEVELS[id]).toHaveLength(rules.fixedLevelCount)
    expect(rules.maxMoves).toBeGreaterThanOrEqual(rules.proceduralOperations)
    SOKOBAN_FIXED_LEVELS[id]!.forEach((_, index) => {
      const level = createSokobanLevel(id, 'any', index)
      expect([level.levelKind, level.boxes.length]).toEqual(['fixed', level.totalBoxes])
      // Since blocked steps are not counted, `moves` equal to `referenceMoves` proves that each
      // step of the solution could be taken, and `won` that the limits of the difficulty leave
      // room for it.
      const end = walk(level, level.referenceSequence)
      expect(end).toMatchObject({ phase: 'won', moves: level.referenceMoves, pushes: level.referencePushes })
      // The reference has to be as short as the way the solver finds, or a player who follows the
      // hints would end with another number of moves.
      expect(findSokobanHint(level)!.pathLength).toBe(level.referenceMoves)
      // So a hint comes at once on a slow phone, too.
      expect(solveSokoban(level).expanded).toBeLessThan(2000)
    })
  },
)

it.each(SOKOBAN_DIFFICULTIES)(
  'generates levels of the difficulty $id that are not solved yet, and can be',
  ({ id, boxes, fixedLevelCount }) => {
    // Indexes from `fixedLevelCount` on lie past the fixed levels. With `deal % 6` six of them in
    // a row are tried, each with many seeds.
    for (let deal = 0; deal < 500; deal++) {
      const level = createSokobanLevel(id, `deal ${deal}`, fixedLevelCount + (deal % 6))
      expect([isDelivered(level), level.boxes.length]).toEqual([false, boxes])
      // Steps are resolved here, not applied, so neither move limits nor the phase can stop the
      // walk. With `blockPortals` a step into a portal leaves everything in place, so a solution
      // that needs one would not end delivered.
      const end = level.referenceSequence.reduce((now, way) => {
        const { player, boxes } = resolveSokobanStep(now, way, { blockPortals: true })
        return { ...now, player, boxes }
      }, level)
      expect([isDelivered(end), level.referenceMoves < 80]).toEqual([true, true])
    }
    // The same difficulty, seed and index must give an equal level.
    expect(createSokobanLevel(id, 'same', 7)).toEqual(createSokobanLevel(id, 'same', 7))
  },
)

// Numbers lose their sign and fraction, so -7.9 starts like 7. A text stays a text: '7' and 7 are
// different seeds.
it('takes numbers and texts as seeds', () => {
  const first = (seed?: unknown) => createSokobanRandom(seed)()
  expect(first(0)).toBe(first(2654435769))
  expect(first(-7.9)).toBe(first(7))
  expect(first(undefined)).toBe(first('sokoban'))
  expect(first('7')).not.toBe(first(7))
})

// Only the listed fields are compared. A box pushed onto a portal stays on that end, at column 2,
// while a keeper who steps into one comes out at the other, at column 3.
it.each([
  ['a wall', ['@#'], 'right', { type: 'blocked', reason: 'wall' }],
  ['the edge', ['@ '], 'up', { type: 'blocked', reason: 'wall' }],
  ['a box before a wall', ['@$#.'], 'right', { type: 'blocked', reason: 'box' }],
  ['a box before the edge', ['@$'], 'right', { type: 'blocked', reason: 'box' }],
  ['a box before another', ['@$$ .'], 'right', { type: 'blocked', reason: 'box' }],
  ['a box', ['@$ .'], 'right', { type: 'push', player: { row: 0, col: 1 }, pushedBox: { row: 0, col: 2 } }],
  ['a box before a portal', ['@$1 2'], 'right', { type: 'push', pushedBox: { row: 0, col: 2 } }],
  ['a portal', ['@1 2'], 'right', { type: 'portal', player: { row: 0, col: 3 } }],
] as const)('steps into %s', (_, map, way, done) => expect(resolveSokobanStep(store(...map), way)).toMatchObject(done))

it('pushes a box off a portal, and lets nobody through while one stands on the other end', () => {
  // The push puts the box on end 2 at column 3. The next push moves it on to column 4, and the
  // keeper stays at column 3 instead of being carried. Going left twice instead leads to end 1,
  // whose exit the box still covers.
  const pushed = walk(store('1@$2 .'), ['right'])
  expect(resolveSokobanStep(pushed, 'right')).toMatchObject({ type: 'push', player: { row: 0, col: 3 } })
  expect(resolveSokobanStep(walk(pushed, ['left']), 'left')).toMatchObject({ type: 'blocked', reason: 'portal_exit' })
})

it('ends a round with the last box, or at a limit, and takes the last step back', () => {
  const level = store('@$ .$.')
  expect(applySokobanStep({ ...level, maxMoves: 1 }, 'right').event).toMatchObject({ ended: true, reason: 'move_limit' })
  expect(applySokobanStep({ ...level, maxPushes: 1 }, 'right').event).toMatchObject({ ended: true, reason: 'push_limit' })
  // This one push delivers the last box and also reaches both limits. Delivery is looked at first,
  // so the round is won.
  const won = applySokobanStep({ ...store('@$.'), maxMoves: 1, maxPushes: 1 }, 'right')
  expect(won.event).toMatchObject({ ended: true, reason: 'boxes_on_targets', boxesOnTargets: 1 })
  expect(applySokobanStep(won.state, 'left').event).toMatchObject({ type: 'ignored', reason: 'not_playing' })
  expect(undoSokobanStep(won.state)).toMatchObject({
    state: { phase: 'playing', moves: 0, pushes: 0, player: { col: 0 } },
    event: { type: 'undo' },
  })
  expect(undoSokobanStep(level).event).toMatchObject({ type: 'ignored', reason: 'no_history' })
})

it('hints at the next step, through no portal, and at none where there is no way', () => {
  // One step to the box and two pushes make a path of 3 with 2 pushes, and the first step pushes
  // nothing.
  expect(findSokobanHint(store('@ $ .'))).toMatchObject({ directionId: 'right', pushes: false, pathLength: 3, remainingPushes: 2 })
  expect(findSokobanHint(store('@$ .'))).toMatchObject({ directionId: 'right', pushes: true })
  // The box can only be pushed from the far end of the portal, where the search does not go by
  // itself. Once the keeper has stepped through, the search starts there and finds the push.
  expect(findSokobanHint(store('@1#2$.'))).toBeUndefined()
  expect(findSokobanHint(walk(store('@1#2$.'), ['right']))).toMatchObject({ directionId: 'right', pushes: true })
  expect(findSokobanHint(store('$@.'))).toBeUndefined()
})

it('scores a round, and gives no stars to a lost one', () => {
  const level = createSokobanLevel('easy', '', 1)
  const done = { timeLeft: 100, hintsUsed: 1, undosUsed: 2 }
  const won = summarizeSokobanRound(walk(level, level.referenceSequence), done)
  expect(won).toMatchObject({ won: true, delivered: 2, total: 2, move_delta: 0, stars: 2 })
  // One box is put on a target by hand, so `delivered` is 1 although the round is lost.
  const lost = summarizeSokobanRound({ ...level, phase: 'failed', moves: 12, boxes: [level.targets[0]!, level.boxes[0]!] }, done)
  expect(lost).toMatchObject({ won: false, stars: 0, delivered: 1, score: 0 })
  expect(countDelivered(level)).toBe(0)
})

// The portal has only one end and is dropped, the unknown phase becomes `playing`, and the absent
// `maxMoves` is raised to 1. The single step still wins, because delivery comes before the limit.
it('reads cells that are written as pairs', () => {
  const level = normalizeSokobanState({
    rows: 1,
    cols: 3,
    player: [0, 0],
    boxes: [[0, 1]],
    targets: [{ row: 0, col: 2 }],
    portals: [[[0, 1]]],
    phase: 'odd',
  })
  expect(level).toMatchObject({ player: { row: 0, col: 0 }, portals: [], phase: 'playing', difficultyId: 'easy', maxMoves: 1 })
  expect(applySokobanStep(level, 'right').state.phase).toBe('won')
})
