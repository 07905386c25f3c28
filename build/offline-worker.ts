import { readFileSync } from 'node:fs'
import type { Plugin } from 'vite'

/** The worker that opens the web app without a network lies beside the first page: it may only answer for what lies below it. */
export const offlineWorker = (): Plugin => ({
  name: 'offline-worker',
  apply: (_, { command }) => process.env.UNI_PLATFORM === 'h5' && command === 'build',
  generateBundle() {
    this.emitFile({ type: 'asset', fileName: 'offline.js', source: readFileSync('build/worker/offline.js', 'utf8') })
  },
})
