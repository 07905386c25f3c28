/** A round as it is played: aim, throw, wait, fight, and again. Its state changes in place, step by step. */
import type { Random } from '@/game-kit/rules/random'
import {
  biteDelayMs,
  completeRound,
  createFishFight,
  createFishingRound,
  judgeCast,
  pickBiteFish,
  rollBite,
  spendCast,
  stepFishFight,
  tickFishingRound,
  type Cast,
  type FightOutcome,
  type FishFight,
  type FishingPhase,
  type FishingRound,
} from './rules'

/** Of the power meter, a second. */
const SWING = 46

export interface PondRun {
  phase: FishingPhase
  round: FishingRound
  /** From this bank, 0, to the far one, 1. */
  spot: number
  /** Of the throw that is being made, 0 to 100. */
  power: number
  cast?: Cast
  /** Seconds until a fish bites. */
  biteIn: number
  fight?: FishFight
  holding: boolean
  /** Seconds of this phase, and of the whole scene. */
  since: number
  scene: number
}

export const openPond = (water: string, spot: number): PondRun => ({
  phase: 'aim',
  round: createFishingRound(water),
  spot,
  power: 0,
  biteIn: 0,
  holding: false,
  since: 0,
  scene: 0,
})

export function enterPhase(run: PondRun, phase: FishingPhase): void {
  Object.assign(run, { phase, since: 0, power: 0, holding: false })
  if (phase !== 'fight') run.fight = undefined
}
/** After the last cast, and when the time is up, there is none. */
export const nextCast = (run: PondRun): void => enterPhase(run, run.round.completed ? 'over' : 'aim')

/** Without a bite the next cast follows at once. */
export function throwLine(run: PondRun, random: Random = Math.random): 'missed' | 'noBite' | 'bite' {
  const { water } = run.round
  const cast = (run.cast = judgeCast(run.power, run.spot, water))
  const bites = rollBite(cast, water, random)
  run.round = spendCast(run.round, bites)
  if (bites) {
    run.biteIn = biteDelayMs(cast, water, random) / 1000
    enterPhase(run, 'wait')
    return 'bite'
  }
  nextCast(run)
  return cast.entered ? 'noBite' : 'missed'
}

/** Answers a fish on the hook, or how a fight ended: `nextCast` follows then. The end of time drops the fish on the line. */
export function stepPond(run: PondRun, seconds: number, random: Random = Math.random): 'hooked' | FightOutcome | undefined {
  run.scene += seconds
  if (!run.round.completed) {
    run.round = tickFishingRound(run.round, seconds * 1000)
    if (run.round.completed) return void enterPhase(run, 'over')
  }
  run.since += seconds
  if (run.phase === 'power') {
    const swung = (SWING * run.since) % 200
    run.power = swung <= 100 ? swung : 200 - swung
  } else if (run.phase === 'wait' && run.since >= run.biteIn) {
    const fish = pickBiteFish(run.round.water, run.cast, random)
    if (!fish) return void nextCast(run)
    enterPhase(run, 'fight')
    run.fight = createFishFight(fish, run.round.water)
    return 'hooked'
  } else if (run.phase === 'fight') {
    const { state, outcome } = stepFishFight(run.fight!, run.holding, seconds)
    run.fight = state
    return outcome
  }
  return undefined
}

/** A round that is left before its end counts as it stands. */
export const closedRound = ({ round }: PondRun): FishingRound => (round.completed ? round : completeRound(round))
