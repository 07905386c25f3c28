import type { Plugin } from 'vite'
import { frameworkChanges } from './framework-changes'

/**
 * The framework's own code mentions face recognition, and for that the framework puts a foreign host's script into
 * every built page. The app uses no such thing, and a page must open without any host but ours. Mini programs would
 * load a picture from the framework's maker, with the app's id in its address, and never show it.
 */
export const ownScriptsOnly = (): Plugin => ({
  ...frameworkChanges('own-scripts-only', [['/uni-mp-weixin/dist/uni.mp.esm.js', /^\s*preloadAsset\(\);$/m, '']]),
  transformIndexHtml: {
    order: 'post',
    handler: (html) => html.replace(/\s*<script[^>]*\ssrc="https?:[^>]*><\/script>/g, ''),
  },
})
