/** What can be put into the sandbox, and what comes of it. */

export const SANDBOX_MATERIALS = [
  { id: 1, code: 'sand', density: 3, color: '#E4C06B', color_alt: '#D6AA52' },
  { id: 2, code: 'water', density: 1, color: '#56B4E9', color_alt: '#3B92C9' },
  { id: 3, code: 'stone', density: 9, color: '#78828F', color_alt: '#606A76' },
  { id: 4, code: 'wood', density: 6, color: '#9A653E', color_alt: '#7C4D30' },
  { id: 5, code: 'fire', density: 0, color: '#F05D5E', color_alt: '#FFB547' },
  { id: 6, code: 'oil', density: 0.72, color: '#8067A8', color_alt: '#624C87' },
  { id: 7, code: 'plant', density: 5, color: '#4FAE73', color_alt: '#348455' },
  { id: 8, code: 'seed', density: 2.2, color: '#B9803E', color_alt: '#8E5E2E' },
  { id: 9, code: 'steam', density: 0.2, color: '#D9EDF7', color_alt: '#B8D7E7' },
  { id: 10, code: 'ice', density: 4, color: '#8ED7E8', color_alt: '#63B6CB' },
  { id: 11, code: 'acid', density: 1.12, color: '#A8D45B', color_alt: '#7DAE3A' },
  { id: 12, code: 'metal', density: 10, color: '#B5C0CA', color_alt: '#8794A1' },
] as const

export type Material = (typeof SANDBOX_MATERIALS)[number]

/**
 * Zero, so that a new or cleared grid is empty without further work and a plain truth test tells
 * whether a cell is taken.
 */
export const EMPTY = 0
/**
 * These repeat the ids of the table by hand and must change with them. Stone, ice and metal (3, 10
 * and 12) have no name here, as no rule in the grains treats them specially.
 */
export const [SAND, WATER, WOOD, FIRE, OIL, PLANT, SEED, STEAM, ACID] = [1, 2, 4, 5, 6, 7, 8, 9, 11] as const

/** By its code or its number. */
export const findMaterial = (material: unknown): Material | undefined =>
  SANDBOX_MATERIALS.find(({ id, code }) => id === material || code === material)

/** Points for each time that it happens. */
export const SANDBOX_REACTIONS = { fire_fuel: 70, water_fire: 55, seed_growth: 90 } as const
/**
 * Taken from the keys of the points, so a new reaction also has to get its counter in
 * createSandbox before the types agree.
 */
export type Reaction = keyof typeof SANDBOX_REACTIONS
