/** Builds the web app for the local server, unless the last build was made from the same sources and settings. */
import { createHash } from 'node:crypto'
import { existsSync, readFileSync, readdirSync, statSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { ROOT, run } from './machine.mjs'

const STAMP = join(ROOT, 'dist/build/h5.stamp')
const SOURCES = ['src', 'build', 'index.html', 'package-lock.json', 'pages.config.ts', 'vite.config.ts']

function fingerprint() {
  const hash = createHash('sha256')
  for (const [name, value] of Object.entries(process.env).sort()) {
    if (name.startsWith('VITE_'))
      hash.update(`${name}=${value}\n`)
  }
  for (const source of SOURCES) {
    const path = join(ROOT, source)
    const files = statSync(path).isDirectory() ? readdirSync(path, { recursive: true }).sort().map((file) => join(path, String(file))) : [path]
    for (const file of files) {
      const { size, mtimeMs, mode } = statSync(file)
      // What the build itself writes is no source.
      if ((mode & 0o170000) === 0o100000 && !/pages\.json$|generated/.test(file))
        hash.update(`${file} ${size} ${mtimeMs}\n`)
    }
  }
  return hash.digest('hex')
}

/** Resolves like `run`. */
export async function buildWeb(options) {
  // The local server holds the live line too.
  process.env.VITE_WEBSOCKET_URL ??= '/api/v1/ws'
  // The local server takes no real money, so its app needs somebody to pay with.
  process.env.VITE_PAYMENT_SANDBOX ||= '1'
  const now = fingerprint()
  if (existsSync(STAMP) && readFileSync(STAMP, 'utf8') === now && existsSync(join(ROOT, 'dist/build/h5/index.html')))
    return { ok: true, output: 'The last build is still good.\n', seconds: 0 }
  const result = await run('uni', ['build'], options)
  if (result.ok)
    writeFileSync(STAMP, now)
  return result
}
