/** Twenty packets on a canvas: the round begins with the page, and rests while the page is hidden. */
import { ref } from 'vue'
import type { GameCanvas } from '@/composables/useGameCanvas'
import { useGameRound } from '@/composables/useGameRound'
import type { Point } from '@/composables/usePointer'
import type { Stamp } from '@/utils/canvas-pictures'
import { catchAt, CATCHES, fall, openingRain, type Catch, type RedRainPacket } from './catch'
import { CATCH_SECONDS, drawRedRain, redPacketStamp } from './draw'

export function useRedRain(canvas: GameCanvas) {
  const { start, settle, ...round } = useGameRound('redpacket_rain')
  const score = ref(0)
  const remaining = ref(CATCHES)
  let packets: RedRainPacket[] = []
  let catches: Catch[] = []
  let stamp: Stamp | undefined
  const size = () => ({ width: canvas.W || 375, height: canvas.H || 500 })

  function step(seconds: number) {
    const { width, height } = size()
    packets = fall(packets, seconds, width, height)
    catches = catches.map((one) => ({ ...one, age: one.age + seconds })).filter(({ age }) => age < CATCH_SECONDS)
    if (canvas.ctx && stamp) drawRedRain(canvas.ctx, { packets, catches, stamp }, width, height)
  }

  async function play() {
    if (!(await start())) return
    score.value = 0
    remaining.value = CATCHES
    if (!(await canvas.ready())?.ctx) return
    stamp ??= redPacketStamp(canvas.dpr)
    packets = openingRain(size().width)
    catches = []
    canvas.run(step)
  }

  function touch(point: Point) {
    if (round.phase.value !== 'playing') return
    const { met, packets: rest } = catchAt(packets, point, remaining.value, size().width)
    packets = rest
    catches.push(...met)
    score.value += met.reduce((sum, { points }) => sum + points, 0)
    remaining.value -= met.length
    if (remaining.value > 0) return
    canvas.stop()
    void settle('win', { score: score.value, duration_seconds: 0 })
  }

  return { ...round, score, remaining, play, touch }
}
