/**
 * Opens every page of the built native app (`npm run build:app`) in a browser that stands in for the phone, and fails on what
 * would go wrong there. Then it plays a game that is drawn on a canvas to its end, and signs an agreement:
 *   npm run walk:app                     all pages, with a server of its own
 *   npm run walk:app -- src/pages/task   only the pages in that folder
 * A picture of each page stays under dist/native-app.
 */
import { mkdirSync } from 'node:fs'
import { dirname } from 'node:path'
import { needSignKey } from '../build/machine.mjs'
import { SAMPLE_MEMBER, logIn, openBrowser, openPhone } from './browser'
import { doDeeds } from './native/deeds'
import { needNativeApp, serveApp } from './native/serve'
import { openApp } from './native/app'
import { findUnpacked } from './native/packaging'
import { findStops, type Stop } from './walk/pages'
import { tellFaults, walk, type Phone } from './walk/phones'
import { startServer } from './walk/server'

const FOLDER = 'dist/native-app'

needNativeApp()
const started = Date.now()
/** A task has led to the site of others, where it shows the way back. */
const LEFT_TASK = {
  taskId: 1,
  title: '看看这一天',
  startAt: started,
  minSeconds: 0,
  targetPath: 'pages/user/webview/index',
  returnUrl: '/pages/task/detail?id=1',
}
const key = needSignKey()
const places = process.argv.slice(2)
const stops = (await findStops(places)).filter(({ route }) => !route.startsWith('pages/dev/'))
const server = await startServer()
const app = await serveApp(server.origin)

async function open({ user = SAMPLE_MEMBER.phone }: Stop): Promise<Phone<Stop>> {
  const session = await logIn(`${server.origin}/api/v1`, key, user)
  const browser = await openBrowser()
  const context = await openPhone(browser, { session, scale: 1, storage: { taskRunningContext: LEFT_TASK } })
  const phone = await openApp(await context.newPage(), app.origin)

  async function visit({ route, address, to }: Stop): Promise<string[]> {
    const { shown, isEmpty, faults } = await phone.visit(address, to)
    const picture = `${FOLDER}/${address.slice(1).replace(/[^\w/-]+/g, '_')}.jpg`
    mkdirSync(dirname(picture), { recursive: true })
    await phone.page.screenshot({ path: picture, type: 'jpeg', quality: 70 })
    return [
      ...faults,
      ...(isEmpty ? ['the page is empty'] : []),
      ...([route, to, 'pages/login/index'].includes(shown) ? [] : [`shows ${shown || 'no page'} instead`]),
    ]
  }
  return { visit, close: () => browser.close() }
}

const broken = await walk(stops, { phoneOf: ({ user = '' }) => user, open })
app.stop()
await server.stop()

// A part of the app is only looked at. What fails once may be chance here, too.
let undone = places.length ? [] : await doDeeds(key)
if (undone.length) undone = await doDeeds(key)

tellFaults(broken, ({ address }) => address)
undone.push(...findUnpacked())
undone.forEach((fault) => console.log(fault))
const seconds = Math.round((Date.now() - started) / 1000)
console.log(`${stops.length} pages of the native app in ${seconds} s, ${broken.size} broken; pictures in ${FOLDER}`)
process.exitCode = broken.size || undone.length ? 1 : 0
