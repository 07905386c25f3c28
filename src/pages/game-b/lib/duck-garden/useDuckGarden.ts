/** A visit to the garden: what a tap does, what the time away brought, and the round that turns eggs into gold ones. */
import { computed, reactive, ref, shallowRef } from 'vue'
import { type TextKey } from '@/utils/i18n'
import type { GameRewardRule } from '@/api/modules/game'
import { useFleeting } from '@/composables/useFleeting'
import { useGameRound } from '@/composables/useGameRound'
import { numberIn, numberOf } from '@/utils/fields'
import { seededRandom } from '@/game-kit/rules/random'
import { readSave, writeSave } from '@/game-kit/save'
import { playCoinCue, playErrorCue, playTapCue, playWinCue } from '@/game-kit/sound'
import { dayText, serverNow } from '@/utils/server-time'
import { useAwayClock } from '../away/useAwayClock'
import { useVisit } from '../away/useVisit'
import { normalizeGardenState, rollDay } from './garden'
import {
  accrueOffline,
  buildFinishSummary,
  claimDailyTask,
  claimOfflineReward,
  convertRoundEggs,
  correctMoments,
  getPlotStatus,
  harvestPlot,
  pointsLeft,
  plantCrop,
  tendPlot,
  touchGarden,
  upgradeGarden,
  type Conversion,
  type Refusal,
  type Tending,
} from './rules'
import { CROPS, ECONOMY, openPlots } from './tables'

const SAVE = 'duck_garden_state_v1'
const NOTICE_MS = 2200
const START_MS = 7000

interface Notice {
  key: TextKey
  values?: Record<string, number>
}
/** Other refusals have no way in on the page. */
const REFUSALS: Partial<Record<Refusal, TextKey>> = {
  PLOT_EMPTY: 'duckGardenPage.panelEmpty',
  CROP_LOCKED: 'duckGardenPage.albumLocked',
  ALREADY_DONE: 'duckGardenPage.alreadyDone',
  NO_PEST: 'duckGardenPage.noPest',
  INSUFFICIENT_EGGS: 'duckGardenPage.upFmt',
  MAX_LEVEL: 'duckGardenPage.upMax',
  TASK_CLAIMED: 'duckGardenPage.taskClaimed',
  NOTHING_TO_CLAIM: 'duckGardenPage.offlineNone',
}

export function useDuckGarden() {
  const garden = reactive(
    readSave(SAVE, (stored) =>
      normalizeGardenState(Object.keys(stored).length ? stored : undefined, numberIn(stored, 'lastSeenAt') || serverNow()),
    ),
  )
  /** Whoever plays is here: the time away begins after it. */
  function save() {
    if (!isPaused.value) touchGarden(garden, clock.read())
    writeSave(SAVE, garden)
  }
  const random = seededRandom(Date.now() % 2147483647, 1)
  const { shown: notice, show: tell } = useFleeting<Notice>(NOTICE_MS)

  const isPaused = ref(false)
  const selected = ref(-1)
  const cropId = ref(CROPS[0]!.id)
  /** Of the round: what it produced, what was done, and its seconds on this page. */
  const produced = ref(0)
  const seconds = ref(0)
  let actions = 0
  const settled = shallowRef<Conversion & { produced: number }>()
  /** What the server said of the round as it began, and on which day. */
  const rule = shallowRef<GameRewardRule & { day?: string }>({})

  const clock = useAwayClock('duck_garden', garden.lastSeenAt, {
    onAway: save,
    onBack(back) {
      correctMoments(garden, back)
      credit()
      visit.tryAgain()
    },
    onTick() {
      rollDay(garden, clock.now.value)
      if (phase.value === 'playing' && !isPaused.value) seconds.value++
    },
  })

  /** Whoever rests is away, even with the page open. */
  function credit() {
    if (isPaused.value || !clock.isSure()) return
    accrueOffline(garden, clock.read())
    save()
  }

  const visit = useVisit()
  const round = useGameRound('duck_garden', {
    patience: START_MS,
    onOffline: visit.onOffline,
    onLeave: () => convert('cancelled').figures,
  })
  const { phase } = round

  async function begin() {
    const answer = await round.start({
      mode: 'solo',
      garden_level: garden.level,
      plot_count: ECONOMY.total,
      unlocked_plots: openPlots(garden.level),
      crop_tiers: CROPS.length,
      offline_max_hours: ECONOMY.offlineMaxHours,
      daily_point_cap: ECONOMY.dailyPointCap,
      wager: 0,
      player_settlement: false,
    })
    if (!answer) return
    ;[produced.value, seconds.value, actions] = [0, 0, 0]
    // The garden may not know yet that a new day has begun.
    rule.value = { ...answer.reward_rule, day: dayText() }
  }
  visit.open(begin)

  /** Eggs leave the garden only here, only in a round that the server has opened, and never for nothing. */
  function convert(exit_reason: string) {
    const eggsProduced = produced.value
    rollDay(garden, clock.read())
    const conversion = convertRoundEggs(garden, clock.read(), gold.value === 0 ? 0 : eggsProduced)
    const { points, score } = conversion
    const result = points ? 'win' : 'lose'
    const counted = { eggsProduced, action_count: actions, exit_reason, preview_reward: round.previewReward(score) }
    const figures = buildFinishSummary(garden, conversion, { result, ...counted })
    produced.value = 0
    save()
    return { conversion, figures }
  }

  function finish() {
    if (phase.value !== 'playing') {
      tell({ key: 'duckGardenPage.noRound' })
      return void begin()
    }
    const { conversion, figures } = convert('settled')
    settled.value = { ...conversion, produced: figures.eggsProduced }
    selected.value = -1
    void round.settle(figures.result, figures)
    if (conversion.points) playWinCue()
    else playTapCue()
  }

  function goOn() {
    settled.value = undefined
    void begin()
  }

  async function restart() {
    resume()
    if (phase.value === 'playing') void round.settle('restart', convert('restart').figures)
    await begin()
  }

  function pause() {
    save()
    isPaused.value = true
  }
  function resume() {
    isPaused.value = false
    credit()
  }

  /** What finishing now would turn into points. */
  const points = computed(() => Math.min(produced.value, garden.eggs, pointsLeft(garden), ECONOMY.roundPointCap))
  /** The gold eggs for them, where the server has named their price: without one it alone knows, and may well pay. */
  const gold = computed(() => {
    // They take their time: each second may bring more.
    void clock.now.value
    const { mode, points_per_100_score: price, day } = rule.value
    // The day was full, and still is.
    if (mode === 'none' && day === dayText()) return 0
    return mode === 'score' && numberOf(price) ? round.previewReward(points.value * ECONOMY.scorePerPoint) : undefined
  })

  /** After each act: what it brought is counted, kept, heard and told. So is why it was refused. */
  function acted(deed: { ok: boolean; reason: Refusal | 'OK'; eggs?: number; cost?: number }, cue: () => void, toldNotice?: Notice): void {
    const { ok, reason, eggs, cost = 0 } = deed
    if (ok) {
      actions++
      if (phase.value === 'playing') produced.value += eggs ?? 0
      save()
      cue()
      const news = toldNotice ?? (eggs && { key: 'duckGardenPage.gained', values: { eggs } })
      if (news) tell(news)
      return
    }
    const key = REFUSALS[reason as Refusal]
    if (key) tell({ key, values: { cost, level: garden.level } })
    playErrorCue()
  }

  /** A tap on a ripe plot harvests it; then something new can be planted there. */
  function select(index: number) {
    if (index >= openPlots(garden.level)) {
      selected.value = -1
      tell({ key: 'duckGardenPage.panelLocked' })
      return playErrorCue()
    }
    selected.value = index
    if (getPlotStatus(garden.plots[index]!, clock.read()).state === 'RIPE') harvest()
  }
  const harvest = () => acted(harvestPlot(garden, selected.value, clock.read()), playCoinCue)
  function plant() {
    const deed = plantCrop(garden, selected.value, cropId.value, clock.read(), random)
    acted(deed, playTapCue, deed.ok && deed.plot.pest ? { key: 'duckGardenPage.pestCame' } : undefined)
  }
  const tend = (action: Tending) =>
    acted(tendPlot(garden, selected.value, action, clock.read()), action === 'PEST' ? playCoinCue : playTapCue)
  function claimAway() {
    const deed = claimOfflineReward(garden, clock.read())
    acted(deed, playCoinCue, { key: 'duckGardenPage.offlineClaimed', values: { eggs: deed.eggs } })
  }
  /** Its eggs are a present, and no part of what the round produced. */
  const claimTask = (id: string) => acted(claimDailyTask(garden, id), playCoinCue)
  function upgrade() {
    const deed = upgradeGarden(garden)
    acted(deed, playWinCue, { key: 'duckGardenPage.upgraded', values: { level: deed.level } })
  }

  return {
    garden,
    plots: computed(() => garden.plots.map((plot) => getPlotStatus(plot, clock.now.value))),
    selected,
    cropId,
    notice,
    isVisitor: visit.isVisitor,
    /** No round is open, and none is coming: nothing that is harvested now counts for one. */
    isCutOff: computed(() => !visit.isVisitor.value && phase.value !== 'playing' && !round.starting.value && !settled.value),
    begin,
    isPaused,
    produced,
    seconds,
    settled,
    phase,
    busy: round.starting,
    reward: round.reward,
    sendAgain: round.sendAgain,
    points,
    gold,
    select,
    plant,
    tend,
    harvest,
    claimAway,
    claimTask,
    upgrade,
    finish,
    goOn,
    pause,
    resume,
    restart,
  }
}
