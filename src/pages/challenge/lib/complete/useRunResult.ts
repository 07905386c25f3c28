/** What came of the last run. Where the server was not reached at its end, it is asked again from here. */
import { onLoad } from '@dcloudio/uni-app'
import { computed, shallowRef } from 'vue'
import { useAction } from '@/composables/useAction'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { openLogin } from '@/utils/navigation'
import { claimGround, countRide } from '../record/claims'
import { keepSummary, keptSummary, type RunSummary } from './summary'

export function useRunResult() {
  const run = shallowRef<RunSummary>()
  onLoad(() => {
    run.value = keptSummary()
  })
  const isOpen = computed(() => !!run.value?.territory.is_open || !!run.value?.challenge.is_open)

  const { busy, run: askAgain } = useAction(async () => {
    if (!getAccessToken()) return void openLogin()
    const knownRun = run.value!
    const { track_id, client_track_id, sport_type, distance_km, duration_s, challenge_id } = knownRun
    let { territory, challenge } = knownRun
    // After a new start of the app only the server still has the way.
    const ground = { track_id, sport_type, points: [], distance_m: Math.round(distance_km * 1000), duration_s }
    if (territory.is_open) territory = await claimGround(ground)
    if (challenge.is_open) challenge = await countRide(challenge_id, distance_km, client_track_id)
    run.value = keepSummary({ ...knownRun, territory, challenge })
    if (isOpen.value) showToast(territory.is_open ? territory.message : challenge.message)
  })

  return { run, isOpen, busy, askAgain }
}
