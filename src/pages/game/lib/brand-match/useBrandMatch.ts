/** Brand match: as many pieces as the time allows, with a brand's products as pieces where the page was opened for one. */
import { computed, reactive, ref } from 'vue'
import { useAction } from '@/composables/useAction'
import { useFleeting } from '@/composables/useFleeting'
import { useGameClock } from '@/composables/useGameClock'
import { useGameRound } from '@/composables/useGameRound'
import { useLeaveQuestion } from '@/composables/useLeaveQuestion'
import { loadIpIcons } from '@/game-kit/icons'
import { playCoinCue, playEndCue, playErrorCue, playTapCue } from '@/game-kit/sound'
import { loadBrandPhotos } from '@/composables/brand-photos'
import { textsOf } from '@/utils/i18n'
import { dealMatch3Board } from '../match3/board'
import { countStep, newTally } from '../match3/tally'
import { useMatch3Table } from '../match3/useMatch3Table'

export const BRAND_MODES = [
  { id: 'easy', icon: 'smile', name: 'brandMatchPage.modeEasy', time: 90, cols: 6, rows: 6 },
  { id: 'normal', icon: 'fire', name: 'brandMatchPage.modeNormal', time: 60, cols: 8, rows: 8 },
  { id: 'hard', icon: 'crown', name: 'brandMatchPage.modeHard', time: 45, cols: 10, rows: 8 },
] as const
const DEFAULT_KINDS = ['star', 'heart_red', 'gem', 'fire', 'gift', 'map']
const TONES = ['#F59E0B', '#DC2626', '#7C3AED', '#16A34A', '#2563EB', '#171717']
/** With fewer, lines would lie ready everywhere. */
const FEWEST_KINDS = 3
/** With more, hardly any two of a kind would lie near each other. */
const MOST_KINDS = 8
/** A chain this long is worth a word. */
const LONG_CHAIN = 3
const POPUP_MS = 500

export function useBrandMatch() {
  const { phase, start, settle, reward, sendAgain, backToSetup } = useGameRound('match3', { conclude })
  const levelId = ref('normal')
  const mode = computed(() => BRAND_MODES.find(({ id }) => id === levelId.value) ?? BRAND_MODES[1]!)
  const kinds = ref(DEFAULT_KINDS)
  /** A brand's pictures may come when a round is on: the next one has them. */
  let loaded = DEFAULT_KINDS
  const tones = computed(() => Object.fromEntries(kinds.value.map((kind, i) => [kind, TONES[i % TONES.length]!])))
  const tally = reactive(newTally())
  const chain = useFleeting<number>(POPUP_MS)
  const isBefore = ref(true)

  // Pieces that still fall when the time is up count: the round ends when they rest.
  const clock = useGameClock({ onEnd: () => table.atRest(end) })

  const table = useMatch3Table({
    kinds: () => kinds.value,
    isOpen: () => phase.value === 'playing' && clock.secondsLeft.value > 0,
    onHold: playTapCue,
    onRefused: playErrorCue,
    onSwap: () => {},
    onStep({ cells }, index) {
      const { points, combo } = countStep(tally, cells.length, index)
      if (combo >= LONG_CHAIN) chain.show(combo)
      playCoinCue()
      return points
    },
    onRest: () => {},
  })

  async function open(query: Parameters<typeof loadBrandPhotos>[1]) {
    const photos = await loadBrandPhotos('match3', query, MOST_KINDS)
    if (photos.length) loaded = [...photos, ...DEFAULT_KINDS.slice(0, Math.max(0, FEWEST_KINDS - photos.length))]
    if (isBefore.value) kinds.value = loaded
  }

  const { busy, run: play } = useAction(async () => {
    await loadIpIcons(loaded.filter((kind) => !kind.includes('/')))
    if (!(await start())) return
    kinds.value = loaded
    isBefore.value = false
    Object.assign(tally, newTally())
    table.deal(dealMatch3Board(mode.value.rows, mode.value.cols, kinds.value, Math.random))
    clock.start(mode.value.time)
  })

  function changeLevel() {
    backToSetup()
    kinds.value = loaded
    isBefore.value = true
  }

  function conclude() {
    if (isBefore.value || clock.secondsLeft.value) return
    table.hurry()
    end()
  }

  function end() {
    // Whoever took nothing away has nothing to cheer about.
    playEndCue(tally.score > 0)
    void settle('win', { score: tally.score, duration_seconds: mode.value.time, event_count: tally.cleared })
  }

  return {
    ...useLeaveQuestion({ ...clock, phase }, textsOf('gameKit'), clock.elapsed),
    phase,
    busy,
    levelId,
    mode,
    kinds,
    tones,
    tally,
    chain: chain.shown,
    isBefore,
    result: computed(() => ({ score: tally.score })),
    secondsLeft: clock.secondsLeft,
    table,
    reward,
    open,
    play,
    changeLevel,
    sendAgain,
  }
}
