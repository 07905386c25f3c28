/**
 * Nothing older covers what is newer. Each caller has a call of its own, and five rules say what comes of it:
 * 1. With each answer also end the calls for the same thing that were sent earlier and still hang: theirs will be out of date.
 * 2. Those that were sent later end with it too if theirs doesn't come in a moment: on a slow line another try must not lose what has come.
 * 3. A call that fails waits a moment for the newest one, which may do better.
 * 4. What was under way while the member did something may not know of it: the newest one is sent once more, and the others wait for it.
 * 5. What a member asked for is for nobody else on this phone, unless their session just ran out: then the page goes on with what all may see.
 */
import { getAccessToken, getEndedSessions, hasLeft } from '@/utils/auth/session'
import { isPlainObject } from '@/utils/fields'
import { inTime } from '@/utils/within'
import { getChanges, getChangesMade } from './changes'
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

async function newAnswer<T>(ask: () => Promise<T>, askAnew: () => Promise<T>): Promise<T> {
  const [changes, session, isMember] = [getChangesMade(), getEndedSessions(), !!getAccessToken()]
  let answer = await ask()
  if (changes !== getChangesMade()) answer = await inTime(askAnew(), A_MOMENT_MS).catch(() => answer)
  if (isMember && session !== getEndedSessions() && (getAccessToken() || hasLeft())) throw createSilent401Error()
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
    const changes = getChanges()
    const outcome = newAnswer(ask, async () => {
      const newest = callsFor(thing).at(-1)
      return newest === call ? ask() : (newest?.outcome as Promise<T>)
    })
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
    /** Ends those that were sent later, unless something has changed. */
    const helpLater = (answer: T) => {
      const calls = callsFor(thing)
      const later = calls.includes(call) ? calls.slice(calls.indexOf(call) + 1) : []
      if (!later.length) return
      const copy = copyOf(answer)
      setTimeout(() => {
        if (changes === getChanges()) for (const one of later) if (underWay.delete(one)) one.end(copyOf(copy))
      }, A_MOMENT_MS)
    }
    outcome.then(
      (answer) => {
        helpLater(answer)
        answered()
      },
      async (error) => {
        // A "no" is an answer, too.
        if (isRefusal(error)) return answered()
        await inTime((callsFor(thing).at(-1) ?? call).outcome, A_MOMENT_MS).catch(() => {})
        underWay.delete(call)
        end(outcome)
      },
    )
  })
}
