import type { TextKey } from '@/utils/i18n'

/** What a life consists of. */
export const ATTRIBUTES = ['appearance', 'intelligence', 'physique', 'family', 'luck'] as const

export type Attribute = (typeof ATTRIBUTES)[number]

export type Attributes = Record<Attribute, number>

/** Pictures of the duck's world. */
export const ATTRIBUTE_ICONS: Readonly<Record<Attribute, string>> = {
  appearance: 'glow_star',
  intelligence: 'bulb',
  physique: 'muscle',
  family: 'house',
  luck: 'clover',
}

/** Changes of attributes, money and mood. */
export type Effects = Partial<Record<Attribute | 'money' | 'mood', number>>

/** How a talent bends the course of all years. */
export interface TalentRules {
  incomeScale?: number
  expenseScale?: number
  moodDriftUp?: number
  decayResist?: boolean
  stressResist?: boolean
  reviveOnce?: boolean
}

/** An event as it was met. Title and text are keys. */
export interface LogEntry {
  age: number
  eventId: string
  stage: string
  title: TextKey
  text: TextKey
  fx: Effects
}

export interface LifeState {
  seed: number
  age: number
  attrs: Attributes
  /** What it was born with, its talent included. */
  baseAttrs: Attributes
  /** The highest that each attribute has been. */
  peakAttrs: Attributes
  mood: number
  peakMood: number
  money: number
  flags: string[]
  rules: TalentRules
  talentId: string
  talentNameKey: string
  /** The age of a natural death. */
  lifespan: number
  /** Physique goes back to it year by year. */
  physiqueBaseline: number
  /** Years in a row that ended without any strength. */
  frailYears: number
  usedEvents: string[]
  log: LogEntry[]
  ended: boolean
  endReason: string
  endingId: string
  deathAge: number
}
