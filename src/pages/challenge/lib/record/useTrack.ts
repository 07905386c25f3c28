/** Records a way: places, distance, time on the move, heights. A copy goes to `keep` as it grows, and can be taken up again. */
import { onHide, onUnload } from '@dcloudio/uni-app'
import { reactive, shallowRef } from 'vue'
import { usePageTimers } from '@/composables/usePageTimers'
import type { Coordinates } from '@/utils/location'
import { watchLocation, type LocationFix, type LocationWatch } from '@/utils/location/watch'
import { climb, isFigure, judgePoint, speedOf, thinned, type TrackPoint } from './track'

export type TrackState = 'idle' | 'recording' | 'paused' | 'finished'

const HEIGHTS = 60
const TICK_MS = 500
/** Enough to draw any way. */
const MOST_DRAWN = 500
/** So much may get lost when the phone ends the app. */
const KEEP_MS = 15_000
/** A copy of any way stays small enough to be written that often. */
const MOST_KEPT = 5000

const nothing = () => ({
  state: 'idle' as TrackState,
  metres: 0,
  seconds: 0,
  /** Kilometres an hour, now. */
  speed: 0,
  ascent: 0,
  altitudes: [] as number[],
  /** How many places were recorded. */
  count: 0,
})

export interface TrackCopy {
  metres: number
  ascent: number
  altitude: number | null
  altitudes: number[]
  startedAt: number
  pausedAt: number
  pausedFor: number
  points: [latitude: number, longitude: number, at: number, altitude: number | null][]
}

export function useTrack(keep: (copy: TrackCopy) => void) {
  const track = reactive({
    ...nothing(),
    /** Metres; both stay until the phone tells new ones. */
    accuracy: null as number | null,
    altitude: null as number | null,
    isBackground: false,
  })
  const way = shallowRef<Coordinates[]>([])
  let points: TrackPoint[] = []
  let last: TrackPoint | undefined
  let height: number | null = null

  let startedAt = 0
  let pausedAt = 0
  let pausedFor = 0
  const tick = () => {
    track.seconds = startedAt ? Math.max(0, Math.floor(((pausedAt || Date.now()) - startedAt - pausedFor) / 1000)) : 0
  }

  function take({ latitude, longitude, altitude, accuracy, speed }: LocationFix) {
    const [lat, lng] = [Number(latitude), Number(longitude)]
    if (track.state !== 'recording' || !(Math.abs(lat) <= 90 && Math.abs(lng) <= 180)) return
    if (isFigure(accuracy)) track.accuracy = Number(accuracy)
    const point: TrackPoint = { latitude: lat, longitude: lng, at: Date.now(), altitude: isFigure(altitude) ? Number(altitude) : null }
    if (point.altitude !== null) {
      const { height: now, rise } = climb(height, point.altitude)
      height = now
      track.ascent += rise
      track.altitude = point.altitude
      track.altitudes = [...track.altitudes, point.altitude].slice(-HEIGHTS)
    }

    const seconds = last ? Math.max(0, (point.at - last.at) / 1000) : 0
    const verdict = judgePoint(last, point, seconds)
    if ('reason' in verdict) return
    track.speed = speedOf(speed, verdict.metres, seconds)
    track.metres += verdict.metres
    track.count = points.push(point)
    last = point
    way.value = thinned([...points], MOST_DRAWN)
    if (point.at - keptAt >= KEEP_MS) save()
  }

  let keptAt = 0
  function save() {
    if (!points.length || (track.state !== 'recording' && track.state !== 'paused')) return
    keptAt = Date.now()
    const { metres, ascent, altitude, altitudes } = track
    const places = thinned(points, MOST_KEPT).map((point): TrackCopy['points'][number] => [
      point.latitude,
      point.longitude,
      point.at,
      point.altitude,
    ])
    // What comes after the copy doesn't count: it ends with a rest.
    keep({ metres, ascent, altitude, altitudes: [...altitudes], startedAt, pausedAt: pausedAt || keptAt, pausedFor, points: places })
  }
  onHide(save)

  const { every, isGone } = usePageTimers()
  let watch: LocationWatch | undefined
  let stopClock = () => {}

  /** No more places come, and the clock rests; both begin again with the next start. */
  function halt() {
    watch?.stop()
    watch = undefined
    stopClock()
  }
  onUnload(() => {
    save()
    halt()
  })

  /** Rejects when the phone tells no place; then nothing has changed. */
  async function listen() {
    halt()
    watch = await watchLocation(take)
    if (isGone()) {
      halt()
      throw new Error('The page has gone.')
    }
    track.isBackground = watch.isBackground
    stopClock = every(TICK_MS, tick)
  }

  function clear() {
    Object.assign(track, nothing())
    way.value = []
    points = []
    last = undefined
    height = null
    startedAt = pausedAt = pausedFor = 0
  }

  async function start() {
    await listen()
    clear()
    startedAt = Date.now()
    track.state = 'recording'
  }

  function pause() {
    pausedAt ||= Date.now()
    track.speed = 0
    track.state = 'paused'
    tick()
    save()
  }

  /** It rests as it was. */
  function takeUp(copy: TrackCopy) {
    clear()
    points = copy.points.map(([latitude, longitude, at, altitude]) => ({ latitude, longitude, at, altitude }))
    const { metres, ascent, altitude, altitudes } = copy
    Object.assign(track, { metres, ascent, altitude, altitudes, count: points.length })
    ;({ startedAt, pausedAt, pausedFor } = copy)
    way.value = thinned(points, MOST_DRAWN)
    pause()
  }

  /** What lies between is no way: the next place is a new beginning. */
  async function resume() {
    if (!watch) await listen()
    if (pausedAt) pausedFor += Date.now() - pausedAt
    pausedAt = 0
    last = undefined
    track.state = 'recording'
  }

  /** The time ends with the tap, however long it takes to send the way. */
  function finish() {
    pause()
    halt()
    track.state = 'finished'
  }

  function discard() {
    halt()
    clear()
  }

  return { track, way, points: () => points, start, takeUp, pause, resume, finish, discard }
}
export type Track = ReturnType<typeof useTrack>
