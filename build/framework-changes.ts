import type { Plugin } from 'vite'

/** In a file of the framework, what takes the place of a piece of its code. */
export type FrameworkChange = [file: string, code: string | RegExp, instead: string]

/** Changes the framework's code while the app is built. The build stops where a piece is not found, as after an upgrade. */
export const frameworkChanges = (name: string, changes: FrameworkChange[]): Plugin => ({
  name,
  transform(code, id) {
    const own = changes.filter(([file]) => id.split('?')[0]!.endsWith(file))
    if (!own.length) return null
    for (const [file, piece, instead] of own) {
      const changed = code.replace(piece, instead)
      if (changed === code)
        this.error(`The framework has changed: see whether the plugin ${name} still fits ${file}, where it looks for ${piece}`)
      code = changed
    }
    return { code, map: null }
  },
})
