/** The maps on which two ducks grab eggs. Places are parts of the arena's width and height. */
import type { TextKey } from '@/utils/i18n'

interface Box {
  u0: number
  v0: number
  u1: number
  v1: number
}

export interface DuckGrabMap {
  id: string
  nameKey: TextKey
  descKey: TextKey
  icon: string
  /** Of the ducks, in px a second. */
  speed: number
  /** So many things lie about at once. */
  maxProps: number
  firstSpawnMs: number
  spawnIntervalMs: number
  obstacles: Box[]
  /** `vx` in px a second. */
  belts: (Box & { vx: number })[]
}

const crate = (u0: number, v0: number): Box => ({ u0, v0, u1: u0 + 0.1, v1: v0 + 0.05 })
const belt = (v0: number, vx: number) => ({ u0: 0, v0, u1: 1, v1: v0 + 0.07, vx })
const USUAL = { speed: 150, maxProps: 6, firstSpawnMs: 600, spawnIntervalMs: 900, obstacles: [], belts: [] }

export const DUCK_GRAB_MAPS: readonly DuckGrabMap[] = [
  { ...USUAL, id: 'flat', nameKey: 'duckGrabPage.mapFlat', descKey: 'duckGrabPage.mapFlatDesc', icon: 'seedling' },
  {
    ...USUAL,
    id: 'crates',
    nameKey: 'duckGrabPage.mapCrates',
    descKey: 'duckGrabPage.mapCratesDesc',
    icon: 'box',
    obstacles: [crate(0.2, 0.32), crate(0.7, 0.32), crate(0.2, 0.63), crate(0.7, 0.63)],
  },
  {
    ...USUAL,
    id: 'belts',
    nameKey: 'duckGrabPage.mapBelts',
    descKey: 'duckGrabPage.mapBeltsDesc',
    icon: 'wave',
    maxProps: 7,
    spawnIntervalMs: 800,
    belts: [belt(0.4, 60), belt(0.53, -60)],
  },
]
