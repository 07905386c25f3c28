/** What there is to race on and against: tracks, difficulties and ways to drive. The first of each table stands in for what is unknown. */
import { closeTrackLine, trackLineLength, type Point } from './track'

export type RaceItem = 'boost' | 'disrupt' | 'shield'
export const RACE_ITEMS: RaceItem[] = ['boost', 'disrupt', 'shield']

/**
 * A rival's base speed is 76 times `ai_speed`: 69.16 for a novice, 85.88 for an expert. The
 * member's duck keeps 76 on each level.
 */
export interface RaceDifficulty {
  id: 'novice' | 'advanced' | 'expert'
  icon: string
  /** Factor of a rival's speed. */
  ai_speed: number
  ai_mistake_rate: number
  /** How likely a box holds something. */
  item_frequency: number
  boost_multiplier: number
  disrupt_seconds: number
}
export const RACE_DIFFICULTIES: RaceDifficulty[] = [
  {
    id: 'novice',
    icon: 'rocket',
    ai_speed: 0.91,
    ai_mistake_rate: 0.11,
    item_frequency: 0.62,
    boost_multiplier: 1.24,
    disrupt_seconds: 1.7,
  },
  {
    id: 'advanced',
    icon: 'lightning',
    ai_speed: 1.01,
    ai_mistake_rate: 0.064,
    item_frequency: 0.77,
    boost_multiplier: 1.3,
    disrupt_seconds: 2,
  },
  {
    id: 'expert',
    icon: 'fire',
    ai_speed: 1.13,
    ai_mistake_rate: 0.026,
    item_frequency: 0.9,
    boost_multiplier: 1.36,
    disrupt_seconds: 2.25,
  },
]

export interface RaceStyle {
  /**
   * `driverOf` also names a rival by it, so two rivals of one style go by the same name.
   */
  id: string
  speed_factor: number
  /** Sideways push for each unit of steering. */
  steer_gain: number
  drift_skill: number
  mistake_factor: number
  /** How wide it takes a bend, for each radian, and at most. */
  line: { gain: number; most: number }
}
/**
 * `duckRaceCreateState` asks for these ids by their text. A renamed one raises no error: the
 * lookup quietly returns the steady style.
 */
export const RACE_STYLES: RaceStyle[] = [
  { id: 'steady', speed_factor: 1, steer_gain: 2.8, drift_skill: 0.18, mistake_factor: 0.72, line: { gain: 0.65, most: 0.2 } },
  { id: 'aggressive', speed_factor: 1.055, steer_gain: 3.45, drift_skill: 0.92, mistake_factor: 1.22, line: { gain: 1.8, most: 0.5 } },
  { id: 'opportunist', speed_factor: 1.018, steer_gain: 3.1, drift_skill: 0.58, mistake_factor: 0.92, line: { gain: 1.2, most: 0.38 } },
]

export interface RaceTrack {
  id: string
  /** The key of its name. */
  name: 'trackSunny' | 'trackRiver' | 'trackRidge'
  /**
   * The whole road, in the units of `points`. A `lateral` of 1 lies at 0.45 of it: 38.7 units from
   * the centre line on a width of 86, where the road ends at 43.
   */
  width: number
  /** The centre line, closed. */
  points: Point[]
  /**
   * Has to match `points`, the closing stretch included, because distances are wrapped around the
   * loop by it.
   */
  length: number
  boxes: { id: string; distance: number; lateral: number }[]
}

/** "120,390 165,500": pairs of numbers. */
const pairs = (text: string) => text.split(' ').map((pair) => pair.split(',').map(Number) as [number, number])

/**
 * The line is given without its first point at the end; `closeTrackLine` adds it, so the 12 points
 * of the sunny loop become 13 and the way back to the start counts in `length`. A box text
 * "180,-0.28" becomes box `sunny-loop-0`, 180 units after the first point.
 */
function track(id: string, name: RaceTrack['name'], width: number, line: string, boxes: string): RaceTrack {
  const points = closeTrackLine(pairs(line).map(([x, y]) => ({ x, y })))
  return {
    id,
    name,
    width,
    points,
    length: trackLineLength(points),
    boxes: pairs(boxes).map(([distance, lateral], i) => ({ id: `${id}-${i}`, distance, lateral })),
  }
}

/**
 * The first point of a line is the start line, and the order of the points sets the way the ducks
 * drive.
 */
export const RACE_TRACKS: RaceTrack[] = [
  track(
    'sunny-loop',
    'trackSunny',
    86,
    '120,390 165,500 300,555 500,560 690,525 835,435 885,315 820,205 665,145 465,135 280,170 155,260',
    '180,-0.28 420,0.32 660,-0.3 900,0.28 1140,-0.22 1380,0.3 1620,-0.25',
  ),
  track(
    'river-s',
    'trackRiver',
    82,
    '110,320 190,450 355,535 545,515 685,430 790,315 760,205 625,130 455,155 330,250 210,220',
    '160,0.26 380,-0.3 600,0.3 820,-0.27 1040,0.25 1260,-0.31 1480,0.28',
  ),
  track(
    'cloud-ridge',
    'trackRidge',
    78,
    '110,420 220,535 420,555 575,505 690,405 815,455 900,350 785,245 650,180 470,130 295,165 175,270',
    '180,-0.3 430,0.26 680,-0.28 930,0.31 1180,-0.24 1430,0.27 1680,-0.3',
  ),
]

/**
 * Takes any value, also undefined, and needs a table with at least one row. The row returned is
 * the table's own object, so a change to `race.track` or `race.difficulty` would last into later
 * races.
 */
const byId =
  <Row extends { id: string }>(table: Row[]) =>
  (id: unknown): Row =>
    table.find((row) => row.id === id) ?? table[0]!
export const raceTrackById = byId(RACE_TRACKS)
export const raceDifficultyById = byId(RACE_DIFFICULTIES)
export const raceStyleById = byId(RACE_STYLES)
