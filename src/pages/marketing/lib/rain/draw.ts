/** A red packet with its gold coin, painted once and stamped in every size. */
import { paintOnce, type Stamp } from '@/utils/canvas-pictures'
import type { Catch, RedRainPacket } from './catch'

/** The largest packet, and the room for its shadow. */
const SIZE = 60
const SHEET = 96

export const redPacketStamp = (density: number): Stamp =>
  paintOnce(SHEET, SHEET * 1.2, density, (context) => {
    const a = SIZE / 2
    context.translate(SHEET / 2, (SHEET * 1.2) / 2)
    context.shadowColor = 'rgba(0, 0, 0, .2)'
    context.shadowBlur = 8 * density
    context.fillStyle = '#EF3F3F'
    context.fillRect(-a, -0.8 * a, 2 * a, 1.8 * a)
    context.shadowColor = 'transparent'
    context.strokeStyle = '#FFE2A8'
    context.lineWidth = 2
    context.strokeRect(-a, -0.8 * a, 2 * a, 1.8 * a)
    context.fillStyle = '#FF6258'
    context.beginPath()
    context.moveTo(-a, -0.8 * a)
    context.lineTo(0, 0)
    context.lineTo(a, -0.8 * a)
    context.fill()
    context.fillStyle = '#FFD166'
    context.beginPath()
    context.arc(0, 0.1 * a, 0.25 * a, 0, 2 * Math.PI)
    context.fill()
    context.fillStyle = '#FFFFFF'
    context.font = `bold ${0.5 * a}px sans-serif`
    context.textAlign = 'center'
    context.textBaseline = 'middle'
    context.fillText('福', 0, 0.6 * a)
  })

/** How long a catch is seen, in seconds. */
export const CATCH_SECONDS = 0.7

/** A ring opens where the packet was, and its points rise out of it. */
function drawCatch(context: CanvasRenderingContext2D, { x, y, points, age }: Catch): void {
  const share = age / CATCH_SECONDS
  context.globalAlpha = 1 - share ** 2
  context.lineWidth = 6 * (1 - share)
  context.strokeStyle = '#FFB020'
  context.beginPath()
  context.arc(x, y, 16 + 36 * Math.sqrt(share), 0, 2 * Math.PI)
  context.stroke()
  context.font = 'bold 30px sans-serif'
  context.textAlign = 'center'
  context.textBaseline = 'middle'
  context.lineWidth = 6
  context.strokeStyle = '#FFFFFF'
  context.fillStyle = '#C81E1E'
  context.strokeText(`+${points}`, x, y - 56 * share)
  context.fillText(`+${points}`, x, y - 56 * share)
  context.globalAlpha = 1
}

export function drawRedRain(
  context: CanvasRenderingContext2D,
  { packets, catches, stamp }: { packets: RedRainPacket[]; catches: Catch[]; stamp: Stamp },
  width: number,
  height: number,
) {
  context.clearRect(0, 0, width, height)
  for (const { x, y, size, rotation } of packets) stamp(context, x, y, size / SIZE, rotation)
  for (const one of catches) drawCatch(context, one)
}
