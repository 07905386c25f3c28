/** What grains do in a step: they react with their neighbours, then powders and liquids fall, and steam rises. */
import { drawRandom } from '@/game-kit/rules/random'
import { ACID, EMPTY, FIRE, OIL, PLANT, SAND, SANDBOX_MATERIALS, SEED, STEAM, WATER, WOOD } from './materials'
import { put, react, type SandboxState } from './state'

/** How likely a flame catches on in a step. */
const CATCHES: Record<number, number> = { [OIL]: 0.34, [WOOD]: 0.2 }
/** So many cells a liquid flows aside at once. */
const FLOW = 3

/** Marks a cell as emptied, until all others have had their turn. */
const GONE = 255
/**
 * One array serves all cells, which saves making a new one for each flame or seed. lookAround must
 * fill it right before burn or grow reads it. Signed numbers are needed for -1, and 16 bits hold
 * any cell below MAX_CELLS.
 */
const neighbours = new Int16Array(4)

/** Up, right, down, left; -1 beyond the edge. */
function lookAround({ width, height }: SandboxState, x: number, y: number) {
  const cell = y * width + x
  neighbours[0] = y > 0 ? cell - width : -1
  neighbours[1] = x < width - 1 ? cell + 1 : -1
  neighbours[2] = y < height - 1 ? cell + width : -1
  neighbours[3] = x > 0 ? cell - 1 : -1
}

/** Flames and seeds see everything as it was before this step, whoever came first. */
function burn(state: SandboxState, cell: number, first: number) {
  const { buffer, grid, life } = state
  // A flame put in with 34 is rewritten with 33, 32 and so on, and is gone at its 34th step. Its
  // cell needs no wiping then, as reactAll has already emptied the grid.
  const lifeLeft = life[cell]! - 1
  life[cell] = 0
  if (lifeLeft <= 0) return
  for (let i = 0; i < 4; i++) {
    const at = neighbours[(first + i) % 4]!
    if (at < 0 || buffer[at] !== WATER) continue
    // Water turns to steam and the flame is not written back, so both are used up before the flame
    // can light anything. The buffer still shows the water, so a second flame beside it goes out
    // as well.
    put(state, at, STEAM)
    return react(state, 'water_fire')
  }
  grid[cell] = FIRE
  life[cell] = lifeLeft
  for (let i = 0; i < 4; i++) {
    const at = neighbours[(first + i) % 4]!
    const chance = at < 0 ? 0 : CATCHES[buffer[at]!]
    // Chance is drawn for fuel alone. The return after a hit lets one flame light at most one
    // neighbour in a step.
    if (!chance || drawRandom(state.chance) > chance) continue
    put(state, at, FIRE)
    return react(state, 'fire_fuel')
  }
}

function grow(state: SandboxState, cell: number) {
  const { buffer } = state
  const water = neighbours.find((at) => at >= 0 && buffer[at] === WATER)
  // Water and sand must both touch the seed, on whichever sides. Otherwise it has to be written
  // back, or it would vanish from the emptied grid.
  if (water === undefined || !neighbours.some((at) => at >= 0 && buffer[at] === SAND)) return put(state, cell, SEED)
  put(state, cell, PLANT)
  // EMPTY would not do here: a zero in the grid also means "not yet visited", and a water cell
  // whose turn comes later would be copied back from the buffer.
  put(state, water, GONE)
  react(state, 'seed_growth')
}

export function reactAll(state: SandboxState) {
  const { width, height, grid, buffer, frame } = state
  // The grid is copied and emptied, then built up again from the copy. Whatever is not written
  // back in this pass is gone.
  buffer.set(grid)
  grid.fill(EMPTY)
  const isForth = frame % 2 === 0
  for (let y = 0; y < height; y++)
    for (let i = 0; i < width; i++) {
      const x = isForth ? i : width - 1 - i
      const cell = y * width + x
      const material = buffer[cell]!
      // A filled cell has been changed by an earlier flame or seed, and its old material must not
      // cover that.
      if (!material || grid[cell]) continue
      if (material !== FIRE && material !== SEED) {
        grid[cell] = material
        continue
      }
      lookAround(state, x, y)
      // The side looked at first changes with place and frame, so fire does not favour one
      // direction.
      if (material === FIRE) burn(state, cell, (x + y + frame) % 4)
      else grow(state, cell)
    }
  for (let cell = 0; cell < grid.length; cell++) if (grid[cell] === GONE) grid[cell] = EMPTY
}

/**
 * Material numbers start at 1, hence one place more; place 0 stands for the empty cell.
 */
const density = new Float32Array(SANDBOX_MATERIALS.length + 1)
for (const material of SANDBOX_MATERIALS) density[material.id] = material.density
const isLiquid = (material: number) => material === WATER || material === OIL || material === ACID
const isPowder = (material: number) => material === SAND || material === SEED

/**
 * Life moves along with the material, or a cloud would take over the count of the cell that it
 * enters.
 */
function swap({ grid, life }: SandboxState, one: number, other: number) {
  ;[grid[one], grid[other]] = [grid[other]!, grid[one]!]
  ;[life[one], life[other]] = [life[other]!, life[one]!]
}

/** Into what is empty, steam, or a lighter liquid. */
function sink(state: SandboxState, x: number, y: number, way: number): boolean {
  const { width, grid } = state
  const cell = y * width + x
  const material = grid[cell]!
  // Oil tries the slanting cells in the opposite order to the rest.
  const first = material === OIL ? -way : way
  for (const dx of [0, first, -first]) {
    if (x + dx < 0 || x + dx >= width) continue
    const below = cell + width + dx
    const there = grid[below]!
    // Sand (3) changes places with water (1), and water with oil (0.72), but oil stays on water.
    // Solids and fire stop everything. The row below must exist, which fallAll ensures by starting
    // at the last row but one.
    if (there && there !== STEAM && !(isLiquid(there) && density[there]! < density[material]!)) continue
    swap(state, cell, below)
    return true
  }
  return false
}

function flowSideways(state: SandboxState, x: number, y: number, way: number) {
  const { width, grid } = state
  for (const dx of [way, -way]) {
    let steps = 0
    // Counts free cells up to the first obstacle, the edge or FLOW. The liquid then jumps to the
    // farthest one, and tries the other side only if the first has no room.
    while (steps < FLOW && x + dx * (steps + 1) >= 0 && x + dx * (steps + 1) < width && !grid[y * width + x + dx * (steps + 1)]) steps++
    if (steps) return swap(state, y * width + x, y * width + x + dx * steps)
  }
}

/** Each row is walked to one side and the next time to the other, so that nothing drifts. */
const wayOf = (frame: number, y: number) => ((frame + y) % 2 ? 1 : -1)

export function fallAll(state: SandboxState) {
  const { width, height, grid, frame } = state
  // From the bottom up: a grain lands in a row that has had its turn, so it falls one row in a
  // step and not all the way.
  for (let y = height - 2; y >= 0; y--) {
    const way = wayOf(frame, y)
    for (let i = 0; i < width; i++) {
      const x = way > 0 ? i : width - 1 - i
      const material = grid[y * width + x]!
      const flows = isLiquid(material)
      if ((flows || isPowder(material)) && !sink(state, x, y, way) && flows) flowSideways(state, x, y, way)
    }
  }
}

export function riseAll(state: SandboxState) {
  const { width, height, grid, life, frame } = state
  // From the top down, for the same reason: steam climbs into a row already done, and so rises and
  // ages once in a step.
  for (let y = 0; y < height; y++) {
    const way = wayOf(frame, y)
    for (let i = 0; i < width; i++) {
      const x = way > 0 ? i : width - 1 - i
      const cell = y * width + x
      if (grid[cell] !== STEAM) continue
      life[cell]!--
      // A cloud ends when its count runs out or when it reaches the top row.
      if (!life[cell] || !y) {
        put(state, cell, EMPTY)
        continue
      }
      const free = [0, way, -way].find((dx) => x + dx >= 0 && x + dx < width && !grid[cell - width + dx])
      if (free !== undefined) swap(state, cell, cell - width + free)
    }
  }
}
