/*
 * Checks the builders' defaults and the hit test on one small scene.
 */
import { expect, it } from 'vitest'
import { elementAt, brainBlank, brainButton, brainSwitch, brainToken } from './vocabulary'

// At x 51 the lamp, spanning 48 to 52, covers the egg; the button, 10 high, starts at y 85, so 84
// misses.
it('builds things that a level can change, and hits the topmost of them but never the ground', () => {
  const egg = brainToken('egg', 'egg', 50, 50)
  const lamp = brainSwitch('lamp', false, 50, { w: 4 })
  const items = [brainBlank(), egg, lamp, brainButton('go', 'star', 20, 90, { h: 10 })]
  expect(lamp).toMatchObject({ kind: 'switch', on: false, y: 50, w: 4, h: 24 })
  expect([elementAt(items, 51, 50)?.id, elementAt(items, 55, 50)?.id, elementAt(items, 20, 84), elementAt(items, 90, 10)]).toEqual([
    'lamp',
    'egg',
    undefined,
    undefined,
  ])
})
