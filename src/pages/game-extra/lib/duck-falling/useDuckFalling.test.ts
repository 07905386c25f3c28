import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { serveRounds, settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { useDuckFalling } from './useDuckFalling'

serveRounds()

it('does one thing for each touch, and tells a round that was left as a draw', async () => {
  const { page, model: game } = await openModel(useDuckFalling)
  await game.play()
  const { table } = game.state
  const piece = () => [table.current!.x, table.current!.rotation, table.pieces_locked]
  const [x] = piece()
  const touch = (...way: [x: number, y: number][]) => {
    const points = [[100, 300], ...way.map(([dx, dy]) => [100 + dx, 300 + dy])].map(([left, top]) => ({ x: left!, y: top! }))
    game.touch.start!(points[0]!, 1)
    for (const point of points.slice(1)) game.touch.move!(point, 1)
    game.touch.end!(points.at(-1)!, 1)
    return piece()
  }
  expect(touch([40, 0])).toEqual([x, 0, 0])
  expect(touch([60, 0], [200, 0])).toEqual([x! + 1, 0, 0])
  expect(touch([0, -90], [-60, 0])).toEqual([x, 0, 0])
  expect(touch([5, 9])[1]).toBe(1)
  expect(touch([0, 60], [0, 300])[2]).toBe(1)

  page.unmount()
  await flushPromises()
  expect(settled()).toMatchObject([{ result: 'draw', mode: 'pve', pieces_locked: 1, lines_cleared: 0, level: 1, score: table.score }])
})
