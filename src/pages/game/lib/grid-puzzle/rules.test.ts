import { expect, it } from 'vitest'
import { seededRandom } from '@/game-kit/rules/random'
import { isSolved, mixedTray, movableCells, slideTile } from '../slide/tray'
import { MIXING_MOVES, scoreOf, SIZES, traySide } from './rules'

it('pays for few steps and for speed, and never less than the size is worth', () => {
  expect([scoreOf(3, 30, 50), scoreOf(4, 100, 200), scoreOf(5, 60, 100)]).toEqual([130, 40, 110])
})

it('mixes each size by moves alone, and lets only the tiles beside the gap go', () => {
  for (const size of SIZES) {
    const tray = mixedTray(size, MIXING_MOVES, seededRandom(size, 1))
    expect([isSolved(tray), [...tray].sort((a, b) => a - b)]).toEqual([false, tray.map((_, i) => i)])
    const free = tray.indexOf(0)
    for (let cell = 0; cell < tray.length; cell++) {
      const next = slideTile(tray, cell)
      expect(!!next).toBe(movableCells(tray).includes(cell))
      if (next) expect([next[free], next[cell]]).toEqual([tray[cell], 0])
    }
  }
})

it('fits the tray to the window, with tiles of whole steps', () => {
  expect(SIZES.map((size) => traySide(size, 750, 1624))).toEqual([648, 640, 640])
  expect(traySide(4, 750, 600)).toBe(360)
})
