/** A day in the shop, from the choice of goods to the settled eggs: customers come every twelve seconds, whatever is on the shelf. */
import { computed, shallowRef, watch } from 'vue'
import { useAction } from '@/composables/useAction'
import { useClockRound } from '@/composables/useClockRound'
import { useFleeting } from '@/composables/useFleeting'
import { playCoinCue, playEndCue, playTapCue } from '@/game-kit/sound'
import { WAVE_SECONDS } from './levels'
import { buildShopResult, openShop, restockAllSlots, runShopWave, type ShopResult, type ShopWave } from './rules'
import { applyShopResult } from './save'
import { useShelf } from './useShelf'

const START_MS = 7000
/** It still stands there when the dialog that tells why has been read. */
const START_FAIL_MS = 8000

export function useDuckShop() {
  const shelf = useShelf()
  const { run, picked, todo, notice, tell } = shelf
  const result = shallowRef<ShopResult>()
  /** What the last customers took, for a moment. */
  const taken = useFleeting<ShopWave>(2600)

  const round = useClockRound('duck_shop', {
    patience: START_MS,
    onTimeUp: () => end(false),
    onLeave: () => figures('cancelled', 'exit'),
    // A well filled shelf needs no hand during the day: what was laid out before is played, too.
    onBegin: () => round.touched(run.value.slots.filter(({ stock }) => stock).length),
  })
  const { phase, elapsed } = round
  watch(phase, () => void (picked.value = undefined))

  const figures = (how: string, reason: string, score = 0) => {
    const { plan, revenue, sold, lost, shelfLevel, wavesDone } = run.value
    return {
      score,
      result: how,
      reason,
      duration_seconds: Math.max(1, elapsed.value),
      event_count: shelf.events(),
      mode: 'solo',
      level_no: plan.level,
      level_target: plan.target,
      revenue,
      units_sold: sold,
      shoppers_lost: lost,
      shelf_level: shelfLevel,
      waves_total: plan.waves,
      waves_done: wavesDone,
      goods_tier: plan.tier,
      wager: 0,
      player_settlement: false,
      cash_settlement: false,
    }
  }

  const { busy, run: open } = useAction(async () => {
    const { plan, shelfLevel, slots } = run.value
    const opening = {
      level_no: plan.level,
      level_target: plan.target,
      shelf_level: shelfLevel,
      shelf_slots: slots.length,
      goods_tier: plan.tier,
      waves_total: plan.waves,
      shoppers_expected: plan.customers,
      mode: 'solo',
    }
    if (!(await round.start(opening, plan.seconds, () => figures('cancelled', 'unload'))))
      return notice.show({ key: 'duckShopPage.startFail' }, START_FAIL_MS)
    run.value = openShop(run.value).run
    playTapCue()
    tell('noWaveLog', { seconds: WAVE_SECONDS, waves: plan.waves })
  })

  function prepare() {
    shelf.prepare()
    result.value = undefined
    taken.clear()
  }

  /** The button before a day, the new start of one that rests, and on from one that is over. */
  function play() {
    if (phase.value === 'over') {
      prepare()
      return round.backToSetup()
    }
    if (phase.value !== 'setup') {
      void round.settle('restart', figures('cancelled', 'restart'))
      prepare()
      run.value = restockAllSlots(run.value).run
      return open()
    }
    if (todo.value === 'pick') picked.value = 0
    else if (todo.value === 'stock') shelf.restockAll()
    else return open()
  }

  function serve() {
    const step = runShopWave(run.value)
    if (step.reason) return
    run.value = step.run
    playCoinCue()
    taken.show(step.wave)
    const { wave, customers, sold, lost } = step.wave
    tell('waveLogFmt', { wave, customers, sold, lost })
  }
  const serveUntil = (waves: number) => {
    while (run.value.wavesDone < Math.min(waves, run.value.plan.waves)) serve()
  }
  watch(elapsed, (seconds) => phase.value === 'playing' && serveUntil(Math.floor(seconds / WAVE_SECONDS)))

  function end(closedEarly: boolean) {
    if (phase.value !== 'playing') return
    if (!closedEarly) serveUntil(Infinity)
    notice.clear()
    const day = (result.value = buildShopResult(run.value, closedEarly))
    shelf.keep(applyShopResult(shelf.save.value, day))
    const how = day.cleared ? 'win' : 'lose'
    void round.settle(how, figures(how, closedEarly ? 'closed_early' : 'time_up', day.score))
    playEndCue(day.cleared)
  }

  return {
    ...round,
    ...shelf,
    busy,
    result,
    notice: notice.shown,
    taken: taken.shown,
    play,
    close: () => end(true),
    /** Until the next customers come. */
    wait: computed(() => WAVE_SECONDS - (elapsed.value % WAVE_SECONDS)),
  }
}
