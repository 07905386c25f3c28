/** The six pictures: how many differences each has, and what lies in it. */
import type { TextKeys } from '@/utils/i18n'
import type { Point } from '@/composables/usePointer'
import type { MascotIcon } from '@/game-kit/icons'

export interface DifferenceLevel {
  id: number
  /** Of its words, as `difficulty` is. */
  name: TextKeys['differencePage']
  difficulty: TextKeys['differencePage']
  differences: number
  /** Sky and ground. */
  colours: string
  isDark?: boolean
  /** Things are only smaller in the second picture: with so many differences, others would be seen at a glance. */
  isSubtle?: boolean
  /** One for each place, and another for each difference. The first one stands for the picture. */
  things: MascotIcon[]
}

/** In units of the picture, whatever size it is drawn in. */
export const PICTURE = { width: 640, height: 444 }

/** Where pictures can differ: a level uses the first ones, as many as it has differences. */
export const DIFFERENCE_POINTS: readonly Point[] = [
  { x: 80, y: 120 },
  { x: 280, y: 200 },
  { x: 450, y: 150 },
  { x: 180, y: 350 },
  { x: 380, y: 380 },
  { x: 100, y: 280 },
  { x: 500, y: 300 },
  { x: 180, y: 165 },
  { x: 565, y: 210 },
  { x: 385, y: 270 },
]
export const PLACES: readonly Point[] = [
  ...DIFFERENCE_POINTS,
  { x: 365, y: 96 },
  { x: 560, y: 98 },
  { x: 284, y: 306 },
  { x: 580, y: 390 },
  { x: 74, y: 388 },
]

export const DIFFERENCE_LEVELS: readonly DifferenceLevel[] = [
  {
    id: 1,
    name: 'beach',
    difficulty: 'easy',
    differences: 5,
    colours: '#bfe9f3 55%, #f8e2ab 55%',
    things: [
      ...(['beach', 'crab', 'ship', 'turtle', 'ice_cream', 'watermelon', 'pineapple', 'anchor', 'balloon', 'hat'] as const),
      ...(['tropical_fish', 'orange', 'octopus', 'fish', 'guitar', 'whale', 'lemon', 'rainbow', 'strawberry', 'sun'] as const),
    ],
  },
  {
    id: 2,
    name: 'city',
    difficulty: 'easy',
    differences: 5,
    colours: '#3d4f87 62%, #5d6da6 62%',
    isDark: true,
    things: [
      ...(['ferriswheel', 'house', 'guitar', 'tower', 'factory', 'full_moon', 'car', 'racing_car', 'lantern', 'coffee'] as const),
      ...(['star', 'bulb', 'headphones', 'plane', 'ticket', 'bell', 'microphone', 'gift', 'basketball', 'cake'] as const),
    ],
  },
  {
    id: 3,
    name: 'forest',
    difficulty: 'medium',
    differences: 6,
    colours: '#d5efe0 50%, #a5d3a0 50%',
    things: [
      ...(['house', 'tree', 'mushroom', 'tent', 'fox', 'frog', 'butterfly', 'honeybee', 'wolf', 'seedling', 'cherries'] as const),
      ...(['wood', 'panda', 'sunflower', 'strawberry', 'basket', 'eagle', 'fire', 'rose', 'zodiac_rabbit', 'carrot'] as const),
    ],
  },
  {
    id: 4,
    name: 'sea',
    difficulty: 'medium',
    differences: 7,
    colours: '#8fd8ea 66%, #e9d6a3 66%',
    things: [
      ...(['whale', 'tropical_fish', 'blowfish', 'octopus', 'crab', 'shark', 'fish', 'turtle', 'anchor', 'ship', 'gem'] as const),
      ...(['coin_bag', 'key', 'compass', 'penguin', 'rock', 'fishing', 'crown', 'clock', 'bell', 'trophy', 'star'] as const),
    ],
  },
  {
    id: 5,
    name: 'space',
    difficulty: 'hard',
    differences: 8,
    isSubtle: true,
    colours: '#3b3470 72%, #6c62a8 72%',
    isDark: true,
    things: [
      ...(['rocket', 'ufo', 'alien', 'robot', 'earth', 'full_moon', 'moon_crescent', 'sun', 'comet', 'star', 'spark_star'] as const),
      ...(['battery', 'magnet', 'lightning', 'test_tube', 'compass', 'flashlight', 'wrench', 'hourglass', 'headphones'] as const),
      ...(['cog', 'fire', 'egg'] as const),
    ],
  },
  {
    id: 6,
    name: 'castle',
    difficulty: 'hard',
    differences: 10,
    isSubtle: true,
    colours: '#f3dcf1 58%, #c9b8ea 58%',
    things: [
      ...(['castle', 'dragon', 'crown', 'magic_wand', 'crystal_ball', 'swords', 'shield', 'bow', 'gem', 'key', 'lock', 'door'] as const),
      ...(['scroll', 'book', 'rose', 'heart_red', 'trophy', 'ghost', 'devil', 'skull', 'hourglass', 'coin_bag', 'lantern'] as const),
      ...(['zodiac_horse', 'postal_horn'] as const),
    ],
  },
]

export const pointsOf = ({ differences }: DifferenceLevel): readonly Point[] => DIFFERENCE_POINTS.slice(0, differences)
