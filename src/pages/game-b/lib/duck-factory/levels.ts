/** The tables of the factory: what each kind of equipment costs and brings. */

export const FACTORY_RULES = {
  clickBaseYield: 4,
  clickLevelGrowth: 0.75,
  clickCritBase: 0.02,
  clickCritLevelStep: 0.012,
  clickCritMax: 0.24,
  incubatorBaseRate: 1.2,
  incubatorLevelGrowth: 0.7,
  feedMultiplierPerLevel: 0.28,
  autoLineBaseRate: 0.9,
  autoLineLevelGrowth: 0.65,
  offlineCoefficient: 0.55,
  offlineCapSeconds: 28_800,
  offlineEggCap: 2400,
  baseScorePerUnit: 2,
  scoreWeightLevelDivisor: 5,
  maxScorePerUnit: 40,
  maxRoundScore: 2000,
  maxEquipmentLevel: 20,
  maxEggBalance: 1e9,
  maxStepSeconds: 28_800,
} as const

/** In the order in which they stand on the meadow and below it. */
export const FACTORY_EQUIPMENT = [
  { id: 'manual_click', name: 'equipmentManual', icon: 'handshake', cost: 10, growth: 1.5, colour: '#F2C14E' },
  { id: 'incubator', name: 'equipmentIncubator', icon: 'egg', cost: 28, growth: 1.6, colour: '#6FD6B5' },
  { id: 'feed_machine', name: 'equipmentFeed', icon: 'star', cost: 100, growth: 1.75, colour: '#EC8D67' },
  { id: 'auto_line', name: 'equipmentAuto', icon: 'rocket', cost: 220, growth: 1.85, colour: '#79A8F2' },
] as const

export type FactoryKind = (typeof FACTORY_EQUIPMENT)[number]['id']
