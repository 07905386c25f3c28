/** What lies around the road: sky, hills, meadow and trees, in other colours on each track. */
import { backdrop, INK, paintGoldEgg, paintOnce, paintOval, paintPath, type Context, type Stamp } from '@/game-kit/canvas/pictures'
import { flowersIn, gradient, treeIn } from '@/game-kit/canvas/scenery'
import type { RaceView } from './view'

/**
 * The pairs for sky, meadow and road go to a gradient in this order. The two hills are layers, the
 * second painted over the first, and every third plant takes the second stamp of its pair.
 */
export interface RaceLook {
  sky: [string, string]
  hills: [string, string]
  meadow: [string, string]
  road: [string, string]
  edge: string
  dash: string
  trees: [Stamp, Stamp]
  flowers: [Stamp, Stamp]
}
const LOOKS: Record<string, RaceLook> = {
  'sunny-loop': {
    sky: ['#A9DCE6', '#FBF1D6'],
    hills: ['#BBD9C6', '#9CC8A6'],
    meadow: ['#B4D6A4', '#7DB488'],
    road: ['#F2E2B8', '#F9ECC9'],
    edge: '#F2B84B',
    dash: '#E3C88F',
    trees: [treeIn('#5FA274'), treeIn('#79B37E')],
    flowers: [flowersIn('#FFFFFF'), flowersIn('#FFD3C2')],
  },
  'river-s': {
    sky: ['#93CFEA', '#EAF7F0'],
    hills: ['#A8D8D6', '#83C3C1'],
    meadow: ['#A5DBC8', '#67B2A6'],
    road: ['#E7E6D6', '#F5F2E4'],
    edge: '#62C7D8',
    dash: '#C5C6AC',
    trees: [treeIn('#3F9C93'), treeIn('#6BB79E')],
    flowers: [flowersIn('#FFFFFF'), flowersIn('#BDEBFF')],
  },
  'cloud-ridge': {
    sky: ['#C3BEEE', '#FFE7D3'],
    hills: ['#CDC3E8', '#B3A8DA'],
    meadow: ['#CFC9EA', '#9F94CB'],
    road: ['#F5E4DA', '#FDF2E8'],
    edge: '#FFB66E',
    dash: '#E6C7B4',
    trees: [treeIn('#8577BE'), treeIn('#E79DB4')],
    flowers: [flowersIn('#FFFFFF'), flowersIn('#FFD98F')],
  },
}
export const lookOf = (track: string): RaceLook => LOOKS[track] ?? LOOKS['sunny-loop']!

const CLOUDS =
  'M26 136C28 122 46 120 51 130C58 116 78 120 80 135C92 138 92 154 81 155H27C14 155 14 138 26 136ZM306 112C308 102 320 101 323 108C328 98 342 101 343 111C352 114 352 124 344 125H306C296 125 297 113 306 112Z'

/**
 * The theme is one string, track id and horizon with a space between them, so an id must not
 * contain a space.
 */
const ground = backdrop((pen, W, H, theme) => {
  const [track = '', horizon = '0'] = theme.split(' ')
  const { sky, meadow } = lookOf(track)
  const edge = Number(horizon)
  pen.fillStyle = gradient(pen, 0, edge, ...sky)
  // One px more than the sky needs, so that no gap shows at the horizon; the meadow is painted
  // over it afterwards.
  pen.fillRect(0, 0, W, edge + 1)
  paintOval(pen, W * 0.76, edge * 0.74, W * 0.07, W * 0.07, '#FFF6D8')
  pen.save()
  // The clouds are drawn for a sky 375 wide and 214 high and stretch with the real one: at W = 750
  // and a horizon of 214, the point 51,130 lands at 102,130.
  pen.scale(W / 375, edge / 214)
  pen.globalAlpha = 0.85
  paintPath(pen, CLOUDS, { fill: '#FFFFFF' })
  pen.restore()
  pen.fillStyle = gradient(pen, edge, H, ...meadow)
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
      // Both waves run a whole number of times across W, so the left and right ends have the same
      // height and copies join without a step. The outline stays between 0.04 and 0.94 of H.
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
  // `%` keeps the minus sign in JavaScript, hence the second round: a heading of 0.1 gives -0.4,
  // then 0.6, so 225 px at W = 375. The copies then begin at -150 and 225 and together fill the
  // whole width.
  const shift = ((((-heading * HILLS_A_LAP) % 1) + 1) % 1) * W
  context.save()
  context.translate(shift - W, Math.round(horizon) - high + 2)
  hills(context, W, high, track)
  context.translate(W, 0)
  hills(context, W, high, track)
  context.restore()
}

/** A box on its corner, with the egg that may be in it. 64 high. */
export const itemBox = paintOnce(72, 72, (pen) => {
  paintPath(pen, 'M31 8Q36 3 41 8L64 31Q69 36 64 41L41 64Q36 69 31 64L8 41Q3 36 8 31Z', {
    fill: '#F8D36B',
    line: INK,
    width: 4,
  })
  paintPath(pen, 'M36 16L56 36L36 56L16 36Z', { fill: '#FFF3DC' })
  // Moves the origin for the egg, so whatever is painted after it is shifted as well.
  pen.translate(26, 24)
  paintGoldEgg(pen, 24)
})
