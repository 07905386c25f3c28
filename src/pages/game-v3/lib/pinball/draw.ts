/** The pinball table: a meadow that lies on end, with bumpers, the star and two paddles. */
import type { Stage } from '@/composables/useCanvasRound'
import { roundRectPath } from '@/composables/useGameCanvas'
import type { CanvasField } from '@/game-kit/canvas/field'
import { backdrop, INK, paintOnce, paintOval, paintPath, type Context, type Stamp } from '@/game-kit/canvas/pictures'
import { FLOWERS, gradient, paintMeadow, paintSky, TREES } from '@/game-kit/canvas/scenery'
import { tipOf, type Paddle, type PinballBall, type PinballRound } from './rules'
import { BUMPERS, CORE, GATE, GUIDES, LANE, PADDLE, SPRING, TABLE } from './table'

const GROUND = 262
const WOOD = '#B9824F'

// ── what stays ──
const shape = (pen: Context, fill: string, ...places: { x: number; y: number }[]) => {
  pen.beginPath()
  places.forEach(({ x, y }) => pen.lineTo(x, y))
  pen.fillStyle = fill
  pen.fill()
}
const path = (pen: Context, colour: string, width: number, ...places: { x: number; y: number }[]) => {
  pen.beginPath()
  places.forEach(({ x, y }) => pen.lineTo(x, y))
  pen.lineCap = pen.lineJoin = 'round'
  pen.lineWidth = width
  pen.strokeStyle = colour
  pen.stroke()
}

function paintTable(pen: Context) {
  const { width, height } = TABLE
  roundRectPath(pen, 1, 7, width - 2, height - 2, 22)
  pen.fillStyle = 'rgba(43, 90, 60, .3)'
  pen.fill()
  pen.save()
  roundRectPath(pen, 1, 1, width - 2, height - 2, 22)
  pen.clip()
  paintSky(pen, width, GROUND)
  paintMeadow(pen, width, GROUND, height)
  TREES[0](pen, 22, 300, 0.42)
  TREES[1](pen, 338, 312, 0.5)
  FLOWERS[0](pen, 60, 410, 0.7)
  FLOWERS[2](pen, 262, 420, 0.7)
  FLOWERS[1](pen, 178, 400, 0.6)
  pen.fillStyle = 'rgba(255, 255, 255, .12)'
  for (let y = 54; y <= 574; y += 52) pen.fillRect(0, y, width, 1.5)
  for (const side of [1, -1]) {
    const x = (from: number) => (side > 0 ? from : width - from)
    pen.beginPath()
    pen.moveTo(x(24), 279)
    pen.quadraticCurveTo(x(26), 330, x(74), 359.6)
    pen.lineCap = 'round'
    pen.lineWidth = 5
    pen.strokeStyle = 'rgba(255, 255, 255, .4)'
    pen.stroke()
  }

  const [[leftTop, leftEnd], [rightTop, rightEnd]] = GUIDES as [(typeof GUIDES)[0], (typeof GUIDES)[0]]
  shape(pen, '#5FA274', leftTop, leftEnd, { x: leftEnd.x, y: height }, { x: 0, y: height })
  shape(pen, '#5FA274', rightTop, rightEnd, { x: rightEnd.x, y: height }, { x: LANE.x, y: height })
  pen.fillStyle = gradient(pen, LANE.top, height, '#F2E2B8', '#E3C88F')
  pen.fillRect(LANE.x, LANE.top, width - LANE.x, height - LANE.top)
  path(pen, WOOD, 5, leftTop, leftEnd)
  path(pen, WOOD, 5, { x: rightEnd.x, y: height }, rightEnd, rightTop)
  path(pen, WOOD, 5, { x: LANE.x, y: LANE.top }, { x: LANE.x, y: height })
  pen.restore()

  roundRectPath(pen, 1, 1, width - 2, height - 2, 22)
  pen.lineWidth = 5
  pen.strokeStyle = WOOD
  pen.stroke()
}

const ground = backdrop((pen, W, H, theme) => {
  pen.fillStyle = gradient(pen, 0, H, '#D8EBD3', '#8FC39A')
  pen.fillRect(0, 0, W, H)
  const [x, y, scale] = theme.split(' ').map(Number) as [number, number, number]
  pen.translate(x, y)
  pen.scale(scale, scale)
  paintTable(pen)
})

// ── what moves ──
const ringed = (pen: Context, radius: number, width = 2.2) => {
  pen.beginPath()
  pen.arc(0, 0, radius - width / 2, 0, 2 * Math.PI)
  pen.lineWidth = width
  pen.strokeStyle = INK
  pen.stroke()
}
const bumperIn = (colour: string, radius: number): Stamp =>
  paintOnce(2 * radius + 6, 2 * radius + 12, (pen) => {
    pen.translate(radius + 3, radius + 6)
    paintOval(pen, 1, 5, radius, radius - 1, 'rgba(43, 60, 40, .25)')
    paintOval(pen, 0, 0, radius, radius, '#FFFDF8')
    paintOval(pen, 0, 0, radius * 0.74, radius * 0.74, colour)
    paintOval(pen, -radius * 0.26, -radius * 0.32, radius * 0.2, radius * 0.14, 'rgba(255, 255, 255, .8)')
    ringed(pen, radius, 2.6)
  })
const STAMPS = BUMPERS.map(({ colour, radius }) => bumperIn(colour, radius))

const star = paintOnce(56, 56, (pen) => {
  pen.translate(28, 28)
  paintOval(pen, 0, 0, CORE.radius, CORE.radius, '#FFC64D')
  for (let i = 0; i < 6; i++) {
    pen.rotate(Math.PI / 3)
    paintPath(pen, 'M0 -5V-14', { line: '#FFF6DD', width: 5 })
  }
  paintOval(pen, 0, 0, 6, 6, '#FFF6DD')
  ringed(pen, CORE.radius, 2.6)
})

const ballStamp = paintOnce(24, 26, (pen) => {
  pen.translate(12, 12)
  paintOval(pen, 1, 3, 9, 8, 'rgba(43, 60, 40, .28)')
  paintOval(pen, 0, 0, 9, 9, '#F3F6F8')
  paintOval(pen, 1.6, 2, 6, 5.4, '#D5DEE4')
  paintOval(pen, -2.6, -3.4, 2.6, 2, '#FFFFFF')
  ringed(pen, 9, 1.8)
})

/** A thumb finds its paddle here; the whole half of the table answers. */
const thumb = (path: string, ground: string): Stamp =>
  paintOnce(48, 48, (pen) => {
    paintOval(pen, 24, 24, 22, 22, ground)
    paintPath(pen, path, { line: '#C79A4B', width: 9 })
    paintPath(pen, path, { line: '#FFFFFF', width: 5.4 })
  })
const [UP, DOWN] = ['M14 29L24 19L34 29', 'M14 19L24 29L34 19']
const thumbs = (path: string) => [thumb(path, 'rgba(255, 255, 255, .34)'), thumb(path, '#FFBC38')] as const
const [FLIP, PULL] = [thumbs(UP), thumbs(DOWN)]

function drawPaddle(pen: Context, paddle: Paddle) {
  const [from, to] = [{ x: paddle.x, y: PADDLE.y }, tipOf(paddle)]
  const width = 10 + 2 * paddle.pulse
  path(pen, INK, width + 4.4, from, to)
  path(pen, paddle.tired ? '#E9B0A4' : paddle.isActive ? '#FFC64D' : '#F26D5B', width, from, to)
  paintOval(pen, from.x, from.y, 3, 3, '#FFFDF8')
}

function drawSpring(pen: Context, { spring }: PinballRound) {
  const top = SPRING.y - 18 + 0.34 * spring.compression
  const [low, turns] = [TABLE.height - 6, 6]
  pen.beginPath()
  pen.moveTo(SPRING.x - 9, low)
  for (let i = 1; i <= turns; i++) pen.lineTo(SPRING.x + (i % 2 ? 9 : -9), low + ((top - low) * i) / turns)
  pen.lineJoin = 'round'
  pen.lineWidth = 3.4
  pen.strokeStyle = '#8C97A0'
  pen.stroke()
  path(pen, INK, 9, { x: SPRING.x - 12, y: top - 4 }, { x: SPRING.x + 12, y: top - 4 })
  path(pen, spring.pulse ? '#FFC64D' : '#F26D5B', 5, { x: SPRING.x - 12, y: top - 4 }, { x: SPRING.x + 12, y: top - 4 })
  path(pen, INK, 4, { x: SPRING.x, y: top - 6 }, { x: SPRING.x, y: top - 17 })
}

function drawBall(pen: Context, { x, y, trail }: PinballBall) {
  trail.forEach((place, i) => paintOval(pen, place.x, place.y, 3 + i, 3 + i, `rgba(255, 255, 255, ${0.12 + 0.1 * i})`))
  ballStamp(pen, x, y)
}

export function drawPinball(stage: Stage, table: CanvasField, round: PinballRound): void {
  const { x, y, scale } = table.view(stage)
  ground(stage.ctx, stage.W, stage.H, `${x} ${y} ${scale}`)
  table.draw(stage, (pen) => {
    const { core, bumpers, balls, paddles, input, level, mechanismCharge, elapsed, spring } = round
    // The gate stands open as long as a ball has to come through.
    if (!balls.some(({ isInLane }) => isInLane)) path(pen, WOOD, 5, { x: GATE[0].x - 4, y: GATE[0].y + 4 }, GATE[1])
    bumpers.forEach((body, i) => {
      const halo = body.radius + 5 + 9 * body.pulse
      if (body.pulse) paintOval(pen, body.x, body.y, halo, halo, `rgba(255, 255, 255, ${0.55 * body.pulse})`)
      STAMPS[i]!(pen, body.x, body.y, 1 + 0.1 * body.pulse)
    })

    const { x, y, radius, pulse, rotation } = core
    paintOval(pen, x, y, radius + 11 + 5 * pulse, radius + 11 + 5 * pulse, `rgba(255, 224, 138, ${0.5 + 0.3 * pulse})`)
    star(pen, x, y, 1 + 0.08 * pulse, rotation)
    if (mechanismCharge) {
      pen.beginPath()
      pen.arc(x, y, radius + 8, -Math.PI / 2, -Math.PI / 2 + (2 * Math.PI * mechanismCharge) / level.mechanismThreshold)
      pen.lineCap = 'round'
      pen.lineWidth = 5
      pen.strokeStyle = '#F0931A'
      pen.stroke()
    }

    drawSpring(pen, round)
    FLIP[Number(input.left)]!(pen, 112, 590)
    FLIP[Number(input.right)]!(pen, 248, 590)
    const isWaiting = spring.isReady && balls.some(({ isLocked }) => isLocked)
    if (isWaiting) PULL[Number(input.spring)]!(pen, SPRING.x, 498 + (input.spring ? 0 : 4 * Math.sin(6 * elapsed)))
    drawPaddle(pen, paddles.left)
    drawPaddle(pen, paddles.right)
    for (const ball of balls) drawBall(pen, ball)
  })
}
