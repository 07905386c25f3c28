/**
 * The duck of the games, as high as one asks, standing on x and y. Each gives the two halves of a stride:
 *   const strides = duckFromBehind(130, '#2563EB')          the scarf in any colour tells players apart
 *   strides[Math.floor(time * 8) % 2]!(context, x, y, scale, angle)
 */
import { INK, paintOnce, paintOval, paintPath, type Context, type Stamp } from './pictures'

const SCARF = '#128270'
const [WHITE, SHADE, ORANGE, SHADOW] = ['#FFFDF8', '#F1E1CA', '#FF9D33', 'rgba(0, 0, 0, .24)']

/** The mascot is drawn on a sheet of this size; between curl and feet lie 226 of it. */
const [SHEET, TALL, GROUND] = [268, 226, 242] as const

/**
 * Even about x = 120: its sides at 51 and 189 both lie 69 away. So both views can share it, and a
 * part mirrored by `at` with x 240 lands in the matching place.
 */
const BODY =
  'M120 26C158 26 185 50 185 84C185 99 179 111 170 119C182 131 189 147 189 164C189 194 161 210 120 210C79 210 51 194 51 164C51 147 58 131 70 119C61 111 55 99 55 84C55 50 82 26 120 26Z'
const SCARF_ROUND = 'M68 113C86 127 154 127 172 113C179 119 180 127 175 132C152 145 88 145 65 132C60 127 61 119 68 113Z'
const CURL = 'M111 30C103 20 107 8 120 5C132 3 140 11 136 18C133 23 126 21 126 16C121 19 122 25 127 30Z'
/**
 * Drawn around its own 0, 0, like WING, so that `at` turns it on the spot instead of swinging it
 * round the sheet's corner.
 */
const FOOT = 'M-7 -10C-9 -1 -21 2 -21 9C-21 14 -14 14 -10 12C-6 16 4 16 8 12C13 15 20 13 19 8C18 2 8 -1 7 -10Z'
/**
 * Left open, without a Z: the fill closes by itself, but no line runs across the shoulder.
 */
const WING = 'M-11 2C-20 12 -24 24 -22 34C-25 38 -22 43 -18 43C-18 49 -12 51 -8 48C2 44 11 30 12 6'

const duck = (height: number, paint: (pen: Context) => void): Stamp => {
  const k = height / TALL
  // The scale comes first, so 14 and 12 count in the drawing's units. The body's middle, 120,
  // lands on 134, half the sheet.
  const draw = (pen: Context) => {
    pen.scale(k, k)
    pen.translate(14, 12)
    paint(pen)
  }
  // For a height of 130, k is about 0.575: the sheet is some 154 px square, and the point (77,
  // 139) at the feet comes to lie at x and y.
  return paintOnce(SHEET * k, SHEET * k, draw, [134 * k, GROUND * k])
}

/** Draws in a place of its own: moved, turned by degrees, and mirrored where `flip` is -1. */
function at(pen: Context, x: number, y: number, degrees: number, flip: 1 | -1, paint: () => void) {
  pen.save()
  // The last step acts on the shape first: it is mirrored, then turned, then moved. With x 240,
  // flip -1 and no turn, 92 comes to 148.
  pen.translate(x, y)
  pen.rotate((degrees * Math.PI) / 180)
  pen.scale(flip, 1)
  paint()
  pen.restore()
}

function cloth(pen: Context, path: string, colour: string, isBehind = false) {
  // The shade is laid over the colour, so it darkens whatever scarf a player wears. An empty
  // `fill` paints nothing and leaves only the line.
  paintPath(pen, path, { fill: colour })
  paintPath(pen, path, { fill: isBehind ? SHADOW : '', line: INK })
}

/** Running away from us, its face to the right. With `wings: false` the game draws its own. */
export const duckFromBehind = (height: number, scarf = SCARF, { wings = true } = {}): [Stamp, Stamp] => {
  // `left` and `right` lower a foot by so many units, or lift it when negative. Painting goes from
  // back to front: the body hides the tops of the feet and the root of the beak.
  const pose = (left: number, right: number) =>
    duck(height, (pen) => {
      at(pen, 0, left, 0, 1, () =>
        paintPath(pen, 'M92 192C80 200 74 212 78 222C84 230 102 229 108 221C113 212 112 202 108 194Z', { fill: ORANGE, line: INK }),
      )
      at(pen, 240, right, 0, -1, () =>
        paintPath(pen, 'M92 192C80 200 74 212 78 222C84 230 102 229 108 221C113 212 112 202 108 194Z', { fill: ORANGE, line: INK }),
      )
      paintPath(pen, 'M176 80C190 74 206 78 213 87C216 95 206 101 196 101C190 106 182 106 176 102Z', { fill: ORANGE, line: INK })
      paintPath(pen, CURL, { fill: WHITE, line: INK })
      paintPath(pen, BODY, { fill: WHITE })
      paintPath(
        pen,
        'M55 84C55 99 61 111 70 119C58 131 51 147 51 164C51 194 79 210 120 210C140 210 158 206 170 198C150 202 122 201 102 194C78 186 68 172 70 156C72 142 78 132 88 124C76 114 70 100 70 84C70 64 80 46 96 31C70 38 55 58 55 84Z',
        { fill: SHADE },
      )
      paintOval(pen, 171, 97, 8, 6.5, '#FFB8A0')
      paintPath(pen, 'M164 73C166 69 172 69 174 73', { line: INK })
      // The outline waits until the shade is down, which would otherwise cover its inner half.
      paintPath(pen, BODY, { line: INK })
      if (wings) {
        const wing = 'M64 146C44 140 24 142 10 154C5 160 10 167 17 165C13 172 20 178 27 174C31 181 40 180 46 175C58 172 68 166 74 158'
        paintPath(pen, wing, { fill: '#F6EAD6', line: INK })
        at(pen, 240, 0, 0, -1, () => paintPath(pen, wing, { fill: WHITE, line: INK }))
      }
      const tail = 'M99 199C94 183 103 168 118 160C121 158 125 160 125 164C138 170 146 185 140 199C131 207 108 207 99 199Z'
      paintPath(pen, tail, { fill: WHITE, line: INK })
      cloth(pen, 'M78 126C62 116 44 116 30 106C24 112 28 120 34 122C26 128 30 138 40 138C54 142 68 142 80 138Z', scarf, true)
      cloth(pen, SCARF_ROUND, scarf)
    })
  // One foot is 12 up while the other is 2 down, then the reverse. Both stamps share one standing
  // point, so switching makes no jump. Keep the pair: each call makes new stamps that must be
  // painted again.
  return [pose(-12, 2), pose(2, -12)]
}

/** Running to the right; `mirrored` turns it round. */
export const duckFromSide = (height: number, scarf = SCARF): [Stamp, Stamp] => {
  const pose = (feet: [x: number, y: number, degrees: number][]) =>
    duck(height, (pen) => {
      // Leans all that follows, the feet too, about 7 degrees forward around the body's middle.
      pen.translate(120, 120)
      pen.rotate(0.12)
      pen.translate(-120, -120)
      const tail = 'M176 186C196 187 211 176 214 160C215 152 207 149 201 154C198 146 188 147 186 154L172 162Z'
      at(pen, 240, 2, 0, -1, () => paintPath(pen, tail, { fill: SHADE, line: INK }))
      for (const [x, y, degrees] of feet) at(pen, x, y, degrees, 1, () => paintPath(pen, FOOT, { fill: ORANGE, line: INK }))
      paintPath(pen, CURL, { fill: WHITE, line: INK })
      // The far wing goes before the body, which covers its shoulder; the near one follows after
      // the scarf.
      at(pen, 172, 146, -64, -1, () => paintPath(pen, WING, { fill: WHITE, line: INK }))
      paintPath(pen, BODY, { fill: WHITE })
      paintPath(
        pen,
        'M185 84C185 99 179 111 170 119C182 131 189 147 189 164C189 194 161 210 120 210C94 210 73 204 61 192C82 199 104 200 126 198C156 195 171 182 171 162C171 147 164 134 152 124C166 114 174 100 174 82C174 64 167 50 156 38C174 47 185 63 185 84Z',
        { fill: SHADE },
      )
      paintPath(pen, BODY, { line: INK })
      cloth(pen, SCARF_ROUND, scarf)
      at(pen, -2, -6, 0, 1, () => {
        cloth(pen, 'M72 128C58 122 44 126 30 120C28 130 30 138 36 144C50 146 62 142 74 138Z', scarf, true)
        cloth(pen, 'M70 122C76 118 86 122 86 130C86 138 76 142 70 138C65 134 65 126 70 122Z', scarf)
      })
      at(pen, 104, 150, 52, 1, () => paintPath(pen, WING, { fill: WHITE, line: INK }))
      // The eyes lie 32 to either side of 132, where the beak sits too, not of 120: this shift
      // turns the face the way it runs.
      for (const [x, cheek] of [
        [100, 87],
        [164, 171],
      ] as const) {
        paintOval(pen, cheek, 101, 8, 6, '#FFB8A0')
        paintOval(pen, x, 82, 7.2, 8.8, INK)
        paintOval(pen, x + 2.5, 78.6, 2.7, 2.7, '#FFFFFF')
      }
      at(pen, 132, 98, 0, 1, () => {
        paintPath(pen, 'M-17 7C-16 22 -8 28 0 28C8 28 16 22 17 7Z', { fill: '#8C3A1E', line: INK })
        paintPath(pen, 'M-29 -1C-24 -8 -13 -11 0 -11C13 -11 24 -8 29 -1C31 4 25 7 19 8C8 11 -8 11 -19 8C-25 7 -31 4 -29 -1Z', {
          fill: ORANGE,
          line: INK,
        })
      })
    })
  // The feet are 76 apart in full stride, then 28 apart as they pass.
  return [
    pose([
      [80, 204, 62],
      [156, 215, -20],
    ]),
    pose([
      [104, 216, 24],
      [132, 212, -6],
    ]),
  ]
}
