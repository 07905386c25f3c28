/** Twenty packets on a canvas: the round begins with the page, and rests while the page is hidden. */
import { ref } from 'vue'
import type { GameCanvas } from '@/composables/useGameCanvas'
import { useGameRound } from '@/composables/useGameRound'
import type { Point } from '@/composables/usePointer'
import { canvasEffects } from '@/game-kit/canvas/effects'
import { catchAt, CATCHES, fall, openingRain, type RedRainPacket } from './catch'
import { drawRedRain } from './draw'

export function useRedRain(canvas: GameCanvas) {
  const { start, settle, ...round } = useGameRound('redpacket_rain')
  const score = ref(0)
  const remaining = ref(CATCHES)
  let packets: RedRainPacket[] = []
  const effects = canvasEffects()
  const size = () => ({ width: canvas.W || 375, height: canvas.H || 500 })

  function step(seconds: number) {
    const { width, height } = size()
    packets = fall(packets, seconds, width, height)
  }

  function draw(ahead: number, passed: number) {
    const { ctx } = canvas
    const { width, height } = size()
    ctx?.clearRect(0, 0, width, height)
    if (ctx) effects.draw(ctx, passed, () => drawRedRain(ctx, fall(packets, ahead, width, height)))
  }

  async function play() {
    if (!(await start())) return
    score.value = 0
    remaining.value = CATCHES
    if (!(await canvas.ready())?.ctx) return
    packets = openingRain(size().width)
    effects.clear()
    canvas.run({ step, draw })
  }

  function touch(point: Point) {
    if (round.phase.value !== 'playing') return
    const { met, packets: rest } = catchAt(packets, point, remaining.value, size().width)
    packets = rest
    for (const { x, y, points } of met) {
      effects.ring(x, y)
      effects.words(x, y, `+${points}`, { colour: '#C81E1E', line: '#FFFFFF', size: 30 })
    }
    score.value += met.reduce((sum, { points }) => sum + points, 0)
    remaining.value -= met.length
    if (remaining.value > 0) return
    canvas.stop()
    void settle('win', { score: score.value, duration_seconds: 0 })
  }

  return { ...round, score, remaining, play, touch }
}
