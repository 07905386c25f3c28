/** The two drawings of the growth pages. Sizes are in the page's own pixels. */
import { t } from '@/utils/i18n'
import type { GrowthRadarAxis } from './panel'

const RINGS = 5
const MARGIN = 36

/** One corner for each axis, the first above and the others clockwise. In the dark the grid steps back. */
export function drawRadar(context: CanvasRenderingContext2D, size: number, axes: GrowthRadarAxis[], isDark: boolean): void {
  const centre = size / 2
  const radius = centre - MARGIN
  const pointAt = (index: number, distance: number): [x: number, y: number] => {
    const angle = -Math.PI / 2 + (index * 2 * Math.PI) / axes.length
    return [centre + distance * Math.cos(angle), centre + distance * Math.sin(angle)]
  }
  const trace = (distanceOf: (axis: GrowthRadarAxis) => number) => {
    context.beginPath()
    axes.forEach((axis, index) => context.lineTo(...pointAt(index, distanceOf(axis))))
    context.closePath()
  }
  const stroke = (colour: string, width: number) => {
    context.strokeStyle = colour
    context.lineWidth = width
    context.stroke()
  }
  const [outline, line] = isDark ? ['#555', '#3a3a3a'] : ['#ddd', '#eee']

  for (let ring = 1; ring <= RINGS; ring++) {
    trace(() => (radius * ring) / RINGS)
    if (ring < RINGS) stroke(line, 1)
    else stroke(outline, 2)
  }
  axes.forEach((_, index) => {
    context.beginPath()
    context.moveTo(centre, centre)
    context.lineTo(...pointAt(index, radius))
    stroke(line, 1)
  })

  trace(({ value }) => (radius * value) / 100)
  context.fillStyle = 'rgba(245, 166, 35, 0.15)'
  context.fill()
  stroke(isDark ? '#8F86FF' : '#4B3FE3', 2)

  context.textAlign = 'center'
  context.textBaseline = 'middle'
  context.font = `${uni.upx2px(22)}px sans-serif`
  axes.forEach(({ labelKey, value, color }, index) => {
    context.fillStyle = color
    context.beginPath()
    context.arc(...pointAt(index, (radius * value) / 100), 5, 0, 2 * Math.PI)
    context.fill()
    const label = t(labelKey)
    // The corner has the colour; its name is there to be read.
    context.fillStyle = isDark ? '#ccc' : '#555'
    const half = context.measureText(label).width / 2
    const [x, y] = pointAt(index, radius * 1.16)
    const [cornerX, cornerY] = pointAt(index, radius)
    // Long words at the sides stay on the picture, and above the corner instead of on it.
    const at = Math.min(size - half, Math.max(half, x))
    const isOnCorner = Math.abs(y - cornerY) < 8 && Math.abs(at - cornerX) < half + 4
    context.fillText(label, at, isOnCorner ? y - 20 : y)
  })
}

const RING_COLOURS: [from: number, colour: string][] = [
  [90, '#FFD700'],
  [70, '#4CAF50'],
  [50, '#2196F3'],
]
export const scoreColour = (score: number) => RING_COLOURS.find(([from]) => score >= from)?.[1] ?? '#FF9800'

/** A canvas that could not be measured is drawn as if it were 150 wide. */
export function ringOf(measured: number) {
  const size = Math.round(measured) || 150
  const width = Math.max(6, Math.round(0.0667 * size))
  return { size, width, radius: Math.max(8, size / 2 - width / 2 - 2) }
}

export function drawScoreRing(context: CanvasRenderingContext2D, measured: number, score: number, isDark: boolean): void {
  const { size, width, radius } = ringOf(measured)
  const top = -Math.PI / 2
  const arc = (colour: string, end: number) => {
    context.beginPath()
    context.arc(size / 2, size / 2, radius, top, end)
    context.strokeStyle = colour
    context.stroke()
  }
  context.lineWidth = width
  arc(isDark ? '#3a3a3a' : '#f0f0f0', top + 2 * Math.PI)
  // A round end would leave a dot of a score of 0.
  if (score <= 0) return
  context.lineCap = 'round'
  arc(scoreColour(score), top + (score / 100) * 2 * Math.PI)
}
