/*
 * Runs the rules, the levels and the stored progress directly, without a page. Most boards come
 * from `lay` as a flat row where nothing covers anything, so the tests can take tiles in whatever
 * order they need. The rules change the state they are given, so the steps within a test build on
 * one another and cannot be reordered. `pick` makes the moves and `places` shows where the tiles
 * lie afterwards.
 */
import { expect, it } from 'vitest'
import { createSlotMatchRandom, generateSlotLevel, getSlotLevelConfig, gradeOf, SLOT_MATCH_BANDS, SLOT_MATCH_MAX_LEVEL } from './levels'
import { parseSlotMatchProgress, recordSlotMatchWin } from './progress'
import {
  createSlotMatchState,
  parkSlotTiles,
  pickSlotTile,
  scoreSlotMatch,
  shuffleSlotTiles,
  undoSlotPick,
  type SlotMatchState,
} from './rules'

/** Tiles side by side, named for their pictures: "aab" gives a0, a1 and b2. */
const lay = (row: string, items = {}) =>
  createSlotMatchState(
    { id: 1, tiles: [...row].map((pattern, i) => ({ id: `${pattern}${i}`, order: i, layer: 0, x: i, y: 0, pattern })) },
    { items, rng: createSlotMatchRandom(5) },
  )
/**
 * Gives the answer to the last pick alone; a refusal earlier in the list goes unnoticed here.
 */
const pick = (state: SlotMatchState, ...ids: string[]) => ids.map((id) => pickSlotTile(state, id)).at(-1)
/**
 * Three strings: slot, parked, still on the board. A cleared tile appears in none of them.
 */
const places = ({ slot, parked, tiles }: SlotMatchState) =>
  [slot, parked, tiles.filter(({ taken }) => !taken)].map((list) => list.map(({ id }) => id).join(' '))

it('measures each level by its band', () => {
  const facts = (level: number) => {
    const config = getSlotLevelConfig(level)
    return [config.layers, config.pattern_count, config.time_limit, gradeOf(config)]
  }
  expect([1, 2, 3, 4, 5].map((level) => facts(level)[2])).toEqual([150, 148, 146, 143, 141])
  // The limit does not simply fall with the level: level 6 has 139 seconds and level 11 has 140,
  // with a lower grade. Level 99 is held to 60 and measures the same.
  expect([6, 11, 28, 32, 33, 60, 99].map(facts)).toEqual([
    [3, 4, 139, 2],
    [3, 4, 140, 1],
    [5, 6, 123, 2],
    [5, 6, 118, 2],
    [5, 6, 117, 3],
    [7, 8, 95, 3],
    [7, 8, 95, 3],
  ])
  // An id that is no number ends up as level 1. Its 15 tiles make 5 threes from 3 pictures, so
  // some picture comes in more than one three.
  expect(generateSlotLevel('first')).toMatchObject({ id: 1, tile_count: 15, triads: 5, patterns: ['crown', 'rocket', 'cake'] })
})

it('deals only boards that can be cleared', () => {
  const deals = Array.from({ length: SLOT_MATCH_MAX_LEVEL }, (_, i) => generateSlotLevel(i + 1))
  // Seeds 1 to 500 spread over the last ten levels of the band, since `seed % 10` takes 0 to 9 off
  // its highest level.
  for (const { max_level } of SLOT_MATCH_BANDS)
    for (let seed = 1; seed <= 500; seed++) deals.push(generateSlotLevel(max_level - (seed % 10), { seed }))
  for (const level of deals) {
    const state = createSlotMatchState(level)
    // The order of the list is itself a winning order. Each tile is tried once, so a single
    // refused pick would leave a tile behind and the status could not be 'win'.
    for (const { id } of state.tiles) pickSlotTile(state, id)
    expect([state.status, state.triples_cleared], `level ${level.id}, seed ${level.seed}`).toEqual(['win', level.triads])
  }
})

// A new tile goes behind the last one with its picture, so a2 lands before b1. After the a's
// clear, b1 and c3 remain; d, a, e, f and g then make seven.
it('keeps equal tiles together, clears three, and is lost with the seventh that clears nothing', () => {
  const state = lay('abacadaefg')
  pick(state, 'a0', 'b1', 'a2')
  expect(places(state)[0]).toBe('a0 a2 b1')
  expect(pick(state, 'c3', 'a4')).toMatchObject({ eliminated: ['a0', 'a2', 'a4'], eliminated_pattern: 'a', triples: 1, status: 'playing' })
  expect(pick(state, 'd5', 'a6', 'e7', 'f8', 'g9')).toMatchObject({ status: 'lose', eliminated: [] })
  // b1 is taken as well, but the status is checked first.
  expect(pick(state, 'b1')).toEqual({ ok: false, reason: 'not_playing' })

  // The slot holds six when a7 comes as the seventh. The three a's clear before the slot is
  // measured, which leaves four, and f5 is still on the board.
  const full = lay('abcdefaa')
  expect(pick(full, 'a0', 'b1', 'c2', 'd3', 'e4', 'a6', 'a7')).toMatchObject({ status: 'playing', triples: 1 })

  // The two are half a step apart both ways, less than a full step, so the upper one covers the
  // lower.
  const covered = createSlotMatchState({
    id: 1,
    tiles: [
      { id: 'top', order: 0, layer: 1, x: 0.5, y: 0.5, pattern: 'a' },
      { id: 'low', order: 1, layer: 0, x: 1, y: 1, pattern: 'a' },
    ],
  })
  expect([pick(covered, 'low'), pick(covered, 'top', 'top'), pick(covered, 'none')]).toMatchObject([
    { reason: 'blocked' },
    { reason: 'already_taken' },
    { reason: 'unknown_tile' },
  ])
})

it('wins with tiles that were parked, and never has a tile in two places', () => {
  const state = lay('abcabcabc')
  expect(parkSlotTiles(state)).toMatchObject({ reason: 'nothing_to_remove' })
  pick(state, 'a0', 'b1', 'c2', 'a3')
  // The refusal above cost nothing, so the one use is still there. The slot read a0 a3 b1 c2, and
  // its first three move aside.
  expect(parkSlotTiles(state)).toMatchObject({ removed: ['a0', 'a3', 'b1'], parked: 3 })
  expect(parkSlotTiles(state)).toMatchObject({ reason: 'item_exhausted' })

  // The tile that is taken back is itself parked by now.
  expect(undoSlotPick(state)).toMatchObject({ restored: 'a3' })
  // Before a3 was picked the slot held a0, b1 and c2. The first two have been parked since and
  // stay there, so c2 alone returns to the slot.
  expect(places(state)).toEqual(['c2', 'a0 b1', 'a3 b4 c5 a6 b7 c8'])
  pick(state, 'a3')
  // Two a's in the slot and one parked make the three; the ids from the slot come first.
  expect(pick(state, 'a6')).toMatchObject({ eliminated: ['a3', 'a6', 'a0'] })
  // The single undo is spent, so another is handed out to test taking back a pick that cleared.
  state.items.undo = 1
  undoSlotPick(state)
  expect([...places(state), state.triples_cleared]).toEqual(['c2 a3', 'a0 b1', 'b4 c5 a6 b7 c8', 0])

  expect(pick(state, 'a6', 'b4', 'c5', 'b7', 'c8')).toMatchObject({ status: 'win', triples: 3 })
  expect(places(state)).toEqual(['', '', ''])
})

// Clearing a0 and a1 frees two parking places, which c3 and d4 then take. Undoing a6 brings a0 and
// a1 back beside b2, and with three places in all, c3 and d4 return to the slot.
it('lets parked tiles go back to the slot when an undo finds no room for them', () => {
  const state = lay('aabcdeafgh', { remove: 2 })
  pick(state, 'a0', 'a1', 'b2')
  parkSlotTiles(state)
  pick(state, 'c3', 'd4', 'a6')
  expect(places(state).slice(0, 2)).toEqual(['c3 d4', 'b2'])
  parkSlotTiles(state)
  undoSlotPick(state)
  expect(places(state)).toEqual(['c3 d4', 'a0 a1 b2', 'e5 a6 f7 g8 h9'])
})

it('mixes what lies on the board, in threes while the slot is empty', () => {
  const state = lay('aaabbbcccddd')
  expect(shuffleSlotTiles(state)).toEqual({ ok: true, mode: 'triads', shuffled: 12 })
  const row = () => state.tiles.map(({ pattern }) => pattern).join('')
  // This pattern would also pass if one picture came twice; the sorted row below shows that no
  // picture is lost or doubled.
  expect(row()).toMatch(/^(?:(\w)\1\1){4}$/)
  pick(state, 'a0')
  expect(shuffleSlotTiles(state)).toMatchObject({ mode: 'plain', shuffled: 11 })
  // The row includes the tile already in the slot, so all twelve pictures are counted although
  // eleven were mixed.
  expect([...row()].sort().join('')).toBe('aaabbbcccddd')
  expect(shuffleSlotTiles(state)).toMatchObject({ reason: 'item_exhausted' })
  const few = lay('aaabb')
  // Five tiles are below the least of six, and the refusal leaves both uses in place.
  expect([shuffleSlotTiles(few), few.items.shuffle]).toEqual([{ ok: false, reason: 'nothing_to_shuffle' }, 2])
})

// First case: 100 for five threes, 100 for the win, 10 for the level and 300 × 30/150 = 60 for
// time. A lost round keeps just its 20 a three, and the last case stops at the cap.
it.each([
  [{ level_id: 1, triples_cleared: 5, status: 'win' }, { time_left: 30, time_limit: 150 }, 270],
  [{ level_id: 60, triples_cleared: 12, status: 'win' }, { time_left: 19 }, 1000],
  [{ level_id: 60, triples_cleared: 12, status: 'lose' }, { time_left: 19 }, 240],
  [{ level_id: 1, triples_cleared: 900, status: 'win' }, {}, 10_000],
] as const)('scores %j', (state, options, score) => {
  // The 95 seconds belong to the state; a limit in the options goes before it, as in the first
  // case.
  expect(scoreSlotMatch({ time_limit: 95, ...state }, options)).toBe(score)
})

it('reads what was stored, and opens the level after the one that was won', () => {
  // Levels 0 and 61 do not exist and -1 is no score, so one entry survives, rounded down to 12.
  const stored = JSON.stringify({ max_level: 99, best: { 0: 5, 3: '12.7', 61: 9, 4: -1 } })
  expect(parseSlotMatchProgress(stored)).toEqual({ max_level: 60, best: { 3: 12 } })
  expect(parseSlotMatchProgress('{')).toEqual({ max_level: 1, best: {} })
  // 270 does not beat 400, and level 9 stays open. `unlocked_next` follows the level just won, not
  // the highest one.
  expect(recordSlotMatchWin({ max_level: 9, best: { 3: 400 } }, 3, 270.5)).toEqual({ max_level: 9, best: { 3: 400 }, unlocked_next: 4 })
  expect(recordSlotMatchWin({ max_level: 60 }, 60, 900)).toEqual({ max_level: 60, best: { 60: 900 }, unlocked_next: 60 })
})
