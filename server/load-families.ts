import { readdirSync } from 'node:fs'
import { pathToFileURL } from 'node:url'
import type { Family } from './family'

const FOLDERS = ['domain', 'families']

/**
 * All families, by file name. While they are being written a broken one must not take the others down: then `onBroken`
 * hears of it and its addresses are unknown until the next start.
 */
export async function loadFamilies(onBroken?: (name: string, error: unknown) => void): Promise<Map<string, Family>> {
  const families = new Map<string, Family>()
  for (const folder of FOLDERS) {
    const path = new URL(`${folder}/`, import.meta.url)
    for (const file of readdirSync(path)
      .filter((file) => /^[\w-]+\.ts$/.test(file))
      .sort()) {
      const name = `${folder}/${file.slice(0, -3)}`
      try {
        const module = (await import(pathToFileURL(new URL(file, path).pathname).href)) as { default?: Family }
        if (module.default) families.set(name, module.default)
      } catch (error) {
        if (!onBroken) throw error
        onBroken(name, error)
      }
    }
  }
  return families
}
