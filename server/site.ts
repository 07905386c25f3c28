import { statSync } from 'node:fs'
import { join, normalize } from 'node:path'
import { setImmediate as nextRound } from 'node:timers/promises'
import { fileURLToPath } from 'node:url'
import files from '@fastify/static'
import type { FastifyInstance } from 'fastify'
import { REFUSED } from '@/api/codes'
import type { Mode } from './family'
import { refuse } from './refusal'
import { networkOf } from './shared/network'
import { waitingLine } from './shared/waiting-line'

const local = (path: string) => fileURLToPath(new URL(path, import.meta.url))
const PICTURES = local('static')
/** Where a picture that comes with the app lies, by its address below the site root. */
export const pictureFile = (path: string): string => join(PICTURES, path.replace(/^\/static\//, '/'))

function isFile(path: string): boolean {
  try {
    return statSync(path).isFile()
  } catch {
    // There is none, or no file can have such a name.
    return false
  }
}

/** Of hundreds of files that are asked for at once, one is looked for after the other, and others get their answers in between. */
const turnToLoad = waitingLine(1, Infinity)

/** All below the site root that is no call: pictures, what members uploaded, and the built web app with its pages. */
export async function serveSite(app: FastifyInstance, data: string, mode: Mode) {
  // What `npm start` builds only plays payments: it never goes online.
  const isOnline = mode === 'production'
  const webApp = local(isOnline ? '../dist/build/h5' : '../dist/build/local')
  await app.register(files, { root: webApp, serve: false, preCompressed: true })

  app.setNotFoundHandler(async (request, reply) => {
    await turnToLoad(networkOf(request), nextRound)
    let path: string
    try {
      path = normalize(decodeURIComponent(request.url.split('?')[0]!))
    } catch {
      return refuse(REFUSED.notThere, '请求的资源不存在', 404)
    }
    if ((request.method !== 'GET' && request.method !== 'HEAD') || /^\/(api|h5web)\//.test(path))
      return refuse(REFUSED.notThere, '请求的资源不存在', 404)

    const places: [folder: string, file: string][] = [
      // Looks of members have an address of their own beside the other pictures.
      [PICTURES, path.replace(/^\/static\//, '/').replace(/^\/statics\//, '/images/')],
      ...(path.startsWith('/uploads/') ? [[data, path] as [string, string]] : []),
      [webApp, path],
    ]
    const found = places.find(([folder, file]) => isFile(join(folder, file)))
    if (found) {
      const [folder, file] = found
      // Names in "assets" change with their content.
      const life = path.startsWith('/assets/')
        ? 'public, max-age=31536000, immutable'
        : path.endsWith('.html')
          ? 'no-cache'
          : 'public, max-age=3600'
      const lighter = `${file}.webp`
      if (!isFile(join(folder, lighter))) return reply.header('cache-control', life).sendFile(file, folder, { cacheControl: false })
      return reply
        .headers({ 'cache-control': life, vary: 'accept' })
        .sendFile(/image\/webp/.test(request.headers.accept ?? '') ? lighter : file, folder, { cacheControl: false })
    }
    // The app itself says that it has no such page, and leads on.
    const isPage = /^\/$|^\/pages(-h5)?\//.test(path) || (/text\/html/.test(request.headers.accept ?? '') && !/\.\w+$/.test(path))
    if (!isPage) return refuse(REFUSED.notThere, '请求的资源不存在', 404)
    if (!isFile(join(webApp, 'index.html')))
      return reply
        .code(404)
        .type('text/plain; charset=utf-8')
        .send(`The web app is not built yet: run ${isOnline ? 'npm run build:h5' : 'npm start, or npm run dev while writing it'}.`)
    return reply.header('cache-control', 'no-cache').sendFile('index.html', webApp, { cacheControl: false })
  })
}
