/** Writes a smaller copy beside each text file of the web app, once: the server sends it to every browser that takes it. */
import { readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { brotliCompressSync, gzipSync } from 'node:zlib'
import type { Plugin } from 'vite'

/** Below this a smaller copy saves no packet. */
const LEAST = 1400

export const compressed = (): Plugin => ({
  name: 'compressed',
  apply: () => process.env.UNI_PLATFORM === 'h5' && process.env.NODE_ENV === 'production',
  writeBundle: {
    order: 'post',
    sequential: true,
    handler({ dir = '' }, files) {
      for (const name of Object.keys(files).filter((file) => /\.(js|css|html|json|svg)$/.test(file))) {
        const path = join(dir, name)
        const content = readFileSync(path)
        if (content.length < LEAST) continue
        writeFileSync(`${path}.br`, brotliCompressSync(content))
        writeFileSync(`${path}.gz`, gzipSync(content, { level: 9 }))
      }
    },
  },
})
