/** Failures that only a phone sees, for the log of whoever runs the server. */
import { defineFamily, type Database } from '../../family'
import { MINUTE } from '../../time'

/** Anybody can send them without end, and nobody reads more. */
const MOST_A_MINUTE = 60
const reports = new WeakMap<Database, { since: number; count: number }>()

function isHeard(db: Database, now: number): boolean {
  const last = reports.get(db)
  const { since, count } = last && now - last.since < MINUTE ? last : { since: now, count: 0 }
  reports.set(db, { since, count: count + 1 })
  return count < MOST_A_MINUTE
}

export default defineFamily({
  routes: {
    'POST /errors/report': ({ db, input, now }) => {
      if (!isHeard(db, now)) return
      const [type, scene, message] = ['type', 'scene', 'message'].map((name) => input.text(name, '').slice(0, 200))
      // As one line, whatever was sent.
      console.info('reported by a phone:', JSON.stringify({ type, scene, message }))
    },
  },
})
