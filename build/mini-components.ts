import type { Plugin } from 'vite'
import { listsOfOne } from './lists-of-one'

const OPTIONS = "defineOptions({ options: { virtualHost: true, styleIsolation: 'shared' } });"
/** What spares the web app from drawing something anew is unknown to the compilers of the others. */
const MEMO = / v-memo="[^"]*"/g
const STATE_TAGS = /<PageState\b(?:[^">]|"[^"]*")*>|<\/PageState>/g

/** What lies over the page, and stays there. */
const SHEET = /<(SheetPanel|AppDialog)\b(?:[^">]|"[^"]*")*(?<!\/)>[\s\S]*?<\/\1>/g
/** Text fields must be told so, or their words stay behind when the keyboard moves them. */
const fixFields = (code: string) => code.replace(SHEET, (sheet) => sheet.replaceAll('<textarea', '<textarea fixed'))

/** What a `PageState` holds is left out until it is ready; one may hold another. What is `usable` without its record stays. */
export function holdBack(code: string): string {
  const isHeld: boolean[] = []
  return code.replace(STATE_TAGS, (tag) => {
    if (tag.startsWith('</')) return isHeld.pop() ? `</template>${tag}` : tag
    if (tag.endsWith('/>')) return tag
    const conditions = /\susable[\s>]/.test(tag) ? [] : [...tag.matchAll(/\s:(?:ready|usable)="([^"]*)"/g)].map(([, given]) => `(${given})`)
    isHeld.push(!!conditions.length)
    return conditions.length ? `${tag}<template v-if="${conditions.join(' || ')}">` : tag
  })
}

/**
 * Lets components of a mini program behave as on the web. Each would lie in an element of its own and keep its styles to
 * itself. And what a page puts into a component is worked out even while the component does not show it, when a record
 * that is still on its way has nothing to read from. What goes into a named place lies in a box, too, which then is none.
 */
export const componentsAsOnTheWeb = (): Plugin => ({
  name: 'components-as-on-the-web',
  enforce: 'pre',
  transform(code, id) {
    if (process.env.UNI_PLATFORM === 'h5' || !/\/src\/(?:components|pages)\/[^?]*\.vue$/.test(id)) return null
    let made = code.replaceAll(MEMO, '')
    if (!process.env.UNI_PLATFORM?.startsWith('mp-')) return { code: made, map: null }
    made = listsOfOne(holdBack(fixFields(made)))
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
