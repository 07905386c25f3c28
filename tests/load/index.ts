/**
 * `npm run load`: a hundred thousand members, as many orders and a million bookings. Lets a year begin, calls every address as a
 * visitor, a member and the owner of a shop, lets fifty members click at once, and names what takes longest.
 */
import { rmSync } from 'node:fs'
import { loadFamilies } from '../../server/load-families'
import { hourlyRenewal } from '../../server/renewal'
import { openServer } from '../../server/testing'
import { DAY, HOUR, momentOf } from '../../server/time'
import { timeCalls, workedSince } from './calls'
import { anyMember, endRelay, fillWorld } from './world'

const FOLDER = 'dist/load'
const MOST_MS = 100
const LEAST_A_SECOND = 500
const CLICKING = 50
const SECONDS = 10

const ms = (from: number) => `${Math.round(performance.now() - from)} ms`

rmSync(FOLDER, { recursive: true, force: true })
/** Many have their birthday, and with the day all else begins anew. */
const NEW_YEAR = momentOf('2027-01-01')
const server = await openServer(NEW_YEAR - 36 * HOUR, FOLDER)
const families = await loadFamilies()
const renew = hourlyRenewal(server.db, families)
/** Between these, others get their answers. */
const passTime = (who = 'clock') => {
  server.pass(6000)
  return [['renewal', { passTime: () => renew(server.now()) }] as const, ...families].map(([name, family]) => {
    const begun = process.cpuUsage()
    family.passTime?.(server.db, server.now(), FOLDER)
    return { who, address: name, milliseconds: workedSince(begun) }
  })
}

const begun = performance.now()
fillWorld(server.db, server.now())
server.db.learn()
// What has fallen due in the copies is done before anybody calls. Friends have their turn ten thousand at a time.
for (const midnight of [NEW_YEAR - DAY, NEW_YEAR]) {
  server.pass(midnight - 13 * 6000 - server.now())
  for (let turn = 0; turn < 12; turn++) passTime()
}
console.log(`The world stands after ${ms(begun)}.`)

endRelay(server.db, server.now())
const midnight = passTime('midnight')
const owner = server.db.value<number>('SELECT owner_id FROM brand WHERE owner_id > 0 ORDER BY id DESC LIMIT 1')!
const answers = [
  ...(await timeCalls(families.values(), 'visitor', server.visitor)),
  ...(await timeCalls(families.values(), 'member', server.logIn(1))),
  ...(await timeCalls(families.values(), 'owner', server.logIn(owner))),
]
const slowest = [...midnight, ...passTime(), ...answers].sort((one, other) => other.milliseconds - one.milliseconds)
const slow = slowest.filter(({ milliseconds }) => milliseconds > MOST_MS)
console.log(`\n${answers.length} calls, ${slow.length} of them longer than ${MOST_MS} ms. The slowest:`)
for (const { milliseconds, who, address } of slowest.slice(0, Math.max(15, slow.length)))
  console.log(`${String(Math.round(milliseconds)).padStart(7)} ms  ${who.padEnd(9)}${address}`)

/** What the member was answered without an id, which is what pages ask for as they open. */
const pages = answers.flatMap(({ who, code, url }) => (who === 'member' && code === 200 && url && !url.includes('?') ? [url] : []))
const members = Array.from({ length: CLICKING }, () => server.logIn(anyMember()))
const end = performance.now() + SECONDS * 1000
const clicking = process.cpuUsage()
let clicks = 0
await Promise.all(
  members.map(async (member, first) => {
    for (let next = first; performance.now() < end; next += 7, clicks++) await member.get(pages[next % pages.length]!).catch(() => {})
  }),
)
// As many as the processor would have answered, had it done nothing else.
const rate = Math.round((clicks * 1000) / workedSince(clicking))
console.log(`\n${CLICKING} members who click get ${rate} answers a second${rate < LEAST_A_SECOND ? `, fewer than ${LEAST_A_SECOND}` : ''}.`)
await server.close()
rmSync(FOLDER, { recursive: true, force: true })
process.exit(slow.length || rate < LEAST_A_SECOND ? 1 : 0)
