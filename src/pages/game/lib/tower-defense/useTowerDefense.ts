/** A round of the tower defence: which tower a finger puts where, when a wave begins, and what is seen, heard and told of it. */
import { onShow } from '@dcloudio/uni-app'
import { shallowRef } from 'vue'
import { gameApi } from '@/api/modules/game'
import { isShortPhone } from '@/components/game/board-room'
import { useCanvasRound, type StagePoint } from '@/composables/useCanvasRound'
import { clamp } from '@/utils/clamp'
import type { Point } from '@/composables/usePointer'
import { canvasField } from '@/game-kit/canvas/field'
import { playCoinCue, playErrorCue, playTapCue } from '@/game-kit/sound'
import { figureIn } from '@/utils/fields'
import { type TextKeys } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { drawDefence, HALF } from './draw'
import { MAP, TOWER_GAP, TOWER_KINDS, type TowerId, type TowerKind } from './levels'
import { buildTower, createDefence, startWave, stepDefence, type Defence, type DefenceEvent } from './rules'

export interface DefenceRun {
  defence: Defence
  /** What the next tap on the map builds. */
  chosen?: TowerKind
  /** Where the finger holds it, and whether it can stand there. */
  finger?: Point
  isFree: boolean
}

/** So far beside the map, a finger still means its edge. */
const EDGE = 40
const LEVELS = [{ id: 'usual' }]

export function useTowerDefense() {
  /** The best score so far, once the server has told it. */
  const record = shallowRef<number>()
  const map = canvasField(MAP.width, MAP.height, {
    bottom: uni.upx2px(isShortPhone() ? 372 : 448),
    isBefore: () => game.isBefore.value,
  })
  const game = useCanvasRound('tower_defense', {
    levels: LEVELS,
    every: 1 / 60,
    deal: (_, seed): DefenceRun => ({ defence: createDefence(seed), isFree: true }),
    look: ({ defence, chosen }) => {
      const { score, gold, lives, wave, kills, isWaveOn, towers } = defence
      return { score, gold, lives, wave, kills, isWaveOn, towers: towers.length, chosen: chosen?.id }
    },
    figures: ({ defence: { score, kills, lives, wave, elapsed, towers } }) => ({
      score,
      event_count: kills,
      duration_seconds: Math.round(elapsed),
      lives,
      wave,
      towers: towers.length,
    }),
    step,
    draw: (stage, run, ahead) => drawDefence(stage, map, run, ahead),
    touch: { start: hold, move: hold, end: put, cancel: letGo, letGo },
  })
  const tell = (key: TextKeys['towerDefensePage'], values?: Record<string, number>) =>
    game.notify({ key: `towerDefensePage.${key}`, values })

  // Also for whoever comes back from the login.
  onShow(() => {
    gameApi
      .getUserStats({ game_type: 'tower_defense' }, { unheard: true })
      .then((stats) => void (record.value = figureIn(stats, 'high_score', 'highScore') ?? record.value))
      .catch((error: unknown) => logger.error('加载游戏数据失败:', error))
  })

  // ── time ──
  function step({ defence }: DefenceRun, seconds: number) {
    const { wave } = defence
    const events = stepDefence(defence, seconds)
    events.forEach(show)
    const has = (type: DefenceEvent['type']) => events.some((event) => event.type === type)
    if (has('wave-done')) tell('waveDone', { n: wave })
    if (has('escape')) playErrorCue()
    else if (has('kill')) playCoinCue()
    else if (has('shot')) playTapCue()
    if (defence.won === undefined) return
    if (record.value !== undefined) record.value = Math.max(record.value, defence.score)
    game.end(defence.won ? 'win' : 'lose')
  }

  function show(event: DefenceEvent) {
    if (event.type === 'escape') game.effects.shake()
    if (event.type !== 'kill') return
    const { x, y } = map.spot(game.size, { x: event.x + HALF, y: event.y + HALF })
    game.effects.sparks(x, y, { count: event.enemy === 'boss' ? 18 : 8 })
    game.effects.words(x, y, `+${event.gold}`, { size: event.enemy === 'boss' ? 26 : 18 })
  }

  // ── building ──
  function hold(at: StagePoint) {
    const { chosen, defence } = game.state
    if (!chosen) return
    const { x, y } = map.at(at)
    if (x < -EDGE || y < -EDGE || x > MAP.width + EDGE || y > MAP.height + EDGE) return letGo()
    const place = { x: clamp(x - HALF, 0, MAP.width - 2 * HALF), y: clamp(y - HALF, 0, MAP.height - 2 * HALF) }
    game.state.finger = place
    game.state.isFree = defence.towers.every((tower) => Math.hypot(tower.x - place.x, tower.y - place.y) >= TOWER_GAP)
  }

  function letGo() {
    game.state.finger = undefined
  }

  function put() {
    const { chosen, finger, defence } = game.state
    letGo()
    if (!chosen) return tell('pick')
    if (!finger) return
    const refused = buildTower(defence, chosen.id, finger)
    if (refused) return tell(refused === 'gold' ? 'noGold' : 'tooNear')
    game.state.chosen = undefined
    playTapCue()
    game.show()
  }

  function choose(id: TowerId) {
    const { state, phase } = game
    if (phase.value !== 'playing') return
    const kind = TOWER_KINDS.find((tower) => tower.id === id)!
    state.chosen = state.chosen === kind ? undefined : kind
    playTapCue()
    game.show()
  }

  function begin() {
    if (game.phase.value !== 'playing' || !startWave(game.state.defence)) return
    playTapCue()
    game.show()
  }

  return Object.assign(game, { record, choose, begin })
}
