/**
 * Rounds whose settlement got no answer. The device keeps them for the member who played, until the server has them: whoever
 * leaves the card with "not credited yet" gets the eggs later. Asked again about a round, the server answers as before.
 */
import { isNotThere, isRefused, REFUSED } from '@/api/codes'
import { gameApi, type GamePlaySettlement, type GameSettlement } from '@/api/modules/game'
import { useUserStore } from '@/stores/user'
import { getAccessToken, getStoredUserInfo } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { isPlainObject, numberIn, recordOf, rowsOf } from '@/utils/fields'
import { readSave, writeSave } from '@/game-kit/save'
import { settledEggs } from '@/game-kit/settled'
import { t } from '@/utils/i18n'
import { isPassing, isRefusal, type ApiRequestError } from '@/utils/request/errors'
import { UNSENT } from '@/utils/unsent'

const KEY = UNSENT.gameRounds
/** As many as somebody plays on a journey without a net. */
const MOST = 50
/** The login has to be renewed first. */
const LOGIN_OVER = [REFUSED.loginExpired, REFUSED.renewalExpired]
/**
 * The server will never settle this round. A status alone may come from elsewhere, as from the login page of a hotel's network;
 * but the server says so of what isn't there.
 */
export const isFinal = (error: unknown) =>
  (error as Partial<ApiRequestError>).bizCode
    ? isRefusal(error) && !isPassing(error) && !isRefused(error, ...LOGIN_OVER)
    : isNotThere(error)

interface Unsent {
  member: number
  round: GamePlaySettlement
}

const me = () => Number(getStoredUserInfo()?.id) || 0
const readAll = () =>
  readSave(KEY, ({ rounds }): Unsent[] =>
    rowsOf(rounds)
      .filter(({ round }) => isPlainObject(round) && numberIn(round, 'session_id'))
      .map((row) => ({ member: numberIn(row, 'member'), round: recordOf(row.round) as unknown as GamePlaySettlement })),
  )
const without = (id: number) => readAll().filter(({ round }) => round.session_id !== id)

/** Those that somebody waits for already. */
const underWay = new Set<number>()

/** Settles a round. Until the server has answered, it is kept. */
export async function sendRound(round: GamePlaySettlement): Promise<GameSettlement> {
  const { session_id: id } = round
  writeSave(KEY, { rounds: [...without(id), { member: me(), round }].slice(-MOST) })
  underWay.add(id)
  try {
    const answer = await gameApi.finishGamePlay(round)
    writeSave(KEY, { rounds: without(id) })
    return answer
  } catch (error) {
    if (isFinal(error)) writeSave(KEY, { rounds: without(id) })
    throw error
  } finally {
    underWay.delete(id)
  }
}

/** Sends what this member has left, and tells what it brought. It stops at the first that gets no answer. */
export async function sendUnsentRounds(): Promise<void> {
  if (!getAccessToken()) return
  let eggs = 0
  const tried = new Set<number>()
  // Looked for anew each time: while one is sent, somebody else may send the next.
  const next = () =>
    readAll().find(({ member, round: { session_id } }) => member === me() && !underWay.has(session_id) && !tried.has(session_id))?.round
  for (let round = next(); round; round = next()) {
    const { session_id: id } = round
    tried.add(id)
    const answer = await sendRound(round).catch(() => undefined)
    if (!answer && readAll().some((unsent) => unsent.round.session_id === id)) break
    eggs += settledEggs(answer)
  }
  if (!eggs) return
  showToast(t('gameRound.lateEggs', { n: eggs }))
  await useUserStore()
    .getIntegralBalance()
    .catch(() => {})
}
