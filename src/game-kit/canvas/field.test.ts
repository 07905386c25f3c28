/*
 * Checks `canvasField` where the height limits the scale, (440 - 120) / 640 = 0.5, and where the
 * width does, (380 - 20) / 360 = 1, and that `spot` undoes `at`.
 */
import { expect, it } from 'vitest'
import { canvasField } from './field'

it('finds a finger where the table is drawn, on any stage', () => {
  const table = canvasField(360, 640, { top: 100, bottom: 20, side: 10 })
  const wide = { W: 500, H: 440 }
  expect(table.view(wide)).toEqual({ x: 160, y: 100, scale: 0.5 })
  expect(table.at({ x: 250, y: 260, ...wide })).toEqual({ x: 180, y: 320 })
  expect(table.spot(wide, { x: 180, y: 320 })).toEqual({ x: 250, y: 260, scale: 0.5 })
  const tall = { W: 380, H: 900 }
  expect(table.view(tall)).toEqual({ x: 10, y: 170, scale: 1 })
})
