import type { Plugin } from 'vite'

const OPTIONS = "defineOptions({ options: { virtualHost: true, styleIsolation: 'shared' } });"
const STATE_WITH_CONTENT =
  /(<PageState(?:\s+[^\s"=>/]+(?:="[^"]*")?)*?\s+:ready="([^"]*)"(?:\s+[^\s"=>/]+(?:="[^"]*")?)*\s*>)([\s\S]*?)(<\/PageState>)/g

/**
 * Lets components of a mini program behave as on the web. Each would lie in an element of its own and keep its styles to
 * itself. And what a page puts into a component is worked out even while the component does not show it, when a record
 * that is still on its way has nothing to read from. What goes into a named place lies in a box, too, which then is none.
 */
export const componentsAsOnTheWeb = (): Plugin => ({
  name: 'components-as-on-the-web',
  enforce: 'pre',
  transform(code, id) {
    if (!process.env.UNI_PLATFORM?.startsWith('mp-') || !/\/src\/(?:components|pages)\/[^?]*\.vue$/.test(id)) return null
    let made = code.replace(STATE_WITH_CONTENT, '$1<template v-if="$2">$3</template>$4')
    if (/\/(?:components|lib)\//.test(id))
      made = /<script setup/.test(made)
        ? made.replace(/<script setup[^>]*>/, (tag) => tag + OPTIONS)
        : `<script setup>${OPTIONS}</script>\n${made}`
    return { code: made, map: null }
  },
  generateBundle: {
    order: 'post',
    handler(_options, bundle) {
      for (const file of Object.values(bundle)) {
        if (file.type === 'asset' && file.fileName.endsWith('.wxml'))
          file.source = String(file.source)
            .replaceAll('<view slot="', '<view style="display:contents" slot="')
            // Without being told so, the host cannot read the lighter form in which our pictures come.
            .replaceAll('<image ', '<image webp ')
      }
    },
  },
})
