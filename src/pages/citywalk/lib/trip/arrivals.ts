/**
 * Arrivals at the stops of a trip. Where the server gives no verdict, as without a signal, the device keeps them for the member
 * who was there, and sends them later with the time of the tap. Until then their stop counts as reached.
 */
import { onHide, onShow, onUnload } from '@dcloudio/uni-app'
import { tripApi, type TripArriveResult, type TripItem } from '@/api/modules/trip'
import type { OwnPlace } from '@/components/map/own-place'
import { getAccessToken, getOwnId } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { numberIn, recordOf, rowsOf } from '@/utils/fields'
import { isPassing, isRefusal, reasonOr, type ApiRequestError } from '@/utils/request/errors'
import { momentText, serverNow } from '@/utils/server-time'
import { readStorageSafe, writeStorageSafe } from '@/utils/storage'
import { UNSENT } from '@/utils/unsent'
import { sayOfTrip as say } from './plan'
import { insideOf } from './record'

const KEY = UNSENT.arrivals
/** More than anybody walks in a week, after which the server takes none. */
const MOST = 200

interface Arrival extends OwnPlace {
  member: number
  plan: number
  stop: number
  /** By the phone's own clock: how wrong that is it may learn only when it hears from the server again. */
  at: number
}

const readAll = (): Arrival[] =>
  rowsOf(recordOf(readStorageSafe<unknown>(KEY, '')).arrivals).map((row) => ({
    member: numberIn(row, 'member'),
    plan: numberIn(row, 'plan'),
    stop: numberIn(row, 'stop'),
    lat: numberIn(row, 'lat'),
    lng: numberIn(row, 'lng'),
    at: numberIn(row, 'at'),
  }))
const isSame = (one: Arrival, other: Arrival) => one.member === other.member && one.stop === other.stop

const write = (arrivals: Arrival[]): boolean => writeStorageSafe(KEY, JSON.stringify({ arrivals }))
/** False when the device is full: then nothing may say that it was kept. */
function keep(arrival: Arrival): boolean {
  const others = readAll().filter((one) => !isSame(one, arrival))
  return arrival.member > 0 && others.length < MOST && write([...others, arrival])
}
const drop = (arrival: Arrival) => write(readAll().filter((one) => !isSame(one, arrival)))

const ownArrivals = () => readAll().filter(({ member }) => member === getOwnId())
/** The ids of this member's stops that wait to be sent. */
export const keptStops = (): number[] => ownArrivals().map(({ stop }) => stop)

/** By the server's clock, as far as the phone knows it. */
const momentOf = ({ at }: Arrival) => at + serverNow() - Date.now()

/** With those that wait as if they had arrived. */
export function withKept(stops: TripItem[]): TripItem[] {
  const hours = new Map(ownArrivals().map((arrival) => [arrival.stop, momentText(momentOf(arrival))]))
  return stops.map((stop) => {
    const arrive_at = hours.get(Number(stop.id))
    return arrive_at ? { ...stop, status: 1, arrive_at } : stop
  })
}

/** An HTTP status that is final. 400 also stands for what no server of ours wrote, as the login page of a hotel's network. */
const FINAL = [403, 404, 405, 409, 410, 422]
/** The server has answered, and will not say otherwise when it is asked again. */
export const isVerdict = ({ bizCode, statusCode, isSessionOver, isSilent401 }: Partial<ApiRequestError>): boolean =>
  (bizCode ? isRefusal({ bizCode }) && !isPassing({ bizCode }) : FINAL.includes(Number(statusCode))) && !isSessionOver && !isSilent401

const wordsOf = (failure: ApiRequestError, words: string) => (failure.isWordless ? words : reasonOr(failure, words))

async function send(arrival: Arrival, showLoading: boolean): Promise<Partial<TripArriveResult>> {
  const { plan, stop, lat, lng } = arrival
  return insideOf(await tripApi.arrive(plan, stop, { lat, lng, arrived_at: momentOf(arrival) }, showLoading))
}

/**
 * What the server says of an arrival. Nothing when it was kept, or refused; the member has been told then, in the words of
 * `failed` where the server has none.
 */
export async function arriveAt(
  planId: number,
  stopId: number,
  place: OwnPlace,
  failed = say('arriveFailed'),
): Promise<Partial<TripArriveResult> | undefined> {
  const arrival = { member: getOwnId(), plan: planId, stop: stopId, lat: place.lat, lng: place.lng, at: Date.now() }
  try {
    const result = await send(arrival, true)
    if (result.ok !== false) {
      // The signal is back, and whoever walks may keep this page open all day.
      await sendKeptArrivals()
      return result
    }
    showToast(result.message || failed)
  } catch (error) {
    const failure = error as ApiRequestError
    if (isVerdict(failure)) showToast(wordsOf(failure, failed))
    else showToast(keep(arrival) ? say('keptForLater') : failed)
  }
  return undefined
}

async function sendAll(): Promise<number> {
  const arrivals = ownArrivals()
  // Any answer tells how wrong the phone's clock is, and with it the hours that are sent.
  await tripApi.getPlan(arrivals[0]!.plan).catch(() => {})
  let sent = 0
  let eggs = 0
  let refusal = ''
  for (const arrival of arrivals) {
    try {
      const { ok, message, reward } = await send(arrival, false)
      if (ok === false) refusal = message || say('arriveFailed')
      else sent++
      eggs += Number(reward) || 0
    } catch (error) {
      // No signal yet: the rest waits, too.
      if (!isVerdict(error as ApiRequestError)) break
      refusal = wordsOf(error as ApiRequestError, say('arriveFailed'))
    }
    drop(arrival)
  }
  // Whoever finds a stop open again wants to know why; that others count now they see.
  if (refusal) showToast(refusal)
  else if (sent) showToast(say(eggs ? 'keptPaid' : 'keptSent', { n: sent, eggs }))
  return sent
}

let underWay: Promise<number> | undefined
/**
 * Sends what waits, and tells how many the server took. For the moment at which a page of the trip shows, and before open stops
 * make way for others: the server takes no arrival at a stop that is gone.
 */
export function sendKeptArrivals(): Promise<number> {
  if (!getAccessToken() || !keptStops().length) return Promise.resolve(0)
  underWay ??= sendAll().finally(() => {
    underWay = undefined
  })
  return underWay
}

/** Whoever looks at a page of the trip as the signal comes back need not open it anew. */
export function whenOnline(show: () => unknown): void {
  const listen = ({ isConnected }: { isConnected: boolean }) => void (isConnected && keptStops().length && show())
  const rest = () => uni.offNetworkStatusChange(listen)
  onShow(() => uni.onNetworkStatusChange(listen))
  onHide(rest)
  onUnload(rest)
}
