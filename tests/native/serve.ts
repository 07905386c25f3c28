/** Hands a browser the built native app, the framework's own part of it, and the stand-in for the phone. Calls go on to `api`. */
import { existsSync, readFileSync } from 'node:fs'
import { createServer, request } from 'node:http'
import { createRequire } from 'node:module'
import type { AddressInfo } from 'node:net'
import { extname, join, resolve } from 'node:path'
import { buildSync } from 'esbuild'

export const BUILD = resolve('dist/build/app')
const TYPES: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.css': 'text/css',
  '.js': 'text/javascript; charset=utf-8',
  '.json': 'application/json',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.webp': 'image/webp',
}
/** The server that the build was made for. */
const BUILT_FOR = /(?:http|ws)s?:\/\/[\w.:-]+(?=\/api\/v1)/g

const require = createRequire(import.meta.url)
const compiled = (name: string) =>
  buildSync({
    entryPoints: [join(import.meta.dirname, name)],
    bundle: true,
    write: false,
    minify: !process.env.DBG,
    format: 'iife',
    loader: { '.png': 'dataurl' },
    define: { 'process.env.NODE_ENV': '"production"', __PLATFORM__: '"app"', __VUE__: 'globalThis.__VUE__' },
    alias: { vue: require.resolve('@dcloudio/uni-app-vue/dist/vue.runtime.esm.prod.js') },
  }).outputFiles[0]!.text

const FILES = ['framework.js', 'service.js', 'view.js', 'phone.js']
let own: [path: string, text: string][] | undefined

export function needNativeApp(): void {
  if (existsSync(join(BUILD, 'app-service.js'))) return
  console.error('There is no native app yet: make it with npm run build:app.')
  process.exit(1)
}

export async function serveApp(api: string) {
  const made = new Map<string, Buffer | string>((own ??= FILES.map((name) => [`/${name}`, compiled(name)])))
  made.set(
    '/phone.html',
    '<!doctype html><meta charset="utf-8"><meta name="viewport" content="width=device-width"><style>body{margin:0;height:100vh}.front{z-index:1}iframe{position:fixed;inset:0;width:100%;height:100%;border:0;background:#fff}</style><body><script src="/phone.js"></script>',
  )

  function fileAt(path: string): Buffer | string | undefined {
    const known = made.get(path)
    if (known !== undefined) return known
    const file = join(BUILD, path)
    if (!TYPES[extname(path)] || !file.startsWith(BUILD) || !existsSync(file)) return undefined
    let text: Buffer | string = readFileSync(file)
    if (path === '/app-service.js')
      text = text.toString().replace(BUILT_FOR, (address) => (address.startsWith('ws') ? api.replace('http', 'ws') : origin))
    if (path === '/__uniappview.html') text = text.toString().replace('<head>', '<head><script src="/view.js"></script>')
    made.set(path, text)
    return text
  }

  const server = createServer((asked, answer) => {
    const path = decodeURIComponent(new URL(asked.url!, 'http://app').pathname)
    const file = fileAt(path)
    if (file !== undefined) {
      answer.writeHead(200, { 'content-type': TYPES[extname(path)], 'cache-control': 'max-age=3600' })
      return answer.end(file)
    }
    const passed = request(new URL(asked.url!, api), { method: asked.method, headers: asked.headers }, (given) => {
      answer.writeHead(given.statusCode!, given.headers)
      given.pipe(answer)
    })
    passed.on('error', () => answer.destroy())
    asked.pipe(passed)
  })
  await new Promise<void>((done) => server.listen(0, '127.0.0.1', done))
  const origin = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
  return {
    origin,
    stop: () => {
      server.close()
      server.closeAllConnections()
    },
  }
}
