/**
 * Two pictures with five differences: how they are laid, and what a tap does. Both stand on one sheet of a fixed size, the model
 * on its left half; whoever draws it scales the sheet.
 */
import type { Point } from '@/composables/usePointer'
import type { Random } from '@/game-kit/rules/random'

export const SHEET = { width: 375, height: 375 }
export const HALF = SHEET.width / 2
const SHORT = Math.min(SHEET.width, SHEET.height)
export const SHAPE_SIZE = 0.068 * SHORT
export const TARGET_RADIUS = 0.09 * SHORT
const HIT_MARGIN = 0.035 * SHORT
/** Two differences lie further apart than this, across or down: a tap never finds the wrong one. */
const TARGET_GAP = 1.8 * TARGET_RADIUS

export const SPOT_DIFF = { seconds: 90, lives: 3, differences: 5, found: 100, missed: -10 }
const [SHAPES, DECOYS] = [8, 5]

export const SPOT_DIFF_SHAPES = {
  'star-filled': ['star', '#F59E0B'],
  star: ['circle', '#F59E0B'],
  starhalf: ['diamond', '#FBBF24'],
  'heart-filled': ['triangle', '#EC4899'],
  heart: ['circle', '#F472B6'],
  'fire-filled': ['triangle', '#DC2626'],
  fire: ['diamond', '#EA580C'],
  'gift-filled': ['square', '#16A34A'],
  'medal-filled': ['square', '#EAB308'],
  'vip-filled': ['diamond', '#7C3AED'],
  'calendar-filled': ['square', '#3B82F6'],
  'color-filled': ['circle', '#14B8A6'],
  'eye-filled': ['diamond', '#0EA5E9'],
  'camera-filled': ['square', '#A855F7'],
  'circle-filled': ['circle', '#F97316'],
} as const
export type ShapeName = keyof typeof SPOT_DIFF_SHAPES
const NAMES = Object.keys(SPOT_DIFF_SHAPES) as ShapeName[]

export interface Shape extends Point {
  name: ShapeName
}
/** A pale circle that is on both pictures. */
export interface Decoy extends Point {
  r: number
}
export interface SpotDiffRound {
  /** Of the model, and of its copy: both count from the corner of their picture. The first five differ. */
  left: Shape[]
  right: Shape[]
  decoys: Decoy[]
  /** Which differences were found. */
  found: number[]
  lives: number
  score: number
}

/** The first places can leave no room for the others: then all are drawn anew. */
const MOST_DRAWS = 300

export function layoutSpotDiffRound(random: Random): SpotDiffRound {
  const margin = 0.8 * SHAPE_SIZE
  const [top, bottom] = [Math.max(margin, 0.16 * SHEET.height), Math.min(SHEET.height - margin, 0.84 * SHEET.height)]
  const place = (): Point => ({ x: margin + random() * (HALF - 2 * margin), y: top + random() * (bottom - top) })
  const nameFor = () => NAMES[Math.floor(random() * NAMES.length)]!

  const leftShapes: Shape[] = []
  for (let draws = 0; leftShapes.length < SHAPES; draws++) {
    if (draws === MOST_DRAWS) return layoutSpotDiffRound(random)
    const gap = leftShapes.length < SPOT_DIFF.differences ? TARGET_GAP : SHAPE_SIZE
    const { x, y } = place()
    if (leftShapes.every((other) => Math.max(Math.abs(other.x - x), Math.abs(other.y - y)) > gap))
      leftShapes.push({ x, y, name: nameFor() })
  }

  /** Of another form, so that those see it too who can't tell its colour. */
  function another(name: ShapeName): ShapeName {
    const next = nameFor()
    return SPOT_DIFF_SHAPES[next][0] === SPOT_DIFF_SHAPES[name][0] ? another(name) : next
  }
  return {
    left: leftShapes,
    right: leftShapes.map((shape, i) => (i < SPOT_DIFF.differences ? { ...shape, name: another(shape.name) } : shape)),
    decoys: Array.from({ length: DECOYS }, () => ({ ...place(), r: SHORT * (0.028 + 0.028 * random()) })),
    found: [],
    lives: SPOT_DIFF.lives,
    score: 0,
  }
}

/** The round after a tap on the sheet. One on the model changes nothing. */
export function tapSpotDiff(round: SpotDiffRound, { x, y }: Point): SpotDiffRound {
  if (x < HALF) return round
  const hit = round.right.findIndex(
    (shape, i) =>
      i < SPOT_DIFF.differences && !round.found.includes(i) && Math.hypot(shape.x + HALF - x, shape.y - y) < TARGET_RADIUS + HIT_MARGIN,
  )
  if (hit < 0) return { ...round, lives: round.lives - 1, score: round.score + SPOT_DIFF.missed }
  return { ...round, found: [...round.found, hit], score: round.score + SPOT_DIFF.found }
}

export const differencesLeft = ({ found }: SpotDiffRound): number => SPOT_DIFF.differences - found.length
