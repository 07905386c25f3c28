/**
 * `npm run bench`: how long the production web app takes from nothing to the first words of its home page, beside an
 * empty app of the same framework in the same run, and how big what is sent and what is packed is. Figures, no test.
 */
import { spawn } from 'node:child_process'
import { existsSync, mkdtempSync, readFileSync, readdirSync, rmSync, statSync } from 'node:fs'
import { createServer, type Server } from 'node:http'
import { tmpdir } from 'node:os'
import { extname, join } from 'node:path'
import { findChromium, needSignKey, run } from '../../build/machine.mjs'
import { buildWeb } from '../../build/made.mjs'
import { startServer } from '../walk/server'

const RUNS = 9
const EMPTY = 'tests/bench/empty-app'
const TYPES: Record<string, string> = { '.html': 'text/html', '.js': 'text/javascript', '.css': 'text/css' }

interface Start {
  time: number
  bytes: number
}
interface App {
  server: Server
  url: string
  next: () => Promise<Start>
}

/** Stands in the page's head: tells when the first words of a page can be seen. */
const NOTE_FIRST_WORDS = `<script>
new MutationObserver((_, observer) => {
  if (!document.querySelector('uni-page-body')?.textContent.trim()) return
  observer.disconnect()
  requestAnimationFrame(() => setTimeout(() => fetch('/first-words?' + performance.now())))
}).observe(document, { subtree: true, childList: true, characterData: true })
</script>`

/**
 * Hands on what `read` gives and measures it. The browser is left to itself: under remote control it reads the whole
 * app's source a second time as soon as anything is thrown.
 */
function measure(
  path: string,
  read: (request: {
    url: string
    method: string
    headers: Record<string, string>
    body: Buffer
  }) => Promise<{ status: number; type: string; content: Buffer }>,
): Promise<App> {
  let bytes = 0
  let tell: (start: Start) => void = () => {}
  const server = createServer(async (request, response) => {
    const url = request.url!
    if (url.startsWith('/first-words?')) {
      response.end()
      return tell({ time: Number(url.split('?')[1]), bytes })
    }
    const parts: Buffer[] = []
    for await (const part of request) parts.push(part as Buffer)
    const { status, type, content } = await read({
      url,
      method: request.method!,
      headers: request.headers as Record<string, string>,
      body: Buffer.concat(parts),
    })
    bytes += content.length
    response
      .writeHead(status, { 'content-type': type })
      .end(type.startsWith('text/html') ? String(content).replace('<head>', `<head>${NOTE_FIRST_WORDS}`) : content)
  })
  return new Promise((resolve) =>
    server.listen(0, '127.0.0.1', () =>
      resolve({
        server,
        url: `http://127.0.0.1:${(server.address() as { port: number }).port}${path}`,
        next: () =>
          new Promise((done) => {
            bytes = 0
            tell = done
          }),
      }),
    ),
  )
}

async function coldStart({ url, next }: App): Promise<Start> {
  const profile = mkdtempSync(join(profiles, 'run-'))
  const start = next()
  const browser = spawn(
    findChromium()!,
    [
      '--headless=new',
      '--no-sandbox',
      '--no-first-run',
      '--disable-background-networking',
      '--disable-component-update',
      '--window-size=375,812',
      `--user-data-dir=${profile}`,
      url,
    ],
    { stdio: 'ignore', detached: true },
  )
  const ended = new Promise((resolve) => browser.once('exit', resolve))
  // With all the processes that it started; also when this command is broken off.
  const end = () => void process.kill(-browser.pid!)
  process.once('exit', end)
  const result = await start
  process.off('exit', end)
  end()
  await ended
  return result
}

needSignKey()
const profiles = mkdtempSync(join(tmpdir(), 'bench-'))
for (const { ok, output } of [await buildWeb(), await run('uni', ['build'], { cwd: EMPTY })]) {
  if (!ok) {
    console.error(output)
    process.exit(1)
  }
}

const backend = await startServer()
const apps = {
  'empty app': await measure('/', async ({ url }) => {
    const file = join(EMPTY, 'dist/build/h5', url === '/' ? 'index.html' : url)
    return { status: 200, type: TYPES[extname(file)] ?? 'text/plain', content: readFileSync(file) }
  }),
  'home page': await measure('/pages/home/index', async ({ url, method, headers, body }) => {
    const answer = await fetch(backend.origin + url, {
      method,
      headers: { ...headers, connection: 'close' },
      body: body.length ? new Uint8Array(body) : undefined,
    })
    return { status: answer.status, type: answer.headers.get('content-type') ?? '', content: Buffer.from(await answer.arrayBuffer()) }
  }),
}
const results: Record<string, Start[]> = {}
// In turns, so that whatever else the machine does slows both.
for (let round = 0; round < RUNS; round++) {
  for (const [name, app] of Object.entries(apps)) (results[name] ??= []).push(await coldStart(app))
}
await backend.stop()
rmSync(profiles, { recursive: true, force: true, maxRetries: 10 })
for (const { server } of Object.values(apps)) {
  server.closeAllConnections()
  server.close()
}

const middle = (values: number[]) => values.sort((a, b) => a - b)[values.length >> 1]!
const kb = (bytes: number) => `${Math.round(bytes / 1024)} KB`
for (const [name, runs] of Object.entries(results))
  console.log(
    `${name}: first words after ${Math.round(middle(runs.map(({ time }) => time)))} ms (middle of ${RUNS}), ${kb(middle(runs.map(({ bytes }) => bytes)))} sent until then`,
  )
const [empty, home] = Object.values(results).map((runs) => middle(runs.map(({ time }) => time)))
console.log(`ratio: ${(home! / empty!).toFixed(2)}`)

const web = 'dist/build/local'
console.log(
  `web build: ${kb(readdirSync(web, { recursive: true, encoding: 'utf8' }).reduce((sum, file) => sum + statSync(join(web, file)).size, 0))}`,
)
if (existsSync('dist/build/mp-weixin/app.json')) console.log(`mini program:\n${(await run('tsx', ['build/check-mini-program.ts'])).output}`)
else console.log('mini program: not built (npm run build:mp)')
