/**
 * The music of a round that is played to its beat. Each frame asks what time it is in the song, which plans the next tones too:
 *   const song = openSong(0.55)
 *   const time = song.timeOf(track, run.elapsedMs)     begins there, at first and after a rest
 *   watch(game.phase, song.rest, { flush: 'sync' })    and rests whenever the round does
 */
import { isGameSoundOn, openGameAudio } from '@/game-kit/sound'
import { songClock } from './song-clock'
import { openVoices, type Tone } from './voices'

/** In the order of their time. */
export type Track = readonly { atMs: number; tones: readonly Tone[] }[]

/** Tones are planned so far ahead, and left out when they come so late. */
const [AHEAD_MS, LATE_MS] = [400, 60]

export function openSong(volume: number) {
  const band = openVoices(volume)
  let clock: ReturnType<typeof songClock> | undefined
  let next = 0

  return {
    timeOf(track: Track, from: number): number {
      if (!clock) {
        clock = songClock(openGameAudio(), from)
        next = 0
      }
      const now = clock.read()
      if (clock.isAlone || !isGameSoundOn()) band.hush()
      else
        for (; next < track.length && track[next]!.atMs <= now + AHEAD_MS; next++) {
          const { atMs, tones } = track[next]!
          if (atMs >= now - LATE_MS) band.ring(tones, clock.soundsAt(atMs))
        }
      return now
    },
    rest() {
      clock = undefined
      band.hush()
    },
  }
}
