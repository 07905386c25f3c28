/** A visit to the idle duck. It lays while a round is open; what is new in it is settled at the end, and the duck stays. */
import { reactive, ref, shallowRef } from 'vue'
import { useFleeting } from '@/composables/useFleeting'
import { useGameRound } from '@/composables/useGameRound'
import { confirmDialog } from '@/utils/dialog'
import type { GameRewardRule } from '@/api/modules/game'
import { namesEggs, settledEggs } from '@/game-kit/settled'
import { playCoinCue, playErrorCue, playTapCue, playWinCue } from '@/game-kit/sound'
import { numberOf } from '@/utils/fields'
import { t, textsOf, type TextKey, type TextKeys } from '@/utils/i18n'
import { serverNow } from '@/utils/server-time'
import { useAwayClock } from '../away/useAwayClock'
import { useVisit } from '../away/useVisit'
import {
  buildIdleSummary,
  buyIdleAssistant,
  catchUpIdleTime,
  checkIdleAchievements,
  claimIdleEggs,
  claimIdleTask,
  markIdleSettled,
  produceIdleEggs,
  resetIdleProgress,
  upgradeIdleDuck,
  type IdleSummary,
} from './rules'
import { shortFigure } from './short-figure'
import { beginIdleDay, loadIdleSave, saveIdleState } from './save'
import { IDLE_DUCK_RULES as RULES, type Assistant } from './tables'

const START_MS = 7000
const SAVE_EVERY_MS = 5000
/** However late a second comes, no more of them count at once. */
const LONGEST_TICK = 5

interface Notice {
  key: TextKey
  values?: Record<string, string | number>
}

export function useIdleDuck() {
  const say = textsOf('idleDuckPage')
  const save = reactive(loadIdleSave(serverNow()))
  const { shown: notice, show } = useFleeting<Notice>(1800)
  const tell = (key: TextKeys['idleDuckPage'], values?: Notice['values'], ms?: number) => show({ key: `idleDuckPage.${key}`, values }, ms)
  const ended = shallowRef<IdleSummary>()
  /** So many of its points brought nothing, and wait for the next visit. */
  const keptPoints = ref(0)

  const visit = useVisit()
  const round = useGameRound('idle_duck', { patience: START_MS, onOffline: visit.onOffline, onLeave: leave })
  const { phase } = round
  const isOpen = () => phase.value === 'playing' || phase.value === 'paused'

  /** Without a price the server alone knows what points bring, and may well pay. */
  let isPriced = false
  let rule: GameRewardRule = {}
  let savedAt = 0
  /** When the last second was counted; 0 begins anew. */
  let countedAt = 0
  let isNewVisit = true
  /** Nothing is laid while the duck sleeps, also when the page is left meanwhile. */
  let countsAway = true
  const keep = () => saveIdleState(save, (savedAt = clock.read()))

  const clock = useAwayClock('idle_duck', save.last_seen_ms, {
    onAway(at) {
      countsAway = phase.value !== 'paused'
      countedAt = 0
      if (isOpen()) saveIdleState(save, at)
    },
    onBack: () => {
      wake()
      visit.tryAgain()
    },
    onTick: count,
  })

  function count() {
    const now = Date.now()
    const seconds = countedAt ? Math.min(LONGEST_TICK, Math.max(0, (now - countedAt) / 1000)) : 0
    countedAt = now
    if (phase.value !== 'playing') return
    produceIdleEggs(save, seconds)
    checkAchievements()
    if (clock.now.value - savedAt >= SAVE_EVERY_MS) keep()
  }

  /** Credits the time away, as soon as the round is open and the time is known. */
  function wake() {
    if (phase.value !== 'playing' || !clock.isSure()) return
    const now = clock.read()
    if (isNewVisit) beginIdleDay(save, now)
    isNewVisit = false
    if (!countsAway) save.last_seen_ms = now
    countsAway = true
    const { mode, hours, credited_eggs, capped } = catchUpIdleTime(save, now)
    checkAchievements()
    keep()
    if (mode !== 'offline' || !credited_eggs) return
    const eggs = Math.round(credited_eggs)
    if (capped) tell('offlineCappedToast', { hours: RULES.offlineMaxHours, eggs }, 2200)
    else tell('offlineToast', { hours: shortFigure(hours), eggs }, 2200)
  }

  async function begin() {
    const answer = await round.start({
      mode: 'idle',
      level: save.level,
      assistants: [...save.assistants],
      egg_per_second: RULES.baseEggPerSecond,
      offline_egg_per_hour: RULES.offlineEggPerHour,
      offline_max_hours: RULES.offlineMaxHours,
      single_claim_egg_cap: RULES.singleClaimEggCap,
      daily_point_cap: RULES.dailyPointCap,
      score_cap: 2000,
    })
    if (!answer) return
    rule = answer.reward_rule ?? {}
    isPriced = rule.mode === 'none' || (rule.mode === 'score' && numberOf(rule.points_per_100_score) > 0)
    ended.value = undefined
    countedAt = 0
    wake()
  }
  visit.open(begin)

  function settle(): IdleSummary {
    const summary = buildIdleSummary(save, clock.read())
    markIdleSettled(save)
    keep()
    return summary
  }

  /** Those that so many gold eggs don't pay for: they are too few, the day is full, or the last eggs came only just before. */
  function unpaidPoints(score: number, eggs: number): number {
    const price = numberOf(rule.points_per_100_score)
    const worth = Math.min(Math.floor((score * price) / 100), numberOf(rule.max_reward_per_round) || Infinity)
    if (!eggs) return score
    return eggs < worth ? score - Math.ceil((100 * eggs) / price) : 0
  }

  /** Points that would bring no gold egg yet wait for the next visit. */
  function leave(): IdleSummary {
    const summary = buildIdleSummary(save, clock.read())
    if (!isPriced) return settle()
    const unpaid = unpaidPoints(summary.score, round.previewReward(summary.score))
    const score = summary.score - unpaid
    if (score) {
      settle()
      save.settled.score -= unpaid
    }
    keep()
    return { ...summary, score, result: score ? 'win' : 'lose' }
  }

  function end() {
    if (!isOpen()) return
    const before = save.settled
    const summary = settle()
    const settledRound = save.settled
    ended.value = summary
    keptPoints.value = 0
    playTapCue()
    void round.settle(summary.result, summary).then((settlement) => {
      // An answer without a sum has taken them.
      if (!namesEggs(settlement)) return
      const unpaid = unpaidPoints(summary.score, settledEggs(settlement))
      // Whoever has a new duck by now has none of them.
      if (!unpaid || save.settled !== settledRound) return
      if (unpaid === summary.score) save.settled = before
      else save.settled.score -= unpaid
      keptPoints.value = unpaid
      keep()
    })
  }

  /** The only way back to level 1, and it always asks. */
  async function startOver() {
    const isSure = await confirmDialog({
      title: say('restartTitle'),
      note: say('restartContent'),
      yes: say('restartOk'),
      no: say('restartCancel'),
      danger: true,
    })
    if (!isSure) return
    if (isOpen()) void round.settle('restart', settle())
    resetIdleProgress(save, clock.read())
    keep()
    await begin()
    if (phase.value === 'playing') tell('restartToast')
  }

  function pause() {
    if (phase.value !== 'playing') return playErrorCue()
    save.paused = true
    phase.value = 'paused'
    keep()
    playTapCue()
  }
  function resume() {
    if (phase.value !== 'paused') return
    save.paused = false
    phase.value = 'playing'
    keep()
    countedAt = 0
    playTapCue()
  }

  function checkAchievements() {
    const last = checkIdleAchievements(save).at(-1)
    if (!last) return
    playWinCue()
    tell('achUnlockToast', { name: t(last.label_key) })
  }

  interface Refused {
    ok: false
    reason: string
    lack: number
  }
  /** What is reached by an act is kept, heard and told. So is why it was refused. */
  function act<Deed extends { ok: true } | Refused>(
    work: () => Deed,
    cue: () => void,
    noticeOf: (deed: Exclude<Deed, { ok: false }>) => Notice,
  ): void {
    // The duck says already what is missing.
    if (phase.value !== 'playing') return playErrorCue()
    const deed = work()
    if (deed.ok) {
      show(noticeOf(deed as Exclude<Deed, { ok: false }>))
      cue()
      checkAchievements()
      return keep()
    }
    const { reason, lack } = deed
    if (reason === 'daily_cap') tell('claimDailyCapToast')
    else if (reason === 'empty') tell('claimEmptyToast')
    else if (lack) tell('short', { lack })
    playErrorCue()
  }

  const claim = () =>
    act(
      () => claimIdleEggs(save),
      playCoinCue,
      ({ eggs, points, capped }) => ({
        key: capped.single ? 'idleDuckPage.claimSingleToast' : 'idleDuckPage.claimOkToast',
        values: { eggs, points, single: RULES.singleClaimEggCap },
      }),
    )
  const upgrade = () =>
    act(
      () => upgradeIdleDuck(save),
      playWinCue,
      ({ level }) => ({ key: 'idleDuckPage.upgradeOkToast', values: { level } }),
    )
  const hire = ({ id, name_key }: Assistant) =>
    act(
      () => buyIdleAssistant(save, id),
      playWinCue,
      () => ({ key: 'idleDuckPage.assistantOkToast', values: { name: t(name_key) } }),
    )
  const claimTask = (id: string) =>
    act(
      () => claimIdleTask(save, id),
      playCoinCue,
      ({ eggs }) => ({ key: 'idleDuckPage.reward', values: { eggs } }),
    )

  return {
    save,
    phase,
    notice,
    ended,
    keptPoints,
    isVisitor: visit.isVisitor,
    busy: round.starting,
    reward: round.reward,
    sendAgain: round.sendAgain,
    begin,
    end,
    startOver,
    pause,
    resume,
    claim,
    upgrade,
    hire,
    claimTask,
  }
}
