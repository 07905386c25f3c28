import { posix } from 'node:path'
import type { Plugin } from 'vite'

const FONT = /url\(["']?data:font\/woff2;base64,([\w+/=]+)["']?\)/g

/**
 * The fonts of icons and figures stand inside the styles, as mini programs want it. On the web they come in files of their
 * own, after the first words: the styles would be three times as large, and nothing is shown before those have come.
 */
export const fontFiles = (): Plugin => ({
  name: 'font-files',
  apply: (_, { command }) => process.env.UNI_PLATFORM === 'h5' && command === 'build',
  generateBundle: {
    order: 'post',
    handler(_, bundle) {
      for (const file of Object.values(bundle)) {
        if (file.type !== 'asset' || !file.fileName.endsWith('.css')) continue
        file.source = String(file.source).replace(FONT, (_, font: string) => {
          const name = this.getFileName(this.emitFile({ type: 'asset', name: 'font.woff2', source: Buffer.from(font, 'base64') }))
          return `url(${posix.relative(posix.dirname(file.fileName), name)})`
        })
      }
    },
  },
})
