/*
 * Checks the styling rules without a page, from the worth of a single look to the summary of a
 * whole round. Looks are either handed straight to the evaluation or put on piece by piece in a
 * seeded state, then scored until the phase leaves picking. Because a seed fixes the themes and
 * the wardrobe order, even the statistical cases give the same figures on each run.
 */
import { expect, it } from 'vitest'
import { SLOT_NAMES, STYLING_CATALOGUE, type StyleTag, type StylingItem } from './catalogue'
import {
  clearStylingSlot,
  createStylingState,
  currentStylingTheme,
  exitStylingState,
  pickStylingItem,
  scoreStylingRound,
  summarizeStylingRound,
  type StylingState,
} from './rules'
import { evaluateLook, starsForLook } from './score'

const SLOTS = ['top', 'bottom', 'accessory', 'hat'] as const
/**
 * Gives the tag lists to the slots in order, so four are the most it can take. The pieces are
 * passed whole rather than by id, which is why the evaluations below can do with an empty
 * wardrobe.
 */
const wear = (...tags: string[]) =>
  tags.map((list, i): StylingItem => ({ id: `${i}`, slot: SLOTS[i]!, tags: list.split(' ') as StyleTag[], card: '', name: 'title' }))

// First row: formal and cool give 40 + 20, formal 40 and casual 12, together 112; formal occurs
// twice, so 112 × 1.2 = 134.4, capped at 100. Second row: 0 + 26 + 34 = 60, and the clash makes it
// 48. A fourth piece breaks the clash, and the unknown theme in the last row is judged as commute.
it.each([
  ['commute', ['formal cool', 'formal', 'casual'], { baseTotal: 112, setBonus: 1.2, setType: 'same2', setTag: 'formal', total: 100 }],
  ['date', ['sport', 'formal', 'festive'], { baseTotal: 60, setBonus: 0.8, setType: 'conflict', total: 48 }],
  ['date', ['sport', 'formal', 'festive', 'casual'], { setBonus: 1, setType: 'mixed' }],
  ['date', ['formal cool', 'cool formal', 'warm formal cool'], { setBonus: 1.5, setType: 'same3', setTag: 'cool' }],
  ['none', ['formal'], { setType: 'none', total: 40 }],
])('judges for %s a look of %j', (theme, tags, expected) => {
  expect(evaluateLook(wear(...tags), theme, [])).toMatchObject(expected)
})

it('puts each piece only where it belongs, and counts what was chosen', () => {
  const start = createStylingState(3)
  expect([pickStylingItem(start, 'top', 'bottom').reason, pickStylingItem(start, 'belt', 'top').reason]).toEqual([
    'slot-mismatch',
    'invalid-slot',
  ])
  // Choosing the same piece again counts again, while clearing the slot leaves the count at 2.
  const twice = pickStylingItem(pickStylingItem(start, 'top', 'top').state, 'top', 'top').state
  const { state } = clearStylingSlot(twice, 'top')
  expect([state.selection_count, state.event_count, state.picks.top, scoreStylingRound(state).reason]).toEqual([
    2,
    2,
    null,
    'look-incomplete',
  ])
})

/** Wears what the theme likes best, or whatever comes first. */
const dress = (state: StylingState, choose: (items: StylingItem[]) => StylingItem) =>
  (['top', 'bottom', 'accessory'] as const).reduce(
    (next, slot) => pickStylingItem(next, slot, choose(next.wardrobe.filter((item) => item.slot === slot)).id).state,
    state,
  )
/**
 * Sorts each slot's pieces by the theme's weight for their main style and wears the best. The sort
 * works on the array that filter made, so the state's wardrobe keeps its order.
 */
const play = (seed: number, config = {}) => {
  let state = createStylingState(seed, { config })
  while (state.phase === 'picking') {
    const { weights } = currentStylingTheme(state)
    state = scoreStylingRound(
      dress(state, (items) => items.sort((one, other) => weights[other.tags[0]!]! - weights[one.tags[0]!]!)[0]!),
    ).state
  }
  return summarizeStylingRound(state)
}

it('pays perfect looks in full, and no more than is configured', () => {
  // In each slot the best piece has the theme's favourite style, so three share it: for commute 3
  // × 40 × 1.5 = 180, capped at 100. Three such looks make 300, and 300 × 4 = 1200.
  expect(play(8)).toMatchObject({
    score: 1200,
    total_look_score: 300,
    same_three_count: 3,
    result: 'win',
    star_average: 3,
    finish_reason: 'rounds',
  })
  expect([
    play(8, { max_round_score: 1000 }).score,
    play(8, { max_round_score: 0 }).score,
    play(8, { max_round_score: 5000 }).score,
  ]).toEqual([1000, 0, 1200])
})

it('makes choosing matter: eight pieces taken at random are seldom perfect, and three stay far below', () => {
  // Seeds start at 1 because 0 begins the same way as 1 and would count one wardrobe twice.
  const whole = Array.from({ length: 400 }, (_, seed) => {
    const start = createStylingState(seed + 1)
    const look = SLOT_NAMES.map((slot) => start.wardrobe.find((item) => item.slot === slot)!)
    return evaluateLook(look, currentStylingTheme(start), []).total
  })
  expect(whole.filter((total) => total === 100).length / whole.length).toBeLessThan(0.15)
  // After a single scored round the sum of the looks is just that one look.
  const looks = Array.from(
    { length: 1000 },
    (_, seed) => scoreStylingRound(dress(createStylingState(seed + 1), (items) => items[0]!)).state.total_look_score,
  )
  expect(looks.reduce((sum, total) => sum + total) / looks.length).toBeLessThan(70)
})

it('judges an average before it is rounded up to a star', () => {
  // Overwrites the totals of a fresh state, to reach averages right at the limit: 164 / 3 is
  // 54.67, just below 55, and 165 / 3 is exactly 55.
  const summary = (total: number) => summarizeStylingRound({ ...createStylingState(1), completed_rounds: 3, total_look_score: total })
  expect(summary(164)).toMatchObject({ average_look_score: 54.67, result: 'draw', star_average: 1 })
  expect(summary(165)).toMatchObject({ result: 'win', star_average: 2 })
  expect(starsForLook(85)).toEqual({ stars: 3, label: 'spotlight' })
})

it('begins the same way from the same seed, and keeps what was scored before an early end', () => {
  expect(createStylingState(0)).toEqual(createStylingState(1))
  // Eight slots with six pieces each, none sharing an id.
  expect(new Set(STYLING_CATALOGUE.map(({ id }) => id)).size).toBe(48)
  const { state } = exitStylingState(scoreStylingRound(dress(createStylingState(5), (items) => items[0]!)).state)
  expect(summarizeStylingRound(state)).toMatchObject({
    finish_reason: 'exit',
    completed_rounds: 1,
    average_look_score: state.total_look_score,
  })
  expect(exitStylingState(state).reason).toBe('already-finished')
})
