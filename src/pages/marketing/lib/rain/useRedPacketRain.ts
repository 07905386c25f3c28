/** A minute of falling red packets. It goes on while the page is hidden, and one left unfinished earns nothing. */
import { onUnload } from '@dcloudio/uni-app'
import { computed, ref } from 'vue'
import { useGameClock } from '@/composables/useGameClock'
import { useGameRound } from '@/composables/useGameRound'
import { callPlatform } from '@/utils/platform'
import { EVERY_MS, rainPacket, ROUND_SECONDS, type RainPacket } from './packets'

/** `onSettled` runs once the server has counted a round. */
export function useRedPacketRain(onSettled: () => unknown) {
  // `start` and `settle` are held back from the page, which gets `play` instead.
  const { start, settle, ...round } = useGameRound('red_packet')
  const clock = useGameClock({ onEnd: endRainRound })
  const score = ref(0)
  const packets = ref<RainPacket[]>([])
  // When each packet has fallen its way, in milliseconds since the epoch, by its id.
  const landings = new Map<number, number>()
  // Goes on counting from round to round, so an id is not used twice on one page.
  let lastId = 0
  let clouds: ReturnType<typeof setInterval> | undefined

  function spawnRainPacket() {
    const now = Date.now()
    const packet = rainPacket(++lastId)
    landings.set(packet.id, now + packet.seconds * 1000)
    // Landed packets are cleared away only as the next one sets out, so one may stay in the list
    // up to 800 ms longer.
    packets.value = [...packets.value.filter(({ id }) => landings.get(id)! > now), packet]
  }

  function clear() {
    clearInterval(clouds)
    packets.value = []
    landings.clear()
  }
  onUnload(clear)

  async function startRainRound() {
    if (!(await start())) return
    // Stops an earlier interval first; otherwise two would drop packets at once.
    clear()
    score.value = 0
    clock.start(ROUND_SECONDS)
    clouds = setInterval(spawnRainPacket, EVERY_MS)
  }

  function take(packet: RainPacket) {
    // A second tap on the same packet, or one on a packet already cleared away, earns nothing.
    if (!packets.value.some(({ id }) => id === packet.id)) return
    packets.value = packets.value.filter(({ id }) => id !== packet.id)
    score.value += packet.value
    callPlatform('vibrateShort', { type: 'light' }).catch(() => {})
  }

  async function settleRainRound() {
    const settlement = await settle(score.value ? 'win' : 'lose', { score: score.value, duration_seconds: ROUND_SECONDS })
    if (settlement) onSettled()
  }

  function endRainRound() {
    // Emptied before settling, so that nothing more can be taken once the score is sent.
    clear()
    void settleRainRound()
  }

  return {
    ...round,
    score,
    packets,
    secondsLeft: computed(() => (round.phase.value === 'setup' ? ROUND_SECONDS : clock.secondsLeft.value)),
    play: startRainRound,
    take,
  }
}
