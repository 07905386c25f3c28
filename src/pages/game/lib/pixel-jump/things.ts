/** What stands, hovers and lies on the course. Each stamp is placed by the middle of its lower edge, but for drones: by their middle. */
import { INK, paintOnce, paintOval, paintPath, type Context, type Stamp } from '@/game-kit/canvas/pictures'

const lineOf = (width: number) => ({ line: INK, width })

/** Two halves of a step. */
export const WALKERS = [0, 1].map((step) =>
  paintOnce(
    44,
    40,
    (pen) => {
      pen.translate(22, 36)
      for (const side of [-1, 1]) {
        const lift = side > 0 === !!step ? 3 : 0
        paintPath(pen, `M${side * 8 - 5} ${-lift}H${side * 8 + 5}V${-6 - lift}H${side * 8 - 5}Z`, { fill: '#5B4A8A', ...lineOf(2) })
      }
      const body = 'M-15 -5V-14C-15 -23 -9 -28 0 -28C9 -28 15 -23 15 -14V-5Z'
      paintPath(pen, body, { fill: '#A98BE0' })
      paintPath(pen, 'M-15 -5V-9H15V-5Z', { fill: '#8567C4' })
      paintPath(pen, body, lineOf(2.2))
      paintOval(pen, 0, -17, 7, 6, '#FFFFFF')
      paintOval(pen, 1.5, -17, 3, 3.4, INK)
      paintPath(pen, 'M0 -28V-32', lineOf(2.2))
      paintOval(pen, 0, -33, 2.6, 2.6, '#F26D5B')
    },
    [22, 36],
  ),
)

/** Two places of its blades. */
export const DRONES = [0, 1].map((turn) =>
  paintOnce(52, 40, (pen) => {
    pen.translate(26, 20)
    for (const side of [-1, 1]) {
      paintPath(pen, `M${side * 10} -2L${side * 16} -9`, lineOf(2.4))
      paintOval(pen, side * 16, -11, turn ? 9 : 5, 2.4, 'rgba(74, 43, 22, .55)')
    }
    const body = 'M-14 0C-14 -8 -8 -10 0 -10C8 -10 14 -8 14 0C14 8 8 12 0 12C-8 12 -14 8 -14 0Z'
    paintPath(pen, body, { fill: '#F58B76' })
    paintPath(pen, 'M-13 4C-8 8 8 8 13 4C11 10 6 12 0 12C-6 12 -11 10 -13 4Z', { fill: '#D9604E' })
    paintPath(pen, body, lineOf(2.2))
    for (const x of [-5, 5]) paintOval(pen, x, -1, 2.3, 3, INK)
    paintPath(pen, 'M-9 -6L-3 -4M9 -6L3 -4', lineOf(2))
  }),
)

const base = (pen: Context, lamp: string) => {
  paintPath(pen, 'M-17 0V-5H17V0Z', { fill: '#7A6A5C', ...lineOf(2) })
  for (const x of [-13, 13]) {
    paintPath(pen, `M${x} -5V-13`, lineOf(3))
    paintOval(pen, x, -15, 3.6, 3.6, lamp)
  }
}
const spark = (paint: (pen: Context) => void) =>
  paintOnce(
    48,
    40,
    (pen) => {
      pen.translate(24, 34)
      paint(pen)
    },
    [24, 34],
  )
const BOLT = 'M-11 -15L-5 -21L-3 -12L3 -20L5 -11L11 -15'
export const SPARKS = {
  off: [spark((pen) => base(pen, '#C9BBA8'))],
  soon: [spark((pen) => base(pen, '#FFC64D')), spark((pen) => base(pen, '#FFF1B7'))],
  on: [0, 1].map((turn) =>
    spark((pen) => {
      paintOval(pen, 0, -14, 22, 14, 'rgba(255, 224, 102, .45)')
      base(pen, '#FFF1B7')
      pen.scale(turn ? -1 : 1, 1)
      paintPath(pen, BOLT, { line: '#E07B00', width: 5.4 })
      paintPath(pen, BOLT, { line: '#FFF6C9', width: 2.4 })
    }),
  ),
} satisfies Record<string, Stamp[]>

export const PAD = paintOnce(
  84,
  34,
  (pen) => {
    pen.translate(42, 28)
    paintPath(pen, 'M-22 0L-14 -6L-22 -6M22 0L14 -6L22 -6M-6 0L6 -6', lineOf(3))
    const top = 'M-35 -5C-35 -12 -30 -14 -24 -14H24C30 -14 35 -12 35 -5Z'
    paintPath(pen, top, { fill: '#F26D5B' })
    paintPath(pen, 'M-10 -7L0 -12L10 -7', { line: '#FFFFFF', width: 2.8 })
    paintPath(pen, top, lineOf(2.2))
  },
  [42, 28],
)

const flag = (colour: string) =>
  paintOnce(
    40,
    60,
    (pen) => {
      pen.translate(10, 56)
      paintPath(pen, 'M0 -46C10 -51 16 -41 27 -46V-28C16 -23 10 -33 0 -28Z', { fill: colour, ...lineOf(2) })
      paintPath(pen, 'M0 0V-48', lineOf(3))
    },
    [10, 56],
  )
/** Not reached yet, and reached. */
export const FLAGS = [flag('#FFFDF8'), flag('#FFBC38')] as const

const STAR = 'M0 -13L3.8 -4.4L13 -3.6L6 2.6L8.2 11.6L0 6.8L-8.2 11.6L-6 2.6L-13 -3.6L-3.8 -4.4Z'
const gate = (isOpen: boolean) =>
  paintOnce(
    96,
    138,
    (pen) => {
      pen.translate(48, 134)
      const arch = 'M-22 0V-62C-22 -80 22 -80 22 -62V0Z'
      paintPath(pen, arch, { fill: isOpen ? '#FFF1B7' : '#8E83A8' })
      if (isOpen) paintOval(pen, 0, -34, 13, 26, '#FFFDF0')
      else paintPath(pen, 'M-11 -72V0M0 -75V0M11 -72V0M-22 -40H22', { line: '#5D5378', width: 3 })
      const frame = 'M-30 0V-64C-30 -96 30 -96 30 -64V0H20V-62C20 -80 -20 -80 -20 -62V0Z'
      paintPath(pen, frame, { fill: isOpen ? '#F6B73C' : '#B9AFCB', ...lineOf(2.4) })
      pen.translate(0, -100)
      pen.scale(1.3, 1.3)
      paintPath(pen, STAR, { fill: isOpen ? '#FFD45E' : '#E4DFEE', ...lineOf(2) })
    },
    [48, 134],
  )
/** Closed, and open. */
export const GATES = [gate(false), gate(true)] as const
