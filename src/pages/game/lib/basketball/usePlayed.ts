/** What the member has played of hoops so far, read again after each round; 0 for visitors, and while nothing is known. */
import { onShow } from '@dcloudio/uni-app'
import { computed, shallowRef, watch, type Ref } from 'vue'
import { gameApi, type GameStats } from '@/api/modules/game'
import type { GamePhase } from '@/composables/useGameRound'
import { countIn, type Foreign } from '@/utils/fields'
import { logger } from '@/utils/log'

export function usePlayed(phase: Ref<GamePhase>) {
  const stats = shallowRef<Foreign<GameStats>>()

  async function read() {
    try {
      stats.value = (await gameApi.getUserStats({ game_type: 'basketball' }, { unheard: true })) ?? undefined
    } catch (error) {
      logger.error('加载游戏数据失败:', error)
    }
  }
  onShow(read)
  watch(phase, (now) => now === 'setup' && read())

  return computed(() => ({
    best: countIn(stats.value, 'high_score', 'highScore'),
    rounds: countIn(stats.value, 'played_count', 'playedCount'),
    eggs: countIn(stats.value, 'total_points', 'totalPoints'),
  }))
}
