/** The field lies on the meadow, seen from above: lawn, walls, tanks and shells. The stage below it carries the keys. */
import type { Stage } from '@/composables/useCanvasRound'
import { roundRectPath } from '@/composables/useGameCanvas'
import type { Way } from '@/composables/useSwipe'
import type { CanvasField } from '@/game-kit/canvas/field'
import { backdrop, INK, paintOnce, paintOval, paintPath, type Context } from '@/game-kit/canvas/pictures'
import { gradient, paintMeadow, paintSky } from '@/game-kit/canvas/scenery'
import type { Tank, TankRound, Wall } from './field'
import { TANK_WORLD } from './levels'
import { AHEAD } from './rules'

/**
 * Sizes come from the world that the rules use, so the picture fits what is hit. Everything inside
 * the field is drawn in its units.
 */
const { width, height, padding, tankRadius, bulletRadius } = TANK_WORLD
const CELL = 30

/**
 * The sky takes the upper 24 percent of the canvas, the meadow the rest.
 */
const country = backdrop((pen, W, H) => {
  paintSky(pen, W, H * 0.24)
  paintMeadow(pen, W, H * 0.24, H)
})

const LAWN = paintOnce(
  width + 8,
  height + 14,
  (pen) => {
    // The same 4 by 4 is given as the origin below, so drawing the lawn at 0, 0 puts the corner of
    // the field there. The margin has room for the frame.
    pen.translate(4, 4)
    const frame = (y: number, fill: string) => {
      roundRectPath(pen, -3, y - 3, width + 6, height + 6, 14)
      pen.fillStyle = fill
      pen.fill()
    }
    // The dark frame lies 5 lower and is painted first. What the light one leaves uncovered looks
    // like its thickness.
    frame(5, '#8A5A2E')
    frame(0, '#D2A067')
    pen.fillStyle = gradient(pen, 0, height, '#CFE6B4', '#B5D79F')
    pen.fillRect(padding, padding, width - 2 * padding, height - 2 * padding)
    // Mown in squares.
    pen.fillStyle = 'rgba(92, 150, 92, .13)'
    // Odd columns begin one square lower, which gives the pattern of a chessboard.
    for (let x = 0; x * CELL < width; x++)
      for (let y = x % 2; y * CELL < height; y += 2) {
        // Squares at the rim are cut off at the padding, so that no shade falls on the frame.
        const [left, top] = [Math.max(padding, x * CELL), Math.max(padding, y * CELL)]
        pen.fillRect(left, top, Math.min((x + 1) * CELL, width - padding) - left, Math.min((y + 1) * CELL, height - padding) - top)
      }
  },
  [4, 4],
)

/** Seen from above, looking to the right; x and y are its middle. */
const tank = (hull: string, shade: string, paintHead: (pen: Context) => void) =>
  [0, 1].map((tread) =>
    paintOnce(
      44,
      36,
      (pen) => {
        // The middle of the tank is the origin, here and in the pair below, so it turns on the
        // spot.
        pen.translate(18, 18)
        for (const side of [-1, 1]) {
          paintPath(pen, `M-13 ${side * 10 - 3.5}H13V${side * 10 + 3.5}H-13Z`, { fill: '#6B5647', line: INK, width: 1.8 })
          // The second picture has its bars 2.5 further on. Changing between the two makes the
          // tracks run.
          const bars = [-11, -6, -1, 4, 9].map((x) => `M${x + tread * 2.5} ${side * 10 - 2.4}V${side * 10 + 2.4}`).join('')
          paintPath(pen, bars, { line: '#A58C78', width: 1.6 })
        }
        paintPath(pen, 'M-11 -8H9Q12 -8 12 -5V5Q12 8 9 8H-11Z', { fill: hull })
        paintPath(pen, 'M-11 4H12V5Q12 8 9 8H-11Z', { fill: shade })
        paintPath(pen, 'M-11 -8H9Q12 -8 12 -5V5Q12 8 9 8H-11Z', { line: INK, width: 1.8 })
        paintPath(pen, 'M4 -2.4H21V2.4H4Z', { fill: shade, line: INK, width: 1.8 })
        paintHead(pen)
      },
      [18, 18],
    ),
  )

/** The duck looks out of its tank: from above one sees its head, its curl and the beak. */
const OWN = tank('#FFBC38', '#F0931A', (pen) => {
  paintOval(pen, -1.5, 0, 9, 9, INK)
  paintOval(pen, -1.5, 0, 7.4, 7.4, '#128270')
  paintOval(pen, -0.5, 0, 6.6, 6.6, '#FFFDF8')
  for (const y of [-3.4, 3.4]) paintOval(pen, 1.8, y, 1.2, 1.2, INK)
  paintPath(pen, 'M3.4 -2.8C11 -4 11 4 3.4 2.8Z', { fill: '#FF8A2B', line: INK, width: 1.4 })
  paintPath(pen, 'M-4 0.6C-6 -2.6 -1.6 -3 -2 -0.4', { line: INK, width: 1.3 })
})
const ROBOTS = tank('#A98BE0', '#8567C4', (pen) => {
  paintOval(pen, -1, 0, 7.8, 7.8, INK)
  paintOval(pen, -1, 0, 6.2, 6.2, '#D9CBF5')
  for (const y of [-2.6, 2.6]) paintOval(pen, 2, y, 1.7, 1.4, '#D9412F')
  paintPath(pen, 'M-4 0H-10', { line: INK, width: 1.6 })
  paintOval(pen, -10.5, 0, 2, 2, '#F26D5B')
})
/**
 * The colour must be written as # with six digits: the 55 added to it is the opacity of the glow,
 * a third.
 */
const shellIn = (colour: string) =>
  paintOnce(20, 20, (pen) => {
    paintOval(pen, 10, 10, 8, 8, `${colour}55`)
    paintOval(pen, 10, 10, bulletRadius + 1, bulletRadius + 1, INK)
    paintOval(pen, 10, 10, bulletRadius, bulletRadius, colour)
  })
const SHELLS = { player: shellIn('#FFC64D'), enemy: shellIn('#F25A45') }

/**
 * On a canvas y grows downwards, so a quarter turn forwards points down.
 */
const ANGLES: Record<Way, number> = { right: 0, down: Math.PI / 2, left: Math.PI, up: -Math.PI / 2 }

/**
 * Painted from the ground up: country, lawn, walls, robots, player, shells. What comes later
 * covers what came before, so shells are seen above everything else on the field.
 */
export function drawTanks({ ctx, W, H }: Stage, field: CanvasField, round: TankRound, ahead: number, scanned?: string) {
  country(ctx, W, H)
  field.draw({ ctx, W, H }, (pen) => {
    LAWN(pen, 0, 0)
    for (const wall of round.walls) if (wall.active) drawWall(pen, wall)
    const { player, enemies, elapsed } = round
    for (const robot of enemies) {
      if (!robot.active) continue
      if (robot.id === scanned) drawRing(pen, robot, 21 + 2 * Math.sin(elapsed * 8), '#F25A45')
      drawTank(pen, robot, ROBOTS)
    }
    if (player.active) {
      // The line of aim appears only while a robot is marked as scanned.
      if (scanned) drawAim(pen, player)
      if (player.invulnerable > 0) drawRing(pen, player, 21 + 2 * Math.sin(elapsed * 9), '#FFFFFF')
      drawTank(pen, player, OWN)
    }
    for (const { owner, x, y, vx, vy } of round.bullets) {
      // Shells are drawn where they will be a moment later, which hides the steps between two
      // states. At x 100 with a speed of 200 and 0.01 ahead, that is 102. During the grace, enemy
      // shells are drawn just where they are.
      const time = owner === 'enemy' && round.enemyBulletGrace > 0 ? 0 : ahead
      SHELLS[owner](pen, x + vx * time, y + vy * time)
    }
  })
}

function drawTank(pen: Context, { x, y, direction, hitFlash }: Tank, looks: typeof OWN) {
  paintOval(pen, x + 1, y + 3, tankRadius + 2, tankRadius + 1, 'rgba(43, 70, 40, .22)')
  // The picture changes every 2.5 units of the way: a sum of 100 gives 40 and the first one, 102.5
  // gives 41 and the second. A tank that stands still keeps its tracks still. Here "looks" is the
  // pair of pictures, not the map of walls below.
  looks[Math.floor((x + y) / 2.5) & 1]!(pen, x, y, 1, ANGLES[direction])
  if (!hitFlash) return
  // Fully white while hitFlash is above about 0.29, then it fades.
  pen.globalAlpha = Math.min(1, 3.5 * hitFlash)
  paintOval(pen, x, y, tankRadius, tankRadius, '#FFFFFF')
  // Without this, all that is painted afterwards would be as faint as the flash.
  pen.globalAlpha = 1
}

function drawRing(pen: Context, { x, y }: Tank, radius: number, colour: string) {
  pen.beginPath()
  pen.arc(x, y, radius, 0, 2 * Math.PI)
  pen.lineWidth = 3
  pen.strokeStyle = colour
  pen.stroke()
}

/** Where a shell would go. */
function drawAim(pen: Context, { x, y, direction }: Tank) {
  const { x: dx, y: dy } = AHEAD[direction]
  // Keeps the dashes to this line; rings and outlines drawn later stay whole.
  pen.save()
  pen.setLineDash([5, 6])
  paintPath(pen, `M${x + dx * 22} ${y + dy * 22}L${x + dx * 128} ${y + dy * 128}`, { line: '#F25A45', width: 2.4 })
  pen.restore()
}

// ── walls ──
/** Rows of bricks are so high, and bricks so wide. */
const [ROW, BRICK] = [11, 18]
/**
 * Painted walls by their look, so walls that look alike share one picture.
 */
const looks = new Map<string, ReturnType<typeof paintOnce>>()

function drawWall(pen: Context, wall: Wall) {
  const { x, y, width: wide, height: high, type, hp, maxHp, hitFlash } = wall
  // With 3 points a brick wall looks worn at 1 left (0.67 lost), but not yet at 2 (0.33).
  const isWorn = type === 'brick' && 1 - hp / maxHp > 0.45
  // The key has to name everything that paintWall draws by. Whatever is added there and left out
  // here would show one wall with the picture of another. The last number is the shift of the
  // bricks, which steel doesn't have.
  const look = `${type} ${wide} ${high} ${isWorn} ${type === 'brick' ? Math.round((11 * (x + y)) / 22) % BRICK : 0}`
  if (!looks.has(look)) looks.set(look, paintWall(wall, isWorn))
  looks.get(look)!(pen, x, y)
  if (!hitFlash) return
  // Laid over the finished picture and not painted into it, so a hit needs no picture of its own.
  pen.fillStyle = `rgba(255, 255, 255, ${2.8 * hitFlash})`
  pen.fillRect(x, y, wide, high)
}

const paintWall = ({ x, y, width: wide, height: high, type }: Wall, isWorn: boolean) =>
  paintOnce(
    wide + 4,
    high + 7,
    (pen) => {
      pen.translate(2, 2)
      pen.fillStyle = 'rgba(43, 70, 40, .22)'
      pen.fillRect(1, 3, wide, high + 1)
      if (type === 'steel') {
        pen.fillStyle = gradient(pen, 0, high, '#DDE7EE', '#A9BBC8', '#8CA0AF')
        pen.fillRect(0, 0, wide, high)
        paintPath(pen, `M3 ${high - 3}V3H${wide - 3}`, { line: '#FFFFFF', width: 1.8 })
        for (const [left, top] of [
          [5.5, 5.5],
          [wide - 5.5, 5.5],
          [5.5, high - 5.5],
          [wide - 5.5, high - 5.5],
        ] as const)
          paintOval(pen, left, top, 1.7, 1.7, '#6F8291')
      } else {
        pen.fillStyle = isWorn ? '#B4643F' : '#E08A5B'
        pen.fillRect(0, 0, wide, high)
        // The same sum as in the key, and they must stay the same. Position shifts the bricks, so
        // that neighbouring walls don't all begin alike: x 40 and y 60 give 50, and 14 after the
        // remainder.
        const from = Math.round((11 * (x + y)) / 22) % BRICK
        let joints = ''
        for (let row = 0; row * ROW < high; row++) {
          if (row) joints += `M0 ${row * ROW}H${wide}`
          // Each row moves on by half a brick. From 14, the joints of the first row stand at 14,
          // 32 and so on, those of the second at 5, 23 and so on.
          for (let at = (from + row * 9) % BRICK; at < wide; at += BRICK)
            if (at > 2) joints += `M${at} ${row * ROW}V${Math.min(high, (row + 1) * ROW)}`
        }
        paintPath(pen, joints, { line: isWorn ? '#7E4128' : '#F7CBA9', width: 1.5 })
      }
      // Last, so that the outline covers the ends of the joints.
      paintPath(pen, `M0 0H${wide}V${high}H0Z`, { line: INK, width: 1.8 })
    },
    [2, 2],
  )
