import type { Plugin } from 'vite'

/**
 * The framework's own code mentions face recognition, and for that the framework puts a foreign host's script into
 * every built page. The app uses no such thing, and a page must open without any host but ours.
 */
export const ownScriptsOnly = (): Plugin => ({
  name: 'own-scripts-only',
  transformIndexHtml: {
    order: 'post',
    handler: (html) => html.replace(/\s*<script[^>]*\ssrc="https?:[^>]*><\/script>/g, ''),
  },
})
