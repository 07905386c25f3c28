/**
 * Opens every page in a browser, in Chinese and in English, logged in and, where visitors may come, out, and fails on what no unit test sees:
 *   npm run walk                     the built web app, on a server of its own with fresh data
 *   npm run walk -- src/pages/task   only the pages in that folder
 *   … --dev                          on the development server that is running
 *   … --without=pages                as another server answers: see tests/walk/other-server.ts
 * A picture of each page stays under dist/walk; dist/walk/index.html shows them all.
 */
import { mkdirSync, writeFileSync } from 'node:fs'
import { dirname } from 'node:path'
import { DEV_API, DEV_APP, needSignKey } from '../build/machine.mjs'
import { buildWeb } from '../build/made.mjs'
import { SAMPLE_MEMBER, logIn, type Session } from './browser'
import { findStops, textNamespaces, type Stop } from './walk/pages'
import { tellFaults, walk } from './walk/phones'
import { LACKS, startOtherServer, type Lack } from './walk/other-server'
import { startServer } from './walk/server'
import { openApp, type Visit } from './walk/visit'

const FOLDER = 'dist/walk'

// A missing server or browser is told in one sentence, without the way through this code.
process.on('uncaughtException', (error) => {
  console.error(error.message || error)
  process.exit(1)
})

const places = process.argv.slice(2).filter((argument) => !argument.startsWith('--'))
const dev = process.argv.includes('--dev')
const lack = process.argv.find((argument) => argument.startsWith('--without='))?.slice(10) as Lack | undefined
if (lack && !LACKS.includes(lack)) throw new Error(`--without takes one of these: ${LACKS.join(', ')}`)
const key = needSignKey()

const pictureOf = ({ address, user }: Stop, lang: string, isMember: boolean) =>
  `${FOLDER}/${address.slice(1).replace(/[^\w/-]+/g, '_')}${user ? `_${user}` : ''}-${lang}-${isMember ? 'in' : 'out'}.jpg`

// A build for members lacks the pages for those who build it.
const stops = (await findStops(places)).filter(({ route, forPhones }) => !forPhones && (dev || !route.startsWith('pages/dev/')))
const visits: Visit[] = stops.flatMap((stop) =>
  (['zh', 'en'] as const).flatMap((lang) =>
    (stop.forVisitors ? [true, false] : [true]).map((isMember) => ({ ...stop, lang, isMember, picture: pictureOf(stop, lang, isMember) })),
  ),
)
for (const { picture } of visits) mkdirSync(dirname(picture), { recursive: true })

if (!dev) {
  const { ok, output } = await buildWeb()
  if (!ok) throw new Error(`${output}\nThe app could not be built: the reason stands above.`)
}
const server = dev ? undefined : await startServer()
const other = lack && server && (await startOtherServer(server.origin, lack))
const api = `${server?.origin ?? DEV_API}/api/v1`
const origin = other?.origin ?? server?.origin ?? DEV_APP
const namespaces = textNamespaces()

/** One login for each member; a page that logs out spoils it, so a second try asks anew. */
const sessions = new Map<string, Promise<Session>>()
function sessionOf({ user = SAMPLE_MEMBER.phone }: Stop, anew: boolean): Promise<Session> {
  if (anew || !sessions.has(user)) sessions.set(user, logIn(api, key, user))
  return sessions.get(user)!
}

/** One visit to each page proves that links work from outside. The others are quicker within the running app. */
const isFromOutside = ({ isFirst, lang, isMember }: Visit) => isFirst && lang === 'zh' && isMember

const started = Date.now()
const broken = await walk(visits, {
  phones: dev ? 3 : undefined,
  phoneOf: (visit) => `${visit.lang} ${visit.isMember ? `in ${visit.user ?? ''}` : 'out'}${isFromOutside(visit) ? ' from outside' : ''}`,
  open: async (visit, isSecondTry) =>
    openApp({
      origin,
      lang: visit.lang,
      session: visit.isMember ? await sessionOf(visit, isSecondTry) : undefined,
      fromOutside: isFromOutside(visit),
      namespaces,
      inStorm: visit.lang === 'en' && visit.isMember,
      timeout: dev ? 60000 : 20000,
    }),
}).finally(() => {
  other?.stop()
  return server?.stop()
})

writeFileSync(
  `${FOLDER}/index.html`,
  `<!doctype html><meta charset="utf-8"><title>Walk</title>
<style>body{font:14px sans-serif}figure{display:inline-block;width:190px;margin:8px;vertical-align:top}img{width:100%;border:1px solid #ddd}</style>
${visits
  .map(({ picture }) => picture.slice(FOLDER.length + 1))
  .map((picture) => `<figure><img loading="lazy" src="${picture}"><figcaption>${picture.slice(0, -4)}</figcaption></figure>`)
  .join('\n')}
`,
)

tellFaults(broken, ({ address, lang, isMember }) => `${address} (${lang} ${isMember ? 'in' : 'out'})`)
console.log(
  `${stops.length} pages, ${visits.length} visits in ${Math.round((Date.now() - started) / 1000)} s, ${broken.size} broken; pictures in ${FOLDER}/index.html`,
)
process.exitCode = broken.size ? 1 : 0
