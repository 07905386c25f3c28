/** A treasure hunt: what taps and helps do to it, and what is heard, said and sent. */
import { computed, reactive, ref, shallowRef } from 'vue'
import { gameApi } from '@/api/modules/game'
import { useAction } from '@/composables/useAction'
import { useClockRound } from '@/composables/useClockRound'
import { useFleeting } from '@/composables/useFleeting'
import { countIn } from '@/utils/fields'
import { seededRandom } from '@/game-kit/rules/random'
import { playCoinCue, playEndCue, playErrorCue, playTapCue } from '@/game-kit/sound'
import { type TextKey, type TextKeys } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { defuseBomb, newHunt, openCell, squareAround, takeHint, TREASURE_LEVELS, treasuresNear, type Hunt } from './rules'

const GAME = 'brand_treasure'
const REVEAL_MS = 2000

export function useBrandTreasure() {
  // The clock only counts.
  const round = useClockRound(GAME, { onTimeUp: () => {} })
  const { phase, elapsed } = round
  const levels = reactive(TREASURE_LEVELS.map((level) => ({ ...level })))
  const selected = ref(1)
  const purse = { coins: 200, energy: 50 }
  const hunt = shallowRef(exampleHunt(1))
  const result = shallowRef<{ score: number }>()
  /** The next tap looks under the cells around it. */
  const isAiming = ref(false)
  const peek = useFleeting<number[]>(REVEAL_MS)
  const notice = useFleeting<{ key: TextKey; values?: Record<string, number> }>(1800)
  const say = (key: TextKeys['brandTreasurePage'], values?: Record<string, number>) =>
    notice.show({ key: `brandTreasurePage.${key}`, values })

  async function loadFigures() {
    try {
      const stats = await gameApi.getUserStats({}, { unheard: true })
      purse.coins = countIn(stats, 'coins') || purse.coins
      purse.energy = countIn(stats, 'energy') || purse.energy
    } catch (error) {
      logger.error('加载游戏数据失败:', error)
    }
  }
  void loadFigures()

  function choose(id: number) {
    if (levels[id - 1]?.locked !== false) return
    selected.value = id
    hunt.value = exampleHunt(id)
  }

  const figures = () => ({
    score: hunt.value.score,
    event_count: hunt.value.found + hunt.value.extraEvents,
    duration_seconds: elapsed.value,
    hints_used: hunt.value.hinted,
    /** Of a hundred: eggs are for what one finds oneself. */
    found_alone: Math.round((100 * (hunt.value.found - hunt.value.hinted)) / hunt.value.treasures),
  })

  const { busy, run: play } = useAction(async () => {
    if (phase.value === 'paused') void round.settle('restart', figures())
    if (!(await round.start({ level: selected.value }, Infinity))) return
    hunt.value = newHunt(levels[selected.value - 1]!, purse)
    result.value = undefined
    isAiming.value = false
    peek.clear()
    notice.clear()
    playTapCue()
  })

  function next() {
    const following = levels[hunt.value.id]
    if (!following) return
    following.locked = false
    selected.value = following.id
    return play()
  }

  function turn(changed: Hunt) {
    hunt.value = changed
    purse.coins = changed.coins
    if (changed.status === 'playing') return
    const hasWon = changed.status === 'won'
    const following = levels[changed.id]
    if (hasWon && following) following.locked = false
    result.value = { score: changed.score }
    void round.settle(hasWon ? 'win' : 'lose', figures())
    playEndCue(hasWon)
  }

  function refuse(key: TextKeys['brandTreasurePage']) {
    say(key)
    playErrorCue()
  }

  function tap(at: number) {
    if (phase.value !== 'playing') return
    if (isAiming.value) return look(at)
    const before = hunt.value
    const changed = openCell(before, at)
    if (!changed) return
    const { type } = changed.cells[at]!
    if (type === 'bomb') refuse(changed.shield < before.shield ? 'shielded' : 'exploded')
    else if (type === 'treasure') say('found', { n: changed.treasures - changed.found })
    else say(type === 'coin' ? 'coinFound' : 'near', { n: treasuresNear(changed, at) })
    if (type === 'treasure' || type === 'coin') playCoinCue()
    else if (type === 'empty') playTapCue()
    turn(changed)
  }

  function look(at: number) {
    isAiming.value = false
    notice.clear()
    hunt.value = { ...hunt.value, reveal: hunt.value.reveal - 1, extraEvents: hunt.value.extraEvents + 1 }
    peek.show(squareAround(hunt.value, at))
    playTapCue()
  }

  function aim() {
    if (phase.value !== 'playing') return
    if (!hunt.value.reveal) return refuse('usedUp')
    isAiming.value = !isAiming.value
    if (isAiming.value) say('aim')
    else notice.clear()
    playTapCue()
  }

  function useTreasureHint() {
    if (phase.value !== 'playing') return
    const changed = takeHint(hunt.value)
    if (!changed) return refuse('toastNoCoins')
    say('toastHint')
    playCoinCue()
    turn(changed)
  }

  function defuse() {
    if (phase.value !== 'playing') return
    const changed = defuseBomb(hunt.value, Math.random)
    if (!changed) return refuse(hunt.value.defuse ? 'noBombs' : 'usedUp')
    say('defused')
    playTapCue()
    turn(changed)
  }

  return {
    ...round,
    // No time runs out.
    limit: undefined,
    busy,
    levels,
    selected,
    hunt,
    result,
    isAiming,
    notice: notice.shown,
    peeked: peek.shown,
    hasNext: computed(() => hunt.value.id < levels.length),
    choose,
    play,
    next,
    tap,
    aim,
    useTreasureHint,
    defuse,
    changeLevel() {
      round.backToSetup()
      hunt.value = exampleHunt(selected.value)
    },
    tellShield: () => say('shieldNote'),
  }
}

/** Before a level the picture shows one that has begun. */
function exampleHunt(id: number): Hunt {
  const fresh = newHunt(TREASURE_LEVELS[id - 1]!, { coins: 0, energy: 50 }, seededRandom(id * 7, 1))
  const some = (type: string, count: number) => fresh.cells.filter((cell) => cell.type === type).slice(0, count)
  return [...some('treasure', 1), ...some('coin', 2), ...some('empty', 3)].reduce((hunt, { id: at }) => openCell(hunt, at) ?? hunt, fresh)
}
