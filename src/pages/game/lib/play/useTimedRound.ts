/** One minute of play for the game that an address names, settled with the server. */
import { computed, shallowRef } from 'vue'
import { extractList } from '@/api/helpers'
import { gameApi } from '@/api/modules/game'
import { useGameClock } from '@/composables/useGameClock'
import { useGameRound } from '@/composables/useGameRound'
import { rowsOf } from '@/utils/fields'
import { playCoinCue, playLoseCue, playTapCue, playWinCue } from '@/game-kit/sound'
import { gameTypeIn, newCounts, press, ROUND_SECONDS, type Key, type RoundSetup } from './rules'

/** Old links name a game by its number. A failed question leaves the number, which the server then refuses. */
export async function findGameType(ref: string): Promise<string> {
  if (!/^\d+$/.test(ref)) return ref
  const games = await gameApi.getGameTasks({ game_id: ref }).catch(() => [])
  return gameTypeIn(rowsOf(extractList(games)), ref)
}

export function useTimedRound(gameType: string, { taskId, brandId }: RoundSetup) {
  const { phase, isBefore, starting, start, settle, reward, settlement, sendAgain } = useGameRound(gameType)
  const clock = useGameClock({ onEnd: end })
  const counts = shallowRef(newCounts())
  /** As the server judged it; until it has, as it looks from here. A round that it never got is not won. */
  const outcome = computed(() => {
    if (reward.value.rewardState === 'failed') return 'lose'
    return settlement.value?.result || (counts.value.score || settlement.value ? 'win' : 'lose')
  })
  const ofBrand = brandId ? { brand_id: brandId } : {}

  async function play(): Promise<void> {
    // Our server keeps these rounds apart from those of the game itself, which has other scores and limits.
    if (!(await start({ page: 'play', ...ofBrand }))) return
    counts.value = newCounts()
    clock.start(ROUND_SECONDS)
  }

  function hit(key: Key): void {
    if (phase.value !== 'playing') return
    counts.value = press(counts.value, key)
    if (key === 'coin') playCoinCue()
    else playTapCue()
  }

  function end(): void {
    if (phase.value !== 'playing') return
    clock.stop()
    const { score } = counts.value
    if (score) playWinCue()
    else playLoseCue()
    void settle(score ? 'win' : 'lose', { score, duration_seconds: clock.elapsed.value, task_id: taskId, ...ofBrand })
  }

  return {
    phase,
    isBefore,
    busy: starting,
    counts,
    timeLeft: clock.secondsLeft,
    outcome,
    result: computed(() => ({ score: counts.value.score })),
    reward,
    play,
    hit,
    end,
    sendAgain,
  }
}
