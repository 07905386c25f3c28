/** What a stored run brings: the ground inside it, and kilometres for its challenge. Asked again, the server says the same. */
import { bodyOf } from '@/api/helpers'
import { challengeApi, type ChallengeRide } from '@/api/modules/challenge'
import { sportRunApi, type TerritoryClaim, type TerritoryRun } from '@/api/modules/sport-run'
import { numberIn, recordOf, textIn } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { reasonOr } from '@/utils/request'
import { isRefusal, isSilent401, type ApiRequestError } from '@/utils/request/errors'
import type { RunSummary } from '../complete/summary'
import './texts'

const say = textsOf('sportRecord')

/**
 * An ended login can also come as an ordinary failure that tells so in its message alone, such as
 * "请先登录", hence the look at the text.
 */
export const isLoginOver = (error: ApiRequestError) => !!error.isSessionOver || isSilent401(error) || /登录/.test(error.message)
/** Eggs that came must not seem lost with the answer. */
const surely = <Answer,>(ask: () => Promise<Answer>): Promise<Answer> =>
  ask().catch((error: ApiRequestError) => (isRefusal(error) || isLoginOver(error) ? Promise.reject(error) : ask()))

/**
 * What was refused is closed for good, while a failure on the way or a lost login leaves it open,
 * so that the result page can ask again.
 */
const refusal = (error: ApiRequestError, what: 'ground' | 'ride') => ({
  ok: false,
  is_open: !isRefusal(error) || isLoginOver(error),
  message: isLoginOver(error) ? say(`${what}LoggedOut`) : reasonOr(error, say(`${what}Failed`)),
})

/**
 * Without an answer the figures come out as 0 but `ok` as true, so a failed claim has to lay its
 * refusal over this.
 */
function claimOf(sent?: TerritoryClaim): TerritoryClaim {
  const answer = bodyOf(sent)
  const figures = ['run_id', 'polygon_id', 'area_m2', 'points', 'area_points', 'distance_points', 'weakened'] as const
  return {
    ok: answer.ok !== false,
    ...(Object.fromEntries(figures.map((name) => [name, numberIn(answer, name)])) as Pick<TerritoryClaim, (typeof figures)[number]>),
    zone_key: textIn(answer, 'zone_key'),
    week_no: textIn(answer, 'week_no'),
    message: textIn(answer, 'message'),
  }
}

/**
 * The server's own message goes before that of the claim. After a failure there is no answer, and
 * the claim's `ok`, `is_open` and message stand beside empty figures.
 */
function rideOf(claim: { ok: boolean; message: string }, sent?: ChallengeRide): RunSummary['challenge'] {
  const answer = bodyOf(sent)
  return {
    ...claim,
    distance_km: numberIn(answer, 'distance_km'),
    score: numberIn(answer, 'score'),
    integral: numberIn(answer, 'integral'),
    progress: recordOf(answer.challenge_progress),
    message: textIn(answer, 'message') || claim.message,
  }
}

/** Another try, from the page that follows, knows the run by its number alone. */
let last: TerritoryRun | undefined

/**
 * The result page sends no points, so for the same `track_id` the run remembered here is sent in
 * full. After a new start of the app nothing is remembered, and the run goes out as given.
 */
export function claimGround(givenRun: TerritoryRun): Promise<RunSummary['territory']> {
  const run = !givenRun.points.length && last?.track_id === givenRun.track_id ? last : givenRun
  last = run
  // The refusal must be spread last, or its `ok: false` and message would be lost under those of
  // the empty claim.
  return surely(() => sportRunApi.claimGround(run)).then(claimOf, (error) => ({ ...claimOf(), ...refusal(error, 'ground') }))
}

/**
 * With `challengeId` 0 nothing is requested, and as `is_open` is not set, the result page doesn't
 * ask for it later either.
 */
export const countRide = async (challengeId: number, km: number, clientId: string): Promise<RunSummary['challenge']> =>
  challengeId
    ? surely(() => challengeApi.recordChallengeRide(challengeId, km, clientId, true)).then(
        (answer) => rideOf({ ok: true, message: say('rideCounted') }, answer),
        (error) => rideOf(refusal(error, 'ride')),
      )
    : rideOf({ ok: false, message: say('noChallenge') })
