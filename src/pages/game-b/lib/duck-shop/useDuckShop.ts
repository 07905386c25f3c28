/** A day in the shop, from the choice of goods to the settled eggs: customers come every twelve seconds, whatever is on the shelf. */
import { computed, ref, shallowRef, watch } from 'vue'
import { useAction } from '@/composables/useAction'
import { useClockRound } from '@/composables/useClockRound'
import { useFleeting } from '@/composables/useFleeting'
import { playCoinCue, playEndCue, playErrorCue, playTapCue } from '@/utils/game-sound'
import { productOf, WAVE_SECONDS } from './levels'
import {
  buildShopResult,
  createShopRun,
  openShop,
  restockAllSlots,
  restockShopSlot,
  runShopWave,
  setShopSlotPrice,
  setShopSlotProduct,
  upgradeShelf,
  type ShopResult,
  type ShopRun,
  type ShopWave,
} from './rules'
import { applyShopResult, nextShopLevel, readShopSave, writeShopSave } from './save'

const START_MS = 7000
const SEEDS = 2147483647

interface Notice {
  key: string
  values?: Record<string, string | number>
}

export function useDuckShop() {
  const save = shallowRef(readShopSave())
  const run = shallowRef(newDay())
  const result = shallowRef<ShopResult>()
  /** The slot whose goods and price are being chosen. */
  const picked = ref<number>()
  const notice = useFleeting<Notice>(2600)
  /** What the last customers took, for a moment. */
  const taken = useFleeting<ShopWave>(2600)
  let events = 0

  const round = useClockRound('duck_shop', {
    patience: START_MS,
    onTimeUp: () => end(false),
    onLeave: () => told('cancelled', 'exit'),
  })
  const { phase, elapsed } = round
  watch(phase, () => void (picked.value = undefined))

  /** The shelf keeps its goods and prices from one day to the next, but not the stock. */
  function newDay(last?: ShopRun): ShopRun {
    const { shelfLevel, reserve } = save.value
    const day = createShopRun({ level: nextShopLevel(save.value), shelfLevel, reserve, seed: Date.now() % SEEDS })
    return { ...day, slots: day.slots.map((slot, i) => ({ ...slot, ...last?.slots[i], stock: 0 })) }
  }

  const told = (how: string, reason: string, score = 0) => {
    const { plan, revenue, sold, lost, shelfLevel, wavesDone } = run.value
    return {
      score,
      result: how,
      reason,
      duration_seconds: Math.max(1, elapsed.value),
      event_count: events,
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

  // ── the shelf ──

  /** An act that was accepted. */
  function accept(next: ShopRun, cue = playTapCue) {
    run.value = next
    events++
    cue()
  }
  function refuse(key: string) {
    playErrorCue()
    notice.show({ key: `duckShopPage.${key}` })
  }

  function restockAll() {
    const step = restockAllSlots(run.value)
    if (step.reason) return refuse(step.reason === 'no_cash' ? 'noCash' : 'restockAllNone')
    accept(step.run, playCoinCue)
    const { filled, cost } = step
    notice.show({ key: `duckShopPage.${step.blocked ? 'restockAllPartFmt' : 'restockAllDoneFmt'}`, values: { filled, cost } })
  }

  function restock(slot: number) {
    const step = restockShopSlot(run.value, slot)
    if (step.reason) return refuse(step.reason === 'no_cash' ? 'noCash' : 'slotFull')
    accept(step.run, playCoinCue)
  }

  /** Before the day begins, the next empty slot follows by itself. While customers wait, the goods come with their stock. */
  function place(slot: number, productId: string) {
    const wasEmpty = !run.value.slots[slot]?.productId
    const step = setShopSlotProduct(run.value, slot, productId)
    if (step.reason || step.run === run.value) return
    accept(step.run)
    if (!productId) return
    if (phase.value === 'playing') restock(slot)
    else if (wasEmpty) picked.value = firstEmpty()
  }

  function price(slot: number, priceIndex: number) {
    if (run.value.slots[slot]?.priceIndex !== priceIndex) accept(setShopSlotPrice(run.value, slot, priceIndex))
  }

  function upgrade() {
    const step = upgradeShelf(run.value)
    if (step.reason) return refuse(step.reason === 'max_level' ? 'upgradeMax' : 'upgradeNoReserve')
    accept(step.run)
    const { shelfLevel, reserve } = step.run
    save.value = { ...save.value, shelfLevel, reserve }
    writeShopSave(save.value)
    notice.show({ key: 'duckShopPage.upgradeDoneFmt', values: { n: shelfLevel } })
  }

  const firstEmpty = () => {
    const slot = run.value.slots.findIndex(({ productId }) => !productId)
    return slot < 0 ? undefined : slot
  }
  /** What the one gold button does before a day: goods, stock, doors. */
  const todo = computed(() => {
    const { slots, cash } = run.value
    if (!slots.some(({ productId }) => productId)) return 'pick'
    return slots.some(({ productId, stock }) => productId && !stock && cash >= productOf(productId)!.cost) ? 'stock' : 'open'
  })

  // ── the day ──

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
    if (!(await round.start(opening, plan.seconds, () => told('cancelled', 'unload')))) return
    run.value = openShop(run.value).run
    playTapCue()
    notice.show({ key: 'duckShopPage.noWaveLog', values: { seconds: WAVE_SECONDS, waves: plan.waves } })
  })

  function prepare() {
    run.value = newDay(run.value)
    result.value = undefined
    events = 0
    notice.clear()
    taken.clear()
  }

  /** The button before a day, the new start of one that rests, and on from one that is over. */
  function play() {
    if (phase.value === 'over') {
      prepare()
      return round.backToSetup()
    }
    if (phase.value !== 'setup') {
      void round.settle('restart', told('cancelled', 'restart'))
      prepare()
      run.value = restockAllSlots(run.value).run
      return open()
    }
    if (todo.value === 'pick') picked.value = 0
    else if (todo.value === 'stock') restockAll()
    else return open()
  }

  function serve() {
    const step = runShopWave(run.value)
    if (step.reason) return
    run.value = step.run
    playCoinCue()
    taken.show(step.wave)
    const { wave, customers, sold, lost } = step.wave
    notice.show({ key: 'duckShopPage.waveLogFmt', values: { wave, customers, sold, lost } })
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
    save.value = applyShopResult(save.value, day)
    writeShopSave(save.value)
    const how = day.cleared ? 'win' : 'lose'
    void round.settle(how, told(how, closedEarly ? 'closed_early' : 'time_up', day.score))
    playEndCue(day.cleared)
  }

  return {
    ...round,
    busy,
    save,
    run,
    result,
    picked,
    todo,
    notice: notice.shown,
    taken: taken.shown,
    play,
    place,
    price,
    restock,
    restockAll,
    upgrade,
    close: () => end(true),
    /** Until the next customers come. */
    wait: computed(() => WAVE_SECONDS - (elapsed.value % WAVE_SECONDS)),
  }
}
