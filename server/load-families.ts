import { readdirSync } from 'node:fs'
import { pathToFileURL } from 'node:url'
import type { Family } from './family'

const root = new URL('./', import.meta.url)
/** Each subject has a folder: what it knows, and in `routes` the addresses that it answers. */
const filesOf = () =>
  readdirSync(root, { recursive: true, encoding: 'utf8' })
    .filter((file) => /^(?!english|samples|static|games)[\w-]+\/(?:routes\/)?[\w-]+\.ts$/.test(file))
    .sort((one, other) => Number(one.includes('/routes/')) - Number(other.includes('/routes/')) || one.localeCompare(other))

/**
 * All families, by file name. While they are being written a broken one must not take the others down: then `onBroken`
 * hears of it and its addresses are unknown until the next start.
 */
export async function loadFamilies(onBroken?: (name: string, error: unknown) => void): Promise<Map<string, Family>> {
  const families = new Map<string, Family>()
  for (const file of filesOf()) {
    const name = file.slice(0, -3)
    try {
      const module = (await import(pathToFileURL(new URL(file, root).pathname).href)) as { default?: Family }
      if (module.default) families.set(name, module.default)
    } catch (error) {
      if (!onBroken) throw error
      onBroken(name, error)
    }
  }
  return families
}
