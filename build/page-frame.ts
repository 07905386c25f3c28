/**
 * Gives each page what it need not say itself:
 * - the texts of its area, from `lib/texts*.ts` in the page's folder and those above it; a test gets those of the pages beside it;
 * - its title, which it says in `definePage`, and those of other pages that it shows;
 * - an answer when somebody shares it, which a mini program looks for in the page itself. A page that has words of its
 *   own names them by `useSharedCard` or `useShareMenu`, and only one with a hook of its own does without ours;
 * - its query for itself. The web build hands it over as attributes, which a page passes on to its frame: `share=1` or
 *   `title=…` in an address took the place of what the page says there.
 */
import { dirname, relative } from 'node:path'
import type { Plugin } from 'vite'
import { DEFINITION, definitionOf } from './page-definition'

const SCRIPT = '<script setup lang="ts">'
const OWN_QUERY = 'defineOptions({ inheritAttrs: false });'
const HOOKS = { onShareAppMessage: 'sharePage', onShareTimeline: 'shareTimeline' }

/** Where the texts of a page lie, as patterns from the project's folder. */
export function textsFor(file: string): string[] {
  const [folder = ''] = dirname(file).split(/\/lib(?=\/|$)/)
  const parts = folder.split('/')
  return parts.slice(2).map((_, index) => `/${parts.slice(0, index + 3).join('/')}/lib/texts*.ts`)
}

function shareHooks(code: string): string {
  const missing = Object.entries(HOOKS).filter(([hook]) => !code.includes(`${hook}(`))
  if (!missing.length) return ''
  const hooks = missing.map(([hook]) => `${hook} as ${hook}OfPage`).join(', ')
  const answers = missing.map(([, answer]) => `${answer} as ${answer}OfPage`).join(', ')
  const calls = missing.map(([hook, answer]) => `${hook}OfPage(() => ${answer}OfPage())`).join('; ')
  return `import { ${hooks} } from '@dcloudio/uni-app'; import { ${answers} } from '@/subjects/share/payload'; ${calls};`
}

/** Stands in the place of `definePage`, on as many lines. */
function titles(code: string, page: string): string {
  const [definition] = DEFINITION.exec(code) ?? []
  if (!definition) return code
  const others = [...code.matchAll(/\bnavPages\.([\w-]+)/g)].map(([, name]) => name!.replace(/__/g, '/'))
  const calls = [...new Set([page, ...others])].map((route) => `nameOfPage('${route}', ${JSON.stringify(definitionOf(route).title)})`)
  return code.replace(definition, () => calls.join('; ') + definition.replace(/.+/g, ''))
}

export const pageFrame = (): Plugin => ({
  name: 'page-frame',
  enforce: 'pre',
  transform(code, id) {
    const file = relative('.', id)
    if (!/^src\/pages(-h5)?\//.test(file)) return null
    const texts = `import.meta.glob(${JSON.stringify(textsFor(file))}, { eager: true });`
    // On the line that is there, so that all others keep their numbers.
    if (file.endsWith('.test.ts')) return { code: texts + code, map: null }
    if (!file.endsWith('.vue') || file.includes('/lib/')) return null
    const isMini = process.env.UNI_PLATFORM?.startsWith('mp-')
    const start = `${SCRIPT} ${texts} import { namePage as nameOfPage } from '@/utils/i18n'; ${isMini ? '' : OWN_QUERY} ${shareHooks(code)}`
    return { code: titles(code, relative('src', id).replace(/\.vue$/, '')).replace(SCRIPT, () => start), map: null }
  },
})
