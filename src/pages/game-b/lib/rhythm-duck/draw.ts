/** Notes fall down four lanes, and are met at the line. */
import type { Stage } from '@/composables/useCanvasRound'
import { backdrop, paintWords, type Context } from '@/game-kit/canvas/pictures'
import { gradient } from '@/game-kit/canvas/scenery'
import { drawCount, drawDancer, drawHand, fillRound, LANE_COLOURS } from '../beat/stage'
import { visibleNotes, type RhythmRound, type RoundNote } from './rules'
import { LANES } from './songs'

const TINTS = ['#3D3011', '#123632', '#141F3C', '#2C1B3A'] as const
const LANE_LIST = [...LANE_COLOURS.keys()]

/** What the panel and the duck cover before a round. */
const PANEL_RPX = 900

/** What the drawing says, and which lanes a finger lies on. */
export interface RhythmScene {
  isBefore: boolean
  pressed: readonly number[]
  /** Above the falling notes while the song counts in. */
  title: string
  /**
   * Goes with the number of the combo, which is drawn from 2 upwards once the count-in is over.
   */
  combo: string
}

/** Before a round, the panel covers the lower part of the canvas, `covered` px high. */
export function laneLayout(W: number, H: number, covered = 0) {
  // At W = 375 the sides are 11 px and the gaps 6, which leaves (375 - 22 - 18) / 4 = 83.75 px for
  // a lane.
  const side = Math.max(8, Math.round(0.03 * W))
  const gap = Math.max(4, Math.round(0.016 * W))
  const width = Math.max(22, (W - 2 * side - (LANES - 1) * gap) / LANES)
  const high = H - covered
  // At H = 700 the line lies at 700 - 105 = 595 without a panel, and at 700 - 400 - 44 = 256 with
  // 400 px covered.
  const line = Math.round(high - (covered ? 44 : Math.max(58, 0.15 * H)))
  const note = Math.max(12, Math.min(22, 0.028 * H))
  return {
    side,
    gap,
    width,
    line,
    note,
    /** From where a note appears to the line. */
    travel: line + 2 * note,
    left: (lane: number) => side + lane * (width + gap),
    middle: (lane: number) => side + lane * (width + gap) + width / 2,
    // A gap counts to the lane on its left, and the clamp gives the sides and whatever lies beyond
    // them to the outer lanes.
    laneAt: (x: number) => Math.max(0, Math.min(LANES - 1, Math.floor((x - side) / (width + gap)))),
  }
}
type Layout = ReturnType<typeof laneLayout>

const ground = backdrop((pen, W, H, covered) => {
  const { left, width, gap, line } = laneLayout(W, H, Number(covered))
  pen.fillStyle = gradient(pen, 0, H, '#0B1D3A', '#081529', '#040A14')
  pen.fillRect(0, 0, W, H)
  for (const lane of LANE_LIST) {
    pen.fillStyle = `rgba(255, 255, 255, ${lane % 2 ? 0.016 : 0.04})`
    pen.fillRect(left(lane), 0, width, H)
    pen.fillStyle = gradient(pen, line - 0.42 * H, line, `${TINTS[lane]}00`, TINTS[lane]!)
    pen.fillRect(left(lane), line - 0.42 * H, width, 0.42 * H)
    pen.fillStyle = 'rgba(255, 255, 255, .06)'
    pen.fillRect(left(lane) + width + gap / 2, 0, 1, H)
  }
})

function drawPad(pen: Context, lane: number, { left, line, note, width }: Layout, H: number, isPressed: boolean) {
  const colour = LANE_COLOURS[lane]!
  if (isPressed) {
    pen.fillStyle = gradient(pen, line - 0.5 * H, line, `${colour}00`, `${colour}80`)
    pen.fillRect(left(lane), line - 0.5 * H, width, 0.5 * H)
  }
  fillRound(pen, left(lane), line - note / 2, width, note, note / 2, isPressed ? `${colour}57` : `${colour}24`)
  pen.strokeStyle = isPressed ? colour : `${colour}99`
  pen.lineWidth = isPressed ? 2.4 : 1.2
  // Outlines the path that fillRound has left on the pen, so no other path may be begun in
  // between.
  pen.stroke()
}

function drawNote(pen: Context, { lane, timeMs, holdMs, accent }: RoundNote, isHeld: boolean, layout: Layout, yOf: (ms: number) => number) {
  const { left, width, note, line } = layout
  const colour = LANE_COLOURS[lane]!
  const x = left(lane)
  // What is held stays on the line until its end has come there.
  const y = isHeld ? line : yOf(timeMs)
  if (holdMs) {
    // The tail reaches up to where its end is now, but stays at least 6 px high, so that its
    // height cannot turn negative near the line.
    const top = Math.min(y - 6, yOf(timeMs + holdMs))
    fillRound(pen, x + 0.34 * width, top, 0.32 * width, y - top, 0.16 * width, `${colour}${isHeld ? 'D9' : '80'}`)
  }
  fillRound(pen, x, y - note / 2, width, note, note / 2, colour)
  fillRound(pen, x + 0.18 * width, y - note / 4, 0.64 * width, note / 2, note / 4, `rgba(255, 255, 255, ${accent || isHeld ? 1 : 0.72})`)
}

export function drawRhythm({ ctx, W, H }: Stage, round: RhythmRound, { isBefore, pressed, title, combo }: RhythmScene): void {
  const { leadInMs, beatMs, approachMs } = round.chart
  const covered = isBefore ? Math.round(uni.upx2px(PANEL_RPX)) : 0
  const layout = laneLayout(W, H, covered)
  // Before a round, the first notes are seen on their way.
  const shown = isBefore ? { ...round, elapsedMs: leadInMs } : round
  // The copy is shallow: the round keeps its own time, while holds and notes are the same objects
  // and can still be compared by identity.
  const { elapsedMs, holds } = shown
  // How much of the beat has gone. A remainder keeps its sign, so 1 is added in the lead-in: with
  // leadInMs 2000 and beatMs 500, a time of 1800 gives -0.4 + 1 = 0.6.
  const beat = (((elapsedMs - leadInMs) / beatMs) % 1) + (elapsedMs < leadInMs ? 1 : 0)

  ground(ctx, W, H, String(covered))
  const { line, side, travel } = layout
  // The glow is 0.24 on the beat and sinks towards 0.1 before the next. The alpha has to go back
  // to 1 after it, or what follows would be as faint.
  ctx.globalAlpha = 0.1 + 0.14 * (1 - beat)
  ctx.fillStyle = gradient(ctx, line - 90, line + 10, 'rgba(246, 196, 83, 0)', 'rgba(246, 196, 83, .9)')
  ctx.fillRect(0, line - 90, W, 100)
  ctx.globalAlpha = 1
  ctx.fillStyle = 'rgba(226, 244, 255, .5)'
  ctx.fillRect(side / 2, line - 1, W - side, 2)
  if (!isBefore) drawDancer(ctx, W / 2, H + 16, beat, Math.min(1, (H - line) / 108))

  for (const lane of LANE_LIST) drawPad(ctx, lane, layout, H, pressed.includes(lane))
  // With the line at 595, a travel of 634 and approachMs 1300, a note that is due in 650 ms is at
  // 595 - 317 = 278. One that is due in 1300 ms is still above the top edge.
  const yOf = (ms: number) => line - ((ms - elapsedMs) * travel) / approachMs
  for (const note of visibleNotes(shown)) drawNote(ctx, note, holds[note.lane] === note, layout, yOf)

  // The hand points at the first note in sight, and the return keeps the counts below out of the
  // picture.
  if (isBefore)
    return visibleNotes(shown)
      .slice(0, 1)
      .forEach(({ lane }) => drawHand(ctx, layout.middle(lane), line))
  // Rounded up, so 2.3 beats before the lead-in ends show as 3, and the combo can take over as
  // soon as it has ended.
  const beatsLeft = Math.ceil((leadInMs - elapsedMs) / beatMs)
  if (beatsLeft > 0) drawCount(ctx, W, H, beatsLeft, title)
  else if (round.combo > 1) drawCount(ctx, W, H, round.combo, combo)
}

/** A word over the lane, in the colour of its judgement. */
export function flashWord(pen: Context, text: string, colour: string, x: number, y: number, share: number) {
  pen.globalAlpha = 1 - share ** 2
  paintWords(pen, text, x, y - 22 * share, { colour, line: '#081529', size: 19 })
}
