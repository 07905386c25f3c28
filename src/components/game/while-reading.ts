import { watch, type Ref } from 'vue'
import type { RoundModel } from './types'

type Resting = Pick<RoundModel, 'busy' | 'staysPaused' | 'pause' | 'holdClock' | 'resume'>

/** A round rests while somebody reads the rules, also one that the server grants only meanwhile. */
export function restWhileReading({ busy, staysPaused, pause, holdClock = pause, resume }: Resting, isReading: Ref<boolean>): void {
  watch(isReading, (reading) => {
    if (reading) holdClock?.()
    else if (!staysPaused) resume?.()
  })
  // A moment later, when its clock runs: only then can it be stopped.
  watch(busy, (isOpening) => isOpening || setTimeout(() => isReading.value && holdClock?.()))
}
