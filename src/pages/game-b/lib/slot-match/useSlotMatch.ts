/** Rounds of the tile stack, level by level: what taps, helps and the clock do, and what is heard, said, sent and kept. */
import { computed, ref, shallowRef } from 'vue'
import { useAction } from '@/composables/useAction'
import { useClockRound } from '@/composables/useClockRound'
import { useFleeting } from '@/composables/useFleeting'
import { loadIpIcons } from '@/game-kit/icons'
import { readSave, writeSave } from '@/game-kit/save'
import { playCoinCue, playEndCue, playErrorCue, playTapCue } from '@/game-kit/sound'
import { type TextKey } from '@/utils/i18n'
import { createSlotMatchRandom, generateSlotLevel, getSlotLevelConfig, SLOT_MATCH_MAX_LEVEL } from './levels'
import { placeTiles, type Places } from './places'
import { parseSlotMatchProgress, recordSlotMatchWin, SLOT_MATCH_PROGRESS_KEY } from './progress'
import {
  createSlotMatchState,
  parkSlotTiles,
  pickSlotTile,
  scoreSlotMatch,
  shuffleSlotTiles,
  SLOT_CAPACITY,
  undoSlotPick,
  type ItemRefusal,
  type PickRefusal,
  type SlotItem,
} from './rules'

/**
 * The record type demands a text for every reason, so a new refusal in the rules does not compile
 * until it has one here.
 */
const REFUSALS: Record<PickRefusal | ItemRefusal, TextKey> = {
  blocked: 'slotMatchPage.toastBlocked',
  already_taken: 'slotMatchPage.toastTaken',
  unknown_tile: 'slotMatchPage.toastNotPlaying',
  not_playing: 'slotMatchPage.toastNotPlaying',
  item_exhausted: 'slotMatchPage.toastItemNone',
  nothing_to_undo: 'slotMatchPage.toastNothingUndo',
  nothing_to_shuffle: 'slotMatchPage.toastNothingShuffle',
  nothing_to_remove: 'slotMatchPage.toastNothingRemove',
}
/**
 * All three are called with the same arguments; shuffling is the one that reads the random source.
 */
const USES = {
  shuffle: shuffleSlotTiles,
  undo: undoSlotPick,
  remove: parkSlotTiles,
}

const layLevel = (level: number) => createSlotMatchState(generateSlotLevel(level), { rng: createSlotMatchRandom(Date.now()) })

export function useSlotMatch() {
  // `end` and `figures` are function declarations, so they can be handed over before the values
  // they read exist. They must not be called until the setup below has run.
  const round = useClockRound('slot_match', { onTimeUp: end, onLeave: figures, leftAs: 'restart', patience: 7000 })
  const { phase, secondsLeft, elapsed } = round
  const progress = shallowRef(readSave(SLOT_MATCH_PROGRESS_KEY, parseSlotMatchProgress))
  /** The level that a start begins, and the one on the table. They differ once the next level is open. */
  const selected = ref(progress.value.max_level)
  const level = ref(selected.value)
  const config = computed(() => getSlotLevelConfig(level.value))
  // A deep ref, because the rules change the round in place. With a shallow one, `hasWon` and
  // `score` would not notice a move. `places` is replaced as a whole, so shallow is enough there.
  const state = ref(layLevel(level.value))
  const places = shallowRef<Places>({})
  // Empty until a round has ended; `score` and `figures` both depend on that.
  const result = shallowRef<{ score: number }>()
  const hasWon = computed(() => state.value.status === 'win')
  /** The level was left for the list, and not to begin again. */
  const isChoosing = ref(false)
  const cleared = useFleeting<string>(260)
  const notice = useFleeting<{ key: TextKey }>(1600)

  function lay(next: number) {
    selected.value = next
    level.value = next
    state.value = layLevel(next)
    places.value = {}
    cleared.clear()
    notice.clear()
  }

  // Settles what is running, loads the pictures, asks for the round, and lays the board once it is
  // granted.
  const { busy, run: begin } = useAction(async (wantedLevel: number) => {
    // Has to come before `lay`: the figures are read from the level and the state still on the
    // table.
    void round.settle('restart', figures())
    const { id, layers, pattern_count, time_limit } = getSlotLevelConfig(wantedLevel)
    const options = {
      level_id: id,
      difficulty: `level_${id}`,
      layers,
      pattern_count,
      slot_capacity: SLOT_CAPACITY,
      time_limit,
      wager: 0,
      player_settlement: false,
      cash_settlement: false,
    }
    // Awaited before the start, so that loading the pictures does not use up the round's time.
    await loadIpIcons(generateSlotLevel(id).patterns)
    // What was played stays on the table until the next round is granted.
    if (!(await round.start(options, time_limit))) {
      // What was given up is not the picture of what "start" will lay.
      if (phase.value === 'setup') lay(id)
      return
    }
    isChoosing.value = false
    result.value = undefined
    lay(id)
    playTapCue()
  })
  /** A level that is on the table is played again, also when the next one is open. */
  const play = () => begin(level.value)

  // Without an argument it opens the selected level. A locked level, or a start under way, makes
  // it do nothing.
  function chooseLevel(next = selected.value) {
    if (busy.value || next > progress.value.max_level) return
    void round.settle('restart', figures())
    // The round is settled by now, so its figures are those of the level being left. `isChoosing`
    // then makes `isBefore` true in this phase.
    phase.value = 'setup'
    isChoosing.value = true
    lay(next)
    playTapCue()
  }
  const canGoOn = computed(() => hasWon.value && level.value < SLOT_MATCH_MAX_LEVEL)
  // After a win on level 1, `selected` is 2 and that begins at once. After the last level, or a
  // loss, the choice of levels opens instead.
  const next = () => (canGoOn.value ? begin(selected.value) : chooseLevel())

  function refuse(reason: PickRefusal | ItemRefusal) {
    notice.show({ key: REFUSALS[reason] })
    playErrorCue()
  }

  function tap(tileId: string) {
    // A second tap on a tile already taken is dropped without a message or an error sound.
    if (phase.value !== 'playing' || state.value.tileById[tileId]?.taken) return
    const move = pickSlotTile(state.value, tileId)
    if (!move.ok) return refuse(move.reason)
    notice.clear()
    // The old places are needed because a cleared tile is in no list any more. One that clears as
    // it arrives has no old place, so the move's own is used: a third equal tile entering at index
    // 2 vanishes there.
    places.value = placeTiles(places.value, state.value, move)
    if (move.eliminated_pattern) cleared.show(move.eliminated_pattern)
    // `end` plays its own sound, so the coin is not heard for the last three.
    if (move.status !== 'playing') return end()
    if (move.eliminated_pattern) playCoinCue()
    else playTapCue()
  }

  function use(item: SlotItem) {
    if (phase.value !== 'playing') return
    const used = USES[item](state.value, { rng: createSlotMatchRandom(Date.now()) })
    if (!used.ok) return refuse(used.reason)
    // A tile that undo puts back on the board drops out of the places, and those it had cleared
    // lose their `isGone`.
    places.value = placeTiles(places.value, state.value)
    notice.clear()
    playTapCue()
  }

  // While playing, this is 20 for each three; the bonuses for winning, level and time appear once
  // `end` has stored the result.
  const score = computed(() => result.value?.score ?? scoreSlotMatch(state.value))

  /** What is sent of a round, however it ends. One that is given up scores nothing. */
  function figures() {
    const { layers, pattern_count } = config.value
    // Undo lowers `taken_count`, so the events sent are the tiles taken and not taken back, not
    // the number of taps.
    const { taken_count, triples_cleared } = state.value
    return {
      score: result.value?.score ?? 0,
      duration_seconds: elapsed.value,
      event_count: taken_count,
      level_id: level.value,
      layers,
      pattern_count,
      triples_cleared,
      time_left: secondsLeft.value,
    }
  }

  // Reached from a tap that won or lost, or from the clock. In the second case the status is still
  // 'playing' and becomes 'timeout'.
  function end() {
    if (state.value.status === 'playing') state.value.status = 'timeout'
    const { time_limit } = config.value
    // The status must be final here, as it decides on the bonuses, and the result must be stored
    // before `figures` reads it below.
    result.value = { score: scoreSlotMatch(state.value, { level_id: level.value, time_left: secondsLeft.value, time_limit }) }
    if (hasWon.value) {
      // `unlocked_next` is split off so that the saved entry holds just the highest level and the
      // best scores.
      const { unlocked_next, ...won } = recordSlotMatchWin(progress.value, level.value, result.value.score)
      progress.value = won
      writeSave(SLOT_MATCH_PROGRESS_KEY, won)
      // `level` stays on the one just won, so `play` repeats it while `next` goes on. Winning
      // level 3 again leads to 4, even if 9 is open.
      selected.value = unlocked_next
    }
    notice.clear()
    playEndCue(hasWon.value)
    void round.settle(hasWon.value ? 'win' : 'lose', figures())
  }

  // The round is spread first, so that the `isBefore` below replaces the one it brings.
  return {
    ...round,
    isBefore: computed(() => phase.value === 'setup' && (isChoosing.value || round.isBefore.value)),
    busy,
    progress,
    level,
    config,
    state,
    places,
    score,
    result,
    hasWon,
    canGoOn,
    cleared: cleared.shown,
    notice: notice.shown,
    play,
    next,
    chooseLevel,
    tap,
    use,
  }
}
