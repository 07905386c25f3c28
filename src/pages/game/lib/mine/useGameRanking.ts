/** One board at a time: all-time, this week's or that of friends, for all games together or for one. */
import { computed, ref } from 'vue'
import { gameApi } from '@/api/modules/game'
import { useRecord } from '@/composables/useRecord'
import { prizeOf, RANKING_TABS, readBoard, type RankingPeriod } from './ranking'

const LIMIT = 20

export function useGameRanking() {
  const period = ref<RankingPeriod>('all')
  const game = ref('')
  const {
    record: board,
    state,
    open,
  } = useRecord(
    async (period: RankingPeriod, game_id: string) =>
      readBoard(
        period === 'friends'
          ? await gameApi.getFriendsBoard({ limit: LIMIT })
          : await gameApi.getRanking({ game_id, period, limit: LIMIT }),
      ),
    { failure: '加载排行榜失败:' },
  )
  const loadRanking = () => open(period.value, period.value === 'friends' ? '' : game.value)

  function choosePeriod(id: unknown) {
    period.value = RANKING_TABS.find((tab) => tab.id === id)?.id ?? 'all'
    return loadRanking()
  }
  function chooseGame(id: unknown) {
    game.value = String(id ?? '')
    return loadRanking()
  }

  const prizes = computed(() =>
    [1, 2, 3].map((rank) => ({ rank, eggs: prizeOf(board.value?.rewards ?? {}, period.value, rank) })).filter(({ eggs }) => eggs),
  )
  const myPrize = computed(() => prizeOf(board.value?.rewards ?? {}, period.value, board.value?.mine?.rank ?? 0))

  return { period, game, board, state, prizes, myPrize, loadRanking, choosePeriod, chooseGame }
}
