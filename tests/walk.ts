/**
 * Opens every page in a browser, in Chinese and in English, logged in and out, and fails on what no unit test sees:
 *   npm run walk                     the built web app, on a server of its own with fresh data
 *   npm run walk -- src/pages/task   only the pages in that folder
 *   … --dev                          on the development server that is running
 * A picture of each page stays under dist/walk; dist/walk/index.html shows them all.
 */
import { mkdirSync, writeFileSync } from 'node:fs'
import { availableParallelism } from 'node:os'
import { dirname } from 'node:path'
import { needSignKey } from '../build/machine.mjs'
import { buildWeb } from '../build/made.mjs'
import { SAMPLE_MEMBER, logIn, openBrowser, openPhone, type Session } from './browser'
import { startServer } from './walk/server'
import { findStops, textNamespaces, type Stop } from './walk/pages'
import { visit } from './walk/visit'

const FOLDER = 'dist/walk'

// A missing server or browser is told in one sentence, without the way through this code.
process.on('uncaughtException', (error) => {
  console.error(error.message)
  process.exit(1)
})

const folder = process.argv.slice(2).find((argument) => !argument.startsWith('--'))
const dev = process.argv.includes('--dev')
const key = needSignKey()

// A build for members lacks the pages for those who build it.
const stops = (await findStops(folder)).filter(({ route }) => dev || !route.startsWith('pages/dev/'))
const visits = stops.flatMap((stop) =>
  (['zh', 'en'] as const).flatMap((lang) => [true, false].map((member) => ({ ...stop, lang, member }))),
)
type Visit = (typeof visits)[number]
const namespaces = textNamespaces()

if (!dev) {
  const { ok, output } = await buildWeb()
  if (!ok) throw new Error(`${output}\nThe app could not be built: the reason stands above.`)
}
const server = dev ? undefined : await startServer()
const api = `${server?.origin ?? 'http://127.0.0.1:3100'}/api/v1`
const origin = server?.origin ?? 'http://127.0.0.1:5173'
const browser = await openBrowser()

const pictureOf = ({ address, lang, member, user = '' }: Visit) =>
  `${FOLDER}/${address.slice(1).replace(/[^\w/-]+/g, '_')}${user && `_${user}`}-${lang}-${member ? 'in' : 'out'}.jpg`

/** One login for each member; a page that logs out spoils it, so a second try asks anew. */
const sessions = new Map<string, Promise<Session>>()
function sessionOf({ user = SAMPLE_MEMBER.phone }: Stop, anew: boolean): Promise<Session> {
  if (anew || !sessions.has(user)) sessions.set(user, logIn(api, key, user))
  return sessions.get(user)!
}

async function open(stop: Visit, again = false): Promise<string[]> {
  const phone = await openPhone(browser, { lang: stop.lang, scale: 1, session: stop.member ? await sessionOf(stop, again) : undefined })
  try {
    return await visit(phone, {
      url: origin + stop.address,
      isMember: stop.member,
      routes: [stop.route, stop.to ?? 'pages/login/index', 'pages/login/index'],
      picture: pictureOf(stop),
      namespaces,
      timeout: dev ? 60000 : 20000,
    })
  } finally {
    await phone.close()
  }
}

for (const stop of visits) mkdirSync(dirname(pictureOf(stop)), { recursive: true })

const started = Date.now()
const broken: { stop: Visit; faults: string[] }[] = []
const queue = [...visits]
try {
  await Promise.all(
    Array.from({ length: dev ? 3 : availableParallelism() }, async () => {
      for (let stop = queue.shift(); stop; stop = queue.shift()) {
        // What happened once may be chance; only what happens again is a fault of the page.
        const faults = (await open(stop)).length ? await open(stop, true) : []
        if (faults.length) broken.push({ stop, faults })
      }
    }),
  )
} finally {
  await browser.close()
  await server?.stop()
}

writeFileSync(
  `${FOLDER}/index.html`,
  `<!doctype html><meta charset="utf-8"><title>Walk</title>
<style>body{font:14px sans-serif}figure{display:inline-block;width:190px;margin:8px;vertical-align:top}img{width:100%;border:1px solid #ddd}</style>
${visits.map((stop) => `<figure><img loading="lazy" src="${pictureOf(stop).slice(FOLDER.length + 1)}"><figcaption>${pictureOf(stop).slice(FOLDER.length + 1, -4)}</figcaption></figure>`).join('\n')}
`,
)

/** One mistake in a shared part shows on every page, so each fault is told once, with the pages that have it. */
const pagesByFault = new Map<string, Map<string, string[]>>()
for (const { stop, faults } of broken) {
  for (const fault of faults) {
    const pages = pagesByFault.get(fault) ?? new Map<string, string[]>()
    pages.set(stop.address, [...(pages.get(stop.address) ?? []), `${stop.lang} ${stop.member ? 'in' : 'out'}`])
    pagesByFault.set(fault, pages)
  }
}
for (const [fault, pages] of [...pagesByFault].sort(([, a], [, b]) => b.size - a.size)) {
  const places = [...pages].sort().map(([address, ways]) => `  ${address}${ways.length < 4 ? ` (${ways.sort().join(', ')})` : ''}`)
  console.log([fault, ...places.slice(0, 12), ...(places.length > 12 ? [`  and ${places.length - 12} more`] : [])].join('\n'))
}
console.log(
  `${stops.length} pages, ${visits.length} visits in ${Math.round((Date.now() - started) / 1000)} s, ${broken.length} broken; pictures in ${FOLDER}/index.html`,
)
process.exitCode = broken.length ? 1 : 0
