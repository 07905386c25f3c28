import type { Plugin } from 'vite'

const BUTTON = /<AppButton((?:\s+[^\s"=>/]+(?:="[^"]*")?)*\s*)>([^<]*\{\{[^<]*)<\/AppButton>/g

/** Tells each button which words it holds, so that it knows when they change: what lies in a part is hidden from it in a mini program. */
export const buttonWords = (): Plugin => ({
  name: 'button-words',
  enforce: 'pre',
  transform(code, id) {
    if (!/\/src\/[^?]*\.vue$/.test(id) || !code.includes('<AppButton')) return null
    const told = code.replace(BUTTON, (all, attributes: string, words: string) => {
      // Some stay the same to whoever taps, whatever they say.
      if (/\s:?words=/.test(attributes)) return all
      const parts = [...words.matchAll(/\{\{([^]*?)\}\}/g)].map(([, part]) => part!.trim().replaceAll('"', '&quot;'))
      return all.replace(attributes, () => `${attributes} :words="[${parts.join(', ')}].join()"`)
    })
    return { code: told, map: null }
  },
})
