/** What all ten levels share on the canvas: sky and ground in the level's colours, the ring that closes on the beat, and how far one is. */
import { backdrop, paintOval, paintPath, type Context } from '@/game-kit/canvas/pictures'
import { gradient } from '@/game-kit/canvas/scenery'
import { ONE_TAP_LEVELS, type OneTapLevel } from './levels'
import { rowOf, type OneTapRun } from './rules'

/** Colours of the sky's upper and lower edge, of hills, ground and its edge. */
const PALETTES = [
  ['#A9DCE6', '#FBF1D6', '#BBD9C6', '#9CC8A6', '#7DB488'],
  ['#93CFEA', '#EAF7F0', '#B4DDDA', '#8CCBC6', '#62AFA8'],
  ['#FFD6B5', '#FFF5E1', '#F6D3B0', '#EDBE93', '#D89B6C'],
  ['#5563A8', '#C9C4EC', '#8A8FCB', '#7478BB', '#5B5F9F'],
  ['#C8C3F0', '#FFE9DC', '#D3C7EA', '#BDB0DF', '#9C8FC8'],
] as const
export const paletteOf = (level: number) => PALETTES[level % PALETTES.length]!

/** A run, and what only the picture needs to know of it. */
export interface OneTapScene {
  run: OneTapRun
  /** Whether each beat of this level was hit. */
  hits: boolean[]
  /** Seconds since the last beat was judged. */
  since: number
  /** Seconds until the level begins, while its name is shown. */
  waits: number
  /** It was lost just now. */
  again: boolean
}

export interface View {
  W: number
  H: number
  /** Pictures are drawn for a phone 375 wide. */
  unit: number
  row: OneTapLevel
  /** Seconds of this level. */
  time: number
  /** The beats that have gone by: the fifth is due when it is 4. */
  way: number
  /** The beat that is waited for. */
  beat: number
  hits: boolean[]
  /** How many were hit before a beat; those still to come count as hit. */
  hitsBefore: (beat: number) => number
  /** From 0, when the last beat was hit, to 1. After a miss it stays 1. */
  after: (seconds: number) => number
  scene: OneTapScene
  /** A tap counts now. */
  asks: boolean
}

export function viewOf(scene: OneTapScene, W: number, H: number, ahead: number, isBefore: boolean): View {
  const { hits, since, waits, run } = scene
  const row = rowOf(run.level)
  const asks = !isBefore && waits <= 0 && run.level.status === 'running'
  const time = run.level.elapsed + (asks ? ahead : 0)
  const wasHit = hits.at(-1) === true
  return {
    W,
    H,
    unit: W / 375,
    row,
    time,
    way: (time - row.lead_in) / row.interval,
    beat: hits.length,
    hits,
    hitsBefore: (beat) => hits.slice(0, beat).filter(Boolean).length + Math.max(0, beat - hits.length),
    after: (seconds) => (wasHit ? Math.min(1, (since + ahead) / seconds) : 1),
    scene,
    asks,
  }
}

const sky = backdrop((pen, W, H, theme) => {
  const [level, crest] = theme.split(' ').map(Number) as [number, number]
  const [upper, lower, hills, meadow] = paletteOf(level)
  pen.fillStyle = gradient(pen, 0, H * (crest + 0.06), upper, lower)
  pen.fillRect(0, 0, W, H)
  pen.scale(W / 375, W / 375)
  const below = (H * 375) / W
  paintOval(pen, 292, below * Math.min(0.27, crest - 0.06), 27, 27, 'rgba(255, 246, 216, .9)')
  pen.beginPath()
  for (const [x, y, size] of [
    [70, 0.3, 1],
    [212, 0.235, 0.62],
  ] as const)
    for (const [dx, dy, r] of [
      [-20, 5, 10],
      [-8, -4, 13],
      [9, -6, 15],
      [22, 4, 11],
      [2, 6, 10],
    ] as const) {
      pen.moveTo(x + dx * size, below * y + dy * size)
      pen.arc(x + dx * size, below * y + dy * size, r * size, 0, 2 * Math.PI)
    }
  pen.fillStyle = 'rgba(255, 255, 255, .75)'
  pen.fill()
  pen.translate(0, below * crest - 196)
  paintPath(pen, `M0 196C50 150 104 168 150 190C206 146 300 150 375 196V${below + 196}H0Z`, { fill: hills })
  paintPath(pen, `M0 214C80 186 140 198 188 208C240 188 310 190 375 212V${below + 196}H0Z`, { fill: meadow })
})
/** `crest` is where the hills end and the ground begins, as a part of the canvas's height. */
export const drawSky = (pen: Context, { W, H, scene }: View, crest = 0.66): void =>
  sky(pen, W, H, `${scene.run.level.level_index % PALETTES.length} ${crest}`)

const [SOON, NOW] = ['rgba(255, 255, 255, .9)', '#34B280']
/** The same in every level: it closes on the place that matters, and turns green while a tap hits. */
export function drawRing(pen: Context, { way, beat, row, unit, asks }: View, x: number, y: number, radius: number): void {
  if (!asks) return
  const timeLeft = (beat - way) * row.interval
  const isNow = Math.abs(timeLeft) <= row.window
  const colour = isNow ? NOW : SOON
  pen.lineWidth = 4 * unit
  pen.strokeStyle = 'rgba(74, 43, 22, .16)'
  pen.beginPath()
  pen.arc(x, y + 2 * unit, radius, 0, 2 * Math.PI)
  pen.stroke()
  pen.strokeStyle = colour
  pen.beginPath()
  pen.arc(x, y, radius, 0, 2 * Math.PI)
  pen.stroke()
  if (isNow) {
    pen.fillStyle = 'rgba(52, 178, 128, .22)'
    pen.fill()
  }
  if (timeLeft <= 0 || timeLeft > row.interval) return
  pen.lineWidth = 3 * unit
  pen.beginPath()
  pen.arc(x, y, radius * (1 + (1.7 * timeLeft) / row.interval), 0, 2 * Math.PI)
  pen.stroke()
}

/** Ten dots for the levels, and the hits of this one. */
export function drawProgress(pen: Context, { W, unit, row }: View, { cleared_levels, level }: OneTapRun): void {
  const y = 126 * unit
  const dot = (x: number, size: number, colour: string) => paintOval(pen, x, y, size * unit, size * unit, colour)
  ONE_TAP_LEVELS.forEach((_, i) => {
    const x = W / 2 + (i - (ONE_TAP_LEVELS.length - 1) / 2) * 15 * unit
    if (i > level.level_index) return dot(x, 4.5, 'rgba(255, 255, 255, .8)')
    const isWon = i < cleared_levels
    dot(x, isWon ? 4.5 : 6, '#8A5200')
    dot(x, isWon ? 3 : 3.8, isWon ? '#FFBC38' : '#FFFFFF')
  })
  pen.font = `bold ${22 * unit}px "Pembrik Num", sans-serif`
  pen.textAlign = 'center'
  pen.textBaseline = 'middle'
  pen.lineJoin = 'round'
  pen.lineWidth = 5 * unit
  pen.strokeStyle = '#8A5200'
  pen.fillStyle = '#FFFFFF'
  const text = `${level.success_count} / ${row.target}`
  pen.strokeText(text, W / 2, y + 25 * unit)
  pen.fillText(text, W / 2, y + 25 * unit)
}
