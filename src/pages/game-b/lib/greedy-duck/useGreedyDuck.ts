/** A round of the greedy duck: how it is steered, and what is heard, said, kept and told of it. */
import { ref, watch } from 'vue'
import { useHeldKeys } from '@/components/game/useHeldKeys'
import { newestFinger } from '@/composables/newest-finger'
import { onPageQuery } from '@/composables/onPageQuery'
import { useCanvasRound } from '@/composables/useCanvasRound'
import { readGameViewport } from '@/composables/useGameSafeArea'
import type { Point } from '@/composables/usePointer'
import type { Way } from '@/composables/useSwipe'
import { playCoinCue, playTapCue, playWinCue } from '@/game-kit/sound'
import { t } from '@/utils/i18n'
import { readStorageSafe, writeStorageSafe } from '@/utils/storage'
import { finiteOr, summarizeGreedyRound, type GreedyEvent, type GreedyState } from './board'
import { cellMiddle, drawGreedy, lawnIn } from './draw'
import { createGreedyState, faceAbout, GREEDY_ROUND_MS, tickGreedyRound, turnGreedyDuck } from './rules'
import { findPowerUp, GREEDY_DIFFICULTIES, GREEDY_FOODS, GREEDY_MAPS, GREEDY_POWER_UP_IDS, OPPOSITE_DIRECTION } from './tables'
import './texts'

const KEYBOARD: Record<string, Way> = {
  ArrowUp: 'up',
  ArrowDown: 'down',
  ArrowLeft: 'left',
  ArrowRight: 'right',
  KeyW: 'up',
  KeyS: 'down',
  KeyA: 'left',
  KeyD: 'right',
}
/** In px. */
const SHORTEST_SWIPE = 16

export function useGreedyDuck() {
  const mapId = ref(GREEDY_MAPS[0]!.id)
  const { windowHeight, bottomInset } = readGameViewport()
  const padSize = windowHeight < 640 ? 100 : 140
  const pad = { size: padSize, bottom: Math.max(bottomInset, windowHeight < 640 ? 8 : 24) }
  /** The duck sets out with the first turn: the edge is only two seconds away. */
  let waits = true

  const game = useCanvasRound('greedy_duck', {
    levels: GREEDY_DIFFICULTIES,
    every: 1 / 30,
    patience: 7000,
    deal({ id }) {
      waits = true
      return createGreedyState({ difficulty: id, map: mapId.value })
    },
    opening: ({ id, speed }) => ({
      difficulty: id,
      speed,
      map: mapId.value,
      map_id: mapId.value,
      time_limit: GREEDY_ROUND_MS / 1000,
      power_ups: GREEDY_POWER_UP_IDS,
      food_types: GREEDY_FOODS.map((food) => food.id),
    }),
    look: ({ score, snake, time_left_ms, eaten, max_combo, effects }) => ({
      score,
      eaten,
      max_combo,
      waits,
      length: snake.length,
      left: Math.ceil(time_left_ms / 1000),
      effects: GREEDY_POWER_UP_IDS.filter((id) => effects[id]).map((id) => ({ id, left: Math.ceil(effects[id]! / 1000) })),
    }),
    figures: (state) => ({ ...summarizeGreedyRound(state), event_count: state.eaten }),
    onLeave: (figures, how) => ({ ...figures, result: how }),
    step,
    draw: (stage, state, ahead) => drawGreedy(stage, state, waits ? 0 : ahead, lawn(state)),
    fingers: 2,
    touch: newestFinger({
      start: (point) => void (from = point),
      move: swipe,
      end: () => void (from = undefined),
      letGo: () => keys.letGo(),
    }),
  })

  /** Between the notices and the arrows; before a round, above the panel. */
  function lawn(state: GreedyState) {
    const { W, H } = game.size
    return game.isBefore.value
      ? lawnIn({ W }, state, 0, H - uni.upx2px(820))
      : lawnIn({ W }, state, uni.upx2px(224), H - pad.size - pad.bottom - 10)
  }

  // ── steering ──
  let from: Point | undefined
  /** One turn a swipe, as soon as it is clear where it goes. */
  function swipe({ x, y }: Point) {
    if (!from) return
    const [dx, dy] = [x - from.x, y - from.y]
    if (Math.max(Math.abs(dx), Math.abs(dy)) < SHORTEST_SWIPE) return
    from = undefined
    turn(Math.abs(dx) > Math.abs(dy) ? (dx > 0 ? 'right' : 'left') : dy > 0 ? 'down' : 'up')
  }
  function turn(way: Way) {
    if (game.phase.value !== 'playing') return
    if (way === OPPOSITE_DIRECTION[game.state.direction]) {
      if (!waits) return
      faceAbout(game.state)
    }
    if (turnGreedyDuck(game.state, way) || waits) playTapCue()
    waits = false
  }
  const keys = useHeldKeys({ keyboard: KEYBOARD, onPress: turn })

  // ── what happens ──
  function step(state: GreedyState, seconds: number) {
    if (waits) return
    for (const event of tickGreedyRound(state, seconds, Math.random)) tell(state, event)
    if (state.status === 'over') {
      keepBest(state)
      game.end(state.result)
    }
  }

  function tell(state: GreedyState, event: GreedyEvent) {
    const { x, y } = cellMiddle(lawn(state), state.snake[0]!)
    if (event.type === 'eat') {
      const food = t(GREEDY_FOODS.find(({ id }) => id === event.food)!.label_key)
      const isCombo = event.combo > 1
      game.notify({
        key: `greedyDuckPage.${isCombo ? 'ateCombo' : 'ate'}`,
        values: { food, points: event.points, n: event.combo },
        ms: 800,
      })
      game.effects.sparks(x, y)
      game.effects.words(x, y - 10, `+${event.points}`, { size: 22 })
      playCoinCue()
    }
    if (event.type === 'power_up') {
      const name = t(findPowerUp(event.kind).label_key)
      game.notify({ key: 'greedyDuckPage.powerToast', values: { name, n: event.duration_ms / 1000 }, icon: 'lightning-filled', ms: 1300 })
      game.effects.ring(x, y)
      playWinCue()
    }
    if (event.type === 'portal') game.notify({ key: 'greedyDuckPage.portalToast', ms: 700 })
    if (event.type === 'wrap') game.notify({ key: 'greedyDuckPage.wrapToast', icon: 'shield-filled', ms: 700 })
    if (event.type === 'crash') {
      game.effects.shake()
      game.effects.sparks(x, y, { colour: '#F26D5B', count: 14 })
    }
  }

  // ── the best score of each map at each pace ──
  const bestKey = (map = mapId.value, difficulty = game.levelId.value) => `greedy_duck_best::${map}::${difficulty}`
  const readBest = (key = bestKey()) => Math.max(0, Math.floor(finiteOr(readStorageSafe<unknown>(key, 0))))
  const best = ref(readBest())
  watch([mapId, game.levelId], () => (best.value = readBest()))
  /** Another map may have been tapped while the round was being opened. */
  function keepBest({ score, map, difficulty }: GreedyState) {
    const key = bestKey(map.id, difficulty.id)
    if (score > readBest(key)) writeStorageSafe(key, score)
    best.value = readBest()
  }

  watch(mapId, game.redeal)
  onPageQuery(({ map }) => {
    if (GREEDY_MAPS.some(({ id }) => id === map)) mapId.value = map!
  })

  return Object.assign(game, { best, mapId, keys, pad })
}
