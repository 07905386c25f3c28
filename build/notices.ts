import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Plugin } from 'vite'

/** Of artwork, and of packages that bring no licence file: "@vue__devtools-api" is that of @vue/devtools-api. */
const OWN = 'build/artwork/notices'
/** What the build draws coasts and lists regions from: no module leads to them. */
const DATA = ['world-atlas', '@vant/area-data']
const PACKAGE = /^.*\/node_modules\/((?:@[^/]+\/)?[^/]+)(?=\/)/

function licenceIn(folder: string): string | undefined {
  const file = readdirSync(folder).find((name) => /^licen[cs]e(?:\.\w+)?$/i.test(name))
  return file && readFileSync(join(folder, file), 'utf8').trim()
}

/**
 * Writes into each build the notices that the licences of others' work ask for: of every package whose code is in it, of data
 * and of artwork. Mini programs are published without text files, so theirs is a list of lines.
 */
export const notices = (): Plugin => ({
  name: 'notices',
  apply: 'build',
  generateBundle(_, bundle) {
    const folders = new Map(DATA.map((name) => [name, `node_modules/${name}`]))
    for (const file of Object.values(bundle))
      for (const id of file.type === 'chunk' ? Object.keys(file.modules) : []) {
        const [folder, name] = PACKAGE.exec(id.replace(/^\0/, '')) ?? []
        if (folder && name) folders.set(name, folder)
      }
    // Many share their words to the letter.
    const namesOf = new Map<string, string[]>()
    const add = (name: string, text: string) => namesOf.set(text, [...(namesOf.get(text) ?? []), name])
    const own = new Map(readdirSync(OWN).map((file) => [file.replace('.txt', '').replace('__', '/'), join(OWN, file)]))
    for (const [name, file] of own) add(name, readFileSync(file, 'utf8').trim())
    for (const [name, folder] of [...folders].sort()) {
      const text = licenceIn(folder)
      if (text) add(name, text)
      else if (!own.has(name)) this.warn(`${name} has no licence file: put its notice into ${OWN}.`)
    }
    const whole = `Pembrik holds work of others, under these licences.\n\n${[...namesOf]
      .map(([text, names]) => `${'='.repeat(80)}\n${names.join(', ')}\n\n${text}\n`)
      .join('\n')}`
    const isMini = process.env.UNI_PLATFORM?.startsWith('mp-')
    this.emitFile({
      type: 'asset',
      fileName: isMini ? 'notices.json' : 'notices.txt',
      source: isMini ? JSON.stringify(whole.split('\n')) : whole,
    })
  },
})
