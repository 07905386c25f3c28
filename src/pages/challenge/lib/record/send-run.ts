/** Sends a finished run: its way, the ground inside it, and the challenge that it was made for. */
import { bodyOf } from '@/api/helpers'
import { sportRunApi, type SportType, type TerritoryRun } from '@/api/modules/sport-run'
import { numberIn } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { keepSummary } from '../complete/summary'
import { claimGround, countRide } from './claims'
import './texts'
import { addToTotals } from './totals'
import { averageSpeed, sayPace, thinned, type TrackPoint } from './track'

const say = textsOf('sportRecord')

/** What the server takes at once. */
const MOST_POINTS = 20_000

export interface FinishedRun {
  /** One for a run, however often it is sent. */
  clientId: string
  sport: SportType
  points: TrackPoint[]
  metres: number
  seconds: number
  altitude: number | null
  ascent: number
  challengeId: number
  challengeName: string
}

const rounded = (value: number, digits = 2) => Math.round(value * 10 ** digits) / 10 ** digits
const degrees = (value: number) => rounded(value, 6)

/** Rejects when the way itself was not stored: then nothing else is sent. */
export async function sendRun(run: FinishedRun): Promise<void> {
  // Metres are exact here; kilometres are rounded only where they are sent or kept.
  const { clientId, sport, metres, seconds, challengeId } = run
  const km = metres / 1000
  const label = say(sport)
  const way = thinned(run.points, MOST_POINTS).map(({ latitude, longitude }) => [degrees(latitude), degrees(longitude)] as const)

  // Points go out with longitude first here, unlike in the claim below. The `clientId` stays the
  // same however often the run is sent.
  const stored = await sportRunApi.saveTrack({
    points: way.map(([lat, lng]) => [lng, lat]),
    distance_km: rounded(km),
    duration_s: seconds,
    client_track_id: clientId,
    title: say('trackTitle', { sport: label }),
    zone_name: '',
    source: 'mini',
  })
  const trackId = numberIn(bodyOf(stored), 'track_id')
  // An answer without a track number counts as a failure, since the ground is claimed by that
  // number. Throwing here keeps the claims, totals and summary from being touched.
  if (!trackId) throw new Error(say('notStored'))

  const ground: TerritoryRun = {
    track_id: trackId,
    sport_type: sport,
    points: way.map(([lat, lng]) => [lat, lng]),
    distance_m: Math.round(metres),
    duration_s: seconds,
  }
  // From here on a failed request no longer rejects: it comes back as a result with `ok: false`,
  // so the run still reaches its totals and summary.
  const territory = await claimGround(ground)
  // The distance is rounded as in the summary, so a later try from the result page sends the same
  // number.
  const challenge = await countRide(challengeId, rounded(km), clientId)

  const average = averageSpeed(metres, seconds)
  // Stands after the upload, or a run that is sent again after a failure would be counted twice.
  addToTotals(sport, km)
  keepSummary({
    track_id: trackId,
    client_track_id: clientId,
    sport_type: sport,
    sport_label: label,
    distance_km: rounded(km),
    duration_s: seconds,
    avg_speed_kmh: rounded(average),
    pace_text: sayPace(average),
    altitude_m: run.altitude,
    ascent_m: Math.round(run.ascent),
    challenge_id: challengeId,
    challenge_name: run.challengeName,
    territory,
    challenge,
    created_at_ms: Date.now(),
  })
}
