/**
 * For those who test a build on a phone: with `__A9_DEBUG__` in its storage, a script can look into a round and play it by
 * `__A9_FRUIT_DEBUG__`. It changes nothing in the game.
 */
import { onHide, onShow } from '@dcloudio/uni-app'
import { onBeforeUnmount, watch, type Ref } from 'vue'
import type { GamePhase } from '@/composables/useGameRound'
import type { Point, PointerSteps } from '@/composables/usePointer'
import { readStorageSafe } from '@/utils/storage'
import type { Slicing } from './rules'

interface Game {
  readonly state: Slicing
  phase: Ref<GamePhase>
  touch: PointerSteps
  redeal: () => void
  resume: () => void
}
const host = globalThis as { __A9_FRUIT_DEBUG__?: { token: string } }
const LONG_GAP = 100
const [MOST_MOVED, MOST_DRAWN] = [36, 30]
const NONE = {
  frames: 0,
  frameGapsOver100ms: 0,
  maxFrameGapMs: 0,
  gameLoopStarts: 0,
  gameLoopStops: 0,
  endGameAttempts: 0,
  endGameCalls: 0,
  hideCount: 0,
  showCount: 0,
}

/** Answers what counts a step, and an end. Without the mark in the storage, nothing. */
export function offerTestHook(game: Game): { step: () => void; end: () => void } | undefined {
  if (readStorageSafe<unknown>('__A9_DEBUG__', false) !== true) return undefined
  const token = `fruit-ninja-${Date.now()}-${Math.random().toString(36).slice(2)}`
  let counted = { ...NONE }
  let since = Date.now()
  let last = 0

  const lists = () => {
    const { fruits, bombs, halves, drops, trail } = game.state
    return { fruits, bombs, fruitHalves: halves, juiceParticles: drops, swipeTrail: trail }
  }
  const sumOf = (most: number) => Object.values(lists()).reduce((sum, { length }) => sum + Math.min(most, length), 0)
  const placesOf = (things: Slicing['bombs']) => things.map(({ x, y, radius }) => ({ x, y, radius }))
  /** Without the server, which then pays nothing for it. */
  function begin() {
    game.redeal()
    game.phase.value = 'paused'
    game.resume()
    return true
  }

  const hook = {
    token,
    snapshot() {
      const { secondsLeft, score, lives, fruits, bombs } = game.state
      return {
        ...counted,
        now: Date.now() - since,
        updateWork: sumOf(MOST_MOVED),
        drawWork: sumOf(MOST_DRAWN),
        gameStarted: game.phase.value !== 'setup',
        gameOver: game.phase.value === 'over',
        remainingTime: secondsLeft,
        score,
        lives,
        ...Object.fromEntries(Object.entries(lists()).map(([name, { length }]) => [name, length])),
        objects: sumOf(Infinity),
        fruitPositions: placesOf(fruits),
        bombPositions: placesOf(bombs),
        memory: (globalThis.performance as { memory?: object } | undefined)?.memory,
      }
    },
    start: () => game.phase.value !== 'setup' || begin(),
    restart: begin,
    touchStart: (point: Point) => game.touch.start?.(point, 0),
    touchMove: (point: Point) => game.touch.move?.(point, 0),
    touchEnd: () => game.touch.end?.({ x: 0, y: 0 }, 0),
    reset() {
      counted = { ...NONE }
      since = Date.now()
    },
  }
  host.__A9_FRUIT_DEBUG__ = hook

  watch(game.phase, (now, before) => {
    if (now === 'playing') counted.gameLoopStarts++
    if (before === 'playing') counted.gameLoopStops++
    last = 0
  })
  onHide(() => void counted.hideCount++)
  onShow(() => void counted.showCount++)
  onBeforeUnmount(() => {
    if (host.__A9_FRUIT_DEBUG__?.token === token) delete host.__A9_FRUIT_DEBUG__
  })

  return {
    step() {
      const gap = last ? Date.now() - last : 0
      last = Date.now()
      counted.frames++
      counted.maxFrameGapMs = Math.max(counted.maxFrameGapMs, gap)
      if (gap > LONG_GAP) counted.frameGapsOver100ms++
    },
    end() {
      counted.endGameAttempts++
      if (game.phase.value === 'playing') counted.endGameCalls++
    },
  }
}
