/** A round of tidying: what is put where, hints and the clock, and what is heard, said, kept and sent. */
import { computed, ref, shallowRef, watch } from 'vue'
import { useAction } from '@/composables/useAction'
import { useClockRound } from '@/composables/useClockRound'
import { useFleeting } from '@/composables/useFleeting'
import { playEndCue, playLoseCue, playTapCue } from '@/game-kit/sound'
import { textsOf, type TextKey, type TextKeys } from '@/utils/i18n'
import { keepTidyBest, nextTidyLevel, readTidyBests } from './best'
import { TIDY_REASON_KEYS, tidyCellKey, tidyShapeSize } from './board'
import { TIDY_LEVELS } from './levels'
import { createTidyRound, findTidySolutionCell, placeTidyItem, spendTidyStep, summarizeTidyRound, type TidyRoundSummary } from './rules'
import { TIDY_SCENES, type TidySceneId } from './scenes'

const say = textsOf('tidyMasterPage')
const HINTS = 3

export function useTidyMaster() {
  const round = useClockRound('tidy_master', {
    onTimeUp: () => end('timeout'),
    onLeave: () => ({ ...figures(), score: 0, reason: 'unload' }),
  })
  const { phase, secondsLeft } = round
  const bests = shallowRef(readTidyBests())
  const sceneId = ref<TidySceneId>('luggage')
  const scene = computed(() => TIDY_SCENES[sceneId.value])
  const levelIndex = ref(nextTidyLevel(bests.value, 'luggage'))
  const state = shallowRef(createTidyRound({ sceneId: 'luggage', levelIndex: levelIndex.value }))
  const hints = ref(HINTS)
  const selected = ref('')
  const result = shallowRef<TidyRoundSummary>()
  /** Cells of the grid that a hint shows, and those where a thing did not fit. */
  const hinted = useFleeting<string[]>(3200)
  const refused = useFleeting<string[]>(600)
  const notice = useFleeting<{ key: TextKey; values?: Record<string, string | number> }>(2600)
  const tell = (key: TextKeys['tidyMasterPage'], values?: Record<string, string | number>) =>
    notice.show({ key: `tidyMasterPage.${key}`, values })

  watch(sceneId, (id) => {
    levelIndex.value = nextTidyLevel(bests.value, id)
    lay()
  })
  watch(levelIndex, () => phase.value === 'setup' && lay())

  function lay() {
    state.value = createTidyRound({ sceneId: sceneId.value, levelIndex: levelIndex.value })
    hints.value = HINTS
    selected.value = ''
    result.value = undefined
    hinted.clear()
    refused.clear()
  }

  const { busy, run: begin } = useAction(async (index: number) => {
    if (phase.value === 'playing' || phase.value === 'paused') {
      void round.settle('restart', { ...figures(), reason: 'restart' })
      lay()
    }
    // The finished board stays under its card until the next round is granted.
    const { plan, cols, rows, stepsTotal, items } = createTidyRound({ sceneId: sceneId.value, levelIndex: index })
    const options = {
      scene: plan.sceneId,
      level_no: plan.no,
      level_kind: plan.kind,
      items_total: items.length,
      time_limit: plan.time,
      steps_total: stepsTotal,
      board_cols: cols,
      board_rows: rows,
    }
    if (!(await round.start(options, plan.time))) return
    levelIndex.value = index
    lay()
    tell('stripPlaying')
    playTapCue()
  })

  /** A tap on a thing in the tray: the next tap on the grid puts it there. While a hint shows where, the thing stays chosen. */
  function pick(itemId: string) {
    if (phase.value !== 'playing' || !state.value.tray.includes(itemId)) return
    selected.value = selected.value === itemId && !hinted.shown.value ? '' : itemId
    playTapCue()
  }

  function place(itemId: string, r: number, c: number) {
    if (phase.value !== 'playing') return
    const { state: next, event } = placeTidyItem(state.value, itemId, r, c)
    if (event.type === 'ignored') return
    state.value = next
    if (event.type === 'rejected') {
      refused.show(event.cells)
      const { boardKey, partitionKey } = scene.value
      const where = { board: say(boardKey), partition: say(partitionKey) }
      tell('stripWrong', { reason: say(TIDY_REASON_KEYS[event.reason], where) })
      if (event.failed) end('step_limit')
      else playLoseCue()
      return
    }
    selected.value = ''
    hinted.clear()
    const item = next.itemMap.get(itemId)!
    if (event.combo > 1) tell('stripCombo', { n: event.combo, bonus: event.comboBonus })
    else tell('stripPlaced', { name: say(item.nameKey), size: tidyShapeSize(item), points: event.points })
    if (event.cleared) end('cleared')
    else if (event.failed) end('step_limit')
    else playTapCue()
  }

  function showHint() {
    if (phase.value !== 'playing') return
    if (!hints.value) return tell('stripHintUsed')
    const { tray, itemMap, occupancy } = state.value
    const item = itemMap.get(tray.includes(selected.value) ? selected.value : (tray[0] ?? ''))
    const cell = item && findTidySolutionCell(state.value, item.id)
    if (!item || !cell) return tell('stripNoHint')
    const cells = item.cells.map(([row, col]) => tidyCellKey(cell.r + row, cell.c + col))
    // As long as they are shown, they are paid for.
    if (String(cells) === String(hinted.shown.value)) return
    // Something else lies there by now, and it cannot be moved.
    if (cells.some((key) => occupancy.has(key))) return tell('stripHintTaken', { name: say(item.nameKey) })
    hints.value--
    selected.value = item.id
    state.value = spendTidyStep(state.value)
    hinted.show(cells)
    tell('stripHint', { name: say(item.nameKey) })
    if (state.value.failedReason) end('step_limit')
    else playTapCue()
  }

  function figures() {
    const { plan, score, attempts, items, placed, wrongCount, bestCombo, stepsTotal, stepsLeft, cols, rows } = state.value
    return {
      score,
      duration_seconds: Math.max(1, plan.time - secondsLeft.value),
      event_count: attempts,
      mode: 'solo',
      scene: plan.sceneId,
      level_no: plan.no,
      level_kind: plan.kind,
      items_total: items.length,
      items_placed: placed.length,
      wrong_count: wrongCount,
      best_combo: bestCombo,
      steps_total: stepsTotal,
      steps_left: stepsLeft,
      board_cols: cols,
      board_rows: rows,
      wager: 0,
      player_settlement: false,
      cash_settlement: false,
    }
  }

  function end(reason: 'cleared' | 'step_limit' | 'timeout') {
    const summary = summarizeTidyRound(state.value, { remainingSeconds: secondsLeft.value })
    result.value = summary
    hinted.clear()
    notice.clear()
    selected.value = ''
    const { score, stars, cleared } = summary
    if (cleared) bests.value = keepTidyBest(bests.value, state.value.plan.id, { score, stars })
    void round.settle(cleared ? 'win' : 'lose', { ...figures(), score, reason })
    playEndCue(cleared)
  }

  return {
    ...round,
    busy,
    /** What the frame offers to choose from. */
    levelId: sceneId,
    levelIndex,
    scene,
    levels: computed(() => TIDY_LEVELS[sceneId.value]),
    best: computed(() => bests.value[state.value.plan.id]),
    state,
    hints,
    selected,
    result,
    hinted: hinted.shown,
    refused: refused.shown,
    notice: notice.shown,
    play: () => begin(levelIndex.value),
    next: () => begin((levelIndex.value + 1) % TIDY_LEVELS[sceneId.value].length),
    pick,
    place,
    showHint,
  }
}
