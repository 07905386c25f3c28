/** The silver on a scratch card. Its sizes are counted in a card 300 wide, whatever room the card has. */
import type { Point } from '@/composables/usePointer'

export const CARD = 300
/** Of the disc that a finger rubs off. */
const RADIUS = 30
/** What each movement adds to the part that is off, wherever it went: reading the picture back would be slow. */
export const RUBBED = (Math.PI * RADIUS ** 2) / CARD ** 2

function within(ctx: CanvasRenderingContext2D, width: number, draw: () => void) {
  ctx.save()
  ctx.scale(width / CARD, width / CARD)
  draw()
  ctx.restore()
}

export function drawCover(ctx: CanvasRenderingContext2D, width: number, height: number, hint: string): void {
  const high = (CARD * height) / width
  within(ctx, width, () => {
    ctx.globalCompositeOperation = 'source-over'
    ctx.fillStyle = '#C0C0C0'
    ctx.fillRect(0, 0, CARD, high)
    ctx.strokeStyle = '#CDCDCD'
    ctx.lineWidth = 14
    for (let x = -high; x < CARD; x += 44) {
      ctx.beginPath()
      ctx.moveTo(x, high + 10)
      ctx.lineTo(x + high, -10)
      ctx.stroke()
    }
    ctx.fillStyle = '#888'
    ctx.font = 'bold 40px sans-serif'
    ctx.textAlign = 'center'
    ctx.textBaseline = 'middle'
    ctx.fillText(hint, CARD / 2, high / 2)
  })
}

/** Takes the silver off from one point to the next, so that a quick finger leaves no gaps. */
export function rub(ctx: CanvasRenderingContext2D, width: number, from: Point, to: Point): void {
  ctx.save()
  ctx.globalCompositeOperation = 'destination-out'
  ctx.lineWidth = (2 * RADIUS * width) / CARD
  ctx.lineCap = 'round'
  ctx.beginPath()
  ctx.moveTo(from.x, from.y)
  ctx.lineTo(to.x + 0.01, to.y)
  ctx.stroke()
  ctx.restore()
}
