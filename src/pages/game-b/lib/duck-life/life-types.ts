/** What a life consists of. */
export const ATTRIBUTES = ['appearance', 'intelligence', 'physique', 'family', 'luck'] as const

export type Attribute = (typeof ATTRIBUTES)[number]

export type Attributes = Record<Attribute, number>

export interface LifeState {
  age: number
  attrs: Attributes
  /** The highest that each attribute has been. */
  peakAttrs: Attributes
  mood: number
  money: number
  flags: string[]
  ended: boolean
  endReason: string
  endingId: string
  deathAge: number
}
