/** The keys below the grid: each acts as a finger comes down, whatever the other thumb holds, and some go on while it stays. */
import { watch, type Ref } from 'vue'
import { useHeldKeys } from '@/components/game/useHeldKeys'
import { usePageTimers } from '@/composables/usePageTimers'

type Key = 'toLeft' | 'toRight' | 'turn' | 'softDrop' | 'hardDrop'

const GOES_ON: Key[] = ['toLeft', 'toRight', 'softDrop']
const FIRST_MS = 350
const REPEAT_MS = 90

export function useBlockKeys({ phase, ...moves }: Record<Key, () => void> & { phase: Ref<string> }) {
  const { later } = usePageTimers()
  const waiting = new Map<Key, () => void>()

  function move(key: Key, pause = REPEAT_MS) {
    moves[key]()
    const goOn = () => keys.isHeld(key) && move(key)
    if (GOES_ON.includes(key)) waiting.set(key, later(pause, goOn))
  }
  const keys = useHeldKeys<Key>({
    keyboard: { ArrowLeft: 'toLeft', ArrowRight: 'toRight', ArrowUp: 'turn', ArrowDown: 'softDrop', Space: 'hardDrop' },
    onPress(key) {
      waiting.get(key)?.()
      move(key, FIRST_MS)
    },
  })
  watch(phase, (now) => now !== 'playing' && keys.letGo())
  return keys
}
