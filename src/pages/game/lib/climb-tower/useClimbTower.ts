/** A climb from the ground to the top, or until the power is gone. */
import { ref, shallowRef } from 'vue'
import { gameApi } from '@/api/modules/game'
import { onPageQuery } from '@/composables/onPageQuery'
import { useAction } from '@/composables/useAction'
import { useClockRound } from '@/composables/useClockRound'
import { useFleeting } from '@/composables/useFleeting'
import { playCoinCue, playEndCue, playErrorCue, playTapCue } from '@/game-kit/sound'
import { type TextKey, type TextKeys } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { climbFloor, climbScore, isFull, itemsLeft, rewardOf, startClimb, takeItem, type Climb, type ClimbItem } from './rules'

const GAME = 'tower_climb'

export function useClimbTower() {
  // The clock only counts.
  const round = useClockRound(GAME, { onTimeUp: () => {} })
  const { phase, elapsed } = round
  const state = shallowRef(startClimb())
  const result = shallowRef<{ score: number }>()
  const inviteCode = ref('')
  const notice = useFleeting<{ key: TextKey; values?: Record<string, number> }>(1500)
  const tell = (key: TextKeys['climbTowerPage'], values?: Record<string, number>) => notice.show({ key: `climbTowerPage.${key}`, values })
  onPageQuery(({ invite_code = '' }) => void (inviteCode.value = invite_code))

  const { busy, run: play } = useAction(async () => {
    // Who brought the member is kept, but no climb waits for it in vain.
    if (inviteCode.value)
      await gameApi
        .bindGameInvite({ invite_code: inviteCode.value, game_type: GAME })
        .catch((error: unknown) => logger.error('游戏邀请绑定失败:', error))
    if (phase.value === 'paused') void round.settle('restart', figures())
    if (!(await round.start({ invite_code: inviteCode.value }, Infinity))) return
    state.value = startClimb()
    result.value = undefined
    notice.clear()
    playTapCue()
  })

  const figures = () => ({ score: climbScore(state.value), event_count: state.value.climbs, duration_seconds: elapsed.value })

  function move(next: Climb) {
    const { rewardsReached } = state.value
    state.value = next
    if (next.rewardsReached > rewardsReached) {
      tell('rewardFloorToast', { n: next.floor, m: rewardOf(next.floor) })
      playCoinCue()
    } else playTapCue()
    if (next.won === undefined) return
    result.value = { score: climbScore(next) }
    void round.settle(next.won ? 'win' : 'lose', figures())
    playEndCue(next.won)
  }

  function refuse(key: TextKeys['climbTowerPage']) {
    tell(key)
    playErrorCue()
  }

  function climb() {
    if (phase.value !== 'playing') return
    const next = climbFloor(state.value)
    if (next) move(next)
    else refuse('notEnoughPower')
  }

  function use(kind: ClimbItem) {
    if (phase.value !== 'playing' || !itemsLeft(state.value, kind)) return
    const next = takeItem(state.value, kind)
    if (next) move(next)
    else if (isFull(state.value)) refuse('full')
  }

  // No time runs out.
  return { ...round, limit: undefined, busy, state, result, notice: notice.shown, play, climb, use }
}
