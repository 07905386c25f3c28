/** Blocks fall in four lanes, one below the other, and are laid on the board at the foot, which has a row for each lane. */
import type { Stage } from '@/composables/useCanvasRound'
import { roundRectPath } from '@/composables/useGameCanvas'
import { backdrop, paintOnce, type Context, type Stamp } from '@/game-kit/canvas/pictures'
import { gradient } from '@/game-kit/canvas/scenery'
import { drawCount, drawHand, fillRound } from '../beat/stage'
import { COLUMNS } from './board'
import { BEAT_MS, LANES, type MatchBlock } from './chart'
import type { RhythmMatchRound } from './rules'

/**
 * Both lists are indexed by a block's colour, 0 to 3: DARK gives the rim and LIGHT the face, so
 * COLOURS must not outgrow them.
 */
const LIGHT = ['#F6C453', '#62D6C4', '#82AFFF', '#E39BFF'] as const
const DARK = ['#5B3C0E', '#13483F', '#1D326A', '#512969'] as const
/** What the panel and the duck cover before a round. */
const PANEL_RPX = 608

interface Size {
  W: number
  H: number
}

/**
 * Drawing and touch both measure with this, so a lane answers where it is seen. With H at 1000 and
 * upx2px(152) below 110, top is 110, a lane (690 - 110) / 4 = 145, the board begins at 730 and a
 * row is 55. Before a round, only the height above the panel is shared out.
 */
export function matchLayout({ W, H }: Size, isBefore = false) {
  const high = isBefore ? H - uni.upx2px(PANEL_RPX) : H
  const top = isBefore ? 0.04 * high : Math.max(0.11 * H, uni.upx2px(152))
  const lane = (0.69 * high - top) / LANES
  const board = 0.73 * high
  const row = (0.22 * high) / LANES
  const side = 0.045 * W
  return {
    top,
    lane,
    side,
    board,
    row,
    cell: (W - 2 * side) / COLUMNS,
    block: Math.max(18, Math.min(30, 0.08 * W, 0.42 * lane)),
    /** A row of the board stands for its lane. */
    laneAt(y: number): number | undefined {
      // With those measures y = 300 gives floor(190 / 145) = 1, and y = 800 on the board gives
      // floor(70 / 55) = 1 too. The strip between lanes and board, say y = 700, comes out as 4 and
      // so as undefined, like a y above top.
      const at = Math.floor(y < board ? (y - top) / lane : (y - board) / row)
      return at >= 0 && at < LANES ? at : undefined
    },
  }
}
type Layout = ReturnType<typeof matchLayout>

/** Scattered, but always in the same place; two of one beat lie side by side. */
const places = new Map<string, number>()
function shareOf(id: string): number {
  let share = places.get(id)
  if (share === undefined) {
    let hash = 0
    for (const char of id) hash = (Math.imul(31, hash) + char.charCodeAt(0)) | 0
    // Ids of one beat differ only in their last digit, so neighbouring slots have hashes 1 apart
    // and shares 0.04 apart, unless the remainder wraps round. Shares run from 0.13 to 0.79 of the
    // width.
    places.set(id, (share = 0.13 + ((4 * Math.abs(hash)) % 67) / 100))
  }
  return share
}

function blockPlace({ id, lane, timeMs, spawnMs }: MatchBlock, now: number, W: number, layout: Layout) {
  // 0 at spawnMs and 1 at timeMs. The clamp lets a late block rest at the foot of its lane until
  // it is judged, its lower side one pixel above the line of drawEdge.
  const fallen = Math.max(0, Math.min(1, (now - spawnMs) / (timeMs - spawnMs)))
  const half = layout.block / 2
  return { x: W * shareOf(id), y: layout.top + lane * layout.lane + half + 4 + fallen * (layout.lane - 2 * half - 12) }
}

const tileIn = (colour: number): Stamp =>
  paintOnce(60, 60, (pen) => {
    fillRound(pen, 0, 0, 60, 60, 16, DARK[colour]!)
    fillRound(pen, 5, 4, 50, 48, 12, LIGHT[colour]!)
    fillRound(pen, 12, 10, 36, 9, 4.5, 'rgba(255, 255, 255, .34)')
  })
const TILES = LIGHT.map((_, colour) => tileIn(colour))

/**
 * Takes the same flag as drawRhythmMatch, since lanes and blocks must come from one layout.
 */
const ground = backdrop((pen, W, H, before) => {
  const { top, lane, side, board, row, cell } = matchLayout({ W, H }, !!before)
  pen.fillStyle = gradient(pen, 0, H, '#102B28', '#0B1D25', '#071119')
  pen.fillRect(0, 0, W, H)
  for (let at = 0; at < LANES; at++) {
    fillRound(pen, side / 2, top + at * lane + 2, W - side, lane - 4, 14, `rgba(255, 255, 255, ${at % 2 ? 0.035 : 0.06})`)
    for (let column = 0; column < COLUMNS; column++)
      fillRound(pen, side + column * cell + 2, board + at * row + 2, cell - 4, row - 4, 6, 'rgba(255, 255, 255, .06)')
  }
})

/** A lane's lower edge, where its blocks are met. It is brightest on their beat. */
function drawEdge(pen: Context, lane: number, near: number, W: number, { top, lane: high, side }: Layout) {
  const y = top + (lane + 1) * high - 7
  fillRound(pen, side, y, W - 2 * side, 3, 1.5, `rgba(255, 255, 255, ${0.14 + 0.86 * near})`)
  if (near < 0.1) return
  pen.globalAlpha = 0.22 * near
  pen.fillStyle = gradient(pen, y - 0.5 * high, y, 'rgba(246, 196, 83, 0)', '#F6C453')
  pen.fillRect(side, y - 0.5 * high, W - 2 * side, 0.5 * high)
  pen.globalAlpha = 1
}

export function drawRhythmMatch({ ctx, W, H }: Stage, { blocks, board, elapsedMs }: RhythmMatchRound, isBefore: boolean): void {
  const layout = matchLayout({ W, H }, isBefore)
  // Before a round, the first blocks are seen on their way.
  const now = isBefore ? 4 * BEAT_MS : elapsedMs
  ground(ctx, W, H, isBefore ? 'before' : '')

  // Nothing is judged before a round, so without the last test blocks already past would lie there
  // too. Beat 4 stays in: its time is rounded up to 2667, just over now.
  const falling = blocks.filter(({ judgment, spawnMs, timeMs }) => !judgment && spawnMs <= now && (!isBefore || timeMs >= now))
  for (let lane = 0; lane < LANES; lane++) {
    const away = falling.filter((block) => block.lane === lane).map(({ timeMs }) => Math.abs(timeMs - now))
    // A lane without blocks gives Math.min() = Infinity and so 0. A block 100 ms off gives 1 - 100
    // / 333.3 = 0.7, squared 0.49; from half a beat on the edge stays dim.
    drawEdge(ctx, lane, Math.max(0, 1 - Math.min(...away) / (BEAT_MS / 2)) ** 2, W, layout)
  }
  for (const block of falling) {
    const { x, y } = blockPlace(block, now, W, layout)
    TILES[block.colour]!(ctx, x, y, layout.block / 60)
    if (!block.accent) continue
    roundRectPath(ctx, x - layout.block / 2 - 2, y - layout.block / 2 - 2, layout.block + 4, layout.block + 4, 9)
    ctx.strokeStyle = '#F7FFFC'
    ctx.lineWidth = 1.5
    ctx.stroke()
  }

  if (isBefore)
    for (const block of falling.filter(({ timeMs }) => timeMs < now + BEAT_MS / 2)) {
      const { x, y } = blockPlace(block, now, W, layout)
      drawHand(ctx, x, y)
    }
  else if (now < 0) drawCount(ctx, W, H, Math.ceil(-now / BEAT_MS))

  const { side, cell, row } = layout
  board.forEach((cells, at) =>
    cells.forEach((colour, column) => {
      if (colour === undefined) return
      const [x, y] = [side + column * cell + 2, layout.board + at * row + 2]
      fillRound(ctx, x, y, cell - 4, row - 4, 6, DARK[colour]!)
      fillRound(ctx, x + 1.5, y + 1.5, cell - 7, row - 9, 5, LIGHT[colour]!)
    }),
  )
}
