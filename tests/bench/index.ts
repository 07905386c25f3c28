/**
 * `npm run bench`: how long the production web app takes from nothing to the first words of its home page, beside an
 * empty app of the same framework in the same run, and how big what is sent and what is packed is. Figures, no test.
 */
import { createReadStream, existsSync, readdirSync, statSync } from 'node:fs'
import { createServer } from 'node:http'
import { extname, join } from 'node:path'
import { buildWeb } from '../../build/web.mjs'
import { needSignKey, run } from '../../build/machine.mjs'
import { openBrowser, openPhone } from '../browser'
import { startServer } from '../walk/server'

const RUNS = 9
const EMPTY = 'tests/bench/empty-app'
const TYPES: Record<string, string> = { '.html': 'text/html', '.js': 'text/javascript', '.css': 'text/css' }

needSignKey()
for (const { ok, output } of [await buildWeb(), await run('uni', ['build'], { cwd: EMPTY })]) {
  if (!ok) {
    console.error(output)
    process.exit(1)
  }
}

const emptyFiles = createServer((request, response) => {
  const file = join(EMPTY, 'dist/build/h5', request.url === '/' ? 'index.html' : request.url!)
  response.setHeader('content-type', TYPES[extname(file)] ?? 'text/plain')
  createReadStream(file).on('error', () => response.writeHead(404).end()).pipe(response)
}).listen(0, '127.0.0.1')
const server = await startServer()
const browser = await openBrowser()

/** Runs in the page: notes when the first words of a page can be seen. */
function noteFirstWords(): void {
  const observer = new MutationObserver(() => {
    if (!document.querySelector('uni-page-body')?.textContent?.trim())
      return
    observer.disconnect()
    requestAnimationFrame(() => setTimeout(() => Object.assign(window, { firstWords: performance.now() })))
  })
  observer.observe(document, { subtree: true, childList: true, characterData: true })
}

async function coldStart(url: string) {
  const phone = await openPhone(browser)
  const page = await phone.newPage()
  const network = await phone.newCDPSession(page)
  let bytes = 0
  await network.send('Network.enable')
  network.on('Network.loadingFinished', ({ encodedDataLength }) => (bytes += encodedDataLength))
  await page.addInitScript(noteFirstWords)
  await page.goto(url)
  const time = await page.waitForFunction(() => (window as unknown as { firstWords?: number }).firstWords).then((handle) => handle.jsonValue())
  const atFirstWords = bytes
  await page.waitForLoadState('networkidle')
  await phone.close()
  return { time: time!, atFirstWords, bytes }
}

const apps = {
  'empty app': `http://127.0.0.1:${(emptyFiles.address() as { port: number }).port}/`,
  'home page': `${server.origin}/pages/home/index`,
}
const results: Record<string, Awaited<ReturnType<typeof coldStart>>[]> = {}
// In turns, so that whatever else the machine does slows both.
for (let round = 0; round < RUNS; round++) {
  for (const [name, url] of Object.entries(apps))
    (results[name] ??= []).push(await coldStart(url))
}
await browser.close()
await server.stop()
emptyFiles.close()

const middle = (values: number[]) => values.sort((a, b) => a - b)[values.length >> 1]!
const kb = (bytes: number) => `${Math.round(bytes / 1024)} KB`
for (const [name, runs] of Object.entries(results))
  console.log(`${name}: first words after ${Math.round(middle(runs.map((one) => one.time)))} ms (middle of ${RUNS}), ${kb(middle(runs.map((one) => one.atFirstWords)))} sent until then, ${kb(middle(runs.map((one) => one.bytes)))} in all`)
const [empty, home] = Object.values(results).map((runs) => middle(runs.map((one) => one.time)))
console.log(`ratio: ${(home! / empty!).toFixed(2)}`)

const web = 'dist/build/h5'
console.log(`web build: ${kb(readdirSync(web, { recursive: true, encoding: 'utf8' }).reduce((sum, file) => sum + statSync(join(web, file)).size, 0))}`)
if (existsSync('dist/build/mp-weixin/app.json'))
  console.log(`mini program:\n${(await run('tsx', ['build/check-mini-program.ts'])).output}`)
else
  console.log('mini program: not built (npm run build:mp)')
