/** One game before it is played: what it is, what it pays, and who plays it. */
import { computed, ref, shallowRef } from 'vue'
import { extractList } from '@/api/helpers'
import { gameApi, type ChallengeCandidate, type GameDetailStats } from '@/api/modules/game'
import { useRefreshOnShow } from '@/composables/useRefreshOnShow'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { getGameMeta } from '@/game-kit/catalogue'
import { getGameRoute, normalizeGameCode } from '@/game-kit/codes'
import { t } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { canOpen, openPage } from '@/utils/navigation'
import { getChanges } from '@/utils/request/changes'
import { gameDetailOf, infoOfSnapshot, listedAs, plainAnswer, recentRounds, type GameDetailInfo } from './detail'
import { brandIn, keepGameBrand, readSnapshot } from './open'
import { withQuery } from './pass-on'

const DEFAULT_GAME = 'lucky_wheel'
/** Prices and limits change seldom, but each round may have been the last free one. */
const LIST_MS = 90_000

/** The game's own page knows which game it is. */
const OF_THE_GAME = ['id', 'game_id', 'game_type']

type Query = Record<string, string>

export function useGameDetail() {
  const code = ref('')
  const info = shallowRef<GameDetailInfo>()
  const isLoading = ref(true)
  const errorText = ref('')
  const stats = shallowRef<Partial<GameDetailStats>>()
  const candidates = shallowRef<{ mode: string; list: ChallengeCandidate[] }>()
  const rounds = shallowRef<ReturnType<typeof recentRounds>>([])
  let brandId = 0
  /** What the game's own page is opened with: a task that led here must be found there too. */
  let passedOn: Query = {}
  let listed: { at: number; changes: number; answer: unknown } | undefined

  function enter(query: Query): void {
    code.value = normalizeGameCode(query.id || query.game_id || DEFAULT_GAME)
    brandId = brandIn(query.brand_id || query.brandId)
    passedOn = query
    const snapshot = readSnapshot(code.value)
    if (snapshot) info.value = infoOfSnapshot(snapshot)
    keepGameBrand(brandId)
  }

  async function readList(): Promise<unknown> {
    const changes = getChanges()
    if (listed?.changes === changes && Date.now() - listed.at < LIST_MS) return listed.answer
    // Which of the relay's two codes a server lists, only that server knows.
    const game_type = code.value === 'basketball_pro' ? listedAs(code.value) : code.value
    const answer = await gameApi.getGameTasks({ game_type, ...(brandId && { brand_id: brandId }) })
    // Another try would else find the same nothing.
    if (answer) listed = { at: Date.now(), changes, answer }
    return answer
  }

  /** Each fills its own part of the page; what fails leaves it empty. */
  async function loadFigures(): Promise<void> {
    const game_type = code.value
    const [played, counted, others] = await Promise.all(
      [
        gameApi.getRecords({ game_type, page: 1, pageSize: 10 }),
        gameApi.getGameDetailStats({ game_type }),
        getAccessToken() ? gameApi.getChallengeCandidates({ game_type, limit: 3 }) : Promise.resolve(),
      ].map((answer: Promise<unknown>) => answer.catch(() => undefined)),
    )
    rounds.value = recentRounds(played)
    stats.value = plainAnswer(counted)
    const found = plainAnswer(others)
    candidates.value = found && { mode: String(found.mode ?? ''), list: extractList<ChallengeCandidate>(found).slice(0, 3) }
  }

  async function loadGameDetail(): Promise<void> {
    isLoading.value = !info.value
    errorText.value = ''
    const figures = loadFigures()
    try {
      const answer = await readList()
      if (!answer) throw new Error(t('common.loadFailed'))
      const found = gameDetailOf(answer, code.value)
      // Why a call failed is said by the picture that stands in place of the page.
      if (!found && !info.value) errorText.value = t('common.noData')
      if (!found) throw new Error(t('common.noData'))
      info.value = found
    } catch (error) {
      logger.warn('加载游戏详情失败:', error)
      throw error
    } finally {
      isLoading.value = false
      await figures
    }
  }
  const { refresh, isLate } = useRefreshOnShow(loadGameDetail, { live: true })

  const name = computed(() => info.value?.name || getGameMeta(code.value)?.name || '')
  /** The server may list a game under a name of its own, with the page that plays it. */
  const ownRoute = computed(() => getGameRoute(code.value) || (info.value?.path ?? ''))
  const canPlay = computed(() => canOpen(ownRoute.value))

  function openGame(route: string): void {
    if (!canOpen(route)) return showToast(t('gameHallPage.unavailable'))
    const query = Object.fromEntries(Object.entries(passedOn).filter(([field]) => !OF_THE_GAME.includes(field)))
    void openPage(withQuery(route, query), { missing: t('gameHallPage.openFailed') })
  }

  return {
    code,
    name,
    info,
    isLoading: computed(() => isLoading.value && !isLate.value),
    errorText,
    stats,
    candidates,
    rounds,
    canPlay,
    enter,
    refresh,
    startDetailGame: () => openGame(ownRoute.value),
    openGame,
  }
}
