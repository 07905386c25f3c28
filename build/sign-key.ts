import type { Plugin } from 'vite'
import { NO_SERVER, NO_SIGN_KEY, stop } from './machine.mjs'

/**
 * Ends a build at once that would succeed, and be of no use: without the key the server refuses each call of its app. And only the
 * web app comes from a server: any other would call the phone that it runs on.
 */
export const needsSignKey = (): Plugin => ({
  name: 'needs-sign-key',
  apply: 'build',
  configResolved({ env }) {
    if (!env.VITE_REQUEST_SIGN_KEY) stop(NO_SIGN_KEY)
    if (process.env.UNI_PLATFORM !== 'h5' && !/^https:\/\//.test(env.VITE_API_BASE_URL ?? '')) stop(NO_SERVER)
  },
})
