/** Rounds of the race: what fingers, drift and item keys do, and what is heard, said, sent and kept. */
import { ref, watch } from 'vue'
import { useHeldKeys } from '@/components/game/useHeldKeys'
import { onPageQuery } from '@/composables/onPageQuery'
import { sideways } from '@/composables/sideways'
import { useCanvasRound } from '@/composables/useCanvasRound'
import { countIn, textIn } from '@/utils/fields'
import { readSave, writeSave } from '@/game-kit/save'
import { playCoinCue, playErrorCue, playTapCue } from '@/game-kit/sound'
import { drawRace } from './draw'
import { duckRaceStep, isInBend, LEAST_CHARGE } from './drive'
import { duckRaceCreateState, duckRaceSummary, playerPlace, RACE_LAPS, RACE_SECONDS, type Race, type RaceEvent, type Racer } from './race'
import { RACE_DIFFICULTIES, RACE_ITEMS, RACE_TRACKS, raceTrackById } from './tables'

const BEST_AT = 'duck_race_best_record'
/** A tap or a swipe steers so long, in seconds. */
const STEERS = 0.19

/** What the line of notices says; the first that holds. */
const STATES: [
  name: 'Boost' | 'Disrupt' | 'Shield' | 'Charged' | 'Drift' | 'Straight' | 'Normal',
  holds: (duck: Racer, race: Race) => unknown,
][] = [
  ['Boost', (duck) => duck.boost_timer],
  ['Disrupt', (duck) => duck.disrupt_timer],
  ['Shield', (duck) => duck.shield_timer],
  ['Charged', (duck) => duck.drift_charge >= LEAST_CHARGE],
  ['Drift', (duck, race) => duck.was_drifting && isInBend(race, duck)],
  ['Straight', (duck) => duck.was_drifting],
  ['Normal', () => true],
]

/**
 * One round as useCanvasRound holds it. Fingers write steer, steers_for and wants_item between
 * steps, and step() hands them to the race, so input takes effect on the race at its next step.
 */
interface Drive {
  race: Race
  steer: number
  steers_for: number
  wants_item: boolean
  /** How many of the race's events have been shown. */
  told: number
}

const readBest = () =>
  readSave(BEST_AT, (save) => ({
    best_score: countIn(save, 'best_score'),
    best_track_id: textIn(save, 'best_track_id'),
    best_difficulty: textIn(save, 'best_difficulty'),
    runs: countIn(save, 'runs'),
  }))

/** What the server is told of a race. */
function figuresOf(race: Race) {
  // Fields are named one by one, so a new figure in the summary is not sent until it is added here
  // too. The exit reason comes from the race itself.
  const summary = duckRaceSummary(race)
  const { score, result, duration_seconds, event_count, difficulty, track_id, laps, player_place } = summary
  const { drift_releases, item_pickups, wall_hits, off_track_hits } = summary
  return {
    score,
    result,
    duration_seconds,
    event_count,
    difficulty,
    track_id,
    laps,
    player_place,
    drift_releases,
    item_pickups,
    wall_hits,
    off_track_hits,
    exit_reason: race.end_reason,
    wager: 0,
    player_settlement: false,
    cash_settlement: false,
  }
}

export function useDuckRace() {
  const trackId = ref(RACE_TRACKS[0]!.id)
  let record = readBest()
  const best = ref(record.best_score)
  // The two keys work differently: an item acts at the press, while drift is asked for with isHeld
  // in the round's step.
  const keys = useHeldKeys<'drift' | 'item'>({ onPress: (key) => key === 'item' && useItem() })

  const game = useCanvasRound('duck_race', {
    levels: RACE_DIFFICULTIES,
    patience: 7000,
    every: 1 / 30,
    // The track is read at the moment of dealing and then belongs to that race. A later change of
    // trackId needs a new deal to show.
    deal: ({ id }, seed): Drive => ({
      race: duckRaceCreateState({ trackId: trackId.value, difficultyId: id, seed }),
      steer: 0,
      steers_for: 0,
      wants_item: false,
      told: 0,
    }),
    opening: ({ id }) => ({
      mode: 'solo',
      difficulty: id,
      track_id: trackId.value,
      lap_count: RACE_LAPS,
      time_limit: RACE_SECONDS,
      ai_count: 3,
      item_types: RACE_ITEMS,
      wager: 0,
      player_settlement: false,
    }),
    figures: ({ race }: Drive) => figuresOf(race),
    // Seconds are rounded up, so 0.2 s left still shows 1, and 0 means that time is up. The lap is
    // shown one higher than counted, but never above RACE_LAPS. Until a first lap time exists,
    // best_lap shows the whole seconds driven so far. The last entry of STATES holds for any duck,
    // which is why find() cannot come back empty.
    look: ({ race }: Drive) => {
      const { speed, lap, lap_times, item, drift_charge } = race.player
      return {
        score: race.score,
        left: Math.ceil(Math.max(0, race.time_limit - race.elapsed)),
        lap: Math.min(RACE_LAPS, lap + 1),
        best_lap: lap_times.length ? Math.min(...lap_times) : Math.floor(race.elapsed),
        place: playerPlace(race),
        speed: Math.round(3.1 * speed),
        item,
        charge: Math.min(100, Math.round(100 * drift_charge)),
        status: STATES.find((state) => state[1](race.player, race))![0],
      }
    },
    step(drive: Drive, seconds) {
      const { race } = drive
      // Time is taken off before steering is read. With steps of 1/30 s, 0.19 s steers for five
      // steps: after the fifth 0.023 is left, after the sixth it is below zero.
      drive.steers_for -= seconds
      const steer = drive.steers_for > 0 ? drive.steer : 0
      duckRaceStep(race, { steer, drift: keys.isHeld('drift'), use_item: drive.wants_item }, seconds)
      // A press counts for one step. Left standing, it would ask for the next item as soon as the
      // duck picked one up.
      drive.wants_item = false
      // told is an index into the race's list of events, so this relies on the list growing at its
      // end. With told at 4 and six events, those at 4 and 5 are shown. It runs before end(), so
      // the events of the final step are still seen and heard.
      for (const event of race.race_events.slice(drive.told)) tell(event, race)
      drive.told = race.race_events.length
      if (race.status === 'over') end(race)
    },
    draw: ({ ctx, W, H }, { race }: Drive, ahead) => drawRace(ctx, W, H, race, ahead, game.isBefore.value),
    fingers: 2,
    touch: sideways(steer),
    // Whoever leaves has lost, whatever the place at that moment: these two fields replace the
    // ones from figuresOf.
    onLeave: (figures, how) => ({ ...figures, result: 'lose', exit_reason: how }),
  })
  const { phase } = game

  function steer(way: -1 | 1) {
    // A new swipe starts the time afresh instead of adding to it, and one to the other side
    // replaces the first at once.
    Object.assign(game.state, { steer: way, steers_for: STEERS })
  }
  function useItem() {
    // Without an item, or outside play, a press does nothing and makes no sound. Otherwise it just
    // sets the flag; the race deals with it in the next step.
    if (phase.value !== 'playing' || !game.state.race.player.item) return
    game.state.wants_item = true
    playTapCue()
  }
  // Keys are let go whenever play stops, so that a held drift is not carried into what follows.
  watch(phase, (now) => now !== 'playing' && keys.letGo())
  // The race on show was dealt for the old track. The watcher runs when the id really changes, so
  // a query naming the present track deals nothing anew.
  watch(trackId, game.redeal)
  onPageQuery(({ track }) => {
    trackId.value = raceTrackById(track).id
  })

  /** What is seen and heard of the member's own duck, in the lower middle of the canvas. */
  function tell(event: RaceEvent, race: Race) {
    const { W, H } = game.size
    const [x, y] = [W / 2, H * 0.62]
    // This has to come before the check on event.vehicle: here the player is the target, while
    // vehicle names the duck that caused the event. The later 'disrupt' case is the reverse, the
    // player hitting another.
    if (event.type === 'disrupt' && event.target === 'player') {
      game.notify({ key: 'duckRacePage.toastDisrupted', icon: 'warning-filled' })
      game.effects.shake()
      return playErrorCue()
    }
    if (event.vehicle !== 'player') return
    const points = race.score_events.at(-1)?.points ?? 0
    switch (event.type) {
      case 'wall':
      case 'off_track':
        game.effects.shake(0.7)
        return playErrorCue()
      case 'drift':
        game.effects.words(x, y, `+${points}`)
        return playCoinCue()
      case 'item_pickup':
        game.effects.sparks(x, y)
        game.effects.words(x, y, `+${points}`)
        game.show()
        return playCoinCue()
      case 'shield_block':
        return game.notify({ key: 'duckRacePage.toastBlocked', icon: 'shield' })
      case 'disrupt':
        return game.notify({ key: 'duckRacePage.toastHit', icon: 'lightning-filled' })
      case 'item_use':
        // The place is asked for after the step, when the item has already been used.
        if (event.item === 'disrupt' && playerPlace(race) === 1) game.notify({ key: 'duckRacePage.toastNobody' })
        return
      case 'lap':
        // The lap that ends the race gets no notice. Were RACE_LAPS 3, lap 1 would say nextLap,
        // lap 2 lastLap and lap 3 nothing.
        if (event.lap < RACE_LAPS)
          game.notify({ key: event.lap === RACE_LAPS - 1 ? 'duckRacePage.lastLap' : 'duckRacePage.nextLap', icon: 'flag-filled' })
    }
  }

  function end(race: Race) {
    const { score, result, track_id, difficulty } = duckRaceSummary(race)
    // last keeps the track and difficulty of the old record, for when it is not beaten. An equal
    // score does not beat it: with a best of 300, another 300 leaves track and difficulty as they
    // were and just adds a run.
    const { best_score, runs, ...last } = record
    const improved = score > best_score
    record = {
      ...(improved ? { best_track_id: track_id, best_difficulty: difficulty } : last),
      best_score: Math.max(best_score, score),
      runs: runs + 1,
    }
    // improved goes into the save, but not into the record kept here, and readBest does not ask
    // for it.
    writeSave(BEST_AT, { ...record, improved })
    best.value = record.best_score
    game.end(result)
  }

  // The extras are put on the round's own object, not on a copy, so the functions above and the
  // page share one game.
  return Object.assign(game, { trackId, best, keys })
}
