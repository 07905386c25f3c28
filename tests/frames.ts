/**
 * Plays a game for a while and measures whether it stays smooth and quick:
 *   npm run frames -- /pages/game/link-game/index                in the built web app, on a server of its own
 *   npm run frames -- '/pages/dev/components?only=games' --dev   on the development server that is running
 *
 * Frames must come on time here, on a machine that is otherwise idle. What the page itself does is timed by the processor,
 * whatever else runs, and counted four times: so slow is a cheap phone.
 */
import type { Page } from 'playwright-core'
import { DEV_API, DEV_APP, needSignKey } from '../build/machine.mjs'
import { buildWeb } from '../build/made.mjs'
import { logIn, openBrowser, openPhone, SAMPLE_MEMBER } from './browser'
import { readWork, type TraceEvent } from './frames/trace'
import { startServer } from './walk/server'

const PLAY_MS = 10_000
const SLOWER = 4
/** Until the screen shows a frame. */
const FRAME_MS = 17
/** Other work on this machine delays frames too: the best of some tries is what the game can do. */
const TRIES = 3

// A missing server or browser is told in one sentence, without the way through this code.
process.on('uncaughtException', (error) => {
  console.error(error.message || error)
  process.exit(1)
})

const address = process.argv.slice(2).find((argument) => !argument.startsWith('--'))
if (!address) throw new Error('Which page? npm run frames -- /pages/game/link-game/index')
const dev = process.argv.includes('--dev')
const key = needSignKey()

interface Notes {
  /** When each frame came. */
  frames: number[]
  /** For each click, whether it asked for more than a move: a deal, a hint, a shuffle. */
  clicks: boolean[]
}

/** Runs in the page. */
function takeNotes(): void {
  const notes: Notes = { frames: [], clicks: [] }
  const note = (time: number) => {
    notes.frames.push(time)
    requestAnimationFrame(note)
  }
  requestAnimationFrame(note)
  addEventListener('click', ({ target }) => notes.clicks.push(!!(target as Element).closest('.app-button, .game-tool')), true)
  Object.assign(window, { notes })
}
const forgetNotes = () => {
  const { notes } = window as unknown as { notes: Notes }
  notes.frames.length = notes.clicks.length = 0
}
const readNotes = () => (window as unknown as { notes: Notes }).notes

/** Starts a round, or the next one when one is over. */
async function start(page: Page): Promise<void> {
  const button = page.locator('.dialog .app-button, .game-setup .start .app-button').first()
  if (await button.isVisible()) await button.tap({ timeout: 2000 }).catch(() => {})
}

/** Taps here and there on the stage, below the bar and above the edge that belongs to the phone. */
async function play(page: Page): Promise<void> {
  const end = Date.now() + PLAY_MS
  for (let tap = 0; Date.now() < end; tap++) {
    // Looking for the button is work for the page, too.
    if (tap % 6 === 5) await start(page)
    await page.touchscreen.tap(30 + ((tap * 137) % 315), 160 + ((tap * 211) % 585))
    await page.waitForTimeout(450)
  }
}

/** The value that `share` of all values do not exceed. */
const most = (values: number[], share = 1) => [...values].sort((a, b) => a - b)[Math.ceil(values.length * share) - 1] ?? 0

async function measure(origin: string, session: Awaited<ReturnType<typeof logIn>>): Promise<number[]> {
  const browser = await openBrowser()
  try {
    const phone = await openPhone(browser, { session })
    await phone.addInitScript(takeNotes)
    const page = await phone.newPage()
    await page.goto(origin + address, { waitUntil: 'load', timeout: 60_000 })
    await page.waitForLoadState('networkidle', { timeout: 8000 }).catch(() => {})
    await start(page)
    await page.waitForTimeout(1000)

    await browser.startTracing(page, { categories: ['devtools.timeline'] })
    await page.evaluate(forgetNotes)
    await play(page)
    const { frames, clicks } = await page.evaluate(readNotes)
    const { traceEvents } = JSON.parse((await browser.stopTracing()).toString()) as { traceEvents: TraceEvent[] }

    const gaps = frames.slice(1).map((time, index) => time - frames[index]!)
    const work = readWork(traceEvents)
    const answers = (isBig: boolean) => work.taps.filter((_, tap) => clicks[tap] === isBig).map((time) => time * SLOWER + FRAME_MS)
    return [most(gaps, 0.95), most(gaps), most(work.frames, 0.95) * SLOWER, most(answers(false)), most(answers(true))]
  } finally {
    await browser.close()
  }
}

const LIMITS: [what: string, limit: number][] = [
  ['95 of 100 frames come within', 17],
  ['the longest frame', 50],
  ['cheap phone: own work in 95 of 100 frames', 12],
  ['cheap phone: a tap is answered within', 100],
  ['cheap phone: a deal, a hint, a shuffle', 300],
]

if (!dev) {
  const { ok, output } = await buildWeb()
  if (!ok) throw new Error(`${output}\nThe app could not be built: the reason stands above.`)
}
const server = dev ? undefined : await startServer()
try {
  const session = await logIn(`${server?.origin ?? DEV_API}/api/v1`, key, SAMPLE_MEMBER.phone)
  const isOver = (figure: number, index: number) => Math.round(figure) > LIMITS[index]![1]
  let best = LIMITS.map(() => Infinity)
  for (let tries = 0; tries < TRIES && best.some(isOver); tries++) {
    // The development server reloads a page under the player's hands when somebody changes it.
    const figures = await measure(server?.origin ?? DEV_APP, session).catch((error: Error) => void console.log(error.message))
    if (figures) best = best.map((figure, index) => Math.min(figure, figures[index]!))
  }
  for (const [index, [what, limit]] of LIMITS.entries())
    console.log(
      `${isOver(best[index]!, index) ? '✗' : '✓'} ${what.padEnd(42)} ${(best[index] ? best[index]!.toFixed(1) : '–').padStart(6)} ms   at most ${limit}`,
    )
  process.exitCode = best.some(isOver) ? 1 : 0
} finally {
  await server?.stop()
}
