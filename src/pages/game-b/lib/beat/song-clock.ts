/**
 * The time of a song as it is heard. Tones follow the audio clock, so the song does too, but the ear hears later than that clock
 * says, by far in wireless headphones. Some phones also move it in jerks: between two readings time runs on evenly.
 */
interface AudioClock {
  readonly currentTime: number
  /** Seconds from here to the ear, where the host knows them. */
  readonly outputLatency?: number
}

/** When the audio clock stands still for longer, the game goes on without it. */
const STANDS_MS = 400
/** Smaller differences are made up for little by little. */
const JERK_MS = 60

/** The date may be set anew while a song is played; this clock goes on. Mini programs have only the date. */
const clockOfHost = () => (typeof performance === 'object' && typeof performance.now === 'function' ? performance.now() : Date.now())

/** Begins at `from`, in ms. */
export function songClock(audio: AudioClock | undefined, from: number, now: () => number = clockOfHost) {
  /** On the audio clock, in seconds. */
  let beginning = (audio?.currentTime ?? 0) - from / 1000
  let seen = audio?.currentTime
  let movedAt = now()
  /** From the host's clock to the song's. Nothing until the first tone can be heard. */
  let ahead = audio ? undefined : from - movedAt
  let isAlone = !audio
  let last = from

  function listen(time: number, wall: number) {
    const heard = time - (audio?.outputLatency || 0)
    // The song has gone on meanwhile.
    if (isAlone) beginning = heard - (wall + ahead!) / 1000
    const found = (heard - beginning) * 1000 - wall
    ahead = ahead === undefined || Math.abs(found - ahead) > JERK_MS ? found : ahead + (found - ahead) / 8
    ;[seen, movedAt, isAlone] = [time, wall, false]
  }

  return {
    read(): number {
      const wall = now()
      if (audio && audio.currentTime !== seen) listen(audio.currentTime, wall)
      else if (wall - movedAt > STANDS_MS) {
        isAlone = true
        ahead ??= from - wall
      }
      return (last = Math.max(last, ahead === undefined ? from : wall + ahead))
    },
    /** No tone can be heard now. */
    get isAlone() {
      return isAlone
    },
    /** When a tone must begin on the audio clock, to be heard at this time of the song. */
    soundsAt: (ms: number): number => beginning + ms / 1000,
  }
}
