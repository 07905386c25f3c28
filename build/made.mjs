/** Makes something again only after its sources or settings changed. */
import { createHash } from 'node:crypto'
import { existsSync, mkdirSync, readFileSync, readdirSync, statSync, writeFileSync } from 'node:fs'
import { join, relative } from 'node:path'
import { ROOT, run } from './machine.mjs'

const STAMPS = join(ROOT, 'dist/made')

const settings = () =>
  Object.entries(process.env)
    .filter(([name]) => name.startsWith('VITE_'))
    .sort()
    .join('\n')

function fingerprint(sources, given) {
  const hash = createHash('sha256').update(given)
  for (const source of sources) {
    const path = join(ROOT, source)
    const files = statSync(path).isDirectory()
      ? readdirSync(path, { recursive: true })
          .sort()
          .map((file) => join(path, String(file)))
      : [path]
    for (const file of files) {
      const name = relative(ROOT, file)
      // What the build itself writes is no source. Times and places play no part: a folder may be copied or moved.
      if (statSync(file).isFile() && !/pages\.json$|generated/.test(name)) hash.update(`${name}\n`).update(readFileSync(file))
    }
  }
  return hash.digest('hex')
}

/** `result` is a file that must be there for the last time to count, `given` whatever else it depends on. Resolves like `run`. */
async function made(name, sources, result, work, given = '') {
  const stamp = join(STAMPS, name)
  const now = fingerprint(sources, given)
  if (existsSync(join(ROOT, result)) && existsSync(stamp) && readFileSync(stamp, 'utf8') === now)
    return { ok: true, output: '', seconds: 0 }
  const outcome = await work()
  if (outcome.ok) {
    mkdirSync(STAMPS, { recursive: true })
    writeFileSync(stamp, now)
  }
  return outcome
}

/** Each game names its cover and icon. */
const games = () =>
  readdirSync(join(ROOT, 'src/pages'), { recursive: true, encoding: 'utf8' })
    .filter((file) => /lib.[\w-]+.game\.ts$/.test(file))
    .map((file) => join('src/pages', file))

const drawn = (what, result, settings) =>
  made(`assets-${what}`, ['build', 'src/icons', 'src/texts', 'package-lock.json', ...games()], result, () =>
    run('npm', ['run', `assets:${what}`], settings),
  )

/** What the app is built from: icon font, its own pictures and packed texts. */
export const makeOwnAssets = () => drawn('app', 'src/generated/texts-english.ts')

/** What the server hands out: pictures of samples and games, and lighter copies of all. */
export const makePictures = () => drawn('server', 'server/static/images/.samples', { aside: true })

/** Both, which an installation makes too. */
export async function makeAssets() {
  const own = await makeOwnAssets()
  if (!own.ok) return own
  const served = await makePictures()
  return { ok: served.ok, output: own.output + served.output, seconds: own.seconds + served.seconds }
}

/** The app for this machine: it pays and shows videos in sandboxes. It has a folder of its own, so that nobody hands it to members. */
const LOCAL_APP = 'dist/build/local'
const LOCAL_SETTINGS = { VITE_API_BASE_URL: '', VITE_WEBSOCKET_URL: '/api/v1/ws', VITE_PAYMENT_SANDBOX: '1' }

export const buildWeb = () =>
  made(
    'web',
    ['src', 'build', 'index.html', 'package-lock.json', 'pages.config.ts', 'vite.config.ts'],
    `${LOCAL_APP}/index.html`,
    () => run('uni', ['build'], { env: { ...LOCAL_SETTINGS, UNI_OUTPUT_DIR: join(ROOT, LOCAL_APP) } }),
    settings(),
  )
