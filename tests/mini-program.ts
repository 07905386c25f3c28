/**
 * Opens every page of the built WeChat mini program (`npm run build:mp`) in a browser that stands in for the host, does there
 * what a member would (`mini/member.js`), and fails on what would go wrong on a phone:
 *   npm run walk:mp                     all pages, with a server of its own
 *   npm run walk:mp -- src/pages/task   only the pages in that folder
 * A picture of each page stays under dist/mini-program.
 */
import { existsSync, mkdirSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { needSignKey } from '../build/machine.mjs'
import { SAMPLE_MEMBER, logIn, openBrowser, openPhone } from './browser'
import { needMiniProgram, openMiniProgram, type Host } from './mini/app'
import { BUILD } from './mini/compile'
import { findStops, type Stop } from './walk/pages'
import { tellFaults, walk, type Phone } from './walk/phones'
import { startServer } from './walk/server'

const FOLDER = 'dist/mini-program'

interface Visit extends Stop {
  /** The member doesn't say where they are. */
  isHidden?: boolean
}

const started = Date.now()
const key = needSignKey()
const script = needMiniProgram()
const stops = (await findStops(process.argv.slice(2))).filter(
  ({ route }) => !route.startsWith('pages/dev/') && existsSync(join(BUILD, `${route}.js`)),
)
/** One game is played to its end by its canvas alone, which must bring eggs; by somebody who plays nothing else meanwhile. */
const played: Visit[] = stops
  .filter(({ route }) => route === 'pages/game-b/duck-dash/index')
  .map((stop) => ({ ...stop, user: '13800000003' }))
/** Those that want to know where the member is. */
const asking = new Set<Visit>()
const server = await startServer()

/** The app runs on from page to page, as on a phone. */
async function openApp({ user = SAMPLE_MEMBER.phone, isHidden }: Visit): Promise<Phone<Visit>> {
  const session = await logIn(`${server.origin}/api/v1`, key, user)
  const browser = await openBrowser()
  const context = await openPhone(browser, { session, height: 724, scale: 1 })
  const page = await context.newPage()
  await openMiniProgram(page, server.origin, script, isHidden ? 'hidden' : '')

  const rest = () =>
    page
      .waitForFunction(
        () => {
          const {
            report: { open, changed },
          } = window as unknown as Host
          return !open && performance.now() - changed > 200
        },
        undefined,
        { timeout: 10_000 },
      )
      .catch(() => {})

  async function visit(stop: Visit): Promise<string[]> {
    const { route, address, to } = stop
    await page.evaluate(
      ([target, alone]) => {
        const host = window as unknown as Host
        host.report.faults.clear()
        host.report.changed = performance.now()
        host.openAddress(target, alone)
      },
      [address, !!to] as const,
    )
    await rest()

    // A page that leads on by itself first says why, in a toast that this host doesn't draw.
    if (to)
      await page
        .waitForFunction((next) => (window as unknown as Host).shownRoute() === next, to, { timeout: 2000 })
        .then(() => page.waitForTimeout(300))
        .catch(() => {})

    const picture = `${FOLDER}/${address.slice(1).replace(/[^\w/-]+/g, '_')}${isHidden ? '-hidden' : ''}.jpg`
    mkdirSync(dirname(picture), { recursive: true })
    await page.screenshot({ path: picture, type: 'jpeg', quality: 70 })
    const { shown, isEmpty, asksPlace } = await page.evaluate(() => ({
      asksPlace: (window as unknown as Host).report.asksPlace,
      shown: (window as unknown as Host).shownRoute() ?? '',
      isEmpty: !document.body.innerText.trim() && !document.querySelector('wx-web-view'),
    }))
    if (played.includes(stop)) {
      const { reward, rewardLimit } = await page.evaluate(() => (window as unknown as Host).playRound())
      return reward ? [] : [`a round that was played on its canvas brings no eggs: ${rewardLimit}`]
    }
    if (isHidden) await page.evaluate(() => (window as unknown as Host).checkWayOn())
    else if (asksPlace) asking.add(stop)
    await page.evaluate(() => (window as unknown as Host).visitAsMember())
    const faults = await page.evaluate(() => [...(window as unknown as Host).report.faults])
    return [
      ...faults,
      ...(isEmpty ? ['the page is empty'] : []),
      ...([route, to, 'pages/login/index'].includes(shown) ? [] : [`shows ${shown || 'no page'} instead`]),
    ]
  }

  return { visit, close: () => browser.close() }
}

const open = (visits: Visit[]) => walk(visits, { phoneOf: ({ user = '' }) => user, open: openApp })
const broken = new Map<Visit, string[]>()
try {
  for (const [visit, faults] of await open([...played, ...stops])) broken.set(visit, faults)
  // Once more, by somebody who never says where they are.
  const hidden = [...asking].map((stop) => ({ ...stop, isHidden: true }))
  for (const [visit, faults] of await open(hidden)) broken.set(visit, faults)
} finally {
  await server.stop()
}

tellFaults(broken, ({ address, isHidden }) => (isHidden ? `${address}, without a place` : address))
console.log(
  `${stops.length} pages of the mini program in ${Math.round((Date.now() - started) / 1000)} s, ${broken.size} broken; pictures in ${FOLDER}`,
)
process.exitCode = broken.size ? 1 : 0
