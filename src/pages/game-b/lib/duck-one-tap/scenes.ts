/** The ten levels as one sees them. In each, something arrives exactly on the beat: then it is time to tap. */
import { roundRectPath } from '@/composables/useGameCanvas'
import { duckFromBehind, duckFromSide } from '@/game-kit/canvas/ducks'
import {
  iconStamp,
  INK,
  mirrored,
  paintGoldEgg,
  paintOnce,
  paintOval,
  paintPath,
  type Context,
  type Stamp,
} from '@/game-kit/canvas/pictures'
import { BARRIER, FLOWERS, TREES } from '@/game-kit/canvas/scenery'
import { drawRing, paletteOf, type View } from './stage'

/**
 * A scene paints one frame from the view and remembers nothing itself. `way` moves what travels
 * with the beat, `hits` and `hitsBefore` decide what is gone or on which side it stands, and
 * `after` runs the short move that follows a hit. After a miss `after` gives 1, so such a move
 * counts as finished and its sine arc is flat.
 */
type Scene = (pen: Context, view: View) => void

const runner = duckFromSide(92)
const runnerBack = runner.map(mirrored)
const climber = duckFromBehind(104)
const egg = paintOnce(40, 48, (pen) => paintGoldEgg(pen, 48))
/**
 * Names and stamps are paired by position, so both lists have to keep the same order.
 */
const [fire, target, star, basket, drum, balloon] = [
  iconStamp('fire', 52),
  iconStamp('target', 76),
  iconStamp('star', 50),
  iconStamp('basket', 64),
  iconStamp('drum', 116),
  iconStamp('balloon', 60),
]

/** Between two values, quick at first. */
const ease = (from: number, to: number, share: number) => from + (to - from) * (1 - (1 - share) ** 3)
const shadow = (pen: Context, x: number, y: number, size: number) => paintOval(pen, x, y, 32 * size, 7 * size, 'rgba(74, 43, 22, .18)')
/**
 * Changes picture seven times per unit of `time`, which some scenes fill with seconds and others
 * with beats. `way` is below 0 before the first beat: at -0.1 the floor is -1, and without
 * `Math.abs` the index would be -1 and find no picture.
 */
const stride = (ducks: Stamp[], time: number) => ducks[Math.abs(Math.floor(time * 7)) % 2]!

function box(pen: Context, x: number, y: number, width: number, height: number, colour: string, radius = 0) {
  pen.fillStyle = colour
  if (!radius) return pen.fillRect(x, y, width, height)
  roundRectPath(pen, x, y, width, height, radius)
  pen.fill()
}

/** Grass on earth, with a pond's bank at both ends. */
function bank(
  pen: Context,
  startX: number,
  line: number,
  width: number,
  H: number,
  unit: number,
  [, , , ground, edge]: ReturnType<typeof paletteOf>,
) {
  // With the whole canvas height as its own, the earth reaches past the lower edge wherever `line`
  // lies.
  box(pen, startX, line, width, H, ground, 14 * unit)
  box(pen, startX, line, width, 14 * unit, edge, 7 * unit)
  // A tuft is 14 units wide and starts at least 30 before the end, so 16 or more stay free for the
  // rounded corner.
  for (let x = startX + 22 * unit; x < startX + width - 30 * unit; x += 34 * unit)
    box(pen, x, line + 26 * unit, 14 * unit, 4 * unit, edge, 2 * unit)
}

/** The duck runs on, and leaps over each gap on the beat. */
const chargeJump: Scene = (pen, view) => {
  const { W, H, unit, way, beat, hits, row, time, after } = view
  // `apart` is the way that the ground moves in one beat, so it has to be wider than `gap` for a
  // bank to remain between two gaps.
  const [line, x, apart, gap] = [H * 0.72, W * 0.3, W * 0.66, 78 * unit]
  box(pen, 0, line + 22 * unit, W, H, '#8FCBD0')
  // Five banks, from one behind: at `way` 2.3 they are 1 to 5. As `k` belongs to the bank and not
  // to its place on the screen, each keeps its tree and flower while it moves by.
  const first = Math.floor(way) - 1
  for (let k = first; k < first + 5; k++) {
    // The bank between this gap and the next.
    const bankX = x + 26 * unit + (k - way) * apart + gap / 2
    TREES[Math.abs(k) % 2]!(pen, bankX + (apart - gap) * 0.62, line + 4 * unit, 0.62 * unit)
    FLOWERS[Math.abs(k) % 3]!(pen, bankX + (apart - gap) * 0.26, line + 3 * unit, 0.8 * unit)
    bank(pen, bankX, line, apart - gap, H, unit, paletteOf(0))
    box(pen, bankX - gap * 0.75, line + 46 * unit, gap * 0.5, 3 * unit, '#E4F4F1', 1.5 * unit)
  }
  // The time left is held at 0 once the beat is past, so the bar stays full until the beat is
  // judged. At `way` 2.25 with beat 3 awaited, three quarters of the interval are left and the
  // progress is 0.25.
  const timeLeft = Math.max(0, (beat - way) * row.interval)
  drawCharge(pen, view, 1 - timeLeft / row.interval)
  const leap = after(0.52)
  // The comparison with `false` matters: before the first judgement `hits[-1]` is undefined, and
  // the duck must not lie in the water then. It stays down until 0.4 of an interval after the
  // missed beat.
  const hasFallen = hits[beat - 1] === false && way - beat + 1 < 0.4
  // Half a sine wave over 0.52 seconds: 92 units high after 0.26, and back on the ground at the
  // end. A negative height means that the duck is in the gap, which also leaves out the shadow
  // below.
  const up = leap < 1 ? Math.sin(Math.PI * leap) * 92 * unit : hasFallen ? -26 * unit : 0
  if (up >= 0) shadow(pen, x, line + 3, unit * (1 - up / 200))
  stride(runner, leap < 1 ? 0 : time)(pen, x, line - up, unit, leap < 1 ? -0.3 * Math.cos(Math.PI * leap) : 0)
  drawRing(pen, view, x, line - 50 * unit, 44 * unit)
}

/** It fills until the beat; the coloured end is where a tap hits. */
function drawCharge(pen: Context, { W, H, unit, row, asks }: View, progress: number) {
  if (!asks) return
  const [x, y, width, high] = [W * 0.16, H * 0.34, W * 0.68, 18 * unit]
  // The zone has the width of the early half of the window: with a window of 0.2 and an interval
  // of 1 it would be the last fifth. The late half has no place of its own, as the bar is full by
  // then.
  const zone = (row.window / row.interval) * width
  box(pen, x - 3, y - 3, width + 6, high + 6, 'rgba(74, 43, 22, .28)', high)
  box(pen, x, y, width, high, 'rgba(255, 255, 255, .7)', high / 2)
  box(pen, x + width - zone, y, zone, high, '#34B280', high / 2)
  // Progress is below 0 while the first beat is more than an interval away, hence the clamp. The
  // filling is kept at least as long as the bar is high, so that its rounded ends have room.
  const filled = Math.max(high, width * Math.min(1, Math.max(0, progress)))
  box(pen, x, y + high * 0.22, filled, high * 0.56, '#FFBC38', high / 4)
}

/** A path that winds uphill: at each corner the duck turns round. */
const turnRun: Scene = (pen, view) => {
  const { W, H, unit, way, hits, time, after } = view
  const [high, wide, here] = [112 * unit, 82 * unit, H * 0.68]
  // Even corners lie on the left, odd ones on the right. This holds below 0 too, since -1 % 2 is
  // -1, which counts as true.
  const cornerX = (k: number) => W / 2 + (k % 2 ? wide : -wide)
  // Turns a place counted in beats into a point on the path, straight between two corners. The
  // place equal to `way` comes out at the height `here`, and each later beat lies `high` further
  // up. Place 2.5 is halfway from corner 2 to corner 3, so its x is `W / 2`.
  const at = (place: number) => {
    const k = Math.floor(place)
    return { x: cornerX(k) + (cornerX(k + 1) - cornerX(k)) * (place - k), y: here - (place - way) * high }
  }
  // The path goes on upwards past the hills, so it is cut off a little below their crest, which
  // `CRESTS` sets at 0.3 for this level. Ring and duck come after `restore` and are not cut.
  pen.save()
  pen.beginPath()
  pen.rect(0, H * 0.318, W, H)
  pen.clip()
  for (let k = Math.floor(way) - 2; k < way + 5; k++) {
    const { x, y } = at(k + 0.5)
    const side = k % 2 ? -1 : 1
    TREES[Math.abs(k) % 2]!(pen, x - side * 150 * unit, y, 0.7 * unit)
    FLOWERS[Math.abs(k) % 3]!(pen, x + side * 128 * unit, y + 30 * unit, unit)
  }
  // The same line is drawn twice, and the wider, darker one first: 5 units of it stay visible on
  // either side as an edge.
  for (const [width, colour] of [
    [64, '#D9BC83'],
    [54, '#F6E8C4'],
  ] as const) {
    pen.beginPath()
    for (let k = Math.floor(way) - 3; k < way + 6; k++) {
      const { x, y } = at(k)
      if (k === Math.floor(way) - 3) pen.moveTo(x, y)
      else pen.lineTo(x, y)
    }
    pen.lineJoin = 'round'
    pen.lineWidth = width * unit
    pen.strokeStyle = colour
    pen.stroke()
  }
  // Beats still to come have no entry in `hits` and so show their egg. A missed egg stays where it
  // lies and moves down with the path.
  for (let k = Math.ceil(way) - 2; k < way + 5; k++) {
    const { x, y } = at(k)
    if (!hits[k]) egg(pen, x, y - 4 * unit, 0.5 * unit)
  }
  pen.restore()
  const coming = at(view.beat)
  drawRing(pen, view, coming.x, coming.y, 34 * unit)
  const { x } = at(way)
  shadow(pen, x, here + 4 * unit, unit * 0.8)
  // It looks where it goes, and hops as it turns.
  const goesRight = cornerX(Math.floor(way) + 1) > W / 2
  stride(goesRight ? runner : runnerBack, time)(pen, x, here - Math.sin(Math.PI * after(0.3)) * 26 * unit, 0.84 * unit)
}

/** Sparks fly along a line to the drum. */
const rhythmTap: Scene = (pen, view) => {
  const { W, H, unit, way, beat, time, after } = view
  const [x, y, apart] = [W * 0.27, H * 0.5, W * 0.46]
  box(pen, 0, y - 35 * unit, W, 70 * unit, 'rgba(255, 255, 255, .5)')
  box(pen, 0, y - 35 * unit, W, 3 * unit, 'rgba(255, 255, 255, .8)')
  box(pen, 0, y + 32 * unit, W, 3 * unit, 'rgba(255, 255, 255, .8)')
  // Starting at `beat` removes a spark as soon as it is judged, whether hit or missed. With `k` in
  // the sine, neighbouring sparks flicker out of step.
  for (let k = beat; k < way + 2.2; k++) fire(pen, x + (k - way) * apart, y, unit * (1 + 0.06 * Math.sin(time * 12 + k)))
  drawRing(pen, view, x, y, 38 * unit)
  const [struck, ground] = [after(0.25), H * 0.83]
  shadow(pen, W * 0.52, ground, 2 * unit)
  drum(pen, W * 0.52, ground - 52 * unit + 6 * unit * Math.sin(Math.PI * struck), unit * (1 + 0.06 * Math.sin(Math.PI * struck)))
  // The sine is 0 at whole values of `way`, so the duck lands on the beat and is highest halfway
  // between two.
  const hop = Math.abs(Math.sin(Math.PI * way)) * 16 * unit
  stride(runner, way)(pen, W * 0.24, ground - hop, unit, 0.1 * Math.sin(Math.PI * way))
}

/** Barriers stand in the way, on the floor or on the ceiling; each tap lets the duck fall to the other side. */
const gravityFlip: Scene = (pen, view) => {
  const { W, H, unit, way, beat, time, hitsBefore, after } = view
  const [, , , ground, edge] = paletteOf(3)
  const [roof, floor, x, apart] = [H * 0.34, H * 0.78, W * 0.3, W * 0.84]
  box(pen, 0, 0, W, roof, ground)
  box(pen, 0, roof - 8 * unit, W, 8 * unit, edge)
  box(pen, 0, floor, W, H - floor, ground)
  box(pen, 0, floor, W, 8 * unit, edge)
  // A barrier stands on the side where the duck will be when that beat is due. `hitsBefore` takes
  // coming beats as hit, so the barriers ahead alternate, and a miss moves the later ones to the
  // other side. After one hit and one miss, barrier 2 has a count of 1 and hangs from the roof,
  // where the duck is; barrier 3 has 2 and stands on the floor.
  for (let k = Math.max(0, Math.floor(way)); k < way + 1; k++) {
    const [at, isAbove] = [x + 64 * unit + (k - way) * apart, hitsBefore(k) % 2 === 1]
    BARRIER(pen, at, isAbove ? roof : floor, 0.9 * unit, isAbove ? Math.PI : 0)
  }
  const now = hitsBefore(beat) % 2
  const fall = after(0.28)
  // `fall` is below 1 only after a hit, and a hit changes the side, so the move can start from the
  // opposite one without storing where the duck was.
  const place = fall < 1 ? ease(1 - now, now, fall) : now
  const y = floor + (roof - floor) * place
  // It turns head over heels on its way.
  stride(place > 0.5 ? runnerBack : runner, time)(pen, x, y, unit * 0.9, Math.PI * place)
  drawRing(pen, view, x, y + (now ? 44 : -44) * unit, 42 * unit)
}

const block = (colour: string, light: string) =>
  paintOnce(112, 50, (pen) => {
    const shape = 'M10 3H102Q109 3 109 10V40Q109 47 102 47H10Q3 47 3 40V10Q3 3 10 3Z'
    paintPath(pen, shape, { fill: colour })
    paintPath(pen, 'M10 8H102V18H10Z', { fill: light })
    paintPath(pen, shape, { line: INK, width: 4 })
  })
const blocks = [block('#F8D36B', '#FFE9A8'), block('#FF8A75', '#FFB3A4'), block('#75C9B7', '#A9E2D5')]

/** A balloon carries the next block to and fro over the tower. */
const stackTower: Scene = (pen, view) => {
  const { W, H, unit, way, beat, time, hitsBefore, after } = view
  const [high, top, hangs] = [42 * unit, H * 0.62, H * 0.42]
  // `beat` equals the number of judged beats, so nothing still to come is counted here: `built` is
  // the number of real hits.
  const [built, fall] = [hitsBefore(beat), after(0.3)]
  // The tower sinks by a block while the next one settles.
  const sunk = (1 - fall) * high
  // The block is over the middle at whole values of `way`, which is on the beat, and furthest out
  // halfway between, on the left and on the right in turn.
  const swing = (place: number) => W / 2 + Math.sin(Math.PI * place) * W * 0.3
  shadow(pen, W / 2, top + built * high - sunk + 20 * unit, 3 * unit)
  for (let i = 0; i < built; i++) {
    const isNew = i === built - 1
    const y = top + (built - 1 - i) * high - sunk + high / 2
    // Blocks below the canvas are skipped. The newest falls from the balloon's height down the
    // middle of the tower, wherever the swing was at the tap; squaring `fall` makes it start more
    // slowly.
    if (y < H + high) blocks[i % 3]!(pen, W / 2, isNew ? ease(hangs, top + high / 2, fall ** 2) : y, unit)
  }
  box(pen, W * 0.2, top + built * high - sunk, W * 0.6, 16 * unit, '#B9824F', 8 * unit)
  const x = swing(way)
  pen.strokeStyle = INK
  pen.lineWidth = 2 * unit
  pen.beginPath()
  pen.moveTo(x, hangs - 64 * unit)
  pen.lineTo(x, hangs - 20 * unit)
  pen.stroke()
  balloon(pen, x, hangs - 88 * unit + 3 * Math.sin(time * 3), unit)
  // The next block waits until the last has settled. Its colour index `built` is the place it
  // takes in the tower, so it keeps its colour when it drops.
  if (fall === 1 || !built) blocks[built % 3]!(pen, x, hangs, unit)
  drawRing(pen, view, W / 2, hangs, 40 * unit)
  stride(runner, 0)(pen, W * 0.14, H * 0.84, 0.8 * unit)
}

/** Targets pass over the duck, which throws an egg straight up. */
const launchTarget: Scene = (pen, view) => {
  const { W, H, unit, way, beat, hits, after } = view
  const [x, y, ground, apart] = [W / 2, H * 0.37, H * 0.84, W * 0.72]
  pen.strokeStyle = 'rgba(255, 255, 255, .85)'
  pen.lineWidth = 4 * unit
  pen.setLineDash([2, 13 * unit])
  pen.lineCap = 'round'
  pen.beginPath()
  pen.moveTo(x, ground - 120 * unit)
  pen.lineTo(x, y)
  pen.stroke()
  // The dash pattern stays set on the pen, so without this reset later outlines would be dotted as
  // well.
  pen.setLineDash([])
  // The minus sign lets targets come from the left and stand above the duck at `way` equal to `k`.
  // One that was hit vanishes, and a missed one drifts on to the right.
  for (let k = Math.floor(way) - 1; k < way + 2; k++) if (!hits[k]) target(pen, x - (k - way) * apart, y, unit)
  drawRing(pen, view, x, y, 46 * unit)
  FLOWERS[0](pen, W * 0.16, ground - 26 * unit, 1.1 * unit)
  FLOWERS[1](pen, W * 0.82, ground - 8 * unit, 1.2 * unit)
  TREES[0](pen, W * 0.9, ground - 50 * unit, 0.7 * unit)
  const flight = after(0.2)
  if (flight < 1) egg(pen, x, ease(ground - 110 * unit, y, flight), unit * 0.8, flight * 5)
  shadow(pen, x, ground + 3, 1.2 * unit)
  climber[0](pen, x, ground - Math.sin(Math.PI * after(0.25)) * 12 * unit, unit)
  if (beat - way > 0.3) egg(pen, x, ground - 118 * unit, unit * 0.7)
}

/** Two lanes that run to the hills. Barriers come in the duck's own lane. */
const dodgeRunner: Scene = (pen, view) => {
  const { W, H, unit, way, beat, time, hitsBefore, after } = view
  const [horizon, line] = [H * 0.4, H * 0.84]
  // Size at a distance in beats: 1 where the duck stands, about 0.29 one beat ahead. The divisor
  // reaches 0 at about -0.42, so distances behind the duck must stay well short of that.
  const near = (far: number) => 1 / (1 + 2.4 * far)
  const y = (size: number) => horizon + (line - horizon) * size
  const x = (lanes: number, size: number) => W / 2 + lanes * 132 * unit * size
  // Only adds a four-sided piece to the current path, so the caller begins and fills it, and many
  // marks can share one fill. The near end is held at -0.14, where the size is about 1.5 and the
  // edge already lies below the canvas.
  const field = (left: number, right: number, from: number, to: number) => {
    const [size, end] = [near(Math.max(-0.14, from)), near(to)]
    pen.moveTo(x(left, size), y(size))
    pen.lineTo(x(right, size), y(size))
    pen.lineTo(x(right, end), y(end))
    pen.lineTo(x(left, end), y(end))
  }
  for (const [half, colour] of [
    [1.1, '#D9BC83'],
    [1.02, '#F6E8C4'],
  ] as const) {
    pen.beginPath()
    field(-half, half, -0.14, 60)
    pen.fillStyle = colour
    pen.fill()
  }
  pen.beginPath()
  // Three marks to a beat. The first starts up to a third of a beat behind the duck: at `way` 1.5
  // it is 4/3 - 1.5, about -0.17. So the marks slide towards the duck without a jump.
  for (let mark = Math.floor(way * 3) / 3 - way; mark < 5; mark += 1 / 3) field(-0.02, 0.02, mark, mark + 0.16)
  pen.fillStyle = '#E3C88F'
  pen.fill()

  // Counts down so that near trees cover those further off. There are two to a beat, on alternate
  // sides, and `k & 1` gives 1 for negative odd numbers too.
  for (let k = Math.floor(way * 2) + 9; k / 2 > way - 0.2; k--) {
    const size = near(k / 2 - way)
    TREES[k & 1]!(pen, x((k & 1 ? 1 : -1) * (1.7 + ((k * 0.37) % 0.8)), size), y(size), size * unit)
  }

  const lane = (count: number) => (count % 2 ? 0.52 : -0.52)
  const barrier = (k: number) => {
    // It stands a little behind the place where the duck must have left.
    const size = near(Math.max(-0.3, k - way + 0.1))
    BARRIER(pen, x(lane(hitsBefore(k)), size), y(size), size * 1.2 * unit)
  }
  // Also from far to near. A barrier disappears 0.1 of a beat after its own, just when it has
  // reached the duck's full size.
  for (let k = Math.floor(way) + 4; k >= way - 0.1; k--) barrier(k)
  const side = lane(hitsBefore(beat))
  const moved = after(0.26)
  const at = x(moved < 1 ? ease(-side, side, moved) : side, 1)
  drawRing(pen, view, at, line - 52 * unit, 54 * unit)
  shadow(pen, at, line + 2, 1.2 * unit)
  stride(climber, time)(pen, at, line - Math.abs(Math.sin(time * 11)) * 5 * unit, unit, moved < 1 ? side * 0.4 * (1 - moved) : 0)
}

/** Stars fall in one column after the other; each tap moves the basket on. */
const catchItem: Scene = (pen, view) => {
  const { W, H, unit, way, beat, hits, time, after, scene } = view
  const [ground, rim] = [H * 0.84, H * 0.84 - 104 * unit]
  const x = (column: number) => W * (0.2 + 0.3 * column)
  for (const column of [0, 1, 2])
    box(pen, x(column) - 44 * unit, H * 0.27, 88 * unit, ground - H * 0.27 + 10 * unit, 'rgba(255, 255, 255, .28)', 30 * unit)
  // The column must agree with `columnAsked` in the rules, where `phase_index` takes the place of
  // `k`. A star is at the top one beat early and at the basket's rim on the beat; those higher up
  // are left out.
  for (let k = beat; k < way + 1.6; k++) {
    const y = rim - (k - way) * (rim - H * 0.27)
    if (y > H * 0.27) star(pen, x((k + 1) % 3), y, unit, Math.sin(time * 3 + k) * 0.3)
  }
  // The missed beat is `beat - 1`, so its column, one further on, is simply `beat % 3`. The star
  // falls on below the rim until 0.3 of an interval after its beat.
  if (hits[beat - 1] === false && way - beat + 1 < 0.3) star(pen, x(beat % 3), rim + (way - beat + 1) * 160 * unit, unit)
  drawRing(pen, view, x((beat + 1) % 3), rim, 36 * unit)
  // Taken from the level and not worked out from the beat, because a miss leaves the basket where
  // it is while the stars go on to the next column.
  const column = scene.run.level.basket_col
  const moved = after(0.22)
  // One column back, going round: a basket now in column 0 came from 2 and slides across the whole
  // width.
  const from = (column + 2) % 3
  const at = moved < 1 ? ease(x(from), x(column), moved) : x(column)
  shadow(pen, at, ground + 3, 1.2 * unit)
  stride(runner, moved < 1 ? time * 2 : 0)(pen, at, ground, 0.86 * unit)
  basket(pen, at, rim + 14 * unit, unit)
}

/** The duck bounces: each time it comes down, the platform must turn its soft side up. */
const flipPlatform: Scene = (pen, view) => {
  const { W, H, unit, way, beat, hitsBefore, after } = view
  const [line, x] = [H * 0.74, W / 2]
  const share = way - Math.floor(way)
  // A parabola that is 0 on the beat and 1 halfway, where the duck is `H * 0.26` above the
  // platform.
  const up = 4 * share * (1 - share) * H * 0.26
  const turn = after(0.3)
  // During the first half of the turn the old side still shows, so the count is shifted by one.
  // The colours change at 0.5, when the cosine is 0 and the platform is at its thinnest.
  const isSoft = (hitsBefore(beat) + (turn < 0.5 ? 1 : 0)) % 2 === 0
  const thick = Math.max(0.12, Math.abs(Math.cos(Math.PI * turn)))
  // The remainder is taken twice because `%` keeps the sign: an offset of -0.36 at `way` 0 becomes
  // 0.64, and the cloud stays within the height.
  for (const [offset, size] of [
    [-0.36, 0.7],
    [0.34, 0.6],
  ] as const)
    for (let i = 0; i < 3; i++) {
      // Clouds sink by: the duck gets higher and higher.
      const y = ((((i * 0.37 + offset + way * 0.12) % 1) + 1) % 1) * H
      paintOval(pen, x + offset * W, y, 40 * size * unit, 13 * size * unit, 'rgba(255, 255, 255, .45)')
    }
  shadow(pen, x, line + 34 * unit, 2.4 * unit)
  pen.save()
  pen.translate(x, line + 12 * unit)
  pen.scale(unit, unit * thick)
  const shape = 'M-66 -14H66Q76 -14 76 -4V4Q76 14 66 14H-66Q-76 14 -76 4V-4Q-76 -14 -66 -14Z'
  paintPath(pen, shape, { fill: isSoft ? '#75C9B7' : '#F8D36B' })
  paintPath(pen, 'M-64 -10H64V-3H-64Z', { fill: 'rgba(255, 255, 255, .5)' })
  paintPath(pen, shape, { line: INK, width: 4 })
  pen.restore()
  drawRing(pen, view, x, line - 46 * unit, 48 * unit)
  stride(climber, way)(pen, x, line - up, unit, 0.14 * Math.sin(2 * Math.PI * way))
}

/** The hand of a large clock goes round once a beat, and the egg lies at the top. */
const timeGrab: Scene = (pen, view) => {
  const { W, H, unit, way, row, after, time } = view
  const [x, y, r] = [W / 2, H * 0.52, 112 * unit]
  shadow(pen, x, y + r + 44 * unit, 3.4 * unit)
  paintOval(pen, x, y, r + 12 * unit, r + 12 * unit, INK)
  paintOval(pen, x, y, r + 8 * unit, r + 8 * unit, '#F8D36B')
  paintOval(pen, x, y, r - 4 * unit, r - 4 * unit, '#FFFDF8')
  // The window as an angle, laid on both sides of the top. A window of 0.1 in an interval of 1
  // would give 36 degrees each way.
  const zone = (2 * Math.PI * row.window) / row.interval
  pen.beginPath()
  pen.moveTo(x, y)
  pen.arc(x, y, r - 4 * unit, -Math.PI / 2 - zone, -Math.PI / 2 + zone)
  pen.fillStyle = 'rgba(52, 178, 128, .3)'
  pen.fill()
  for (let hour = 0; hour < 12; hour++) {
    const angle = (hour * Math.PI) / 6
    paintOval(
      pen,
      x + Math.sin(angle) * r * 0.82,
      y - Math.cos(angle) * r * 0.82,
      (hour % 3 ? 3 : 5) * unit,
      (hour % 3 ? 3 : 5) * unit,
      '#B9824F',
    )
  }
  // Sine for x and minus cosine for y put angle 0 at the top and turn clockwise, so the hand
  // points at the egg at whole values of `way`.
  const angle = 2 * Math.PI * way
  pen.strokeStyle = INK
  pen.lineCap = 'round'
  pen.lineWidth = 8 * unit
  pen.beginPath()
  pen.moveTo(x - Math.sin(angle) * 16 * unit, y + Math.cos(angle) * 16 * unit)
  pen.lineTo(x + Math.sin(angle) * r * 0.66, y - Math.cos(angle) * r * 0.66)
  pen.stroke()
  paintOval(pen, x, y, 10 * unit, 10 * unit, INK)
  const [taken, ground] = [after(0.45), H * 0.88]
  // For 0.45 seconds after a hit the egg flies to the duck and shrinks to 0.6 of its size, and the
  // top of the clock stays empty. Then the next egg lies there.
  if (taken < 1) egg(pen, ease(x, W * 0.2, taken), ease(y - r, ground - 50 * unit, taken), unit * (1 - 0.4 * taken), taken * 4)
  else egg(pen, x, y - r, unit * (1 + 0.05 * Math.sin(time * 6)))
  drawRing(pen, view, x, y - r, 32 * unit)
  shadow(pen, W * 0.2, ground + 3, unit)
  stride(runner, 0)(pen, W * 0.2, ground - Math.sin(Math.PI * taken) * 10 * unit, 0.86 * unit)
}

/** Ways that lead into the distance need hills there; the others stand before them. */
export const CRESTS: Record<string, number> = { turn_run: 0.3, dodge_runner: 0.385 }

/**
 * The keys are spelt like the level modes that the rules compare with. As any string is allowed as
 * a key, the type check does not notice a misspelt one.
 */
export const SCENES: Record<string, Scene> = {
  charge_jump: chargeJump,
  turn_run: turnRun,
  rhythm_tap: rhythmTap,
  gravity_flip: gravityFlip,
  stack_tower: stackTower,
  launch_target: launchTarget,
  dodge_runner: dodgeRunner,
  catch_item: catchItem,
  flip_platform: flipPlatform,
  time_grab: timeGrab,
}
