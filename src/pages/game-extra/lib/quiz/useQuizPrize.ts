/** What follows once the server has settled a quiz: the bonus for ten right answers, and the member's place of the day. */
import { effectScope, ref, watch, type Ref } from 'vue'
import { bodyOf, extractList } from '@/api/helpers'
import { gameApi, type GameRankRow, type GameSettlement } from '@/api/modules/game'
import { useUserStore } from '@/stores/user'
import { settledEggs } from '@/game-kit/settled'
import { countOf, numberOf } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { reasonOr } from '@/utils/request'

const BONUS = { game_type: 'quiz_full_bonus', action: 'full_correct_bonus' }

export function useQuizPrize(
  settlement: Ref<GameSettlement | undefined>,
  isAllRight: Ref<boolean>,
  duration: () => number,
  isLost: () => boolean,
) {
  const user = useUserStore()
  /** null when it got lost, and then the reason. */
  const bonus = ref<number | null>()
  const lostWhy = ref('')
  const rank = ref(0)
  let session = ''

  function begin(next: string) {
    session = next
    bonus.value = undefined
    rank.value = 0
  }

  async function claimBonus(): Promise<number> {
    // The round, not its batch, names it: a batch can be played again.
    const idempotency_key = [BONUS.game_type, user.userInfo.id || 'anonymous', session].join(':')
    const { session_id = 0 } = bodyOf(await gameApi.startGamePlay({ ...BONUS, idempotency_key }))
    const counts = { event_count: 5, correct_count: 5, total_count: 5 }
    const duration_seconds = Math.max(3, duration())
    const paid = await gameApi.finishGamePlay({ session_id, score: 500, duration_seconds, ...counts, action: BONUS.action })
    return settledEggs(paid)
  }

  async function readRank(): Promise<number> {
    const answer = await gameApi.getGameRanking({ game_type: 'quiz', period: 'daily', limit: 50 }, true)
    const ownRow = extractList<GameRankRow>(answer).find(
      ({ is_me, user_id }) => is_me || (user_id && Number(user_id) === Number(user.userInfo.id)),
    )
    return countOf(ownRow?.rank, bodyOf(answer).my_rank)
  }

  async function showRank(thisSession: string) {
    const place = await readRank().catch(() => 0)
    if (thisSession === session && place) rank.value = place
  }

  // Also when the settlement had to be sent again, or comes after the page was left.
  effectScope(true).run(() => watch(settlement, follow))
  async function follow(settled?: GameSettlement) {
    if (!settled) return
    const thisSession = session
    rank.value = numberOf(settled.ranking)
    if (isAllRight.value) {
      const eggs = await claimBonus().catch((reason: unknown) => {
        logger.warn('全对奖励没有结算:', reason)
        lostWhy.value = reasonOr(reason, t('quizPage.bonusLost'))
        return null
      })
      if (thisSession === session) bonus.value = eggs
    }
    await showRank(thisSession)
    user.getUserProfile().catch(() => {})
  }
  watch(isLost, (isSo) => isSo && showRank(session))

  return { begin, bonus, lostWhy, rank }
}
