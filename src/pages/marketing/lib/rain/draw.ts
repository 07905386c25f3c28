/** A red packet with its gold coin, painted once and stamped in every size. */
import { paintOnce, type Context } from '@/game-kit/canvas/pictures'
import type { RedRainPacket } from './catch'

/** The largest packet, and the room for its shadow. */
const SIZE = 60
/**
 * Leaves 18 on either side of the 60 wide packet, so that the blurred shadow is not cut off.
 */
const SHEET = 96

const packetStamp = paintOnce(SHEET, SHEET * 1.2, (context, density) => {
  const a = SIZE / 2
  // From here on the origin is the packet's centre, which is also the point it turns about.
  context.translate(SHEET / 2, (SHEET * 1.2) / 2)
  context.shadowColor = 'rgba(0, 0, 0, .2)'
  // A canvas does not scale shadow blur with its transform, so the density is multiplied in here.
  context.shadowBlur = 8 * density
  context.fillStyle = '#EF3F3F'
  context.fillRect(-a, -0.8 * a, 2 * a, 1.8 * a)
  // Otherwise the border, flap, coin and character would each cast a shadow too.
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

export function drawRedRain(context: Context, packets: RedRainPacket[]) {
  for (const { x, y, size, rotation } of packets) packetStamp(context, x, y, size / SIZE, rotation)
}
