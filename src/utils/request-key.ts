/** What must not be done twice carries a key, and keeps it until the server has answered: also after a restart of the app. */
import { getStoredUserInfo } from '@/utils/auth/session'
import { recordOf } from '@/utils/fields'
import { hmacSha256Hex } from '@/utils/request-guard/signature'
import { readStorageSafe, writeStorageSafe } from '@/utils/storage'
import { UNSENT } from '@/utils/unsent'

const UNANSWERED = UNSENT.wishes
/** Whoever wants the same later wants it once more. */
const KEPT_MS = 30 * 60_000

/** What was asked for under each key of this run, and the key that it is sent with. */
const wishes = new Map<string, { text: string; key: string }>()

/**
 * Marks what must not be done twice: const once = requestKeys(); api.order(once(body))
 * The same wish keeps its key, so that whoever asks again because the answer got lost gets that answer, not a second order.
 * What the app works out itself, such as a price or where the phone is, changes meanwhile, and so may a few kind words that go with
 * eggs or an order. Neither makes it another wish: { ...once(wish), cash_amount, message }
 * Where the same may be wanted again after success, begin with new keys then.
 */
export function requestKeys<Wish extends object = object>(
  newKey: (body: Wish) => string = () => `${Date.now()}-${randomText().padEnd(8, '0')}`,
) {
  let [wish, key] = ['', '']
  return <Body extends Wish>(body: Body): Body & { idempotency_key: string } => {
    const text = JSON.stringify(body)
    if (text !== wish) {
      ;[wish, key] = [text, newKey(body)]
      wishes.set(key, { text, key })
    }
    return { ...body, idempotency_key: key }
  }
}

/** Up to eight letters and digits. */
export const randomText = () => Math.random().toString(36).slice(2, 10)

type Unanswered = Record<string, { key: string; since: number }>

const readUnanswered = (): Unanswered =>
  Object.fromEntries(
    Object.entries(recordOf(readStorageSafe<unknown>(UNANSWERED, {})) as Unanswered).filter(
      ([, { since }]) => Date.now() - since < KEPT_MS,
    ),
  )

function forget(isOver: (name: string, key: string) => boolean): boolean {
  const all = Object.entries(readUnanswered())
  const wishesLeft = all.filter(([name, { key }]) => !isOver(name, key))
  if (wishesLeft.length < all.length) writeStorageSafe(UNANSWERED, Object.fromEntries(wishesLeft))
  return wishesLeft.length < all.length
}

/** Such a server does nothing twice under the same key, and says so with each answer. Of any other nobody knows. */
const KEEPS_KEYS = 'x-keeps-keys'
let keepsKeys = false
export const areKeysKept = () => keepsKeys
export const learnOfKeys = (header: unknown) =>
  void (keepsKeys ||= Object.keys(header ?? {}).some((name) => name.toLowerCase() === KEEPS_KEYS))

/** For the request client: a wish of `requestKeys` as it has to be sent, and what to call once the server has answered. */
export function takeUpWish(url: string, body: object = {}) {
  const wish = wishes.get((body as { idempotency_key?: string }).idempotency_key ?? '')
  if (!wish) return undefined
  // A digest: what members ask for is nobody else's business, and neither is who did.
  const name = hmacSha256Hex(String(getStoredUserInfo()?.id), `${url} ${wish.text}`)
  const unanswered = readUnanswered()
  const { key } = (unanswered[name] ??= { key: wish.key, since: Date.now() })
  writeStorageSafe(UNANSWERED, unanswered)
  wish.key = key
  return { body: { ...body, idempotency_key: key }, answered: () => forget((storedName) => storedName === name) }
}

/** Whether something may be done without anybody knowing: the eggs for it are gone then, and no reason not to ask again. */
export const isUnanswered = (): boolean => Object.keys(readUnanswered()).length > 0

/** For pages that see what has arrived although its answer got lost: whether one of these keys still waited for it. */
export const haveArrived = (keys: string[]): boolean => forget((_, key) => keys.includes(key))
