/** Sends a finished run: its way, the ground inside it, and the challenge that it was made for. */
import { challengeApi, type ChallengeRide } from '@/api/modules/challenge'
import { sportRunApi, type SportType, type TerritoryClaim, type TerritoryRun } from '@/api/modules/sport-run'
import { numberIn, recordOf, textIn } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { reasonOr } from '@/utils/request'
import { isSilent401, type ApiRequestError } from '@/utils/request/errors'
import { removeStorageSafe, writeStorageSafe } from '@/utils/storage'
import { SUMMARY_KEY, type RunSummary } from '../complete/summary'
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

export const isLoginOver = (error: ApiRequestError) => !!error.isSessionOver || isSilent401(error)
/** Asked again, the server says the same: eggs that came must not seem lost with the answer. */
const surely = <Answer,>(ask: () => Promise<Answer>): Promise<Answer> =>
  ask().catch((error: ApiRequestError) => (error.bizCode || isLoginOver(error) ? Promise.reject(error) : ask()))

const refusal = (error: ApiRequestError, what: 'ground' | 'ride') => ({
  ok: false,
  message: isLoginOver(error) ? say(`${what}LoggedOut`) : reasonOr(error, say(`${what}Failed`)),
})

function claimOf(sent?: TerritoryClaim): TerritoryClaim {
  const answer = recordOf(sent)
  const figures = ['run_id', 'polygon_id', 'area_m2', 'points', 'area_points', 'distance_points', 'weakened'] as const
  return {
    ok: answer.ok !== false,
    ...(Object.fromEntries(figures.map((name) => [name, numberIn(answer, name)])) as Pick<TerritoryClaim, (typeof figures)[number]>),
    zone_key: textIn(answer, 'zone_key'),
    week_no: textIn(answer, 'week_no'),
    message: textIn(answer, 'message'),
  }
}

function rideOf({ ok, message }: { ok: boolean; message: string }, sent?: ChallengeRide): RunSummary['challenge'] {
  const answer = recordOf(sent)
  return {
    ...{ ok, distance_km: numberIn(answer, 'distance_km'), score: numberIn(answer, 'score'), integral: numberIn(answer, 'integral') },
    progress: recordOf(answer.challenge_progress),
    message: textIn(answer, 'message') || message,
  }
}

/** Rejects when the way itself was not stored: then nothing else is sent. */
export async function sendRun(run: FinishedRun): Promise<void> {
  const { clientId, sport, metres, seconds, challengeId } = run
  const km = metres / 1000
  const label = say(sport)
  const way = thinned(run.points, MOST_POINTS).map(({ latitude, longitude }) => [degrees(latitude), degrees(longitude)] as const)

  const stored = await sportRunApi.saveTrack({
    ...{ points: way.map(([lat, lng]) => [lng, lat]), distance_km: rounded(km), duration_s: seconds, client_track_id: clientId },
    ...{ title: say('trackTitle', { sport: label }), zone_name: '', source: 'mini' },
  })
  const trackId = numberIn(stored, 'track_id')
  if (!trackId) throw new Error(say('notStored'))

  const ground: TerritoryRun = {
    ...{ track_id: trackId, sport_type: sport, points: way.map(([lat, lng]) => [lat, lng]) },
    ...{ distance_m: Math.round(metres), duration_s: seconds },
  }
  const territory = await surely(() => sportRunApi.claimGround(ground)).then(claimOf, (error) => ({
    ...claimOf(),
    ...refusal(error, 'ground'),
  }))
  const challenge = challengeId
    ? await surely(() => challengeApi.recordChallengeRide(challengeId, rounded(km), clientId, true)).then(
        (answer) => rideOf({ ok: true, message: say('rideCounted') }, answer),
        (error) => rideOf(refusal(error, 'ride')),
      )
    : rideOf({ ok: false, message: say('noChallenge') })

  const average = averageSpeed(metres, seconds)
  const summary: RunSummary = {
    ...{ track_id: trackId, sport_type: sport, sport_label: label, distance_km: rounded(km), duration_s: seconds },
    ...{ avg_speed_kmh: rounded(average), pace_text: sayPace(average), altitude_m: run.altitude, ascent_m: Math.round(run.ascent) },
    ...{ challenge_id: challengeId, challenge_name: run.challengeName, territory, challenge },
    ...{ total_points: territory.points + challenge.integral, created_at_ms: Date.now() },
  }
  addToTotals(sport, km)
  // On a full phone the last run must not pass for this one.
  if (!writeStorageSafe(SUMMARY_KEY, summary)) removeStorageSafe(SUMMARY_KEY)
}
