/*
 * Checks the rules of a life without a page: birth, effects, single years, whole lives and what is
 * entered at the end. Whole lives run through `live`, where fixed seeds make the outcome
 * repeatable. The later tests look at many lives at once, so a change to events, weights or
 * budgets can fail them although no single rule is broken.
 */
import { expect, it } from 'vitest'
import { ENDINGS } from './endings'
import { createLifeRandom } from './life'
import { ATTRIBUTES, type Attributes, type LifeState } from './life-types'
import { cleanLifeSave, recordLifeEnd } from './save'
import { offerTalents, TALENTS } from './talents'
import { advanceYear, applyEffects, createLife, yearlyBudget } from './year'

/**
 * The numbers stand in the order of ATTRIBUTES; another order there would change the meaning of
 * each row below.
 */
const pointsOf = (...points: number[]) => Object.fromEntries(ATTRIBUTES.map((name, i) => [name, points[i]])) as Attributes
const EVEN = pointsOf(4, 4, 4, 4, 4)

/**
 * Two different seeds: one drives the events, the other goes into the birth and its lifespan.
 */
function live(points: Attributes, talent: string, seed: number): LifeState {
  const random = createLifeRandom(seed * 7919)
  let life = createLife(points, `talent_${talent}`, seed * 31)
  while (!life.ended) life = advanceYear(life, random).state
  return life
}

it('is born with money, a lifespan and its talent', () => {
  // Money is 500 + 120 × 4 = 980, from the points. The talent lifts strength from 4 to 6, but the
  // baseline stays at the 4 that were given.
  expect(createLife(EVEN, 'talent_ironbone')).toMatchObject({
    money: 980,
    physiqueBaseline: 4,
    attrs: { physique: 6 },
    baseAttrs: { physique: 6 },
  })
  // Two hundred seeds are enough to meet both ends of the range for an even duck.
  const spans = Array.from({ length: 200 }, (_, seed) => createLife(EVEN, '', seed).lifespan)
  expect([Math.min(...spans), Math.max(...spans)]).toEqual([68, 82])
  // At 20: 16 × 60 + 16 × 40 + 4 × 80 = 1920, and luck makes it 1920 × 1.08 = 2073.6, rounded to
  // 2074. At 9 nothing is earned, and 150 × 0.85 = 127.5 becomes 128.
  expect([yearlyBudget({ age: 20, attrs: EVEN, rules: {} }), yearlyBudget({ age: 9, attrs: EVEN, rules: { expenseScale: 0.85 } })]).toEqual(
    [
      { income: 2074, expense: 2400 },
      { income: 0, expense: 128 },
    ],
  )
})

it('rises above its birth at half the pace, and loses its last strength only when old', () => {
  const life = createLife(EVEN)
  // It changes the same life each time, so every expectation builds on the one before.
  const after = (fx: object) => (applyEffects(life, fx), { ...life.attrs, mood: life.mood })
  expect(after({ intelligence: 1, physique: 1 })).toMatchObject({ intelligence: 5, physique: 5 })
  // Intelligence stands above its birth now, and half of 1 is rounded down to 0. Strength still
  // gets its full point.
  expect(after({ intelligence: 1, physique: 1 })).toMatchObject({ intelligence: 5, physique: 6 })
  // Half of 3 counts as 1, so 5 becomes 6. Mood was 55, below the limit, and takes all 20.
  expect(after({ intelligence: 3, mood: 20 })).toMatchObject({ intelligence: 6, mood: 75 })
  // Mood has reached 75, so 9 counts as 4. Strength stops at 1 while the duck is young.
  expect(after({ physique: -12, mood: 9 })).toMatchObject({ physique: 1, mood: 79 })
  life.age = 55
  expect(after({ physique: -1 }).physique).toBe(0)
})

// Each row changes an even life just before the year that matters. Mood 15 drifts to 16, still
// under 20, so the comeback sets in. Strength 1 falls to 0, which revives one duck, while the
// other, frail for one year already, has its second and dies.
it.each<[more: Partial<LifeState>, talent: string, after: object]>([
  [{ age: 40, money: -25_000 }, '', { endingId: 'end_bankrupt', endReason: 'bankrupt', deathAge: 41 }],
  [{ age: 30, mood: 15 }, 'comeback', { flags: ['comeback', 'comeback_used'] }],
  [
    { age: 67, physiqueBaseline: 0, attrs: { ...EVEN, physique: 1 } },
    'revive',
    { flags: ['revive', 'revive_used', 'revived'], ended: false },
  ],
  [{ age: 67, physiqueBaseline: 0, attrs: { ...EVEN, physique: 1 }, frailYears: 1 }, '', { endingId: 'end_illness' }],
  [{ age: 89 }, '', { endReason: 'natural', deathAge: 90 }],
])('lives on from %j with %s', (more, talent, after) => {
  const life = { ...createLife(EVEN, talent && `talent_${talent}`), ...more, usedEvents: [] }
  const before = structuredClone(life)
  // So high a draw fails every event with a smaller chance and picks from the end of the weighted
  // list.
  const { state } = advanceYear(life, () => 0.999)
  expect(state).toMatchObject(after)
  // The state handed in must come out untouched, nested lists and attributes included.
  expect(life).toEqual(before)
})

it('lets an ordinary duck grow old, and tells it something new nearly each year', () => {
  // The seeds go round all twenty talents five times; `slice(7)` takes off `talent_`, which `live`
  // puts back.
  const lives = Array.from({ length: 100 }, (_, seed) => live(EVEN, TALENTS[seed % 20]!.id.slice(7), seed + 1))
  expect(lives.filter(({ age, endReason }) => age >= 60 && endReason === 'natural').length).toBeGreaterThanOrEqual(80)
  for (const { age, log, usedEvents } of lives) {
    expect(log.length).toBeGreaterThan(age * 0.9)
    // `usedEvents` holds an id once, the log has a line for each event. Equal lengths mean that
    // nothing was repeated.
    expect(usedEvents.length).toBe(log.length)
  }
})

/** Points and a talent that lead to each ending sooner or later. */
const WAYS: Record<string, [points: Attributes, talent: string]> = {
  phoenix: [pointsOf(4, 4, 2, 4, 6), 'revive'],
  duck_tycoon: [pointsOf(1, 10, 3, 5, 1), 'finance'],
  legend_scholar: [pointsOf(1, 10, 5, 1, 3), 'iron_stomach'],
  global_star: [pointsOf(10, 3, 3, 3, 1), 'social'],
  iron_elder: [pointsOf(1, 4, 8, 3, 4), 'ironbone'],
  lucky_king: [pointsOf(1, 4, 3, 4, 8), 'finance'],
  scholar: [pointsOf(1, 10, 4, 1, 4), 'wanderer'],
  comfortable: [pointsOf(1, 7, 4, 7, 1), 'finance'],
  boss: [pointsOf(1, 7, 4, 7, 1), 'finance'],
  artist: [pointsOf(7, 3, 4, 3, 3), 'romantic'],
  doctor: [pointsOf(1, 9, 4, 1, 5), 'iron_stomach'],
  explorer: [pointsOf(3, 3, 4, 3, 7), 'wanderer'],
  athlete: [pointsOf(3, 3, 8, 3, 3), 'ironbone'],
  farmer: [EVEN, 'frugal'],
  shopkeep: [pointsOf(4, 3, 4, 8, 1), 'frugal'],
  teacher: [pointsOf(3, 9, 3, 3, 2), 'frugal'],
  freelance: [pointsOf(3, 3, 3, 8, 3), 'frugal'],
  worker: [pointsOf(1, 3, 4, 8, 4), 'frugal'],
  plain: [EVEN, 'frugal'],
  outcast: [pointsOf(1, 2, 7, 3, 7), 'pretty'],
  bankrupt: [pointsOf(1, 1, 7, 1, 10), 'social'],
  illness: [pointsOf(5, 5, 1, 4, 5), 'pretty'],
  depress: [pointsOf(1, 1, 7, 1, 10), 'pretty'],
  early: [pointsOf(5, 6, 5, 1, 3), 'pretty'],
}
it('has a life for each ending', () => {
  const unseen = ENDINGS.map(({ id }) => id).filter((id) => {
    // A new ending needs a row in WAYS, or this line throws.
    const [points, talent] = WAYS[id.slice(4)]!
    return !Array.from({ length: 200 }).some((_, seed) => live(points, talent, seed + 1).endingId === id)
  })
  expect(unseen).toEqual([])
})

it('offers different talents, and enters what a life brought', () => {
  expect(new Set(offerTalents(createLifeRandom(5), 99)).size).toBe(20)
  // The half coin shows that the best money is kept as a whole number.
  const life = { ...createLife(EVEN, 'talent_social'), age: 80, money: 120_000.5, endingId: 'end_phoenix', peakMood: 100 }
  const first = recordLifeEnd(cleanLifeSave({ runs: 9 }), life, 88)
  expect(first).toMatchObject({
    isNewEnding: true,
    newAchievements: ['first_run', 'ten_runs', 'age_78', 'money_100k', 'mood_full', 'first_rare'].map((name) => `ach_${name}`),
    save: { runs: 10, bestAge: 80, bestMoney: 120_000, bestScore: 88, talentsUsed: ['talent_social'] },
  })
  // A poorer second life brings nothing new and must not lower the records.
  expect(recordLifeEnd(first.save, { ...life, age: 70 }, 60)).toMatchObject({
    newEndings: [],
    newAchievements: [],
    save: { bestAge: 80, bestScore: 88 },
  })
})
