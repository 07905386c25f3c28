/** A shift in the factory: what taps on the nest and on the keys do, and what the server is told. It lasts until the member ends it. */
import { onHide, onUnload } from '@dcloudio/uni-app'
import { watch } from 'vue'
import { useCanvasRound } from '@/composables/useCanvasRound'
import { countIn, numberOf, recordOf } from '@/utils/fields'
import { writeSave } from '@/game-kit/save'
import { playCoinCue, playErrorCue, playTapCue } from '@/game-kit/sound'
import { t } from '@/utils/i18n'
import { serverNow } from '@/utils/server-time'
import { readStorageSafe } from '@/utils/storage'
import { drawFactory, isOnNest, nestSpot } from './draw'
import { FACTORY_EQUIPMENT, FACTORY_RULES, type FactoryKind } from './levels'
import {
  buildFactorySummary,
  createFactoryState,
  factoryOfflineRate,
  factoryOnlineRate,
  factoryScorePerUnit,
  factoryTotalLevel,
  factoryUpgradeCost,
  isFactoryFull,
  settleFactoryOffline,
  stepFactoryOnline,
  tapFactoryNest,
  upgradeFactory,
} from './rules'

const LAST_SEEN = 'duck_factory:last_seen_ms'

/**
 * Seconds since the moment that `keepMoment` stored last, or 0 if there is none.
 */
function secondsAway(): number {
  const stored = readStorageSafe<unknown>(LAST_SEEN, '')
  // Takes a bare number as well as a record with `last_seen_ms`.
  const at = numberOf(stored) || countIn(recordOf(stored), 'last_seen_ms')
  // A stored moment that lies ahead of the server's clock counts as no time away.
  return at > 0 ? Math.max(0, serverNow() - at) / 1000 : 0
}

/**
 * Ties the rules to the canvas round and adds `upgrade` and `finish` to it. It registers page
 * hooks, so it has to be called while a page is being set up.
 */
export function useDuckFactory() {
  /** When the nest was tapped last, and whether that brought twice as much. */
  let tapped = { at: -9, isGlad: false }

  const game = useCanvasRound('duck_factory', {
    levels: [{ id: 'idle_solo' }],
    every: 1 / 30,
    bestAt: 'duck_factory_best_record',
    deal(_, seed) {
      // Round time starts at 0 again. A tap kept from the last round, say at 40 seconds, would lie
      // in the future.
      tapped = { at: -9, isGlad: false }
      const state = createFactoryState(seed)
      settleFactoryOffline(state, secondsAway())
      return state
    },
    // The limits come from the same table that the rules use, so what is announced and what is
    // applied cannot drift apart.
    opening: () => ({
      mode: 'idle_solo',
      equipment_count: FACTORY_EQUIPMENT.length,
      offline_coefficient: FACTORY_RULES.offlineCoefficient,
      offline_cap_seconds: FACTORY_RULES.offlineCapSeconds,
      offline_egg_cap: FACTORY_RULES.offlineEggCap,
      score_cap: FACTORY_RULES.maxRoundScore,
      sku_hook: null,
      wager: 0,
      player_settlement: false,
    }),
    // What the view may see, worked out afresh from the state. `levels` is the record itself,
    // which `upgradeFactory` replaces and does not alter.
    look: (state) => ({
      score: state.score,
      eggs: state.egg_balance,
      taps: state.tap_count,
      total: factoryTotalLevel(state),
      levels: state.equipment_levels,
      online: factoryOnlineRate(state),
      offline: factoryOfflineRate(state),
      each: factoryScorePerUnit(state),
      isFull: isFactoryFull(state),
    }),
    figures: (state) => ({
      ...buildFactorySummary(state),
      exit_reason: 'manual',
      sku_hook: null,
      wager: 0,
      player_settlement: false,
      cash_settlement: false,
    }),
    // Replaces the 'manual' from `figures` with the real way out, such as 'restart'.
    onLeave: (figures, how) => ({ ...figures, exit_reason: how }),
    step: (state, seconds) => stepFactoryOnline(state, seconds),
    draw: (stage, state, ahead) => drawFactory(stage, state, ahead, tapped),
    // Whoever taps with two thumbs gets twice as many.
    fingers: 2,
    touch: { start: (at) => isOnNest(at) && tapNest() },
  })

  function tapNest() {
    const { units, critical } = tapFactoryNest(game.state)
    const { x, y } = nestSpot(game.size)
    // Stamped in round time, the time in which the state counts its steps.
    tapped = { at: game.state.elapsed_seconds, isGlad: critical }
    const words = t(critical ? 'duckFactoryPage.tapCriticalFmt' : 'duckFactoryPage.tapGainFmt', { eggs: units })
    // The scatter uses `Math.random`, so decoration takes nothing from the round's seeded chance.
    game.effects.words(x + 110 * (Math.random() - 0.5), y - 20, words, { size: critical ? 25 : 22 })
    game.effects.sparks(x, y + 60, { colour: critical ? '#F7D06B' : '#FFF8DC', count: critical ? 12 : 7, speed: critical ? 110 : 80 })
    if (critical) playCoinCue()
    else playTapCue()
    game.show()
  }

  function upgrade(kind: FactoryKind) {
    if (game.phase.value !== 'playing') return
    // With 16 eggs, a line at 220 lacks 204. At the top there is no price and the number means
    // nothing, but the text for that case has no place for it.
    const missing = (factoryUpgradeCost(kind, game.state.equipment_levels[kind]) ?? 0) - game.state.egg_balance
    const refused = upgradeFactory(game.state, kind)
    if (refused) {
      playErrorCue()
      return game.notify({ key: refused === 'maxed' ? 'duckFactoryPage.isMaxed' : 'duckFactoryPage.missingFmt', values: { n: missing } })
    }
    playCoinCue()
    // A purchase happens between steps, so the view is brought up to date here.
    game.show()
  }

  // Time away is counted from here. The moment is kept whenever the phase changes to something
  // other than 'playing', and when the page is hidden or closed.
  const keepMoment = () => writeSave(LAST_SEEN, { last_seen_ms: serverNow() })
  watch(game.phase, (phase) => phase !== 'playing' && keepMoment())
  onHide(keepMoment)
  onUnload(keepMoment)

  // Adds to the same object, so the callbacks above that use `game` and the page share one round.
  return Object.assign(game, { upgrade, finish: () => game.end('manual', true) })
}
