/** The car parks and the difficulties of the parking jam. */
import { type TextKey, type TextKeys } from '@/utils/i18n'

type Axis = 'h' | 'v'

export interface Vehicle {
  id: string
  /** Column and row of its first cell. */
  x: number
  y: number
  length: number
  /** It lies along its row or its column, and moves only so. */
  orientation: Axis
  /** The one that is to be freed. */
  target: boolean
}

export interface ParkingLevel {
  id: string
  /** The key of its name. */
  name: TextKey
  /** The fewest moves that free the target, its way out included. */
  par: number
  vehicles: readonly Vehicle[]
}

export interface ParkingDifficulty {
  id: string
  /** The key of its name. */
  name: TextKey
  icon: string
  /** Seconds. */
  time: number
  hints: number
  undos: number
  baseScore: number
  /** For each move above par. */
  movePenalty: number
}

const difficulty = (
  id: TextKeys['gameKit'],
  icon: string,
  time: number,
  hints: number,
  undos: number,
  baseScore: number,
  movePenalty: number,
) => ({
  id,
  name: `gameKit.${id}` as const,
  icon,
  time,
  hints,
  undos,
  baseScore,
  movePenalty,
})

export const PARKING_DIFFICULTIES: ParkingDifficulty[] = [
  difficulty('easy', 'smile', 120, 5, 8, 600, 20),
  difficulty('medium', 'fire', 150, 4, 6, 800, 25),
  difficulty('hard', 'crown', 180, 3, 5, 1000, 30),
  difficulty('expert', 'skull', 240, 2, 4, 1300, 35),
]

/** Each vehicle of the plan is its column, row, length and orientation. The target comes first, the others bear the letter. */
function level(id: Extract<TextKeys['parkingJamPage'], `${string}-${string}`>, par: number, letter: string, plan: string): ParkingLevel {
  const vehicles = plan.split(' ').map((place, index): Vehicle => {
    const [x, y, length] = Array.from(place.slice(0, 3), Number) as [number, number, number]
    return { id: index ? `${letter}${index}` : 'target', x, y, length, orientation: place[3] as Axis, target: !index }
  })
  return { id, name: `parkingJamPage.${id}`, par, vehicles }
}

export const PARKING_LEVELS: Readonly<Record<string, readonly ParkingLevel[]>> = Object.freeze({
  easy: [
    level('easy-01', 2, 'a', '322h 503v 002h 213h 132v 252h'),
    level('easy-02', 3, 'b', '222h 422v 503v 002h 112h 043h 342v'),
    level('easy-03', 3, 'c', '122h 312v 522v 002h 242v 452h'),
  ],
  medium: [
    level('medium-01', 5, 'd', '122h 412v 503v 303v 002h 033h 042v 352h'),
    level('medium-02', 4, 'e', '122h 412v 522v 322v 002h 032h 053h 012v 302v'),
    level('medium-03', 6, 'f', '222h 413v 503v 452h 002v 132h 042v 152h'),
  ],
  hard: [
    level('hard-01', 5, 'g', '122h 323v 422v 522v 002h 032h 402h 352h 142v'),
    level('hard-02', 4, 'h', '222h 522v 422v 402h 442h 002h 022h 032h 152h'),
    level('hard-03', 5, 'i', '122h 422v 503v 313v 442h 002h 032h 012v'),
  ],
  expert: [
    level('expert-01', 6, 'j', '022h 222v 322v 422v 522v 202h 342h 402h 052h'),
    level('expert-02', 7, 'k', '022h 222v 313v 422v 513v 102h 352h 442h'),
    level('expert-03', 8, 'l', '022h 222v 322v 422v 522v 202h 342h 402h 052h 142h'),
  ],
})

export const parkingDifficultyOf = (id: unknown): ParkingDifficulty =>
  PARKING_DIFFICULTIES.find((one) => one.id === id) ?? PARKING_DIFFICULTIES[0]!

export const parkingLevelsOf = (difficultyId: string): readonly ParkingLevel[] => PARKING_LEVELS[parkingDifficultyOf(difficultyId).id]!
