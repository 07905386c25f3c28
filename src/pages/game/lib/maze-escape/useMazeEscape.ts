/** A round in the maze: what steps, hints and the clock do to it, and what is heard, said and sent. */
import { useSoloBoard } from '../solo-board/useSoloBoard'
import { MAZE_LEVELS, SIGHT } from './levels'
import { dealMaze, exitOf, findWayOut, scoreMaze, seenFrom, stepsLeft, stepTo, wayBetween, type MazeGame } from './rules'

export function useMazeEscape() {
  const game = useSoloBoard('maze_escape', 'mazeEscapePage', {
    levels: MAZE_LEVELS,
    deal: dealMaze,
    opening: ({ size }, { maze }) => ({
      maze_size: size,
      vision_radius: SIGHT,
      reference_steps: maze.way.length - 1,
      step_limit: maze.limit,
    }),
    figures: ({ maze, walk }: MazeGame, { undosUsed }) => ({
      maze_size: maze.size,
      vision_radius: SIGHT,
      reference_steps: maze.way.length - 1,
      step_limit: maze.limit,
      steps: walk.steps,
      explored_cells: walk.seen.size,
      keys_collected: walk.hasKey ? 1 : 0,
      door_opened: walk.isDoorOpen,
      undos_used: undosUsed,
      blocked_attempts: walk.blocked,
      event_count: walk.steps,
    }),
    summarize: (state, { level, ...used }) => scoreMaze(state, level, used),
    noticeMs: 1900,
    hintMs: 3600,
  })
  const { phase, state } = game

  function tap(to: number) {
    if (phase.value !== 'playing') return
    if (to === state.value.walk.at) return game.say('here')
    const { game: next, move } = stepTo(state.value, to)
    if (move === 'wall' || move === 'locked') {
      state.value = next
      return game.refuse(move)
    }
    game.turn(next)
    game.say(move, { n: stepsLeft(next) })
    if (move === 'out') game.end('completed', true)
    else if (!stepsLeft(next)) game.end('step_limit', false)
  }

  /** A finger that is drawn through the maze leads to whatever lies in sight, round a corner too. */
  function slide(to: number) {
    const { maze, walk } = state.value
    if (!seenFrom(maze, walk.at).has(to)) return
    const way = wayBetween(maze, walk.at, to).slice(1)
    // Past a locked door it does not knock again.
    if (walk.hasKey || to === maze.door || !way.includes(maze.door)) way.forEach(tap)
  }

  function showHint() {
    if (!game.mayHint()) return
    const way = findWayOut(state.value)
    game.say(state.value.walk.hasKey ? 'wayOut' : 'wayToKey', { n: way.length - 1 })
    game.giveHint(way)
  }

  return { ...game, tap, slide, showHint }
}

/** Before a round the picture shows a whole maze. */
export const seeAll = ({ maze, walk }: MazeGame): MazeGame => ({ maze, walk: { ...walk, seen: new Set(Array(exitOf(maze) + 1).keys()) } })
