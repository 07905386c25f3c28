/** The levels of each place that is tidied. */
import { TIDY_SCENE_ORDER, type TidySceneId } from './scenes'

/** Which shapes come, from the first levels to the last. */
const [SMALL, MIDDLE, LARGE] = ['duo_h duo_v', 'trio_i trio_angle square', 'quad_i quad_l quad_t quad_s hex_slab']
export const TIDY_SHAPE_POOLS: Record<number, string[]> = {
  1: `${SMALL} ${MIDDLE}`.split(' '),
  2: `${SMALL} ${MIDDLE} ${LARGE}`.split(' '),
  3: `${MIDDLE} ${LARGE} penta_t penta_l oct_slab`.split(' '),
}

export interface TidyLevel {
  id: string
  sceneId: TidySceneId
  index: number
  /** The member counts from 1. */
  no: number
  /** In "sorting" levels the rows are split into bands, one for each of a few categories. */
  kind: 'shape_fit' | 'sorting'
  tier: number
  /** Seconds. */
  time: number
  /** Attempts beyond one for each thing. */
  stepSlack: number
  minItems: number
  /** How many things are dealt at most. */
  fillCap: number
  shapeTier: number
  shapePool: string[]
  wallCount: number
  zoneCount: number
}

/** Kind (F for shapes that fit, S for sorting), tier, time, step slack, fewest and most things, shape tier, walls, bands. */
const ROWS: Record<TidySceneId, string[]> = {
  luggage: [
    'F 1 105 4 5 7 1 2 0',
    'F 1 105 4 5 7 1 2 0',
    'F 1 100 4 4 6 1 3 0',
    'F 1 100 4 4 6 1 3 0',
    'F 2 100 5 4 6 2 3 0',
    'F 2 95 5 4 6 2 3 0',
    'F 2 95 5 4 6 2 4 0',
    'S 2 105 5 4 6 2 4 2',
    'S 2 100 5 4 6 2 4 2',
    'S 2 100 5 4 6 2 4 2',
    'F 3 95 6 5 7 2 4 0',
    'F 3 95 6 5 7 2 5 0',
    'F 3 90 6 5 7 2 5 0',
    'S 3 95 6 5 7 2 5 2',
    'S 3 95 6 5 7 2 5 2',
    'S 3 90 6 5 7 2 5 2',
    'F 4 90 6 5 7 3 5 0',
    'F 4 90 6 5 7 3 6 0',
    'S 4 90 6 5 7 3 6 3',
    'S 4 90 6 5 7 3 6 3',
  ],
  drawer: [
    'F 1 110 4 6 8 1 2 0',
    'F 1 105 4 6 8 1 3 0',
    'F 1 105 4 6 8 1 3 0',
    'F 1 100 4 6 8 1 3 0',
    'F 2 100 5 5 7 2 3 0',
    'F 2 100 5 5 7 2 3 0',
    'F 2 95 5 5 7 2 4 0',
    'S 2 105 5 5 7 2 4 2',
    'S 2 100 5 5 7 2 4 2',
    'S 2 100 5 5 7 2 4 2',
    'F 3 95 6 6 8 2 4 0',
    'F 3 95 6 6 8 2 5 0',
    'F 3 90 6 6 8 2 5 0',
    'S 3 95 6 6 8 2 5 2',
    'S 3 95 6 6 8 2 5 2',
    'S 3 90 6 6 8 2 5 3',
    'F 4 90 6 7 9 3 5 0',
    'F 4 90 6 7 9 3 6 0',
    'S 4 90 6 7 9 3 6 3',
    'S 4 90 6 7 9 3 6 3',
  ],
  fridge: [
    'F 1 110 4 6 8 1 2 0',
    'F 1 105 4 6 8 1 3 0',
    'F 1 105 4 6 8 1 3 0',
    'F 1 100 4 6 8 1 3 0',
    'F 2 100 5 5 7 2 3 0',
    'F 2 100 5 5 7 2 4 0',
    'F 2 95 5 5 7 2 4 0',
    'S 2 105 5 5 7 2 4 2',
    'S 2 100 5 5 7 2 4 2',
    'S 2 100 5 5 7 2 5 2',
    'F 3 95 6 6 8 2 5 0',
    'F 3 95 6 6 8 2 5 0',
    'F 3 90 6 6 8 2 5 0',
    'S 3 95 6 6 8 2 5 2',
    'S 3 95 6 6 8 2 5 2',
    'S 3 90 6 6 8 2 6 3',
    'F 4 90 6 7 9 3 6 0',
    'F 4 90 6 7 9 3 6 0',
    'S 4 90 6 7 9 3 6 3',
    'S 4 90 6 7 9 3 6 3',
  ],
}

function readRow(sceneId: TidySceneId, row: string, index: number): TidyLevel {
  const [letter, ...numbers] = row.split(' ')
  const [tier, time, stepSlack, minItems, fillCap, shapeTier, wallCount, zoneCount] = numbers.map(Number) as [
    number,
    number,
    number,
    number,
    number,
    number,
    number,
    number,
  ]
  const no = index + 1
  return {
    id: `${sceneId}-${String(no).padStart(2, '0')}`,
    sceneId,
    index,
    no,
    kind: letter === 'S' ? 'sorting' : 'shape_fit',
    tier,
    time,
    stepSlack,
    minItems,
    fillCap,
    shapeTier,
    shapePool: TIDY_SHAPE_POOLS[shapeTier]!,
    wallCount,
    zoneCount,
  }
}

export const TIDY_LEVELS = Object.fromEntries(
  TIDY_SCENE_ORDER.map((sceneId) => [sceneId, ROWS[sceneId].map((row, index) => readRow(sceneId, row, index))]),
) as Record<TidySceneId, TidyLevel[]>
