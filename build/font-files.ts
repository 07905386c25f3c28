import { posix } from 'node:path'
import type { Plugin } from 'vite'

const FONT = /url\(["']?data:font\/(woff2|ttf);(?:charset=utf-8;)?base64,([\w+/=]+)["']?\)/g

/**
 * The fonts of icons and figures stand inside the styles, as mini programs want it. On the web they come in files of their
 * own, after the first words: the styles would be three times as large, and nothing is shown before those have come.
 */
const plugin = (order: 'pre' | 'post'): Plugin => ({
  name: `font-files-${order}`,
  apply: (_, { command }) => process.env.UNI_PLATFORM === 'h5' && command === 'build',
  generateBundle: {
    order,
    handler(_, bundle) {
      for (const file of Object.values(bundle)) {
        if (file.type !== 'asset' || !file.fileName.endsWith('.css')) continue
        file.source = String(file.source).replace(FONT, (_, form: string, font: string) => {
          const name = this.getFileName(this.emitFile({ type: 'asset', name: `font.${form}`, source: Buffer.from(font, 'base64') }))
          return `url(${posix.relative(posix.dirname(file.fileName), name)})`
        })
      }
    },
  },
})

/** The app's own fonts before the first page is written, which names one of them; the framework adds its styles only then. */
export const fontFiles = (): Plugin[] => [plugin('pre'), plugin('post')]
