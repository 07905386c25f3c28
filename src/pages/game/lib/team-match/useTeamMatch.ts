/** Team match: level by level, reach a score within thirty moves. A tenth of each won level goes to the team. */
import { computed, reactive, ref } from 'vue'
import { gameApi } from '@/api/modules/game'
import { useAction } from '@/composables/useAction'
import { useFleeting } from '@/composables/useFleeting'
import { useGameClock } from '@/composables/useGameClock'
import { useGameRound } from '@/composables/useGameRound'
import { useLeaveQuestion } from '@/composables/useLeaveQuestion'
import { onSessionChanged } from '@/composables/useSessionChange'
import { readSave, writeSave } from '@/game-kit/save'
import { loadIpIcons } from '@/game-kit/icons'
import { playCoinCue, playEndCue, playErrorCue, playTapCue } from '@/game-kit/sound'
import { countIn } from '@/utils/fields'
import { textsOf, type TextKey } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { dealMatch3Board, listValidSwaps, type Cell } from '../match3/board'
import { countStep, newTally } from '../match3/tally'
import { useMatch3Table } from '../match3/useMatch3Table'

const KINDS = ['star', 'fire', 'gem', 'heart_red', 'gift', 'trophy']
const [SIZE, MOVES, MORE_MOVES] = [7, 30, 5]
const TOOLS = { shuffle: 3, hint: 5, hammer: 2, addSteps: 1 }
export type Tool = keyof typeof TOOLS

/** Whoever comes back may go on from there. */
const KEY = 'team_match_level_v1'

export const targetOf = (level: number): number => 500 + 200 * (level - 1)
/** What the team gets of a level that was won. */
export const gainOf = (score: number): number => Math.floor(score / 10)

export function useTeamMatch() {
  const { phase, start, settle, reward, sendAgain } = useGameRound('team_match3', { conclude: () => table.hurry() })
  const clock = useGameClock()
  const level = ref(1)
  const reached = ref(readSave(KEY, (save) => countIn(save, 'level')))
  const isBefore = ref(true)
  const hasWon = ref(false)
  const moves = ref(MOVES)
  const tally = reactive(newTally())
  const tools = reactive({ ...TOOLS })
  const teamScore = ref<number>()
  /** What it was before this level. */
  let teamBefore = 0
  /** The next piece that is tapped goes. */
  const isStriking = ref(false)
  const notice = useFleeting<{ key: TextKey }>(1600)
  const marked = useFleeting<Cell[]>(2800)

  const table = useMatch3Table({
    kinds: () => KINDS,
    isOpen: () => phase.value === 'playing',
    onHold: playTapCue,
    onRefused() {
      notice.show({ key: 'teamMatchPage.noLine' })
      playErrorCue()
    },
    onSwap() {
      marked.clear()
      moves.value--
    },
    onStep({ cells }, index) {
      playCoinCue()
      return countStep(tally, cells.length, index).points
    },
    onRest() {
      if (tally.score >= targetOf(level.value)) end(true)
      else if (moves.value < 1) end(false)
    },
  })

  /** A level that was won counts at once and for good, also where the server adds it up later or never. */
  async function readTeam() {
    const hasCounted = hasWon.value && ['credited', 'settled'].includes(reward.value.rewardState)
    const least = teamBefore + (hasCounted ? gainOf(tally.score) : 0)
    let toldScore = teamScore.value
    try {
      toldScore = (await gameApi.getUserStats())?.teamScore ?? toldScore
    } catch (error) {
      logger.error('加载游戏数据失败:', error)
    }
    teamScore.value = Math.max(toldScore ?? 0, least) || toldScore
  }
  onSessionChanged(readTeam)

  const { busy, run: play } = useAction(async (wantedLevel: number = level.value) => {
    await loadIpIcons(KINDS)
    if (!(await start())) return
    level.value = wantedLevel
    isBefore.value = false
    hasWon.value = false
    teamBefore = teamScore.value ?? 0
    moves.value = MOVES
    isStriking.value = false
    Object.assign(tally, newTally())
    Object.assign(tools, TOOLS)
    lay()
    clock.start()
  })

  function lay() {
    marked.clear()
    table.deal(dealMatch3Board(SIZE, SIZE, KINDS, Math.random))
  }

  function end(won: boolean) {
    clock.stop()
    hasWon.value = won
    if (won && level.value >= reached.value) writeSave(KEY, { level: (reached.value = level.value + 1) })
    playEndCue(won)
    void settle(won ? 'win' : 'lose', { score: tally.score, event_count: tally.cleared }).then(readTeam)
  }

  const uses: Record<Tool, () => void> = {
    shuffle: lay,
    hint() {
      const [swap] = listValidSwaps(table.board.value)
      // A piece that was held before might change places with the first one of them.
      table.held.value = []
      if (swap) marked.show([swap.from, swap.to])
    },
    hammer() {
      marked.clear()
      isStriking.value = true
    },
    addSteps: () => void (moves.value += MORE_MOVES),
  }

  function use(tool: Tool) {
    table.atRest(() => {
      if (phase.value !== 'playing' || (tool === 'hint' && marked.shown.value)) return
      // A second tap puts the hammer away; it is spent when it strikes.
      if (isStriking.value) return void (isStriking.value = false)
      if (!tools[tool]) {
        notice.show({ key: 'teamMatchPage.usedUp' })
        return playErrorCue()
      }
      if (tool !== 'hammer') tools[tool]--
      playTapCue()
      uses[tool]()
    })
  }

  function tap(cell: Cell) {
    if (!isStriking.value) return table.tap(cell)
    isStriking.value = false
    tools.hammer--
    table.strike(cell)
  }

  return {
    ...useLeaveQuestion({ ...clock, phase }, textsOf('gameKit'), clock.elapsed),
    phase,
    busy,
    level,
    isBefore,
    hasWon,
    moves,
    tally,
    tools,
    isStriking,
    teamScore,
    /** What a tap is to do, where it says more than the last notice. */
    task: computed(() => (isStriking.value ? 'strike' : marked.shown.value ? 'hinted' : 'goal')),
    notice: notice.shown,
    result: computed(() => ({ score: tally.score })),
    marked: marked.shown,
    table,
    reward,
    readTeam,
    play: () => play(),
    next: () => play(level.value + 1),
    reached,
    goOn: () => play(reached.value),
    use,
    tap,
    sendAgain: () => sendAgain().then(readTeam),
  }
}
