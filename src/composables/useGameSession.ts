/**
 * The session of a game's round: the server opens it before play begins and settles it once, when it is over.
 * Games use it through `useGameRound`, which knows what to do when an answer is late or gets lost.
 */
import { computed, ref, shallowRef } from 'vue'
import { gameApi, type GamePlaySession, type GamePlaySettlement, type GameRewardRule } from '@/api/modules/game'
import { getGameDeviceId } from '@/game-kit/device'
import { partUsed } from '@/game-kit/rules/used'
import { handleGameStartError } from '@/game-kit/start-error'
import { t } from '@/utils/i18n'
import { getStoredInviteCode } from '@/subjects/members/invite'
import { readStorageSafe } from '@/utils/storage'
import { sendRound } from './useUnsentRounds'

export { getGameDeviceId, handleGameStartError }

type Figures = Record<string, unknown>

/** The brand whose hall the member came from. */
const BRAND_KEY = 'game_brand_id'

/**
 * The last start. Nobody plays it when its answer got lost, or came when the page had gone: then the same wish keeps its key, also
 * for whoever comes back to the page, and a round with a price costs once.
 */
let lastStart = { wish: '', key: '', isUnplayed: false }

const positive = (value: unknown) => Math.max(0, Number(value) || 0)

export function useGameSession() {
  const sessionId = ref(0)
  const sessionNo = ref('')
  const rewardRule = shallowRef<GameRewardRule>({})
  let startedAt = 0
  let starting: Promise<GamePlaySession> | undefined
  let lastSettlement: GamePlaySettlement | undefined
  let keepForLater = () => {}

  async function open(gameType: string, options: Figures, timeout?: number): Promise<GamePlaySession> {
    const wish = JSON.stringify([gameType, options])
    const { isUnplayed, ...last } = lastStart
    const key =
      isUnplayed && last.wish === wish ? last.key : `${gameType}:${Date.now()}:${Math.random().toString(36).slice(2, 13).padEnd(11, '0')}`
    const thisStart = { wish, key, isUnplayed: false }
    lastStart = thisStart
    keepForLater = () => void (thisStart.isUnplayed = true)
    const body: Figures = {
      game_type: gameType,
      device_id: getGameDeviceId(),
      idempotency_key: key,
      ...options,
    }
    const brandId = positive(readStorageSafe<unknown>(BRAND_KEY, 0))
    if (!body.brand_id && brandId) body.brand_id = brandId
    const inviteCode = getStoredInviteCode()
    if (!('invite_code' in options) && inviteCode) body.invite_code = inviteCode

    const answer = await gameApi.startGamePlay(body as Parameters<typeof gameApi.startGamePlay>[0], timeout).catch((error: unknown) => {
      keepForLater()
      throw error
    })
    const id = answer?.session_id || answer?.sessionId
    if (id) {
      sessionId.value = Number(id)
      sessionNo.value = answer.session_no || ''
      rewardRule.value = answer.reward_rule ?? {}
      startedAt = Date.now()
      // Games read it by this name.
      answer.session_id = sessionId.value
    }
    return answer
  }

  /** An open session is used again, with the time it began. */
  function startSession(gameType: string, options: Figures = {}, timeout?: number): Promise<GamePlaySession> {
    if (sessionId.value) return Promise.resolve({ session_id: sessionId.value, session_no: sessionNo.value })
    starting ??= open(gameType, options, timeout).finally(() => {
      starting = undefined
    })
    return starting
  }

  /** Closes the session before it asks, so that a round is never settled twice. */
  async function finishSession(summary: Figures = {}) {
    if (!sessionId.value) throw new Error(t('gameRound.noSession'))
    const measured = startedAt ? Math.max(1, Math.floor((Date.now() - startedAt) / 1000)) : 1
    lastSettlement = {
      ...summary,
      session_id: sessionId.value,
      duration_seconds: positive(summary.duration_seconds) || measured,
      event_count: countEvents(summary),
    } as GamePlaySettlement
    sessionId.value = 0
    sessionNo.value = ''
    startedAt = 0
    return sendRound(lastSettlement)
  }

  /** What the round would earn by the rule that came with its start; the server alone decides what it does earn. */
  function previewReward(score: unknown, result = '', figures: Figures = {}): number {
    const {
      mode,
      points_per_100_score,
      max_reward_per_round,
      counts_parts,
      paying_results,
      hints_take_all,
      eggs_per_second,
      seconds_before,
      points_before,
      used,
    } = rewardRule.value
    if (mode !== 'score' || (result && paying_results && !paying_results.includes(result))) return 0
    if (hints_take_all && positive(figures.hints_used)) return 0
    const points = positive(score)
    const before = positive(points_before)
    const hundreds = (points > before ? points - before : points) / 100
    const reward =
      (counts_parts ? hundreds : Math.floor(hundreds)) * positive(points_per_100_score) * partUsed(used, figures[used?.figure ?? ''])
    const inTime = eggs_per_second ? eggs_per_second * (positive(seconds_before) + (Date.now() - startedAt) / 1000) : Infinity
    return Math.floor(Math.min(reward, inTime, positive(max_reward_per_round) || Infinity))
  }

  return {
    sessionId: computed(() => sessionId.value),
    sessionNo: computed(() => sessionNo.value),
    rewardRule: computed(() => rewardRule.value),
    startSession,
    finishSession,
    /** The same start gives this round again. */
    keepForLater: () => keepForLater(),
    previewReward,
    handleGameStartError,
    /** What was sent last, for asking again when its answer got lost. */
    getLastSettlement: () => lastSettlement,
  }
}

/** Games name what happened in words of their own. */
const EVENT_FIGURES = [
  'event_count',
  'action_count',
  'click_count',
  'move_count',
  'moves',
  'pairs_matched',
  'correct_count',
  'boxes_delivered',
]

function countEvents(summary: Figures): number {
  const name = EVENT_FIGURES.find((figure) => summary[figure] !== undefined && summary[figure] !== null)
  const count = name ? Number(summary[name]) : 0
  return Number.isFinite(count) && !Array.isArray(summary[name!]) ? Math.max(0, Math.floor(count)) : 0
}
