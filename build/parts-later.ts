import type { Plugin } from 'vite'

const LATER = /^drawLater\(\{ (\w+) \}(?:, \{ (?:after: (\d+)|(skeleton): true) \})?\)$/gm

/**
 * What everybody would otherwise wait for, on the first page too, comes on the web when it is first drawn: see `drawLater` in
 * src/page.d.ts. The others have all their parts at hand, and cannot load any.
 */
export const partsLater = (): Plugin => ({
  name: 'parts-later',
  enforce: 'pre',
  transform(code, id) {
    if (!id.endsWith('.vue') || !code.includes('\ndrawLater(')) return null
    if (process.env.UNI_PLATFORM !== 'h5') return { code: code.replace(LATER, ''), map: null }
    const heads = new Set(["import { defineAsyncComponent as later } from 'vue'"])
    let parts = code
    for (const [call, name, after, skeleton] of code.matchAll(LATER)) {
      const [line, file] = new RegExp(`^import ${name} from ('[^']+\\.vue')$`, 'm').exec(code) ?? this.error(`${id} imports no ${name}`)
      const load = `() => ${after ? `new Promise((done) => setTimeout(done, ${after})).then(() => import(${file}))` : `import(${file})`}`
      if (skeleton) {
        heads.add("import WaitingPart from '@/components/common/AppSkeleton.vue'")
        heads.add("import LostPart from '@/components/common/LostPart.vue'")
      }
      const part = skeleton ? `{ loader: ${load}, loadingComponent: WaitingPart, delay: 0, errorComponent: LostPart }` : load
      parts = parts.replace(line, '').replace(call, `const ${name} = later(${part})`)
    }
    if (parts.includes('\ndrawLater('))
      this.error(`${id}: write drawLater({ Part }), drawLater({ Part }, { after: 1500 }) or { skeleton: true }`)
    return { code: parts.replace(/<script setup[^>]*>/, (tag) => `${tag}\n${[...heads].join('\n')}\n`), map: null }
  },
})
