/** The difficulties of the climb, and the towers that take turns every forty layers. */
import type { TextKeys } from '@/utils/i18n'

export interface ClimbDifficulty {
  id: 'steady' | 'surge' | 'spire'
  icon: string
  time_limit: number
  score_multiplier: number
  /** The chance of a hazard on a layer above the easy ones, and that it is a gap. */
  obstacle_rate: number
  gap_share: number
  /** Widths of the canvas in a second. */
  saw_speed: number
  /** Seconds: nothing can be caught so soon after a slip, nor pulled up so soon after the last pull. */
  fall_stun: number
  grab_interval: number
  rock_period: number
  /** Layers in a second. */
  rock_fall_speed: number
  rock_spawn_layers: number
  rock_warning: number
  invuln_seconds: number
}

const row = (
  id: ClimbDifficulty['id'],
  icon: string,
  score_multiplier: number,
  rest: Omit<ClimbDifficulty, 'id' | 'icon' | 'time_limit' | 'score_multiplier' | 'rock_spawn_layers'>,
) => ({
  id,
  icon,
  time_limit: 60,
  score_multiplier,
  rock_spawn_layers: 3,
  ...rest,
})

export const DUCK_CLIMB_DIFFICULTIES: ClimbDifficulty[] = [
  row('steady', 'climb', 1, {
    obstacle_rate: 0.14,
    gap_share: 0.45,
    saw_speed: 0.24,
    fall_stun: 0.35,
    grab_interval: 0.34,
    rock_period: 7,
    rock_fall_speed: 3,
    rock_warning: 0.6,
    invuln_seconds: 1.2,
  }),
  row('surge', 'lightning', 1.35, {
    obstacle_rate: 0.22,
    gap_share: 0.4,
    saw_speed: 0.34,
    fall_stun: 0.45,
    grab_interval: 0.3,
    rock_period: 5.5,
    rock_fall_speed: 3.4,
    rock_warning: 0.55,
    invuln_seconds: 1.1,
  }),
  row('spire', 'fire', 1.8, {
    obstacle_rate: 0.3,
    gap_share: 0.38,
    saw_speed: 0.44,
    fall_stun: 0.55,
    grab_interval: 0.26,
    rock_period: 4.2,
    rock_fall_speed: 3.9,
    rock_warning: 0.5,
    invuln_seconds: 1,
  }),
]

export const climbDifficulty = (id: unknown): ClimbDifficulty =>
  DUCK_CLIMB_DIFFICULTIES.find((difficulty) => difficulty.id === id) ?? DUCK_CLIMB_DIFFICULTIES[0]!

export interface ClimbTower {
  id: string
  /** The key of its name. */
  name: TextKeys['duckClimbPage']
  sky: [top: string, bottom: string]
  wall: string
  wall_edge: string
  hold: string
  accent: string
}

export const DUCK_CLIMB_TOWERS: ClimbTower[] = [
  {
    id: 'cloud_ladder',
    name: 'towerCloudLadder',
    sky: ['#A9DCE6', '#FBF1D6'],
    wall: '#E8D5AE',
    wall_edge: '#C9AB74',
    hold: '#FFBC38',
    accent: '#77D7FF',
  },
  {
    id: 'star_bridge',
    name: 'towerStarBridge',
    sky: ['#A99BDD', '#F8D9DE'],
    wall: '#CFC2EA',
    wall_edge: '#9C8BCB',
    hold: '#8F74D6',
    accent: '#FFD98A',
  },
  {
    id: 'ember_spire',
    name: 'towerEmberSpire',
    sky: ['#F2A07E', '#FCE6B8'],
    wall: '#E5B497',
    wall_edge: '#B97958',
    hold: '#E0643C',
    accent: '#FFE0A3',
  },
]

export const TOWER_LAYERS = 40
export const duckClimbTowerFor = (layer: number): ClimbTower =>
  DUCK_CLIMB_TOWERS[Math.floor(Math.max(0, Math.floor(layer)) / TOWER_LAYERS) % DUCK_CLIMB_TOWERS.length]!
