/** A song that is played along: what fingers do to it, what is heard and flashes up, and what the server is told. */
import { computed, ref, watch } from 'vue'
import { onPageQuery } from '@/composables/onPageQuery'
import { useCanvasRound, type StagePoint } from '@/composables/useCanvasRound'
import { t, textsOf } from '@/utils/i18n'
import { LANE_COLOURS } from '../beat/stage'
import { openSong, type Track } from '../beat/song'
import { openVoices } from '../beat/voices'
import { buildRhythmChart } from './chart'
import { drawRhythm, flashWord, laneLayout } from './draw'
import {
  advanceRhythmRound,
  createRhythmRound,
  pressRhythmLane,
  releaseRhythmLane,
  summarizeRhythmRound,
  type Judgment,
  type RhythmRound,
} from './rules'
import { findRhythmSong, RHYTHM_DIFFICULTIES, RHYTHM_SONGS } from './songs'
import { buildBackingTrack, HELD_TONES, hitTone } from './track'

const VOLUME = 0.55
const COLOURS: Record<Judgment, string> = { perfect: '#F6C453', great: '#7DE2C3', good: '#8FB4FF', miss: '#FF8B7B' }

/**
 * Joins the rules to the canvas, the sound and the fingers. Frames and touches both change the one
 * round in game.state, at the time that now() gives, and what the rules answer decides which
 * tones, words and rings follow.
 */
export function useRhythmDuck() {
  const say = textsOf('rhythmDuckPage')
  const songId = ref(RHYTHM_SONGS[0]!.id)
  const music = openSong(VOLUME)
  const hits = openVoices(VOLUME)
  /** The lane that each finger lies on. */
  const fingers = new Map<number, number>()

  const game = useCanvasRound('rhythm_duck', {
    levels: RHYTHM_DIFFICULTIES,
    deal({ id }): RhythmRound & { track: Track } {
      const chart = buildRhythmChart(songId.value, id)
      // The track travels with the round, so that the clock is asked about the music that belongs
      // to these notes.
      return { ...createRhythmRound(chart), track: buildBackingTrack(chart) }
    },
    opening: ({ id }, { chart }) => ({
      difficulty: id,
      song: chart.songId,
      bpm: chart.bpm,
      notes_total: chart.notes.length,
      holds: chart.holdCount,
    }),
    look(round) {
      const { score, accuracyPercent, progress } = summarizeRhythmRound(round)
      return {
        score,
        accuracyPercent,
        notes: round.notes.length,
        percent: Math.round(100 * progress),
        left: Math.ceil((round.chart.durationMs * (1 - progress)) / 1000),
      }
    },
    figures,
    // Whoever leaves keeps what was reached: this game has no word for a round that was given up.
    onLeave: (reached) => reached,
    draw(stage, round) {
      // The round moves on before it is painted, so a picture already shows what has gone by or
      // ended at its time. In other phases it is painted as it stands.
      if (game.phase.value === 'playing') advance(round)
      drawRhythm(stage, round, {
        isBefore: game.isBefore.value,
        pressed: [...fingers.values()],
        title: `${t(findRhythmSong(round.chart.songId).titleKey)} · ${t(game.level.value.labelKey)}`,
        combo: say('combo'),
      })
    },
    fingers: 10,
    touch: { start: touch, move: touch, end: lift, letGo: () => fingers.clear() },
  })
  game.levelId.value = 'normal'
  // Without sync, the music would hear of a new phase only when Vue next flushes its watchers.
  watch(game.phase, music.rest, { flush: 'sync' })
  watch(songId, game.redeal)
  onPageQuery(({ song }) => {
    // A song that is not in the list is ignored, and the one chosen before stays.
    if (RHYTHM_SONGS.some(({ id }) => id === song)) songId.value = song!
  })

  // What a round has come to, also when it is left early. Any point at all makes it a win,
  // accuracy is a percentage and not a share, and the duration includes the lead-in and is at
  // least one second.
  function figures(round: RhythmRound) {
    const { score, grade, accuracyPercent, maxCombo, fullCombo, allPerfect, counts, holdBreaks } = summarizeRhythmRound(round)
    const { chart, elapsedMs } = round
    return {
      score,
      result: score ? 'win' : 'fail',
      difficulty: chart.difficultyId,
      song: chart.songId,
      grade,
      accuracy: accuracyPercent,
      max_combo: maxCombo,
      full_combo: fullCombo,
      all_perfect: allPerfect,
      miss_count: counts.miss,
      hold_breaks: holdBreaks,
      notes_total: chart.notes.length,
      duration_seconds: Math.max(1, Math.floor(elapsedMs / 1000)),
      event_count: chart.notes.length,
      wager: 0,
      player_settlement: false,
      cash_settlement: false,
    }
  }

  // Asked anew for each frame, press and release, so a touch between two frames is not judged by
  // the time of the last picture.
  const now = () => music.timeOf(game.state.track, game.state.elapsedMs)

  function advance(round: RhythmRound) {
    const { missed, heldLanes } = advanceRhythmRound(round, now())
    // One sound, however many notes went by in this frame.
    if (missed) hits.ring(hitTone('miss'))
    heldLanes.forEach(tellHeld)
    if (round.isOver) game.end(round.score ? 'win' : 'fail')
  }

  // ── fingers ──
  function touch({ x, W, H }: StagePoint, finger: number) {
    // Only x decides the lane, so a tap counts at any height.
    const lane = laneLayout(W, H).laneAt(x)
    // Starts and moves both come here. A finger that moves within its lane must not press again.
    if (fingers.get(finger) === lane) return
    // The old lane is released before the new one is noted, since lift looks up in fingers which
    // lane to release.
    lift(undefined, finger)
    // Asked before this finger is entered, or it would find itself. A lane that another finger
    // holds is not pressed twice.
    const isFree = ![...fingers.values()].includes(lane)
    fingers.set(finger, lane)
    if (isFree) press(lane)
  }

  function lift(_: unknown, finger: number) {
    const lane = fingers.get(finger)
    if (lane === undefined) return
    fingers.delete(finger)
    // This finger is already deleted, so a match is another one, which keeps the hold going.
    if ([...fingers.values()].includes(lane)) return
    const how = releaseRhythmLane(game.state, lane, now())
    // This is a release in the last 150 ms. A hold that reached its end was told by advance and is
    // no longer there, so its tones sound once.
    if (how === 'held') tellHeld(lane)
    if (how === 'broken') tell(lane, 'miss')
  }

  function press(lane: number) {
    const judgment = pressRhythmLane(game.state, lane, now())
    // A tap with no note in reach stays silent and shows nothing.
    if (!judgment) return
    tell(lane, judgment)
    ring(lane, COLOURS[judgment], 0.46)
    if (judgment === 'perfect') ring(lane, COLOURS.perfect, 0.52, 0.026)
  }

  // ── what is heard and flashes up ──
  function tell(lane: number, judgment: Judgment) {
    hits.ring(hitTone(judgment))
    const { middle, line, note } = laneLayout(game.size.W, game.size.H)
    const text = say(judgment)
    // The word starts 2.2 note heights above the line.
    game.effects.add(0.62, (pen, _, share) => flashWord(pen, text, COLOURS[judgment], middle(lane), line - 2.2 * note, share))
  }

  function tellHeld(lane: number) {
    hits.ring(HELD_TONES)
    ring(lane, LANE_COLOURS[lane]!, 0.52)
  }

  function ring(lane: number, colour: string, seconds: number, after = 0) {
    const { middle, line, width } = laneLayout(game.size.W, game.size.H)
    game.effects.add(seconds + after, (pen, age) => {
      // The share stays 0 until the delay is over. With 0.52 s and a delay of 0.026, an age of
      // 0.286 gives 0.5: alpha 0.375 and a radius of 0.57 lane widths.
      const share = Math.max(0, age - after) / seconds
      pen.globalAlpha = 0.75 * (1 - share)
      pen.lineWidth = 2.2
      pen.strokeStyle = colour
      pen.beginPath()
      pen.arc(middle(lane), line, width * (0.28 + 0.58 * share), 0, 2 * Math.PI)
      pen.stroke()
    })
  }

  return Object.assign(game, { songId, song: computed(() => findRhythmSong(songId.value)) })
}
