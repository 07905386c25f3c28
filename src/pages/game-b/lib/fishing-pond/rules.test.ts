/*
 * Checks the rules of a round, from the throw to the summary, and the album that keeps the
 * catches, as plain functions without a screen. Chance is replaced by a fixed number or a seeded
 * generator, so the results can be repeated. Fights are played step by step until they are
 * decided. Many expected numbers come from the tables, so a change of tuning there has to be
 * followed here.
 */
import { expect, it } from 'vitest'
import { seededRandom } from '@/game-kit/rules/random'
import { normalizeFishAlbum, recordFishInAlbum, summarizeFishAlbum } from './album'
import {
  addCatchToRound,
  biteDelayMs,
  createFishFight,
  createFishingRound,
  judgeCast,
  pickBiteFish,
  rollBite,
  rollFishWeight,
  scoreFishCatch,
  spendCast,
  stepFishFight,
  summarizeFishingRound,
  tickFishingRound,
  type FishFight,
} from './rules'
import { FISH_TABLE, getFishById, WATER_TABLE } from './tables'

/**
 * As a source of chance, 0 is the luckiest roll for a bite and the shortest delay; 1 lies just
 * beyond what `Math.random` can give and shows the upper bound.
 */
const always = (value: number) => () => value
const [crucian, crown] = [getFishById('crucian')!, getFishById('crown_fish')!]

it('ends a round with its time or its last cast, whichever comes first', () => {
  expect([5, 900, 60].map((seconds) => createFishingRound('pond', seconds).time_limit)).toEqual([10, 600, 60])
  // An unknown water falls back to the pond, and 0 casts are raised to 1.
  const short = createFishingRound('nowhere', 10, 0)
  expect(short).toMatchObject({ water: 'pond', cast_limit: 1 })
  expect(tickFishingRound(short, 10_000)).toMatchObject({ time_left: 0, completed: true, reason: 'timeout' })
  const spent = spendCast(short, false)
  expect(spent).toMatchObject({ casts_left: 0, misses: 1, completed: true, reason: 'casts_exhausted' })
  // A completed round takes no more time and no more casts, so its first reason stands.
  expect([tickFishingRound(spent, 5000), spendCast(spent)]).toEqual([spent, spent])
})

// The third row sits on the outer edge, 26 off: the power counts 0.25, and the spot, clamped to 1,
// lies 0.55 away, which gives 0.1375 + 0.0375 = 0.175. In the last row the power counts nothing
// and the perfect spot alone leaves 0.45.
it.each([
  // power, spot, zone, quality: the pond is best at 62 and 0.45
  [62, 0.45, 'perfect', 1],
  [71, 0.45, 'perfect', 1],
  [88, 1.2, 'good', 0.55 * 0.25 + 0.45 * (1 - 0.55 / 0.6)],
  [88.1, 0.45, 'miss', 0.45],
])('judges a throw of %d at %d as %s', (power, spot, power_zone, quality) => {
  const cast = judgeCast(power, spot, 'pond')
  expect(cast).toMatchObject({ power_zone, quality: Math.round(quality * 1000) / 1000 })
  expect(rollBite(cast, 'pond', always(0))).toBe(power_zone !== 'miss')
})

it('brings rarer fish, sooner but lighter, to a good throw', () => {
  const [good, poor] = [judgeCast(78, 0.78, 'deep_sea'), judgeCast(95, 0, 'deep_sea')]
  const rare = (cast: typeof good) => {
    // Both throws get a generator from the same numbers, so they differ by their quality and not
    // by their luck.
    const random = seededRandom(7, 1)
    return Array.from({ length: 4000 }, () => pickBiteFish('deep_sea', cast, random)!).filter(({ rarity }) => rarity !== 'common').length
  }
  expect(rare(good)).toBeGreaterThan(rare(poor) * 1.2)
  expect(pickBiteFish('lake', good, always(0.9999))!.rarity).toBe('epic')
  // The best throw with roll 0 waits the minimum, 1300. Quality 0 with roll 1 goes a quarter of
  // the span past the maximum: 3800 + 625.
  expect([biteDelayMs(good, 'deep_sea', always(0)), biteDelayMs({ quality: 0 }, 'deep_sea', always(1))]).toEqual([1300, 4425])
  // A roll of 0.5 is raised to the power 2.6 at quality 1, which leaves about 0.165 of the weight
  // range; a lower quality leaves more.
  expect(rollFishWeight(crown, good, always(0.5))).toBeLessThan(rollFishWeight(crown, poor, always(0.5)))
  expect(scoreFishCatch(crown, good, 'deep_sea')).toBe(1200 * 1.8 * 1.2)
})

/** Holds or lets go as the hand says, until it is decided. */
function fight(state: FishFight, hand: (now: FishFight) => boolean) {
  let steps = 0
  while (state.outcome === 'ongoing') {
    // Without a third argument a step lasts 1/60 s.
    state = stepFishFight(state, hand(state)).state
    steps++
  }
  return { outcome: state.outcome, steps }
}

it('is lost by who never lets go or never holds, and won by who keeps the line in the green', () => {
  expect(fight(createFishFight(crown, 'deep_sea'), () => true).outcome).toBe('line_broke')
  // Each step adds 1/60 s, rounded to 0.017, to the slack time: 70 steps make 1.19 and 71 make
  // 1.207, which passes the grace.
  expect(fight(createFishFight(crucian, 'pond', { startTension: 0 }), () => false)).toEqual({ outcome: 'escaped', steps: 71 })
  // The hand remembers its last move through `holding`: it pulls until 8 below the upper limit,
  // then lets go until the tension is under 45. Each fish has to be winnable this way in its own
  // water.
  for (const fish of FISH_TABLE)
    expect(
      fight(createFishFight(fish, fish.water), ({ tension, window, holding }) => tension < (holding ? window.max - 8 : 45)).outcome,
    ).toBe('reeled')

  // Here the line reaches its limit and the fish its last strength in the same step; the break is
  // judged first.
  const last = { ...createFishFight(crucian, 'pond'), tension: 99.99, stamina: 0.001 }
  expect(stepFishFight(last, true).outcome).toBe('line_broke')
  // Zero seconds move nothing, so 88 itself is judged: the limits belong to the window.
  const atTheEdge = stepFishFight({ ...createFishFight(crucian, 'pond'), tension: 88 }, true, 0)
  expect(atTheEdge.in_band).toBe(true)
})

it('keeps each kind once in the album, with its best, whatever was stored', () => {
  const stored = { carp: { count: -3, best_weight: 'x' }, unicorn: { count: 4 }, perch: { count: 2.7, first_at: 5 } }
  for (const save of [stored, { caught: stored }]) {
    expect(normalizeFishAlbum(save)).toEqual({
      caught: {
        carp: { count: 1, best_weight: 0, best_score: 0, first_at: 0 },
        perch: { count: 2, best_weight: 0, best_score: 0, first_at: 5 },
      },
      order: ['carp', 'perch'],
      catches: 3,
    })
  }
  const first = recordFishInAlbum(normalizeFishAlbum(null), 'shad', 1.2, 300, 10)
  const second = recordFishInAlbum(first.album, 'shad', 0.8, 320.4, 20)
  expect([first.info!.is_new, second.info!.is_new]).toEqual([true, false])
  expect(second.album).toEqual({
    caught: { shad: { count: 2, best_weight: 1.2, best_score: 320, first_at: 10 } },
    order: ['shad'],
    catches: 2,
  })
  expect(recordFishInAlbum(second.album, 'unicorn', 1, 1, 1)).toEqual({ album: second.album })
  expect(summarizeFishAlbum(second.album)).toMatchObject({ caught_count: 1, total: 26, percent: 3.8, complete: false })
  expect(WATER_TABLE.map(({ id }) => FISH_TABLE.filter(({ water }) => water === id).length)).toEqual([8, 8, 10])
})

it('sums up a round by its best catch, and says when there was none', () => {
  const caught = (fish_id: string, score: number, is_new: boolean) => ({ fish_id, score, is_new, weight_kg: 1, rarity: 'common' as const })
  // `reduce` also passes an index and the array, which `addCatchToRound` does not take.
  const round = [caught('carp', 80, true), caught('loach', 90, false), caught('crucian', 90, false)].reduce(
    addCatchToRound,
    createFishingRound(),
  )
  // No time has passed, yet the duration is at least 1 second.
  expect(summarizeFishingRound(round)).toMatchObject({
    score: 260,
    catch_count: 3,
    complete_species: 1,
    duration_seconds: 1,
    result: 'finished',
  })
  // On equal scores the earlier catch stays the best.
  expect(summarizeFishingRound(round).best_catch!.fish_id).toBe('loach')
  expect(summarizeFishingRound(addCatchToRound(createFishingRound(), caught('carp', 0, true))).result).toBe('no_catch')
})
