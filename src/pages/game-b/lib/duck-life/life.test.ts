/*
 * Checks the rules of a life on small made-up inputs: stages, birth rolls, lifespan, choice of
 * ending, score, event ids and the cleaning of a save. Chance is either a seeded stream or a fixed
 * function, so each expected number can be worked out by hand. The cases on endings and score
 * share one finished life and change only the fields they are about.
 */
import { expect, it } from 'vitest'
import { ENDINGS } from './endings'
import type { LifeState } from './life-types'
import {
  chooseEnding,
  createLifeRandom,
  endLife,
  groupLifeEvents,
  lifeScore,
  lifeStageOfAge,
  rollLifespan,
  rollStartingAttributes,
} from './life'
import { cleanLifeSave } from './save'
import { createLife } from './year'

const attrs = { appearance: 6, intelligence: 6, physique: 6, family: 6, luck: 6 }
/**
 * `more` is spread last, so a case can override the age, mood and money set here as well as what
 * `createLife` gives.
 */
const lifeOf = (more: Partial<LifeState> = {}): LifeState => ({ ...createLife(attrs), age: 90, mood: 60, money: 999, ...more })
const good = ENDINGS.find(({ tier }) => tier === 'good')

it('gives each age its stage, and each duck what it is born with', () => {
  expect([6, 7, 17, 18, 35, 36, 59, 60].map(lifeStageOfAge)).toEqual([
    'child',
    'teen',
    'teen',
    'youth',
    'youth',
    'middle',
    'middle',
    'elder',
  ])
  // One stream serves all 300 births, so they differ from each other but are the same in each run.
  const random = createLifeRandom(0)
  for (let birth = 0; birth < 300; birth++) {
    const points = Object.values(rollStartingAttributes(random))
    // Five attributes start at 1 and 15 points are dealt on top, which makes 20. A roll that hits
    // an attribute already at 10 is skipped without spending a point.
    expect([points.reduce((a, b) => a + b), Math.min(...points) >= 1, Math.max(...points) <= 10]).toEqual([20, true, true])
  }
  // 60 + 2 × 10 + 0 = 80. With 0.999 the last part is floor(14.985) = 14, which gives 94. With
  // luck 1 it is 60 + 2 + 0 = 62.
  expect([rollLifespan({ luck: 10 }, () => 0), rollLifespan({ luck: 10 }, () => 0.999), rollLifespan({ luck: 1 }, () => 0)]).toEqual([
    80, 94, 62,
  ])
})

// The age limit of 'depress' lies between 35 and 36. 'constructor' is a name that every plain
// object inherits: the lookup goes through a Map of own entries, so it finds no forced ending and
// the conditions of the open endings decide. An explicit id goes before any reason, and an unknown
// one falls back to end_plain.
it.each([
  [{ age: 35 }, 'depress', '', 'end_depress'],
  [{ age: 36 }, 'depress', '', 'end_outcast'],
  [{}, 'illness', '', 'end_illness'],
  [{ mood: 0, money: -30_000 }, 'natural', '', 'end_plain'],
  [{ flags: ['revived'], money: 500_000 }, 'natural', '', 'end_phoenix'],
  [{ peakAttrs: { ...attrs, family: 8 } }, 'constructor', '', 'end_worker'],
  [{}, 'explicit', 'end_artist', 'end_artist'],
  [{}, 'explicit', 'end_nowhere', 'end_plain'],
])('tells the life %j that ended by %s as %s%s', (more, reason, id, expected) => {
  expect(chooseEnding(lifeOf(more), reason, id).id).toBe(expected)
  // The state keeps the reason as it was given, even where the ending is a fallback.
  expect(endLife(lifeOf(more), reason, id).state).toMatchObject({ ended: true, endReason: reason, endingId: expected })
})

it('adds up what a life was worth', () => {
  // 45 for age 90, 0.8 × 30 = 24 for attributes, 12 for mood, 4 × log10(1000) = 12 for money and 6
  // for the tier make 99. Without money 87 are left. In the last case age stops at 50 and wealth
  // at 20, and the sum of 112 is cut to 100.
  expect([lifeScore(lifeOf(), good), lifeScore(lifeOf({ money: 0 }), good), lifeScore(lifeOf({ age: 120, money: 1e9 }), good)]).toEqual([
    99, 87, 100,
  ])
})

it('names events by their place in their stage, and keeps only known things of a save', () => {
  const event = (stage: 'teen' | 'child') =>
    ({ stage, ageMin: 0, ageMax: 17, title: 'duckLifePage.title', text: 'duckLifePage.title' }) as const
  // The child event stands between the two teen events but takes no number from them, as each
  // stage counts for itself.
  const { teen } = groupLifeEvents([event('teen'), event('child'), event('teen')])
  // No weight was given, so 10 is filled in.
  expect(teen).toMatchObject([{ id: 'teen_01', w: 10 }, { id: 'teen_02' }])
  // A fraction is rounded down, a negative number becomes 0, and text in place of a number counts
  // as 0. The repeated ending stays once, the unknown 'x' goes, and a list that is no array
  // becomes empty.
  expect(
    cleanLifeSave({ runs: 2.5, bestAge: -4, bestMoney: 'much', unlockedEndings: ['end_boss', 'end_boss', 'x'], talentsUsed: 3 }),
  ).toMatchObject({ version: 1, runs: 2, bestAge: 0, bestMoney: 0, unlockedEndings: ['end_boss'], talentsUsed: [] })
})
