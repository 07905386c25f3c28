/** A duck's life: its talent, its points, then year by year. Each life is a round of its own. */
import { onHide, onShow } from '@dcloudio/uni-app'
import { computed, ref, shallowRef } from 'vue'
import { useFleeting } from '@/composables/useFleeting'
import { useGameRound } from '@/composables/useGameRound'
import { useLeaveQuestion } from '@/composables/useLeaveQuestion'
import { usePageTimers } from '@/composables/usePageTimers'
import { readSave } from '@/game-kit/save'
import { playErrorCue, playTapCue, playWinCue } from '@/game-kit/sound'
import { textsOf, type TextKeys } from '@/utils/i18n'
import type { Ending } from './endings'
import { chooseEnding, createLifeRandom, lifeResult, lifeScore } from './life'
import type { Attribute, LifeState } from './life-types'
import { evenPoints, pointObstacle, pointsLeft } from './points'
import { cleanLifeSave, LIFE_SAVE_KEY, persistLifeSave, recordLifeEnd } from './save'
import { offerTalents } from './talents'
import { advanceYear, createLife, type Year } from './year'

/**
 * Handed to the round as its `patience`.
 */
const START_MS = 7000
/** What ended a life is seen before the ending. */
const LAST_YEAR_MS = 260
/** Whoever leaves a younger duck earns nothing. */
const GROWN_UP = 18
/**
 * The seed from the clock stays below this; a remainder of 0 is kept in the life as 1.
 */
const SEEDS = 2 ** 31 - 1

const NO_STAKE = { mode: 'pve', wager: 0, player_settlement: false, cash_settlement: false }

interface LifeEnd extends Omit<ReturnType<typeof recordLifeEnd>, 'save'> {
  age: number
  score: number
}

/**
 * The steps go from `talent` to `attrs` to `life`, and restart leads back to the first. `life` and
 * `year` are replaced as a whole, which is what makes a shallowRef tell the page. `end` is set by
 * `enter` alone: an ended life without it has not been counted yet.
 */
export function useDuckLife() {
  const { shown: notice, show: tell, clear } = useFleeting<TextKeys['duckLifePage']>(1800)
  const { later } = usePageTimers()

  let random = createLifeRandom(Date.now())
  const save = shallowRef(readSave(LIFE_SAVE_KEY, cleanLifeSave))
  const step = ref<'talent' | 'attrs' | 'life'>('talent')
  const offer = shallowRef(offerTalents(random))
  const talentId = ref('')
  const points = shallowRef(evenPoints())
  const life = shallowRef<LifeState>()
  /** The last one that was lived. */
  const year = shallowRef<Year>()
  const end = shallowRef<LifeEnd>()
  const round = useGameRound('duck_life', { patience: START_MS, onLeave: leave })

  let bornAt = 0
  /** Nothing goes on by itself here, so nothing has to rest. */
  const rest = () => {}
  // Seconds since the birth. The clock is not tracked, so the figure is worked out anew when
  // `life` changes.
  const lived = computed(() => (life.value ? (Date.now() - bornAt) / 1000 : 0))
  const question = useLeaveQuestion({ phase: round.phase, pause: rest, resume: rest }, textsOf('gameKit'), lived)

  function refuse(why: TextKeys['duckLifePage']) {
    tell(why)
    playErrorCue()
  }

  // The talent chosen before may not be among the new ones, so the choice is dropped.
  function newOffer() {
    offer.value = offerTalents(random)
    talentId.value = ''
  }
  function reroll() {
    newOffer()
    tell('toastRerolled')
    playTapCue()
  }
  function chooseTalent(id: string) {
    talentId.value = id
    clear()
    playTapCue()
  }
  function confirmTalent() {
    if (!talentId.value) return refuse('toastPickTalent')
    clear()
    step.value = 'attrs'
    playTapCue()
  }

  function changePoints(name: Attribute, by: number) {
    // The points were checked before the round was asked for and are read once it is open, so they
    // must not change in between.
    if (round.starting.value) return
    const why = pointObstacle(points.value, name, by)
    if (why) return refuse(why)
    clear()
    points.value = { ...points.value, [name]: points.value[name] + by }
    playTapCue()
  }

  async function start() {
    if (round.starting.value) return
    if (pointsLeft(points.value)) return refuse('toastAllocPoints')
    // Nothing of the new life is set before the round is open. If it fails, the player is still at
    // the points and can try again.
    if (!(await round.start(NO_STAKE))) return
    random = createLifeRandom(Date.now())
    year.value = undefined
    life.value = createLife(points.value, talentId.value, Date.now() % SEEDS)
    bornAt = Date.now()
    step.value = 'life'
    clear()
    playWinCue()
  }

  // Does nothing until a life has ended, so the page can be hidden at any time.
  let callOffEnd = () => {}
  function nextYear() {
    // Also stops taps during the short wait after the last year, which would otherwise set a
    // second timer.
    if (!life.value || life.value.ended || round.phase.value !== 'playing') return
    year.value = advanceYear(life.value, random)
    life.value = year.value.state
    playTapCue()
    if (life.value.ended) callOffEnd = later(LAST_YEAR_MS, finish)
  }

  // The settled score is twenty times the life score: 88 gives 1760.
  const summary = (state: LifeState, ending: Ending, score: number) => ({
    ...NO_STAKE,
    score: 20 * score,
    life_score: score,
    duration_seconds: 0,
    event_count: state.log.length,
    result: lifeResult(ending),
    ending_id: ending.id,
    ending_tier: ending.tier,
    years: state.age,
    talent_id: state.talentId,
  })

  /** Keeps a life that has ended, and gives what is settled. */
  function enter(state: LifeState) {
    // The reason and ending kept in the state are passed on, so what ended the life has its say in
    // the choice.
    const score = lifeScore(state, chooseEnding(state, state.endReason, state.endingId))
    const { save: next, ...news } = recordLifeEnd(save.value, state, score)
    save.value = persistLifeSave(next, Date.now())
    // This marks the life as counted; onShow looks at it before finishing.
    end.value = { ...news, score, age: state.age }
    return summary(state, news.ending, score)
  }
  // The life is saved first, and the settling is not waited for.
  function finish() {
    const figures = enter(life.value!)
    void round.settle(figures.result, figures)
    if (figures.result === 'win') playWinCue()
  }
  /** An ending that nobody has seen yet counts all the same. */
  function leave() {
    // A life that ended but still waits for its ending is entered here as usual. One still going
    // on is settled with the ending its present state would get, and nothing is saved. At 17 it
    // carries `cancelled`, at 18 it does not.
    const state = life.value!
    if (state.ended) return enter(state)
    const ending = chooseEnding(state)
    return { ...summary(state, ending, lifeScore(state, ending)), ...(state.age < GROWN_UP && { exit_reason: 'cancelled' }) }
  }

  // The arrow looks the function up when the page hides. Passing `callOffEnd` itself would hold on
  // to the empty one from the beginning.
  onHide(() => callOffEnd())
  // Makes up for the ending that hiding called off. Once `end` is set, showing the page again
  // changes nothing.
  onShow(() => {
    if (life.value?.ended && !end.value) finish()
  })

  function restart() {
    if (round.starting.value) return
    random = createLifeRandom(Date.now())
    newOffer()
    points.value = evenPoints()
    // `end` must go together with the life: if it stayed, the next life's ending would pass for
    // counted when the page is shown again.
    life.value = year.value = end.value = undefined
    step.value = 'talent'
    round.backToSetup()
    clear()
  }

  return {
    ...question,
    phase: round.phase,
    step,
    notice,
    offer,
    talentId,
    points,
    life,
    year,
    end,
    save,
    pointsLeft: computed(() => pointsLeft(points.value)),
    busy: round.starting,
    reward: round.reward,
    sendAgain: round.sendAgain,
    reroll,
    chooseTalent,
    confirmTalent,
    changePoints,
    start,
    nextYear,
    restart,
  }
}
