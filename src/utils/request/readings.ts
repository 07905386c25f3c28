/**
 * Nothing older covers what is newer. Each caller has a call of its own, and four rules say what comes of it:
 * 1. With each answer also end the calls for the same thing that were sent earlier and still hang: theirs will be out of date.
 * 2. A call that fails waits a moment for the newest one, which may do better.
 * 3. What was under way while the member did something may not know of it, and is asked for once more.
 * 4. What a member asked for is for nobody else on this phone.
 */
import { getAccessToken, getEndedSessions } from '@/utils/auth/session'
import { isPlainObject } from '@/utils/fields'
import { inTime } from '@/utils/within'
import { getChangesMade } from './changes'
import { createSilent401Error, isRefusal } from './errors'

interface Call {
  thing: string
  /** What comes to this very call. */
  outcome: Promise<unknown>
  /** Tells its caller; the first time counts. */
  end: (outcome: unknown) => void
}

/** Whose callers wait, oldest first. */
const underWay = new Set<Call>()
const callsFor = (thing: string) => [...underWay].filter((call) => call.thing === thing)

/** So long whoever has an answer, or a failure, waits for something newer. */
const A_MOMENT_MS = 4500

async function newAnswer<T>(ask: () => Promise<T>, isWanted: () => boolean): Promise<T> {
  const [changes, session, isMember] = [getChangesMade(), getEndedSessions(), !!getAccessToken()]
  let answer = await ask()
  if (changes !== getChangesMade() && isWanted()) answer = await inTime(ask(), A_MOMENT_MS).catch(() => answer)
  if (isMember && session !== getEndedSessions()) throw createSilent401Error()
  return answer
}

/** Pages change the records that they hold. */
const copyOf = <T,>(value: T): T =>
  (Array.isArray(value)
    ? value.map(copyOf)
    : isPlainObject(value)
      ? Object.fromEntries(Object.entries(value).map(([name, part]) => [name, copyOf(part)]))
      : value) as T

/** `thing` names what is asked for. */
export function readNewest<T>(thing: string, ask: () => Promise<T>): Promise<T> {
  return new Promise((end) => {
    // Where a newer one is under way, that one will know.
    const outcome = newAnswer(ask, () => callsFor(thing).at(-1) === call)
    const call: Call = { thing, outcome, end: end as Call['end'] }
    underWay.add(call)

    /** Ends it, and before it all that were sent earlier. */
    const answered = () => {
      for (const one of callsFor(thing)) {
        if (!underWay.has(call)) return
        underWay.delete(one)
        one.end(one === call ? outcome : outcome.then(copyOf))
      }
    }
    outcome.then(answered, async (error) => {
      // A "no" is an answer, too.
      if (isRefusal(error)) return answered()
      await inTime((callsFor(thing).at(-1) ?? call).outcome, A_MOMENT_MS).catch(() => {})
      underWay.delete(call)
      end(outcome)
    })
  })
}
