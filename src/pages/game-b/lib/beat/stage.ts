/** What the games share that are played to a beat. */
import { roundRectPath } from '@/composables/useGameCanvas'
import { iconStamp, pictureStamp, type Context } from '@/game-kit/canvas/pictures'
import { resolveImageUrl } from '@/utils/server-address'

export const LANE_COLOURS = ['#F6C453', '#7DE2C3', '#8FB4FF', '#E39BFF'] as const

const duck = pictureStamp(() => resolveImageUrl('/static/images/pembrik/duck_cheer.png'), 110)

/** Stands on x and y, and hops once a beat, of which `share` has gone by. */
export function drawDancer(context: Context, x: number, y: number, share: number, scale = 1): void {
  const hop = Math.sin(share * Math.PI) * 9 * scale
  duck(context, x, y - hop - 55 * scale, scale, Math.sin(share * 2 * Math.PI) * 0.03)
}

const hand = iconStamp('point_up', 46, 'transparent')
/** Before a round, it shows what is tapped. */
export const drawHand = (context: Context, x: number, y: number): void => hand(context, x + 6, y + 22)

/** A large number in the middle, and below it what it counts. */
export function drawCount(context: Context, W: number, H: number, count: number, words = ''): void {
  const size = Math.min(60, H * 0.09)
  const top = H * 0.17
  context.textAlign = 'center'
  context.textBaseline = 'middle'
  context.fillStyle = '#FFFFFF'
  context.font = `bold ${size}px "Pembrik Num", sans-serif`
  context.fillText(String(count), W / 2, top + size / 2)
  context.font = '14px sans-serif'
  context.fillText(words, W / 2, top + size * 1.25)
}

export function fillRound(pen: Context, x: number, y: number, width: number, height: number, radius: number, colour: string): void {
  roundRectPath(pen, x, y, width, height, radius)
  pen.fillStyle = colour
  pen.fill()
}
