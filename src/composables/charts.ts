/** The charts that figures are drawn in. Sizes are in the page's own pixels. */
import { storeToRefs } from 'pinia'
import { computed } from 'vue'
import { readHex, rgbaOf, rgbOf } from '@/utils/colors'
import type { Surface } from './canvas'
import { usePageTheme } from './usePageTheme'

export interface Chart {
  labels: string[]
  values: number[]
  /** A value as it is written at the scale and over the last point. */
  write: (value: number) => string
}

const MOST_LINES = 5
const PLOT = { left: 50, right: 20, top: 20, bottom: 30 }
const MOST_LABELS = 8

/** The member's colour, on which the chart's ink depends. */
export function useChartColour() {
  const { pageColor, personalizationStore } = usePageTheme()
  const { themeColor } = storeToRefs(personalizationStore)
  return computed(() => pageColor.value || themeColor.value)
}

interface Paint extends Surface {
  colour: string
  isDark: boolean
}

const inksOf = (isDark: boolean) =>
  isDark
    ? { grid: '#2f2f31', words: '#9a9aa5', ink: '#f2f2f2', card: '#1e1e1e' }
    : { grid: '#ececec', words: '#737373', ink: '#171717', card: '#ffffff' }

/** Grid, scale and names below; gives back where a value stands. */
function drawFrame({ context, width, height, isDark }: Paint, { labels, values, write }: Chart, xOf: (index: number) => number) {
  const { grid, words } = inksOf(isDark)
  const highest = Math.max(0, ...values)
  // The scale writes whole numbers, so each line has to stand at one.
  const parts = highest < MOST_LINES ? 1 : MOST_LINES - 1
  const most = Math.ceil(highest / parts) * parts
  const room = height - PLOT.top - PLOT.bottom
  context.clearRect(0, 0, width, height)
  context.font = `${uni.upx2px(20)}px sans-serif`
  context.lineWidth = 1
  context.strokeStyle = grid
  context.fillStyle = words
  context.textAlign = 'left'
  // Between 0 and 3 there is nothing to count in fifths.
  const steps = most > 0 && most < MOST_LINES ? most : MOST_LINES - 1
  for (let line = 0; line <= steps; line++) {
    const y = PLOT.top + (room / steps) * line
    context.beginPath()
    context.moveTo(PLOT.left, y)
    context.lineTo(width - PLOT.right, y)
    context.stroke()
    if (most || line === steps) context.fillText(write(most - (most / steps) * line), 0, y + 4)
  }
  context.textAlign = 'center'
  const step = Math.ceil(labels.length / MOST_LABELS)
  labels.forEach((label, index) => (labels.length - 1 - index) % step || context.fillText(label, xOf(index), height - 4))
  return (value: number) => PLOT.top + room - (most ? value / most : 0) * room
}

export function drawLine(paint: Paint, chart: Chart): void {
  const { context, width, height, colour, isDark } = paint
  const { values } = chart
  const xOf = (index: number) => PLOT.left + ((width - PLOT.left - PLOT.right) / Math.max(1, values.length - 1)) * index
  const yOf = drawFrame(paint, chart, xOf)
  const ink = readHex(colour)
  const trace = () => {
    context.beginPath()
    values.forEach((value, index) => context.lineTo(xOf(index), yOf(value)))
  }

  const ground = context.createLinearGradient(0, PLOT.top, 0, height - PLOT.bottom)
  ground.addColorStop(0, rgbaOf(ink, 0.28))
  ground.addColorStop(1, rgbaOf(ink, 0))
  trace()
  context.lineTo(xOf(values.length - 1), yOf(0))
  context.lineTo(xOf(0), yOf(0))
  context.closePath()
  context.fillStyle = ground
  context.fill()

  trace()
  context.strokeStyle = rgbOf(ink)
  context.lineWidth = 2.5
  context.lineJoin = 'round'
  context.stroke()

  // Many points would hide the line.
  const radius = values.length > MOST_LABELS ? 0 : 4
  context.fillStyle = inksOf(isDark).card
  context.lineWidth = 2
  values.forEach((value, index) => {
    if (!radius && index < values.length - 1) return
    context.beginPath()
    context.arc(xOf(index), yOf(value), radius || 4, 0, 2 * Math.PI)
    context.fill()
    context.stroke()
  })
}

export function drawBars(paint: Paint, chart: Chart): void {
  const { context, width, colour } = paint
  const { values } = chart
  const slot = (width - PLOT.left - PLOT.right) / values.length
  const yOf = drawFrame(paint, chart, (index) => PLOT.left + slot * (index + 0.5))
  const ink = readHex(colour)
  const best = values.indexOf(Math.max(...values))
  values.forEach((value, index) => {
    if (value <= 0) return
    context.fillStyle = index === best ? rgbOf(ink) : rgbaOf(ink, 0.36)
    context.fillRect(PLOT.left + slot * (index + 0.2), yOf(value), slot * 0.6, yOf(0) - yOf(value))
  })
}

const COLUMNS = { top: 24, bottom: 24, radius: 4 }

export function drawColumns({ context, width, height, colour, isDark }: Paint, { labels, values, write }: Chart): void {
  const { words, ink, grid } = inksOf(isDark)
  const slot = width / values.length
  const most = Math.max(1, ...values)
  const [floor, column] = [height - COLUMNS.bottom, slot * 0.6]
  const best = values.indexOf(most)
  context.clearRect(0, 0, width, height)
  context.textAlign = 'center'
  context.fillStyle = grid
  context.fillRect(0, floor, width, 1)
  values.forEach((value, index) => {
    const x = slot * (index + 0.2)
    const top = floor - (value / most) * (floor - COLUMNS.top)
    const radius = Math.min(COLUMNS.radius, floor - top)
    context.beginPath()
    context.moveTo(x, floor)
    context.arcTo(x, top, x + radius, top, radius)
    context.arcTo(x + column, top, x + column, floor, radius)
    context.lineTo(x + column, floor)
    context.closePath()
    context.fillStyle = index === best ? rgbOf(readHex(colour)) : rgbaOf(readHex(colour), 0.36)
    context.fill()
    context.font = `${index === best ? '600 ' : ''}${uni.upx2px(20)}px sans-serif`
    context.fillStyle = index === best ? ink : words
    context.fillText(write(value), x + column / 2, top - 6)
    context.fillText(labels[index] ?? '', x + column / 2, height - 6)
  })
}
