/** A song of blocks: what fingers do to it, what is heard and flashes up, and what the server is told. */
import { watch } from 'vue'
import { useCanvasRound, type StagePoint } from '@/composables/useCanvasRound'
import { roundRectPath } from '@/composables/useGameCanvas'
import { isGameSoundOn } from '@/game-kit/sound'
import { textsOf } from '@/utils/i18n'
import { openSong } from '../beat/song'
import { openVoices } from '../beat/voices'
import { RHYTHM_MATCH_DIFFICULTIES, SONG } from './chart'
import { drawRhythmMatch, matchLayout } from './draw'
import { advanceRhythmMatch, createRhythmMatchRound, hitsOf, tapRhythmMatchLane, type MatchJudgment, type RhythmMatchRound } from './rules'
import { MATCH_TONES, MATCH_TRACK } from './track'

const VOLUME = 0.34
const [GOLD, MINT, RED, GREY] = ['#F6C453', '#62D6C4', '#FF8F78', '#82958D']
/** A swipe counts before the finger is lifted. */
const SWIPE_PX = 56
const FLASH_SECONDS = 0.52

/**
 * Ties a round to canvas, fingers and sound. Each drawn frame moves the round to the music's time,
 * and taps between frames are judged at the time that frame left behind. Fingers and flashes live
 * here, outside the round, because the rules know nothing of them.
 */
export function useRhythmMatch() {
  const say = textsOf('rhythmMatchPage')
  const music = openSong(VOLUME)
  const hits = openVoices(VOLUME)
  /** Where each finger came down, until it has tapped. */
  const fingers = new Map<number, { x: number; y: number }>()

  const game = useCanvasRound('rhythm_match', {
    levels: RHYTHM_MATCH_DIFFICULTIES,
    deal: createRhythmMatchRound,
    opening: ({ id }, { blocks }) => ({
      mode: 'solo',
      difficulty: id,
      song_id: SONG.id,
      bpm: SONG.bpm,
      duration_seconds: SONG.durationMs / 1000,
      block_count: blocks.length,
      wager: 0,
      player_settlement: false,
    }),
    // The count-in has a negative elapsedMs, so the clamp holds left at the full 72 seconds until
    // the song begins, and at 0 after its end.
    look: ({ score, combo, counts, cleared, elapsedMs, missStreak, difficulty }) => ({
      score,
      combo,
      ...counts,
      cleared,
      left: Math.ceil((SONG.durationMs - Math.max(0, Math.min(elapsedMs, SONG.durationMs))) / 1000),
      missesLeft: difficulty.missLimit - missStreak,
    }),
    // A song heard to its end is won only with at least one hit; otherwise whoever never taps
    // would win, as misses don't count towards the limit before the first hit.
    figures: ({ score, endReason, elapsedMs, difficulty, counts, ...round }) => ({
      score,
      result: endReason === 'song_end' && hitsOf({ counts }) ? 'win' : 'lose',
      duration_seconds: Math.max(1, Math.round(elapsedMs / 1000)),
      event_count: hitsOf({ counts }),
      difficulty: difficulty.id,
      song_id: SONG.id,
      perfect_count: counts.perfect,
      good_count: counts.good,
      miss_count: counts.miss,
      max_combo: round.maxCombo,
      cleared_count: round.cleared,
      max_chain: round.maxChain,
      exit_reason: endReason as string,
      wager: 0,
      player_settlement: false,
      cash_settlement: false,
    }),
    // A round left midway has no endReason of its own, so the reason is put in here; the result is
    // already lose.
    onLeave: (figures) => ({ ...figures, exit_reason: 'cancelled' }),
    draw(stage, round) {
      // Must come before drawing, so that the frame shows blocks at the new time and without those
      // just missed.
      if (game.phase.value === 'playing') advance(round)
      drawRhythmMatch(stage, round, game.isBefore.value)
    },
    fingers: 10,
    touch: {
      start: (at, finger) => fingers.set(finger, at),
      move(at, finger) {
        const from = fingers.get(finger)
        // tap takes the finger out of the map, so further moves and the lifting of the same finger
        // do nothing.
        if (from && Math.max(Math.abs(at.x - from.x), Math.abs(at.y - from.y)) >= SWIPE_PX) tap(at, finger)
      },
      end: tap,
      letGo: () => fingers.clear(),
    },
  })
  game.levelId.value = 'normal'
  // With a sync flush, rest runs at the very moment the phase changes and not with the next
  // update.
  watch(game.phase, music.rest, { flush: 'sync' })

  function advance(round: RhythmMatchRound) {
    const missed = advanceRhythmMatch(round, music.timeOf(MATCH_TRACK, round.elapsedMs))
    // One sound for however many blocks went by in this frame, and none before the first hit. The
    // lanes flash in either case.
    if (missed.length && hitsOf(round)) ring('miss')
    for (const { lane } of missed) flash(lane, say('judgeMiss'), RED)
    if (round.endReason) game.end(round.endReason === 'song_end' && hitsOf(round) ? 'win' : 'lose')
  }

  function tap({ y }: StagePoint, finger: number) {
    const lane = matchLayout(game.size).laneAt(y)
    // delete comes first on purpose of order: a finger is spent even when it ends outside the
    // lanes, and one that has already tapped is turned away.
    if (!fingers.delete(finger) || lane === undefined) return
    const hit = tapRhythmMatchLane(game.state, lane)
    if (!hit) return flash(lane, say('emptyTap'), GREY)
    const { judgment, chain } = hit
    const colour = judgment === 'perfect' ? GOLD : MINT
    ring(judgment)
    // From a chain of 2 on, the chain is named instead of the judgment, while the colour still
    // tells perfect from good.
    flash(lane, chain > 1 ? say('chainLabel', { n: chain }) : say(judgment === 'perfect' ? 'judgePerfect' : 'judgeGood'), colour)
    const { top, lane: high } = matchLayout(game.size)
    game.effects.sparks(game.size.W / 2, top + (lane + 0.82) * high, { colour, count: chain > 1 ? 12 : 7 })
    game.show()
  }

  const ring = (judgment: MatchJudgment) => isGameSoundOn() && hits.ring(MATCH_TONES[judgment])

  const flashes = new Map<number, symbol>()
  /** Lights up a lane and says how it went there, until something else is said. */
  function flash(lane: number, text: string, colour: string) {
    const { W } = game.size
    const { top, lane: high, side } = matchLayout(game.size)
    const y = top + lane * high
    const flash = Symbol(text)
    flashes.set(lane, flash)
    game.effects.add(FLASH_SECONDS, (pen, _, share) => {
      // Only the newest flash of a lane holds its symbol in the map. An older one may still be
      // running, but paints nothing, so two texts never lie over each other.
      if (flashes.get(lane) !== flash) return
      roundRectPath(pen, side / 2, y + 2, W - side, high - 4, 14)
      pen.fillStyle = colour
      pen.globalAlpha = 0.16
      pen.fill()
      // The text stays full until share passes two thirds and then fades: 0.8 gives 3 * 0.2 = 0.6.
      pen.globalAlpha = Math.min(1, 3 * (1 - share))
      pen.font = `bold ${Math.round(Math.min(28, 0.065 * W))}px sans-serif`
      pen.textAlign = 'center'
      pen.textBaseline = 'middle'
      pen.fillText(text, W / 2, y + 0.4 * high)
    })
  }

  return game
}
