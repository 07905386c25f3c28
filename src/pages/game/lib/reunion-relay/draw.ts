/** An evening under the full moon: cakes fall, our duck carries the basket, and the team runs towards the lantern. */
import type { Stage } from '@/composables/useCanvasRound'
import { duckFromBehind, duckFromSide } from '@/game-kit/canvas/ducks'
import type { CanvasField } from '@/game-kit/canvas/field'
import { drawStars, MOON } from '@/game-kit/canvas/night'
import { backdrop, iconStamp, INK, paintOnce, paintOval, paintPath } from '@/game-kit/canvas/pictures'
import { gradient, THUMB_LEFT, THUMB_RIGHT, treeIn } from '@/game-kit/canvas/scenery'
import { BASKET, FIELD, type Relay } from './rules'

/** Things fall a longer way on a phone than the rules count. */
const TALL = 1.4
const SKY = 150
/**
 * From units of the rules to units of the scene: -50 gives 150, `catchFrom` at 400 gives 780 and
 * `bottom` at 550 gives 990. Only heights are stretched; x is the same in both.
 */
export const sceneY = (y: number) => SKY + (y - FIELD.top) * TALL
/** Thumbs and the sprint have the strip below the duck. */
const GROUND = sceneY(FIELD.bottom) + 30
export const SCENE = { width: FIELD.width, height: GROUND + 200 }
const TRACK = { from: 60, to: 590, y: 118 }

/** They run one behind the other, in per cent of the way. */
export const RUNNERS = [
  { colour: '#3B82F6', position: 0 },
  { colour: '#EC4899', position: 15 },
  { colour: '#16A34A', position: 30 },
]
const team = RUNNERS.map(({ colour, position }) => ({ strides: duckFromSide(74, colour), position }))

/**
 * Picked by id modulo three, so two in three are cakes and one is a lantern. The rules make no
 * difference between them.
 */
const CAKES = [iconStamp('moon_cake', 84, '#E5A04B'), iconStamp('lantern', 84, '#F26D5B'), iconStamp('moon_cake', 84, '#E5A04B')]
const goal = iconStamp('lantern', 76, '#F26D5B')
const carrier = duckFromBehind(190)

const basket = paintOnce(
  120,
  78,
  (pen) => {
    pen.translate(10, 6)
    paintPath(pen, 'M0 8H100L86 64C84 68 80 70 76 70H24C20 70 16 68 14 64Z', { fill: '#D9964A', line: INK, width: 4 })
    paintPath(pen, 'M10 26H90M14 44H86M34 12L40 68M66 12L60 68', { line: 'rgba(110, 62, 20, .45)', width: 4 })
    paintPath(pen, 'M-4 2H104V14H-4Z', { fill: '#F0B765', line: INK, width: 4 })
  },
  [60, 12],
)

const EVENING_TREES = [treeIn('#4F7F78'), treeIn('#5E8E84')] as const

const country = backdrop((pen, W, H, at) => {
  // The view comes as the text that `drawRelay` puts together, so the order of the three numbers
  // must be the same in both places.
  const [x, y, scale] = at.split(' ').map(Number) as [number, number, number]
  const horizon = y + (GROUND - 210) * scale
  pen.fillStyle = gradient(pen, 0, horizon, '#263B73', '#5B5C9E', '#E39A86')
  pen.fillRect(0, 0, W, H)
  drawStars(pen, W, horizon * 0.6, {})
  MOON(pen, W * 0.76, y + 300 * scale, 1.25)
  // The hills are drawn 375 wide and scaled to the stage. The ground is filled after them, to
  // cover what reaches below the horizon.
  pen.save()
  pen.translate(0, horizon)
  pen.scale(W / 375, W / 375)
  paintPath(pen, 'M0 -18C50 -64 104 -46 150 -24C206 -68 300 -64 375 -18V16H0Z', { fill: '#8A7FA8' })
  paintPath(pen, 'M0 -4C80 -32 140 -20 188 -10C240 -30 310 -28 375 -6V26H0Z', { fill: '#6E7C9A' })
  pen.restore()
  pen.fillStyle = gradient(pen, horizon, H, '#6B8C92', '#476F74')
  pen.fillRect(0, horizon, W, H - horizon)
  const [near, far] = EVENING_TREES
  near(pen, x + 44 * scale, horizon + 60 * scale, 0.6)
  far(pen, W - 34, horizon + 44 * scale, 0.5)
})

export function drawRelay(stage: Stage, field: CanvasField, relay: Relay, ahead: number): void {
  const { x, y, scale } = field.view(stage)
  country(stage.ctx, stage.W, stage.H, `${x} ${y} ${scale}`)
  // False before the first step and after the end: then no thumbs are shown, and nothing is drawn
  // ahead of its place.
  const isOn = relay.status === 'playing' && relay.seconds > 0
  if (isOn) {
    THUMB_LEFT(stage.ctx, 51, y + (GROUND + 90) * scale)
    THUMB_RIGHT(stage.ctx, stage.W - 51, y + (GROUND + 90) * scale)
  }
  field.draw(stage, (pen) => {
    paintPath(pen, `M${TRACK.from} ${TRACK.y}H${TRACK.to}`, { line: 'rgba(255, 255, 255, .35)', width: 6 })
    goal(pen, TRACK.to + 30, TRACK.y - 24)
    const share = Math.min(1, relay.teamScore / relay.targetScore)
    for (const { strides, position } of team) {
      // Each covers the same share of what lies before it, so all arrive together. At half the
      // target the one from 30 stands at 30 + 70 × 0.5 = 65 per cent, which is x = 60 + 0.65 × 510
      // = 391.5.
      const way = (position + (100 - position) * share) / 100
      // Feet change seven times a second; the odd position of 15 puts the middle runner out of
      // step with the other two.
      strides[Math.floor(relay.seconds * 7 + position) % 2]!(pen, TRACK.from + way * (TRACK.to - TRACK.from - 20), TRACK.y)
    }
    // Their pictures come before the first one falls.
    if (!relay.seconds) for (const cake of CAKES) cake(pen, -1000, 0)
    for (const item of relay.items) {
      // Adds the way that `fall` would add in `ahead` seconds, for the picture alone: the item
      // itself stays where the rules left it.
      const fallen = item.y + (isOn ? 60 * item.speed * ahead : 0)
      CAKES[item.id % CAKES.length]!(pen, item.x, sceneY(fallen), 1, 0.25 * Math.sin(item.id + relay.seconds * 2))
    }
    const middle = relay.basketX + BASKET.width / 2
    paintOval(pen, middle, GROUND, 62, 11, 'rgba(26, 24, 60, .3)')
    // Feet change with every 22 units of way and not with time, so the duck stands still when the
    // basket does.
    carrier[Math.floor(relay.basketX / 22) % 2]!(pen, middle, GROUND)
    basket(pen, middle, sceneY(FIELD.catchFrom) + 24, 1.1)
  })
}
