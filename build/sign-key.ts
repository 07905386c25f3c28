import type { Plugin } from 'vite'
import { NO_SIGN_KEY, stop } from './machine.mjs'

/** Ends a build without the key at once: it would succeed, and the server refuse each call of its app. */
export const needsSignKey = (): Plugin => ({
  name: 'needs-sign-key',
  apply: 'build',
  configResolved({ env }) {
    if (!env.VITE_REQUEST_SIGN_KEY) stop(NO_SIGN_KEY)
  },
})
