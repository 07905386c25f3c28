/** A round of the escape room: what taps, drags, tools and the clock do to it, and what is heard, said and sent. */
import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { useAction } from '@/composables/useAction'
import { useClockRound } from '@/composables/useClockRound'
import { useFleeting } from '@/composables/useFleeting'
import { playEndCue, playErrorCue, playTapCue } from '@/game-kit/sound'
import { type TextKeys, type TextKey } from '@/utils/i18n'
import { escapeRoomBuildLevel } from './create'
import { escapeRoomFindHint, type EscapeRoomHint } from './hint'
import { countLevels, ESCAPE_ROOM_DIFFICULTIES, ESCAPE_ROOM_GAME_TYPE, escapeRoomDifficultyOf } from './levels'
import { escapeRoomCombine, escapeRoomSummarize, escapeRoomUndo, escapeRoomUseTarget, type Outcome, type Refusal } from './rules'
import { namesIn } from './say'
import { escapeRoomCurrentRoom, type EscapeRoomLevel, type Words } from './state'

const preview = (difficultyId: string, index = 0) => escapeRoomBuildLevel(difficultyId, 'preview', index)

export function useEscapeRoom() {
  const round = useClockRound(ESCAPE_ROOM_GAME_TYPE, { onTimeUp: () => end('timeout'), onLeave: () => figures('unload') })
  const { phase, secondsLeft } = round
  const levelId = ref('easy')
  const difficulty = computed(() => escapeRoomDifficultyOf(levelId.value))
  const level = shallowRef(preview('easy'))
  const room = computed(() => escapeRoomCurrentRoom(level.value)!)
  /** The item in the hand. */
  const selected = ref('')
  const aids = reactive({ hints: 0, undos: 0 })
  const result = shallowRef<ReturnType<typeof escapeRoomSummarize>>()
  const hint = useFleeting<EscapeRoomHint>(4200)
  const notice = useFleeting<{ key: TextKey; values?: Record<string, string> }>(2200)

  watch(levelId, (id) => void (level.value = preview(id)), { flush: 'sync' })
  /** For whoever comes with a difficulty in the address, and perhaps a level. */
  function choose(id?: string, index?: string) {
    if (!ESCAPE_ROOM_DIFFICULTIES.some((one) => one.id === id)) return
    levelId.value = id!
    level.value = preview(id!, Number(index))
  }

  const { busy, run: start } = useAction(async (index: number, reason: string) => {
    giveUp('restart', reason)
    const next = escapeRoomBuildLevel(levelId.value, `${Date.now()}:${Math.random()}`, index)
    const { time, maxActions } = difficulty.value
    const options = { ...describe(next), time_limit: time, max_actions: maxActions }
    const isGranted = await round.start(options, time, () => ({ reason: 'unload' }))
    // The rooms stay under the card of a round that is over; one that was given up makes room for the next in any case.
    if (isGranted || phase.value === 'setup') level.value = next
    if (!isGranted) return
    const { hints, undos } = difficulty.value
    Object.assign(aids, { hints, undos })
    result.value = undefined
    letGo()
    say('begun')
    playTapCue()
  })

  const canAct = () => phase.value === 'playing' && !busy.value
  function letGo() {
    selected.value = ''
    hint.clear()
  }

  const show = (words: Words) => notice.show({ key: words.key, values: namesIn(words) })
  const say = (name: TextKeys['escapeRoomPage'], values?: Words['values']) => show({ key: `escapeRoomPage.${name}`, values })
  function refuse(name: TextKeys['escapeRoomPage'], values?: Words['values']) {
    say(name, values)
    playErrorCue()
  }

  function take({ state, event }: Outcome) {
    level.value = state
    letGo()
    if (event.type === 'win') return end('all_rooms_cleared')
    show(event.text!)
    playTapCue()
  }

  /** Uses what is in the hand, if anything is, or what was dragged here. */
  function useTarget(targetId: string, itemId = selected.value) {
    if (!canAct()) return
    const outcome = escapeRoomUseTarget(level.value, targetId, itemId)
    const { type, reason } = outcome.event
    const target = room.value.targets.find(({ id }) => id === targetId)?.label
    if (type === 'blocked') refuse(reason as Refusal, target && { target })
    else if (type !== 'ignored') take(outcome)
  }
  function drop(itemId: string, targetId?: string) {
    if (!canAct()) return
    if (targetId) useTarget(targetId, itemId)
    else refuse('noTarget')
  }

  /** A second item is joined with the first, or takes its place. */
  function pickItem(itemId: string) {
    if (!canAct()) return
    // Whoever follows a hint taps the thing that it has put into the hand: it stays there.
    if (hint.shown.value && selected.value === itemId) return playTapCue()
    hint.clear()
    const first = selected.value
    if (first && first !== itemId) {
      const outcome = escapeRoomCombine(level.value, first, itemId)
      if (outcome.event.type === 'combine') return take(outcome)
      selected.value = itemId
      return refuse('noRecipe')
    }
    selected.value = first ? '' : itemId
    say(first ? 'putBack' : (`about.${itemId}` as 'about.wire'))
    playTapCue()
  }

  /** Time is not given back. */
  function undo() {
    if (!canAct()) return
    const { state, event } = escapeRoomUndo(level.value)
    if (event.type === 'ignored' || !aids.undos)
      return notice.show({ key: aids.undos ? 'gameKit.nothingToUndo' : 'escapeRoomPage.noUndos' })
    aids.undos--
    take({ state, event })
  }

  function showHint() {
    if (!canAct() || hint.shown.value) return
    if (!aids.hints) return say('noHints')
    const found = escapeRoomFindHint(level.value)
    if (!found) return say('noWay')
    aids.hints--
    notice.clear()
    selected.value = found.type === 'interact' ? found.itemId : ''
    hint.show(found)
    playTapCue()
  }

  const used = () => ({ hintsUsed: difficulty.value.hints - aids.hints, undosUsed: difficulty.value.undos - aids.undos })
  const summary = () => escapeRoomSummarize(level.value, { timeLeft: secondsLeft.value, ...used() })

  const describe = ({ id, levelIndex, levelKind, rooms }: EscapeRoomLevel) => ({
    difficulty: levelId.value,
    level_index: levelIndex,
    level_id: id,
    level_kind: levelKind,
    room_count: rooms.length,
  })
  function figures(reason: string) {
    const { currentRoomIndex, roomsCleared, rooms, combineCount, inventory, actionCount } = level.value
    const { hintsUsed, undosUsed } = used()
    return {
      ...describe(level.value),
      score: summary().score,
      reason,
      current_room: currentRoomIndex + 1,
      rooms_cleared: roomsCleared,
      target_count: rooms.reduce((sum, { targetCount }) => sum + targetCount, 0),
      combinations: combineCount,
      inventory_left: inventory.length,
      hints_used: hintsUsed,
      undos_used: undosUsed,
      action_count: actionCount,
      event_count: actionCount,
      duration_seconds: Math.max(1, difficulty.value.time - secondsLeft.value),
    }
  }

  function end(reason: string) {
    result.value = summary()
    letGo()
    notice.clear()
    void round.settle(result.value.won ? 'win' : 'lose', figures(reason))
    playEndCue(result.value.won)
  }

  function giveUp(word: 'restart' | 'cancelled', reason: string) {
    if (phase.value === 'playing' || phase.value === 'paused') void round.settle(word, figures(reason))
  }

  function resume() {
    if (phase.value === 'paused') say('resumed')
    round.resume()
  }

  function changeLevel() {
    round.backToSetup()
    level.value = preview(levelId.value)
  }

  return {
    ...round,
    resume,
    busy,
    levelId,
    difficulty,
    level,
    room,
    selected,
    aids,
    result,
    hint: hint.shown,
    notice: notice.shown,
    choose,
    changeLevel,
    play: () => start(level.value.levelIndex, 'restart'),
    /** After the last level of a difficulty comes its first. */
    next: () => start((level.value.levelIndex + 1) % countLevels(difficulty.value), 'next_level'),
    leave: () => giveUp('cancelled', 'exit'),
    useTarget,
    drop,
    pickItem,
    undo,
    showHint,
  }
}
