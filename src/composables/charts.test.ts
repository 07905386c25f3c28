import { expect, it } from 'vitest'
import { drawLine } from './charts'

it('writes a whole number at each line of the scale, and there it is true', () => {
  const scaleOf = (...values: number[]) => {
    const scale: string[] = []
    const context = new Proxy({} as CanvasRenderingContext2D, {
      get: (_, name) => (text: string, x: number) => {
        if (name === 'fillText' && x === 0) scale.push(text)
        return { addColorStop: () => {} }
      },
      set: () => true,
    })
    drawLine({ context, width: 300, height: 190, colour: '#F5A623', isDark: false } as never, { labels: [], values, write: String })
    return scale.join(' ')
  }
  expect([scaleOf(0), scaleOf(1, 0), scaleOf(3, 1), scaleOf(1, 5), scaleOf(916)]).toEqual([
    '0',
    '1 0',
    '3 2 1 0',
    '8 6 4 2 0',
    '916 687 458 229 0',
  ])
})
