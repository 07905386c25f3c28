/** What lies around the road: sky, hills, meadow and trees, in other colours on each track. */
import { backdrop, INK, paintGoldEgg, paintOnce, paintOval, paintPath, type Context, type Stamp } from '@/utils/canvas-pictures'
import type { RaceView } from './view'

export interface RaceLook {
  sky: [string, string]
  hills: [string, string]
  meadow: [string, string]
  road: [string, string]
  edge: string
  dash: string
  trees: [string, string]
  flowers: [string, string]
}
const LOOKS: Record<string, RaceLook> = {
  'sunny-loop': {
    sky: ['#A9DCE6', '#FBF1D6'],
    hills: ['#BBD9C6', '#9CC8A6'],
    meadow: ['#B4D6A4', '#7DB488'],
    road: ['#F2E2B8', '#F9ECC9'],
    edge: '#F2B84B',
    dash: '#E3C88F',
    trees: ['#5FA274', '#79B37E'],
    flowers: ['#FFFFFF', '#FFD3C2'],
  },
  'river-s': {
    sky: ['#93CFEA', '#EAF7F0'],
    hills: ['#A8D8D6', '#83C3C1'],
    meadow: ['#A5DBC8', '#67B2A6'],
    road: ['#E7E6D6', '#F5F2E4'],
    edge: '#62C7D8',
    dash: '#C5C6AC',
    trees: ['#3F9C93', '#6BB79E'],
    flowers: ['#FFFFFF', '#BDEBFF'],
  },
  'cloud-ridge': {
    sky: ['#C3BEEE', '#FFE7D3'],
    hills: ['#CDC3E8', '#B3A8DA'],
    meadow: ['#CFC9EA', '#9F94CB'],
    road: ['#F5E4DA', '#FDF2E8'],
    edge: '#FFB66E',
    dash: '#E6C7B4',
    trees: ['#8577BE', '#E79DB4'],
    flowers: ['#FFFFFF', '#FFD98F'],
  },
}
export const lookOf = (track: string): RaceLook => LOOKS[track] ?? LOOKS['sunny-loop']!

const CLOUDS =
  'M26 136C28 122 46 120 51 130C58 116 78 120 80 135C92 138 92 154 81 155H27C14 155 14 138 26 136ZM306 112C308 102 320 101 323 108C328 98 342 101 343 111C352 114 352 124 344 125H306C296 125 297 113 306 112Z'

function down(pen: Context, from: number, to: number, [upper, lower]: [string, string]): CanvasGradient {
  const shade = pen.createLinearGradient(0, from, 0, to)
  shade.addColorStop(0, upper)
  shade.addColorStop(1, lower)
  return shade
}

const ground = backdrop((pen, W, H, theme) => {
  const [track = '', horizon = '0'] = theme.split(' ')
  const { sky, meadow } = lookOf(track)
  const edge = Number(horizon)
  pen.fillStyle = down(pen, 0, edge, sky)
  pen.fillRect(0, 0, W, edge + 1)
  paintOval(pen, W * 0.76, edge * 0.74, W * 0.07, W * 0.07, '#FFF6D8')
  pen.save()
  pen.scale(W / 375, edge / 214)
  pen.globalAlpha = 0.85
  paintPath(pen, CLOUDS, { fill: '#FFFFFF' })
  pen.restore()
  pen.fillStyle = down(pen, edge, H, meadow)
  pen.fillRect(0, edge, W, H - edge)
})

/** They close behind themselves, so that one can turn all around. */
const hills = backdrop((pen, W, H, theme) => {
  const { hills: colours } = lookOf(theme)
  colours.forEach((colour, i) => {
    pen.beginPath()
    pen.moveTo(0, H)
    for (let part = 0; part <= 90; part++) {
      const [x, way] = [(W * part) / 90, (2 * Math.PI * part) / 90]
      pen.lineTo(x, H * (i ? 0.62 : 0.36) - H * 0.2 * Math.sin(way * (i + 1) + i) - H * 0.12 * Math.sin(way * 3 + 2 * i))
    }
    pen.lineTo(W, H)
    pen.fillStyle = colour
    pen.fill()
  })
})
/** How often the same hills come by on a lap. */
const HILLS_A_LAP = 4

export function drawSurroundings(context: Context, { W, H, horizon, heading }: RaceView, track: string): void {
  ground(context, W, H, `${track} ${Math.round(horizon)}`)
  const high = Math.round(W * 0.13)
  const shift = ((((-heading * HILLS_A_LAP) % 1) + 1) % 1) * W
  context.save()
  context.translate(shift - W, Math.round(horizon) - high + 2)
  hills(context, W, high, track)
  context.translate(W, 0)
  hills(context, W, high, track)
  context.restore()
}

const once = (make: (colour: string) => Stamp) => {
  const made = new Map<string, Stamp>()
  return (colour: string): Stamp => {
    const stamp = made.get(colour) ?? make(colour)
    made.set(colour, stamp)
    return stamp
  }
}

/** 150 high, standing on its place. */
export const treeIn = once((colour) =>
  paintOnce(
    120,
    160,
    (pen) => {
      pen.translate(56, 150)
      paintOval(pen, 6, 2, 46, 8, 'rgba(43, 60, 60, .16)')
      paintPath(pen, 'M-6 0V-46H6V0Z', { fill: '#9A6B45' })
      pen.translate(-44, -146)
      pen.scale(0.88, 0.88)
      paintPath(pen, 'M50 0C76 0 100 40 100 70C100 99 78 120 50 120C22 120 0 99 0 70C0 40 24 0 50 0Z', { fill: colour })
      paintPath(pen, 'M50 0C30 0 10 30 6 60C18 40 40 26 66 5C61 2 55 0 50 0Z', { fill: 'rgba(255, 255, 255, .16)' })
    },
    [56, 150],
  ),
)

/** 30 high. */
export const flowersIn = once((colour) =>
  paintOnce(
    48,
    40,
    (pen) => {
      pen.translate(22, 32)
      paintPath(pen, 'M-14 4L-10 -12M2 6L3 -18M18 4L15 -11', { line: '#5D8F6B', width: 3.4 })
      paintOval(pen, -10, -14, 6, 6, colour)
      paintOval(pen, 3, -20, 6.6, 6.6, colour)
      paintOval(pen, 15, -13, 5.4, 5.4, colour)
    },
    [22, 36],
  ),
)

/** A box on its corner, with the egg that may be in it. 64 high. */
export const itemBox = paintOnce(72, 72, (pen) => {
  paintPath(pen, 'M36 6Q39 3 42 6L66 30Q70 36 66 42L42 66Q36 70 30 66L6 42Q2 36 6 30L30 6Q33 3 36 6Z', {
    fill: '#F8D36B',
    line: INK,
    width: 4,
  })
  paintPath(pen, 'M36 16L56 36L36 56L16 36Z', { fill: '#FFF3DC' })
  pen.translate(26, 24)
  paintGoldEgg(pen, 24)
})
