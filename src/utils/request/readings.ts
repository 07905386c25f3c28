/**
 * What is read is as new as it can be. Calls for the same thing that are under way together end with the first answer that comes to
 * any of them, so that one that hung can't cover what another try has brought. One that fails waits for the others.
 */
import { getEndedSessions } from '@/utils/auth/session'
import { isPlainObject } from '@/utils/fields'
import { getChanges } from './changes'
import { isRefusal } from './errors'

interface Reading {
  answer: Promise<unknown>
  end: (answer: unknown) => void
  fail: (error: unknown) => void
  calls: number
  underWay: number
}

const readings = new Map<string, Reading>()

function begin(thing: string): Reading {
  const reading = { calls: 0, underWay: 0 } as Reading
  reading.answer = new Promise((resolve, reject) => {
    const over = (settle: (result: never) => void) => (result: unknown) => {
      if (readings.get(thing) === reading) readings.delete(thing)
      settle(result as never)
    }
    Object.assign(reading, { end: over(resolve), fail: over(reject) })
  })
  readings.set(thing, reading)
  return reading
}

/** What was asked for before the member changed something may not know of it, and is asked for again: not for ever, as some changes never end. */
async function askAnew<T>(ask: () => Promise<T>, more = 3): Promise<T> {
  const [changes, session] = [getChanges(), getEndedSessions()]
  const answer = await ask()
  const isNew = changes === getChanges() || session !== getEndedSessions()
  return isNew || !more ? answer : askAnew(ask, more - 1)
}

/** Pages change the records that they hold. */
const copyOf = <T,>(value: T): T =>
  (Array.isArray(value)
    ? value.map(copyOf)
    : isPlainObject(value)
      ? Object.fromEntries(Object.entries(value).map(([name, part]) => [name, copyOf(part)]))
      : value) as T

/** `thing` names what is asked for; the same member asks. */
export async function readTogether<T>(thing: string, ask: () => Promise<T>): Promise<T> {
  const name = `${getEndedSessions()} ${thing}`
  const reading = readings.get(name) ?? begin(name)
  reading.calls += 1
  reading.underWay += 1
  askAnew(ask).then(reading.end, (error) => {
    reading.underWay -= 1
    if (!reading.underWay || isRefusal(error)) reading.fail(error)
  })
  const answer = (await reading.answer) as T
  return reading.calls > 1 ? copyOf(answer) : answer
}
