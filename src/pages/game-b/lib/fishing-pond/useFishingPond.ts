/** A round at the water: what fingers do to the line, what is heard and flashes up, the album, and what the server is told. */
import { onHide, onShow } from '@dcloudio/uni-app'
import { shallowRef } from 'vue'
import { useCanvasRound } from '@/composables/useCanvasRound'
import { readSave, writeSave } from '@/game-kit/save'
import { playCoinCue, playLoseCue, playTapCue, playWinCue } from '@/game-kit/sound'
import { t, type TextKeys } from '@/utils/i18n'
import { serverNow } from '@/utils/server-time'
import { normalizeFishAlbum, recordFishInAlbum } from './album'
import { drawFishingScene, fishPlace } from './draw'
import { fishStamp } from './fish-pictures'
import { closedRound, enterPhase, nextCast, openPond, stepPond, throwLine, type PondRun } from './play'
import { addCatchToRound, addEscapeToRound, rollFishWeight, scoreFishCatch, summarizeFishingRound, type FishingPhase } from './rules'
import { FISHING_TUNING, getFishById, WATER_TABLE, type Fish } from './tables'
import { pondView, spotRatioAt } from './water'

const ALBUM = 'fishing_pond_album_v1'
const FOR_NOTHING = { wager: 0, player_settlement: false, cash_settlement: false }
/** Whoever taps the water twice throws nothing with the second tap: the power has hardly begun to rise. */
const SECOND_TAP_SECONDS = 0.35
/** Seconds in which a fish comes ashore. */
const ASHORE = 0.7

export function useFishingPond() {
  const album = shallowRef(readSave(ALBUM, normalizeFishAlbum))
  /** In which phase the finger came down: it acts only there. Who has just thrown does not choose the next spot by letting go. */
  let began: FishingPhase | undefined
  let spot = 0.45

  /** The water only stands still while the page is covered: whoever comes back fishes on. */
  let isCovered = false
  onHide(() => void (isCovered = game.phase.value === 'playing'))

  const game = useCanvasRound('fishing_pond', {
    levels: WATER_TABLE,
    every: 1 / 60,
    bestAt: 'fishing_pond_best_v1',
    deal: ({ id }) => openPond(id, spot),
    opening: ({ id }) => ({
      mode: 'pve_solo',
      water: id,
      time_limit: FISHING_TUNING.time_limit,
      cast_limit: FISHING_TUNING.cast_limit,
      ...FOR_NOTHING,
    }),
    look: ({ phase, round, fight }) => ({
      phase,
      score: round.score,
      left: Math.ceil(round.time_left / 1000),
      casts: round.casts_left,
      isTight: !!fight && fight.tension > fight.window.max - 6,
    }),
    figures(run) {
      const { reason, result, complete_species, ...sums } = summarizeFishingRound(closedRound(run), album.value)
      return {
        score: sums.score,
        duration_seconds: sums.duration_seconds,
        result,
        event_count: sums.catch_count,
        mode: 'pve_solo',
        water: sums.water,
        catch_count: sums.catch_count,
        miss_count: sums.miss_count,
        escape_count: sums.escape_count,
        casts_used: sums.casts_used,
        new_species: complete_species,
        album_caught: sums.album_caught,
        album_total: sums.album_total,
        end_reason: reason,
        ...FOR_NOTHING,
      }
    },
    // Whoever leaves keeps what was caught: this game has no word for a round that was given up.
    onLeave: (reached) => reached,
    step,
    draw: (stage, run) => drawFishingScene(stage, run, game.isBefore.value),
    touch: {
      start({ x, W }) {
        const run = game.state
        began = run.phase
        if (began === 'aim') aimAt(x, W)
        else if (began === 'power' && run.since > SECOND_TAP_SECONDS) cast()
        else if (began === 'fight') run.holding = true
      },
      move({ x, W }) {
        if (began === 'aim' && game.state.phase === 'aim') aimAt(x, W)
      },
      end() {
        if (began === 'aim' && game.state.phase === 'aim') {
          enterPhase(game.state, 'power')
          playTapCue()
          game.show()
        }
        letGo()
      },
      cancel: letGo,
      letGo,
    },
  })

  onShow(() => {
    if (isCovered) game.resume()
    isCovered = false
  })

  function letGo() {
    began = undefined
    game.state.holding = false
  }
  function aimAt(x: number, W: number) {
    spot = game.state.spot = spotRatioAt(x, W)
  }
  const tell = (words: TextKeys['fishingPondPage'], values = {}) => game.notify({ key: `fishingPondPage.${words}`, values, ms: 1400 })

  function cast() {
    const how = throwLine(game.state)
    const { x, y } = pondView(game.size).spot(spot)
    playTapCue()
    if (how === 'missed') tell('toastMiss')
    if (how === 'noBite') {
      tell('toastNoBite')
      game.effects.ring(x, y, '#FFFFFF')
    }
    goOn()
  }

  function step(run: PondRun, seconds: number) {
    const { phase, fight } = run
    const event = stepPond(run, seconds)
    if (event === 'hooked') {
      const { x, y } = pondView(game.size).spot(spot)
      game.effects.sparks(x, y, { colour: '#FFFFFF', count: 12 })
      playTapCue()
    } else if (event && event !== 'ongoing') {
      if (event === 'reeled') land(run, getFishById(fight!.fish_id)!)
      else {
        run.round = addEscapeToRound(run.round)
        tell(event === 'line_broke' ? 'toastBroke' : 'toastEscaped')
        playLoseCue()
      }
      nextCast(run)
    }
    if (run.phase !== phase) goOn()
  }

  function land(run: PondRun, fish: Fish) {
    const { round } = run
    const weight = rollFishWeight(fish, run.cast!)
    const score = scoreFishCatch(fish, run.cast!, round.water)
    const { album: next, info } = recordFishInAlbum(album.value, fish.id, weight, score, serverNow())
    album.value = next
    writeSave(ALBUM, next.caught)
    run.round = addCatchToRound(round, { fish_id: fish.id, score, weight_kg: weight, is_new: info!.is_new, rarity: fish.rarity })

    tell(info!.is_new ? 'toastNewSpecies' : 'toastCaught', { name: t(fish.key), score })
    if (fish.rarity === 'legendary') playWinCue()
    else playCoinCue()
    const [from, to] = [fishPlace(game.size, run.fight!), pondView(game.size).duck]
    game.effects.add(ASHORE, (pen, _, share) => {
      const rise = Math.sin(share * Math.PI) * 110
      fishStamp(fish)(
        pen,
        from.x + (to.x - from.x) * share,
        from.y + (to.y - 40 - from.y) * share - rise,
        from.scale * (1 - share / 2),
        share * 2,
      )
    })
    game.effects.words(from.x, from.y, `+${score}`)
    game.effects.sparks(from.x, from.y, { count: fish.rarity === 'legendary' ? 24 : 12 })
  }

  /** The words for the next phase come at once, and the card when there is none. */
  function goOn() {
    game.show()
    if (game.state.phase === 'over') game.end('finished', game.state.round.score > 0)
  }

  return Object.assign(game, { album })
}
