/** Writes a smaller copy beside each text file of the web app, once: the server sends it to every browser that takes it. */
import { readFile, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { promisify } from 'node:util'
import { brotliCompress, gzip } from 'node:zlib'
import type { Plugin } from 'vite'

/** Below this a smaller copy saves no packet. */
const LEAST = 1400
const brotli = promisify(brotliCompress)
const zip = promisify(gzip)

export const compressed = (): Plugin => ({
  name: 'compressed',
  apply: () => process.env.UNI_PLATFORM === 'h5' && process.env.NODE_ENV === 'production',
  writeBundle: {
    order: 'post',
    sequential: true,
    async handler({ dir = '' }, files) {
      const names = Object.keys(files).filter((file) => /\.(js|css|html|json|svg)$/.test(file))
      await Promise.all(
        names.map(async (name) => {
          const path = join(dir, name)
          const content = await readFile(path)
          if (content.length < LEAST) return
          await Promise.all([writeFile(`${path}.br`, await brotli(content)), writeFile(`${path}.gz`, await zip(content))])
        }),
      )
    },
  },
})
