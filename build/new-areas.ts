import { existsSync, readdirSync } from 'node:fs'
import type { Plugin } from 'vite'

/** Pages may lie deeper than in the area's own folder; what is in `lib` is no page. */
const hasPages = (area: string) =>
  existsSync(area) &&
  readdirSync(area, { recursive: true, encoding: 'utf8' }).some((file) => /^(?!.*\b(?:lib|components)\/).*\.vue$/.test(file))

/** Which areas there are is settled at the start: with the first page of a new one, and the last of an old, the server starts again. */
export const startAgainForNewAreas = (known: string[]): Plugin => ({
  name: 'start-again-for-new-areas',
  apply: 'serve',
  configureServer(server) {
    const areas = new Set(known.filter(hasPages))
    const look = (file: string) => {
      const area = /\/(src\/pages(?:-h5)?\/[^/]+)\/.+\.vue$/.exec(file)?.[1]
      if (!area || areas.has(area) === hasPages(area)) return
      areas[hasPages(area) ? 'add' : 'delete'](area)
      void server.restart()
    }
    server.watcher.on('add', look).on('unlink', look)
  },
})
