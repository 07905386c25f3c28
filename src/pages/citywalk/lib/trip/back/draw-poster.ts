/** A trip on a picture that its member saves and shows around, 600 wide and 960 high. */
import type { TripItem, TripPlan, TripPlanDetail } from '@/api/modules/trip'
import { rowsOf } from '@/utils/fields'
import { textsOf, type TextKeys } from '@/utils/i18n'
import { distanceBetween } from '@/utils/location'
import { getAppName } from '@/subjects/share/brand'
import {
  breakLines,
  DISPLAY_FONT,
  drawText,
  drawWhole,
  fillDisc,
  fillRect,
  fillRounded,
  gradient,
  measure,
  type Context,
  type Picture,
  type TextStyle,
} from '@/subjects/share/canvas'
import type { KnownTrip } from '../package'
import { kmThrough, pointOf, sayKind, stopsIn } from '../plan'
import { outlineOf } from './outline'
import './texts-poster'

export const POSTER = { width: 600, height: 960 }
export const sayOfPoster = textsOf('tripPoster')
const say = sayOfPoster

const INK = '#2A1C00'
const BROWN = '#6B4E16'
const TEXT = '#1F2329'
const GREY = '#8A9099'
const LEFT = 40

const font = (size: number, isBold = false) => `${isBold ? 'bold ' : ''}${size}px ${DISPLAY_FONT}`
const write = (ctx: Context, text: string, x: number, y: number, size: number, colour: string, more: Partial<TextStyle> = {}) =>
  drawText(ctx, text, x, y, { font: font(size), colour, ...more })

/** Written smaller where it would be wider. */
function writeWhole(ctx: Context, text: string, x: number, y: number, width: number, most: number, colour: string, isBold = false) {
  const size = Math.floor(most * Math.min(1, width / measure(ctx, text, font(most, isBold))))
  write(ctx, text, x, y, size, colour, { font: font(size, isBold) })
}

/** Ends in "…" where it would be wider. */
function writeWithin(ctx: Context, text: string, x: number, y: number, width: number, size: number, colour: string, isBold = false) {
  ctx.font = font(size, isBold)
  const [line = ''] = breakLines(ctx, text, width, 1)
  write(ctx, line, x, y, size, colour, { font: font(size, isBold) })
}

export const posterTitle = (plan: TripPlan | undefined): string =>
  plan ? say('shareTitle', { city: plan.city, n: Number(plan.days) || 1 }) : say('myTrip')

const PACES: Record<string, TextKeys['tripPoster']> = { slow: 'relaxed', relaxed: 'relaxed', fast: 'packed', packed: 'packed' }
const factsOf = ({ start_date, days, people, pace }: TripPlan) =>
  say('facts', {
    date: start_date ?? '',
    days: Number(days) || 1,
    people: Number(people) || undefined,
    pace: say(PACES[pace] ?? 'standard'),
  })

const BOX = { top: 186, width: 160, height: 104, inset: 20, step: 176 }
function drawFigures(ctx: Context, { plan, isKept, ledger_total_yuan }: KnownTrip, ready: string): void {
  const figures = [
    [String(Number(plan.progress_stops) || 0), say('stops')],
    [isKept ? '–' : `¥${(Number(ledger_total_yuan) || 0).toFixed(2)}`, say('spent')],
    [ready, say('checklist')],
  ] as const
  figures.forEach(([figure, label], index) => {
    const x = LEFT + BOX.step * index
    fillRounded(ctx, x, BOX.top, BOX.width, BOX.height, 16, 'rgba(255,255,255,0.72)')
    writeWhole(ctx, figure, x + BOX.inset, BOX.top + 50, BOX.width - 2 * BOX.inset, 34, INK, true)
    write(ctx, label, x + BOX.inset, BOX.top + 82, 20, BROWN)
  })
}

const LAND = '#E3ECDD'
const WAY = { top: 298, width: 520, height: 84 }
function drawWay(ctx: Context, stops: TripItem[]): void {
  const places = stops.flatMap((stop) => pointOf(stop) ?? [])
  if (places.length < 2) return
  fillRounded(ctx, LEFT, WAY.top, WAY.width, WAY.height, 14, LAND)

  const at = outlineOf(places, 496, 60).map(({ x, y }) => [LEFT + 12 + x, WAY.top + 10 + y] as const)
  // A street with the way on it.
  ctx.setLineJoin('round')
  for (const [width, colour] of [
    [7, '#FFFFFF'],
    [3, '#0F6B5C'],
  ] as const) {
    ctx.beginPath()
    at.forEach(([x, y], index) => (index ? ctx.lineTo(x, y) : ctx.moveTo(x, y)))
    ctx.setStrokeStyle(colour)
    ctx.setLineWidth(width)
    ctx.stroke()
  }
  const dot = ([x, y]: readonly [number, number], r: number, colour: string) => {
    fillDisc(ctx, x, y, r + 1, '#FFFFFF')
    fillDisc(ctx, x, y, r, colour)
  }
  at.slice(1, -1).forEach((place) => dot(place, 3, '#F5A623'))
  dot(at[0]!, 4, '#B8860B')
  dot(at.at(-1)!, 4, '#C0392B')

  const straight = places.slice(1).reduce((metres, place, index) => metres + distanceBetween(places[index]!, place), 0)
  // Some servers tell no distances.
  const label = say('route', { km: kmThrough(stops) || Math.round(straight / 100) / 10, n: places.length })
  const wide = measure(ctx, label, font(18)) + 16
  fillRounded(ctx, 554 - wide, WAY.top + 6, wide, 28, 8, LAND)
  write(ctx, label, 546, WAY.top + 26, 18, '#4F5F52', { align: 'right' })
}

const noteOf = (stop: TripItem) =>
  [sayKind(stop), Number(stop.stay_min) && say('stay', { n: Number(stop.stay_min) })].filter(Boolean).join(' · ')

/** Three days with five stops each at most, and none that would reach the foot. Answers where they end. */
function drawDays(ctx: Context, days: TripPlanDetail['days']): number {
  let y = 424
  for (const { day_index, trip_date, items } of rowsOf(days).slice(0, 3) as TripPlanDetail['days']) {
    if (!rowsOf(items).length) continue
    if (y > 780) break
    write(ctx, say('day', { n: day_index }), LEFT, y, 28, TEXT, { font: font(28, true) })
    write(ctx, trip_date ?? '', 150, y, 22, GREY)
    y += 34
    for (const stop of items.slice(0, 5)) {
      if (y > 810) break
      fillDisc(ctx, 50, y - 8, 6, '#E9B949')
      writeWithin(ctx, stop.name, 72, y, 300, 24, TEXT)
      write(ctx, stop.arrive_time ?? '', 560, y, 20, GREY, { align: 'right' })
      y += 22
      write(ctx, noteOf(stop), 72, y, 19, GREY)
      y += 30
    }
    y += 12
  }
  return y
}

const FOOT = 850
/** Above the foot where the days leave room, else it looks over the figures, beside the line of facts. */
const SMALL = { x: 468, y: 104, size: 96 }
const [LEAST, MOST] = [110, 200]

/** `ready` says how much is packed. */
export function drawPoster(ctx: Context, trip: KnownTrip, ready: string, duck?: Picture): void {
  const { width, height } = POSTER
  fillRect(ctx, 0, 0, width, height, '#FFFFFF')
  const room = Math.min(MOST, FOOT - drawDays(ctx, trip.days))
  const isLarge = room >= LEAST
  if (duck && isLarge) drawWhole(ctx, duck, width - LEFT - room, FOOT - room, room, room)

  fillRect(ctx, 0, 0, width, 340, gradient(ctx, [0, 0], [width, 340], '#FFF3D1', '#FFE2A8'))
  writeWithin(ctx, posterTitle(trip.plan), LEFT, 96, 520, 46, INK, true)
  writeWhole(ctx, factsOf(trip.plan), LEFT, 140, duck && !isLarge ? SMALL.x - LEFT : 520, 24, BROWN)
  if (duck && !isLarge) drawWhole(ctx, duck, SMALL.x, SMALL.y, SMALL.size, SMALL.size)
  drawFigures(ctx, trip, ready)
  drawWay(ctx, stopsIn(trip.days))

  fillRect(ctx, 0, FOOT, width, height - FOOT, '#F4F5F7')
  write(ctx, say('foot'), LEFT, 894, 24, TEXT)
  writeWhole(ctx, say('footNote'), LEFT, 926, 520, 20, GREY)
  write(ctx, getAppName(), 560, 898, 22, '#B8860B', { align: 'right', font: font(22, true) })
}
