/** The course of a duck's life: its stages, what it is born with, how long it lives, how it ends, and what it was worth. */
import type { TextKey } from '@/utils/i18n'
import { clamp as clampValue } from '@/utils/clamp'
import { seededRandom, type Random } from '@/game-kit/rules/random'
import { ENDINGS, FORCED_ENDING_BY_REASON, FORCED_ENDINGS, type Ending } from './endings'
import { ATTRIBUTES, type Attributes, type Effects, type LifeState } from './life-types'

/** The last age of each stage. */
const STAGES = [
  ['child', 6],
  ['teen', 17],
  ['youth', 35],
  ['middle', 59],
  ['elder', Infinity],
] as const
export type LifeStage = (typeof STAGES)[number][0]

export const lifeStageOfAge = (age: number): LifeStage => STAGES.find(([, last]) => (Number(age) || 0) <= last)![0]

/** What must hold for an event to happen. */
export interface Conditions {
  attrMin?: Partial<Attributes>
  attrMax?: Partial<Attributes>
  moneyMin?: number
  moneyMax?: number
  moodMin?: number
  moodMax?: number
  flags?: string[]
  noFlags?: string[]
  /** Up to 1. */
  chance?: number
}

export interface LifeEvent {
  id: string
  stage: LifeStage
  ageMin: number
  ageMax: number
  title: TextKey
  text: TextKey
  /** How likely it is beside the others. */
  w: number
  fx?: Effects
  c?: Conditions
  /** Flags that it sets. */
  fl?: string[]
  /** The ending that it brings at once. */
  end?: string
}

/** Events by their stage. Each gets its name there, from its place in the table: teen_03 is the third of its stage. */
export function groupLifeEvents(table: readonly (Omit<LifeEvent, 'id' | 'w'> & { w?: number })[]): Record<LifeStage, LifeEvent[]> {
  const groups: Record<LifeStage, LifeEvent[]> = { child: [], teen: [], youth: [], middle: [], elder: [] }
  for (const event of table) {
    const group = groups[event.stage]
    const w = Number.isFinite(event.w) ? event.w! : 10
    group.push({ ...event, w, id: `${event.stage}_${String(group.length + 1).padStart(2, '0')}` })
  }
  return groups
}

export const createLifeRandom = (seed = 1): Random => seededRandom(seed, 1)
export const pickRandom = <T,>(list: readonly T[], random: Random): T | undefined => list[Math.floor(random() * list.length)]
export { clampValue }

/** Until then a change never takes the last of the duck's strength. */
export const physiqueFloor = (age: number): number => (age < 55 ? 1 : 0)

/** Twenty points, at least one and at most ten for each attribute. */
export function rollStartingAttributes(random: Random): Attributes {
  const attrs: Attributes = { appearance: 1, intelligence: 1, physique: 1, family: 1, luck: 1 }
  let pointsLeft = 15
  for (let roll = 0; pointsLeft && roll < 1000; roll++) {
    const attribute = pickRandom(ATTRIBUTES, random)!
    if (attrs[attribute] >= 10) continue
    attrs[attribute]++
    pointsLeft--
  }
  return attrs
}

export const rollLifespan = ({ luck }: Pick<Attributes, 'luck'>, random: Random): number =>
  Math.min(120, 60 + 2 * luck + Math.floor(15 * random()))

const endingOf = (id: string): Ending => ENDINGS.find((ending) => ending.id === id) ?? endingOf('end_plain')

export function chooseEnding(life: LifeState, reason = 'natural', endingId = ''): Ending {
  if (endingId) return endingOf(endingId)
  if (reason === 'depress') return endingOf(life.age >= 36 ? 'end_outcast' : 'end_depress')
  const forced = new Map(Object.entries(FORCED_ENDING_BY_REASON)).get(reason)
  if (forced) return endingOf(forced)
  const open = ENDINGS.filter(({ id }) => !FORCED_ENDINGS.includes(id)).sort((one, other) => one.priority - other.priority)
  return open.find(({ when }) => when(life)) ?? endingOf('end_plain')
}

export function endLife(life: LifeState, reason = 'natural', endingId = ''): { state: LifeState; ending: Ending } {
  const ending = chooseEnding(life, reason, endingId)
  return { state: { ...life, ended: true, endReason: reason, endingId: ending.id, deathAge: life.age }, ending }
}

const TIER_POINTS = { rare: 10, good: 6, normal: 2, bad: -5 }

/** From 0 to 100. */
export function lifeScore({ age, attrs, mood, money }: LifeState, ending?: Ending): number {
  const sum = ATTRIBUTES.reduce((total, attribute) => total + attrs[attribute], 0)
  const wealth = Math.min(20, 4 * Math.log10(Math.max(0, money) + 1))
  const points = Math.min(50, age / 2) + 0.8 * sum + 0.2 * mood + wealth + (ending ? TIER_POINTS[ending.tier] : 0)
  return clampValue(Math.round(points), 0, 100)
}

export const lifeResult = (ending: Ending): 'win' | 'lose' => (ending.tier === 'bad' ? 'lose' : 'win')
