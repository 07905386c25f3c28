/** A duel with straight lines against a practice partner: board after board until the time is up. */
import { computed, ref, shallowRef } from 'vue'
import type { Link } from '@/components/game/link-line'
import { useAction } from '@/composables/useAction'
import { useFleeting } from '@/composables/useFleeting'
import { useGameClock } from '@/composables/useGameClock'
import { useGameRound } from '@/composables/useGameRound'
import { useLeaveQuestion } from '@/composables/useLeaveQuestion'
import { usePageTimers } from '@/composables/usePageTimers'
import { buildIpIconPairDeck, DEFAULT_IP_ICON_POOL, loadIpIcons } from '@/game-kit/icons'
import type { Cell } from '@/game-kit/rules/link'
import { playCoinCue, playEndCue, playErrorCue, playTapCue } from '@/game-kit/sound'
import { type TextKey, type TextKeys, textsOf } from '@/utils/i18n'
import {
  beginDuel,
  dealStraightBoard,
  drawRivalGains,
  DUEL_TOOLS,
  duelModeOf,
  findStraightPair,
  isCleared,
  mixStraightBoard,
  PAIRS,
  rivalScoreAt,
  tapDuelTile,
  type Duel,
} from './rules'

/** Without a pair for so long, the next one counts as the first. */
const COMBO_MS = 5000
const FREEZE_SECONDS = 10
const POPUP_COMBO = 3

const dealBoard = () => dealStraightBoard(buildIpIconPairDeck(PAIRS, DEFAULT_IP_ICON_POOL), Math.random)

export function usePkLinklink() {
  const round = useGameRound('pk_link_game')
  const { phase } = round
  const levelId = ref('normal')
  const duel = ref<Duel>(beginDuel([]))
  /** How often tiles were laid out; each time they come in anew. */
  const deals = ref(0)
  const tools = ref({ ...DUEL_TOOLS })

  // It runs on while the page is hidden, and the rival plays on by it.
  const clock = useGameClock({ onEnd: end })
  const seconds = ref(0)
  const gains = shallowRef<number[]>([])
  const frozen = shallowRef<{ from: number; to: number }>()
  const rivalScore = computed(() => rivalScoreAt(gains.value, clock.elapsed.value, frozen.value))
  const isFrozen = computed(() => phase.value === 'playing' && !!frozen.value && clock.elapsed.value < frozen.value.to)
  /** What the last duel changed. */
  const rating = ref(0)
  /** A tie goes to the rival. */
  const hasWon = computed(() => duel.value.score > rivalScore.value)

  const links = shallowRef<Link[]>([])
  const refused = shallowRef<Cell[]>([])
  const hint = useFleeting<Cell[]>(3000)
  const combo = useFleeting<{ key: TextKey; values: { n: number } }>(800)
  const notice = useFleeting<{ key: TextKey }>(1600)
  const { later } = usePageTimers()
  let keepCombo = () => {}

  const { busy, run: play } = useAction(async () => {
    await loadIpIcons(DEFAULT_IP_ICON_POOL)
    if (!(await round.start())) return
    seconds.value = duelModeOf(levelId.value).seconds
    gains.value = drawRivalGains(seconds.value, Math.random)
    frozen.value = undefined
    tools.value = { ...DUEL_TOOLS }
    duel.value = beginDuel(dealBoard())
    keepCombo()
    notice.clear()
    lay()
    clock.start(seconds.value)
  })

  function lay() {
    deals.value++
    links.value = []
    refused.value = []
    hint.clear()
  }

  function say(words: TextKeys['pkLinklinkPage'], cells: Cell[] = []) {
    combo.clear()
    notice.show({ key: `pkLinklinkPage.${words}` })
    refused.value = cells
  }

  function tap(cell: Cell) {
    const move = phase.value === 'playing' && tapDuelTile(duel.value, cell)
    if (!move) return
    refused.value = []
    notice.clear()
    if (move.type === 'refused') {
      say(move.reason, move.cells)
      return playErrorCue()
    }
    if (move.type !== 'linked') return playTapCue()

    const { pairs, combo: inRow } = duel.value
    hint.clear()
    links.value = [...links.value.slice(-2), { id: pairs, line: move.line, gain: move.gain }]
    if (inRow >= POPUP_COMBO) combo.show({ key: 'pkLinklinkPage.inRow', values: { n: inRow } })
    keepCombo()
    keepCombo = later(COMBO_MS, () => (duel.value.combo = 0))
    playCoinCue()
    if (!isCleared(duel.value)) return
    duel.value.board = dealBoard()
    lay()
    say('newBoard')
  }

  const uses: Record<keyof typeof DUEL_TOOLS, () => void> = {
    hint() {
      // A tile that was held before would not go with the first one of the pair.
      duel.value.selected = undefined
      hint.show(findStraightPair(duel.value.board) ?? [])
    },
    shuffle() {
      mixStraightBoard(duel.value.board, Math.random)
      duel.value.selected = undefined
      lay()
    },
    freeze() {
      const from = clock.elapsed.value
      frozen.value = { from, to: from + FREEZE_SECONDS }
      say('frozen')
    },
  }

  function use(tool: keyof typeof DUEL_TOOLS) {
    if (phase.value !== 'playing' || (tool === 'hint' && hint.shown.value)) return
    if (!tools.value[tool]) {
      notice.show({ key: 'gameKit.usedUp' })
      return playErrorCue()
    }
    tools.value[tool]--
    playTapCue()
    uses[tool]()
  }

  function end() {
    keepCombo()
    hint.clear()
    notice.clear()
    playEndCue(hasWon.value)
    rating.value = hasWon.value ? 5 : -3
    const { score, pairs } = duel.value
    void round.settle(hasWon.value ? 'win' : 'lose', {
      score,
      duration_seconds: Math.max(0, seconds.value - clock.secondsLeft.value),
      event_count: pairs,
      mode: 'straight',
    })
  }

  /** All that the board shows. */
  const table = computed(() => {
    const { board, selected } = duel.value
    const lit = [...(hint.shown.value ?? []), ...(selected ? [selected] : [])]
    return { board, lit, refused: refused.value, links: links.value }
  })

  return {
    ...round,
    ...useLeaveQuestion({ ...clock, phase }, textsOf('gameKit'), clock.elapsed),
    busy,
    levelId,
    duel,
    result: duel,
    deals,
    table,
    tools,
    timeLeft: clock.secondsLeft,
    rivalScore,
    isFrozen,
    hasWon,
    rating,
    isGlad: computed(() => !!combo.shown.value),
    notice: computed(() => combo.shown.value ?? notice.shown.value),
    play,
    changeLevel: round.backToSetup,
    tap,
    use,
    holdClock: clock.pause,
    resume: clock.resume,
  }
}
