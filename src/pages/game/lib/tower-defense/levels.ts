/** The map, in its own units, the towers and who comes along the road. */

export const MAP = { width: 750, height: 500 }
/** Enemies walk between these, and are through at `exit`. */
export const ROAD = { top: 200, bottom: 300, entry: -50, exit: 650 }

export interface TowerKind {
  id: 'arrow' | 'magic' | 'cannon'
  cost: number
  damage: number
  range: number
  /** Milliseconds between two shots. */
  attackSpeed: number
}
export const TOWER_KINDS: TowerKind[] = [
  { id: 'arrow', cost: 50, damage: 10, range: 150, attackSpeed: 500 },
  { id: 'magic', cost: 80, damage: 25, range: 120, attackSpeed: 800 },
  { id: 'cannon', cost: 100, damage: 50, range: 100, attackSpeed: 1500 },
]
export type TowerId = TowerKind['id']

/** `speed` is in units a sixtieth of a second. */
export const ENEMY_KINDS = {
  normal: { speed: 1.5, score: 20, gold: 10 },
  fast: { speed: 2.5, score: 30, gold: 15 },
  boss: { speed: 0.8, score: 100, gold: 50 },
}
export type EnemyId = keyof typeof ENEMY_KINDS

export const LAST_WAVE = 10
export const waveSize = (wave: number) => 5 + 2 * wave
/** One that ends with a boss. */
export const isBossWave = (wave: number) => wave % 3 === 0
export const [START_GOLD, START_LIVES] = [200, 20]
/** Towers need so much room. */
export const TOWER_GAP = 80
