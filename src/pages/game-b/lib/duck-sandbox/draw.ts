/** The sandbox on its dark ground: what lies in it is drawn material by material, row by row, so that a full one keeps its pace. */
import type { Stage, StagePoint } from '@/composables/useCanvasRound'
import { isShortPhone } from '@/components/game/board-room'
import { backdrop, type Context } from '@/game-kit/canvas/pictures'
import { gradient } from '@/game-kit/canvas/scenery'
import { FIRE, SANDBOX_MATERIALS, STEAM } from './materials'
import { paintMaterial, stepSandbox } from './rules'
import { createSandbox, type SandboxState } from './state'

/** In rpx: what stands above and below the sand in a round, and the panel before it. */
const [SKY, KEYS, PANEL] = [228, 336, 424]
const GLOW = '#7FE3C3'

interface Size {
  W: number
  H: number
}

/**
 * Ground, grains and touches all take their box from here, so a finger meets the cell that it
 * sees. On a screen 375 px wide, 228 rpx are 114 px and 336 rpx are 168 px: a canvas 800 px high
 * then leaves 518 px for the sand. On a very low canvas it keeps 60 px, even if it then reaches
 * below its place.
 */
export function boxIn({ W, H }: Size, isBefore: boolean) {
  const top = uni.upx2px(isBefore ? 44 : SKY)
  const below = uni.upx2px(isBefore ? PANEL : isShortPhone() ? KEYS - 60 : KEYS)
  return { x: 8, y: top, wide: W - 16, high: Math.max(60, H - top - below) }
}

/** Or a finger's breadth beside it: who misses a key paints nothing. */
export function isOnBox(at: StagePoint): boolean {
  // Touches are measured against the box of a running round, hence false. Sideways there is no
  // limit; cellAt brings such points back to the edge.
  const { y, high } = boxIn(at, false)
  return at.y > y - 16 && at.y < y + high + 4
}

/** The cell below a finger; beyond the edge it is the nearest one. */
export function cellAt({ width, height }: SandboxState, at: StagePoint): [x: number, y: number] {
  const { x, y, wide, high } = boxIn(at, false)
  // With 64 columns, a share of 0.5 gives column 32. A share of 1 would give 64, one too many, and
  // is held at 63.
  const within = (share: number, cells: number) => Math.min(cells - 1, Math.max(0, Math.floor(share * cells)))
  return [within((at.x - x) / wide, width), within((at.y - y) / high, height)]
}

const ground = backdrop((pen, W, H, theme) => {
  pen.fillStyle = gradient(pen, 0, H, '#122A36', '#0F202B', '#09151D')
  pen.fillRect(0, 0, W, H)
  // The theme is the one sign of which box to draw, so drawSandbox has to pass 'before' exactly
  // when it uses the box of the panel.
  const { x, y, wide, high } = boxIn({ W, H }, theme === 'before')
  pen.fillStyle = 'rgba(127, 227, 195, .06)'
  // Lines stand every eight cells of a sandbox of 64 by 72, the default size of createSandbox.
  for (let column = 0; column <= 64; column += 8) pen.fillRect(x + (column / 64) * wide - 0.5, y, 1, high)
  for (let row = 0; row <= 72; row += 8) pen.fillRect(x, y + (row / 72) * high - 0.5, wide, 1)
  pen.strokeStyle = 'rgba(127, 227, 195, .34)'
  pen.lineWidth = 2
  pen.strokeRect(x - 1, y - 1, wide + 2, high + 2)
})

function drawGrains(context: Context, { width, height, grid }: SandboxState, wide: number, high: number) {
  const [across, down] = [wide / width, high / height]
  for (const { id, color, color_alt } of SANDBOX_MATERIALS) {
    // A material that is absent costs one search instead of two walks over the whole grid.
    if (!grid.includes(id)) continue
    context.fillStyle = color
    context.globalAlpha = id === STEAM ? 0.62 : 1
    for (let y = 0; y < height; y++)
      for (let x = 0; x < width; x++) {
        if (grid[y * width + x] !== id) continue
        // Equal neighbours in a row become one rectangle: columns 10 to 14 are filled once, five
        // cells wide. The inner loop moves x itself, so the outer one goes on behind the run. The
        // extra 0.35 px covers seams between cells.
        const from = x
        while (x + 1 < width && grid[y * width + x + 1] === id) x++
        context.fillRect(from * across, y * down, (x + 1 - from) * across + 0.35, down + 0.35)
      }
    // Flecks make grains of it.
    context.fillStyle = color_alt
    context.globalAlpha = id === FIRE ? 0.85 : 0.28
    // Every third cell gets a fleck, and the start shifts with the row: column 0, then 2, then 1.
    // This sets them on slanting lines instead of in columns.
    for (let y = 0; y < height; y++)
      for (let x = (3 - (y % 3)) % 3; x < width; x += 3)
        if (grid[y * width + x] === id)
          context.fillRect((x + 0.18) * across, (y + 0.18) * down, Math.max(1, 0.42 * across), Math.max(1, 0.42 * down))
  }
  context.globalAlpha = 1
}

/** Before a round, one sees what can come of it. */
let example: SandboxState | undefined
function exampleSandbox(): SandboxState {
  // A fixed seed and fixed steps give the same picture each time. The pours take 51 times five
  // steps, 8.5 seconds in all, well within the minute after which paintMaterial would refuse.
  const state = createSandbox({ seed: 7 })
  const pour = (material: string, x: number, y: number, times: number, radius = 3) => {
    for (let i = 0; i < times; i++) {
      // The stream sways so that it does not pile up in one column: the shifts are -3, 2, 0, -2,
      // 3, 1, -1, then again from the start.
      paintMaterial(state, material, x + ((i * 5) % 7) - 3, y, radius)
      for (let step = 0; step < 5; step++) stepSandbox(state, 1 / 30)
    }
  }
  // Stone and trunk come before the pours, as paint does not replace what already lies in a cell.
  for (let y = 44; y < 72; y += 3) paintMaterial(state, 'stone', 30, y, 2)
  for (let y = 42; y < 72; y++) paintMaterial(state, 'wood', 13, y, 1)
  pour('sand', 8, 30, 8)
  pour('sand', 20, 30, 8)
  pour('water', 46, 20, 26)
  pour('oil', 46, 20, 9)
  for (const [x, y, radius] of [
    [13, 34, 7],
    [8, 39, 5],
    [18, 39, 5],
  ] as const)
    paintMaterial(state, 'plant', x, y, radius)
  for (let x = 34; x < 60; x += 3) paintMaterial(state, 'wood', x, 24, 1)
  // No step follows any more, so flames and clouds stay just as they are painted here.
  for (const x of [40, 47, 53]) paintMaterial(state, 'fire', x, 20, 2)
  for (const x of [44, 49, 54]) paintMaterial(state, 'steam', x, 8, 3)
  return state
}

export function drawSandbox({ ctx, W, H }: Stage, state: SandboxState, { isBefore = false, flash = 0 }) {
  ground(ctx, W, H, isBefore ? 'before' : '')
  const { x, y, wide, high } = boxIn({ W, H }, isBefore)
  ctx.translate(x, y)
  // The example is made at the first drawing that needs it and kept from then on, as making it
  // runs hundreds of steps.
  drawGrains(ctx, isBefore ? (example ??= exampleSandbox()) : state, wide, high)
  // Moved back before the flash, which covers the whole canvas and not just the box.
  ctx.translate(-x, -y)
  if (flash <= 0) return
  ctx.globalAlpha = 0.08 * flash
  ctx.fillStyle = GLOW
  ctx.fillRect(0, 0, W, H)
  ctx.globalAlpha = 1
}
