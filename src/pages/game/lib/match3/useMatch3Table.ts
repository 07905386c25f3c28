/** A match-3 table in play: which piece is held, and what is seen from a swap until the pieces rest. Whoever uses it counts. */
import { computed, ref, shallowRef } from 'vue'
import { usePageTimers } from '@/composables/usePageTimers'
import {
  areNeighbours,
  clearCells,
  isSameCell,
  resolveSwap,
  type Cell,
  type Match3Board,
  type Step,
  type Swap,
  type SwapResult,
} from './board'
import { arrange, exchangePieces, letFall, letGo, type Piece } from './pieces'

/** How long pieces light up and vanish, and how long the others fall. */
const [GO_MS, FALL_MS] = [270, 180]

interface Counting {
  kinds: () => readonly string[]
  /** A round that is over takes no more taps. */
  isOpen: () => boolean
  /** A piece was taken up or put back. */
  onHold: () => void
  onRefused: () => void
  /** A swap makes a line; its steps follow. */
  onSwap: () => void
  /** Pieces go. Gives what that earned, to be seen where they lay. */
  onStep: (step: Step, index: number) => number
  onRest: (result: SwapResult) => void
}

export interface Gain {
  id: number
  points: number
  cells: Cell[]
}

export function useMatch3Table({ kinds, isOpen, onHold, onRefused, onSwap, onStep, onRest }: Counting) {
  const { later } = usePageTimers()
  const board = shallowRef<Match3Board>([])
  const pieces = shallowRef<Piece[]>([])
  /** One piece that is held, or two that will change places as soon as all others rest. */
  const heldCells = shallowRef<Cell[]>([])
  const gains = shallowRef<Gain[]>([])
  const isMoving = ref(false)
  let waiting: (() => void) | undefined
  let callOff = () => {}
  /** What follows from the last swap, and how much of it has been seen. */
  let falling: { result: SwapResult; seen: number } | undefined
  let steps = 0

  const pause = (ms: number) =>
    new Promise<void>((resolve) => {
      callOff = later(ms, resolve)
    })

  /** A new table. Whatever was still falling on the old one is forgotten. */
  function deal(next: Match3Board) {
    callOff()
    isMoving.value = false
    waiting = undefined
    falling = undefined
    gains.value = []
    pieces.value = []
    place(next)
  }

  /** Other pieces lie there now: none of them is held. */
  function place(next: Match3Board) {
    heldCells.value = []
    board.value = next
    pieces.value = arrange(pieces.value, next)
  }

  /** Does it now or, while pieces fall, as soon as they rest. Only the last wish counts. */
  function atRest(act: () => void) {
    if (isMoving.value) waiting = act
    else act()
  }

  function rest() {
    isMoving.value = false
    const act = waiting
    waiting = undefined
    act?.()
  }

  function swap(move: Swap) {
    if (!isOpen()) return
    heldCells.value = [move.from, move.to]
    atRest(() => void play(move))
  }

  async function play(move: Swap) {
    heldCells.value = []
    if (!isOpen()) return
    isMoving.value = true
    const result = resolveSwap(board.value, move.from, move.to, { symbols: kinds() })
    pieces.value = exchangePieces(pieces.value, move)
    if (!result.valid) {
      onRefused()
      await pause(FALL_MS)
      pieces.value = exchangePieces(pieces.value, move)
      return rest()
    }
    onSwap()
    return follow(result)
  }

  /** Takes one piece away. */
  const strike = (cell: Cell) =>
    atRest(() => {
      if (!isOpen()) return
      heldCells.value = []
      isMoving.value = true
      void follow(clearCells(board.value, [cell], { symbols: kinds() }))
    })

  async function follow(result: SwapResult) {
    falling = { result, seen: 0 }
    await clear(result.steps)
    falling = undefined
    if (result.board !== board.value) place(result.board)
    onRest(result)
    rest()
  }

  async function clear(all: Step[]) {
    for (const [i, step] of all.entries()) {
      pieces.value = letGo(pieces.value, step.cells)
      gains.value = [...gains.value.slice(-1), { id: ++steps, points: onStep(step, i), cells: step.cells }]
      if (falling) falling.seen++
      await pause(GO_MS)
      board.value = step.board
      pieces.value = letFall(pieces.value, step.board)
      await pause(FALL_MS)
    }
  }

  /** Whoever leaves does not wait for the pieces: what they still bring counts now. */
  function hurry() {
    if (!falling) return
    const { result, seen } = falling
    callOff()
    falling = undefined
    result.steps.slice(seen).forEach((step, i) => void onStep(step, seen + i))
    onRest(result)
  }

  function tap(cell: Cell) {
    if (!isOpen()) return
    const [first, second] = heldCells.value
    if (first && !second && areNeighbours(first, cell)) return swap({ from: first, to: cell })
    heldCells.value = first && !second && isSameCell(first, cell) ? [] : [cell]
    onHold()
  }

  return {
    board,
    isMoving,
    held: heldCells,
    deal,
    place,
    atRest,
    tap,
    swap,
    strike,
    hurry,
    /** For the table's look. */
    look: computed(() => ({
      pieces: pieces.value,
      held: heldCells.value,
      gains: gains.value,
      rows: board.value.length,
      cols: board.value[0]?.length ?? 0,
    })),
  }
}
