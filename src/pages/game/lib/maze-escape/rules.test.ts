import { expect, it } from 'vitest'
import { MAZE_LEVELS } from './levels'
import { dealMaze, exitOf, findWayOut, scoreMaze, stepsLeft, stepTo, type MazeGame } from './rules'

const [easy] = MAZE_LEVELS
const walk = (game: MazeGame, cells: readonly number[]) => cells.reduce((now, at) => stepTo(now, at).game, game)
const unused = { elapsed: 1, hintsUsed: 0, undosUsed: 0 }

it.each(MAZE_LEVELS)('deals mazes with one way, the key on it and the door behind: $id', (level) => {
  for (let deal = 0; deal < 200; deal++) {
    const game = dealMaze(level, `${deal}`)
    const { maze } = game
    const [key, door, last] = [maze.way.indexOf(maze.key), maze.way.indexOf(maze.door), maze.way.length - 1]
    expect([key > 0, door >= key + 2, door < last]).toEqual([true, true, true])
    // As many passages as join all cells without a circle, and each cell has one.
    const sides = maze.open.reduce((sum, open) => sum + [1, 2, 4, 8].filter((side) => open & side).length, 0)
    expect([sides / 2, maze.open.includes(0)]).toEqual([exitOf(maze), false])

    expect(findWayOut(game)).toEqual(maze.way)
    const out = walk(game, maze.way.slice(1))
    expect([out.walk.at, out.walk.blocked, scoreMaze(out, level, unused).step_bonus]).toEqual([exitOf(maze), 0, 76])
    expect(stepsLeft(out)).toBe(maze.limit - last)
  }
})

it('refuses walls, cells further away and the locked door, and counts that', () => {
  const game = dealMaze(easy!, 'door')
  const { way, door, key } = game.maze
  expect([stepTo(game, way[2]!).move, stepTo(game, 99).move]).toEqual(['wall', 'wall'])
  // Nobody gets to the door without the key but by a key that is taken away again.
  const before = walk(game, way.slice(1, way.indexOf(door)))
  const shut = stepTo({ ...before, walk: { ...before.walk, hasKey: false } }, door)
  expect([shut.move, shut.game.walk.blocked, shut.game.walk.at]).toEqual(['locked', 1, before.walk.at])
  expect(stepTo(before, door)).toMatchObject({ move: 'door', game: { walk: { isDoorOpen: true } } })
  // A way from beyond the key leads back to it first.
  expect(findWayOut({ ...before, walk: { ...before.walk, hasKey: false } })).toContain(key)
})

it('gives three stars for a quick way without help, and a small score to whoever is not out', () => {
  const game = dealMaze(easy!, 'stars')
  const out = walk(game, game.maze.way.slice(1))
  const starsFor = (used: Partial<typeof unused>) => scoreMaze(out, easy!, { ...unused, ...used }).stars
  expect([starsFor({}), starsFor({ hintsUsed: 1 }), starsFor({ elapsed: 70 }), starsFor({ hintsUsed: 2 })]).toEqual([3, 2, 2, 1])
  expect(scoreMaze(out, easy!, { elapsed: 45, hintsUsed: 1, undosUsed: 2 }).score).toBe(500 + 105 + 76 - 55 - 36)
  expect(scoreMaze(game, easy!, { ...unused, elapsed: 90, hintsUsed: 5 })).toMatchObject({ score: 100, stars: 1 })
})
