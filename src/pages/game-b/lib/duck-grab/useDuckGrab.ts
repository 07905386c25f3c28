/** A minute for two on one phone: both steer and throw at once, with thumbs or on a keyboard. */
import { ref, shallowRef } from 'vue'
import { useHeldKeys } from '@/components/game/useHeldKeys'
import { useCanvasRound } from '@/composables/useCanvasRound'
import { readGameViewport } from '@/composables/useGameSafeArea'
import { playErrorCue, playTapCue } from '@/game-kit/sound'
import { textsOf } from '@/utils/i18n'
import { drawGrab, GRAB_COLOURS } from './draw'
import { duckGrabLayout, type GrabLayout } from './layout'
import { DUCK_GRAB_MAPS } from './levels'
import {
  configureArena,
  DUCK_GRAB_POINTS,
  duckGrabCreateMatch,
  duckGrabStep,
  duckGrabSummary,
  duckGrabThrowPeel,
  GRAB_PLAYERS,
  startMatch,
  type GrabMatch,
  type GrabPlayer,
  type GrabPlayerId,
  type GrabWay,
} from './rules'
import './texts'

type Key = GrabWay | 'throw'
const say = textsOf('duckGrabPage')
const WAYS = ['left', 'right', 'up', 'down'] as const
const KEYBOARDS: Record<GrabPlayerId, Record<string, Key>> = {
  p1: { ArrowLeft: 'left', ArrowRight: 'right', ArrowUp: 'up', ArrowDown: 'down', Enter: 'throw' },
  p2: { KeyA: 'left', KeyD: 'right', KeyW: 'up', KeyS: 'down', Space: 'throw' },
}

export function useDuckGrab() {
  const { bottomInset } = readGameViewport()
  const layout = shallowRef<GrabLayout>(duckGrabLayout(375, 720))
  /** The highest score of either since the page was opened. */
  const best = ref(0)

  const keysOf = (id: GrabPlayerId) => useHeldKeys<Key>({ keyboard: KEYBOARDS[id], onPress: (key) => key === 'throw' && throwPeel(id) })
  const keys = { p1: keysOf('p1'), p2: keysOf('p2') }

  const game = useCanvasRound('duck_grab', {
    levels: DUCK_GRAB_MAPS,
    every: 1 / 30,
    deal: ({ id }, seed) => duckGrabCreateMatch({ mapId: id, seed }),
    look: ({ players: { p1, p2 }, timeLeftMs }) => ({
      left: Math.ceil(timeLeftMs / 1000),
      p1: p1.score,
      p2: p2.score,
      canThrow1: p1.peels > 0,
      canThrow2: p2.peels > 0,
    }),
    figures: (match) => duckGrabSummary(match),
    // A match that is left counts as it stands.
    onLeave: (figures) => figures,
    keepsSession: true,
    step,
    draw(stage, match, ahead) {
      fit(match)
      drawGrab(stage, match, layout.value, ahead)
    },
    touch: { letGo: () => GRAB_PLAYERS.forEach((id) => keys[id].letGo()) },
  })

  /** The field is as large as the canvas leaves it. */
  function fit(match: GrabMatch) {
    const { W, H } = game.size
    if (layout.value.W !== W || layout.value.H !== H) layout.value = duckGrabLayout(W, H, bottomInset)
    const { arena } = layout.value
    if (match.arena.width !== arena.width || match.arena.height !== arena.height) configureArena(match, arena)
  }

  function step(match: GrabMatch, seconds: number) {
    if (match.phase === 'ready') {
      fit(match)
      startMatch(match)
    }
    const before = GRAB_PLAYERS.map((id) => ({ stunCount: match.players[id].stunCount, ...match.players[id].stats }))
    for (const id of GRAB_PLAYERS) for (const way of WAYS) match.players[id].input[way] = keys[id].isHeld(way)
    duckGrabStep(match, 1000 * seconds)
    GRAB_PLAYERS.forEach((id, i) => tell(match.players[id], before[i]!))
    if (match.phase !== 'finished') return
    const { result, score } = duckGrabSummary(match)
    best.value = Math.max(best.value, score)
    game.end(result, result === 'draw' ? 'nobody' : result === 'win')
  }

  /** What a duck has just got rises from its head. */
  function tell({ id, x, y, stats, stunCount }: GrabPlayer, before: GrabPlayer['stats'] & { stunCount: number }) {
    const isTurned = id === 'p2'
    const rise = (text: string, look = { colour: '#FFFFFF', line: GRAB_COLOURS[id] as string }) =>
      game.effects.words(x, isTurned ? y + 24 : y - 24, text, { ...look, size: 19, isTurned })
    if (stats.egg > before.egg) rise(`+${DUCK_GRAB_POINTS.egg}`)
    if (stats.star > before.star) rise(`+${DUCK_GRAB_POINTS.star}`)
    if (stats.peel > before.peel) rise(say('peelTip'))
    if (stunCount === before.stunCount) return
    // It must be read over the white figures, too, which lie on its way.
    rise(say('stunTip', { sec: '1.4' }), { colour: '#D9363C', line: '#FFFFFF' })
    playErrorCue()
  }

  function throwPeel(id: GrabPlayerId) {
    if (game.phase.value === 'playing' && duckGrabThrowPeel(game.state, id)) playTapCue()
  }

  return Object.assign(game, {
    keys,
    layout,
    mostPoints: best,
    staysPaused: true,
    forTwo: true,
    /** The way back pauses first; the card of a match that rests has the way out. */
    leave() {
      const isPlaying = game.phase.value === 'playing'
      if (isPlaying) game.pause()
      return !isPlaying
    },
  })
}
