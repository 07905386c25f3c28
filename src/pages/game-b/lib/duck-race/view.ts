/** The track as one sees it from behind one's own duck: how wide, how high and how far aside anything on it stands on the canvas. */
import type { RaceTrack } from './tables'
import { BEND, onLoop, turnAhead } from './track'

/** In a race, and over the card before it. */
const [RACING, BEFORE] = [
  { sky: 0.3, footing: 0.79, behind: 72, road: 0.94 },
  { sky: 0.17, footing: 0.33, behind: 140, road: 0.7 },
]
export const FAR = 840
/** Behind the duck nobody sees farther than this. */
export const NEAR = -130

const STEP = 12
/** Beyond such a turn the road would come back at us. */
const MOST_TURN = 1.3

interface Bends {
  /** How sharply the road turns, every so many units. */
  sharp: number[]
  /** How much of a full circle it has turned there since the start. */
  turned: number[]
}
const knownBends = new Map<string, Bends>()
function bendsOf(track: RaceTrack): Bends {
  const found = knownBends.get(track.id)
  if (found) return found
  const sharp = Array.from({ length: Math.ceil(track.length / STEP) }, (_, i) => turnAhead(track, i * STEP, BEND) / (2 * BEND))
  const all = sharp.reduce((sum, bend) => sum + bend, 0)
  let turn = 0
  const bends = { sharp, turned: sharp.map((bend) => (turn += bend) / all) }
  knownBends.set(track.id, bends)
  return bends
}
/** Between two places of such a table. */
function between(table: number[], place: number): number {
  const before = table[Math.floor(place)]!
  return before + ((table[Math.floor(place) + 1] ?? table[0]!) - before) * (place % 1)
}

export interface Place {
  x: number
  y: number
  /** Px for one unit there. */
  scale: number
}
export interface RaceView {
  W: number
  H: number
  horizon: number
  /** Which way one looks, as a part of the full circle that the track makes. */
  heading: number
  /** How far ahead of the duck, or behind it, the canvas ends. */
  nearest: number
  /** `ahead` of the duck, and `offset` from the middle of the road, both in units. */
  at: (ahead: number, offset: number) => Place
}

/** `offset` is how far beside the middle the duck drives: the eye follows it part of the way. */
export function lookAlong(track: RaceTrack, travelled: number, offset: number, W: number, H: number, isBefore: boolean): RaceView {
  /** Where sky and duck stand on the canvas, how far the eye is behind the duck, and how wide the road is there. */
  const { sky, footing, behind, road } = isBefore ? BEFORE : RACING
  const horizon = H * sky
  const rise = H * (footing - sky) * behind
  const size = ((W * road) / track.width) * behind
  const { sharp, turned } = bendsOf(track)
  const placeOf = (distance: number) => (onLoop(distance, track.length) / track.length) * (sharp.length - 0.001)
  const bendAt = (distance: number) => between(sharp, placeOf(distance))

  // How far the road has moved aside, from a little behind the duck to as far as one sees.
  const aside = [0]
  for (let ahead = NEAR, turn = bendAt(travelled) * NEAR, x = 0; ahead < FAR; ahead += STEP) {
    turn += bendAt(travelled + ahead) * STEP
    x += Math.sin(Math.max(-MOST_TURN, Math.min(MOST_TURN, turn))) * STEP
    aside.push(x)
  }
  const asideAt = (ahead: number) => between(aside, Math.max(0, Math.min(aside.length - 1.001, (ahead - NEAR) / STEP)))
  const eye = asideAt(0) + offset * 0.6

  return {
    W,
    H,
    horizon,
    nearest: rise / (H - horizon) - behind,
    heading: turned[Math.floor(placeOf(travelled))]!,
    at(ahead, beside) {
      const depth = Math.max(4, ahead + behind)
      const scale = size / depth
      return { x: W / 2 + (beside + asideAt(ahead) - eye) * scale, y: horizon + rise / depth, scale }
    },
  }
}
