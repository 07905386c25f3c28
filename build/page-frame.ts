/**
 * Gives each page what it need not say itself:
 * - the texts of its area, from `lib/texts*.ts` in the page's folder and those above it; a test gets those of the pages beside it;
 * - an answer when somebody shares it, which a mini program looks for in the page itself. A page that has words of its
 *   own names them by `useSharedCard` or `useShareMenu`, and only one with a hook of its own does without ours.
 */
import { dirname, relative } from 'node:path'
import type { Plugin } from 'vite'

const SCRIPT = '<script setup lang="ts">'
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
  return `import { ${hooks} } from '@dcloudio/uni-app'; import { ${answers} } from '@/utils/share/payload'; ${calls};`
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
    return { code: code.replace(SCRIPT, () => `${SCRIPT} ${texts} ${shareHooks(code)}`), map: null }
  },
})
