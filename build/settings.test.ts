import { readFileSync } from 'node:fs'
import { expect, it } from 'vitest'

const settingsIn = (file: string) => [...new Set(readFileSync(file, 'utf8').match(/\bVITE_\w+/g))].sort()

it('lists the same settings in README.md and for the types', () => {
  // The build writes that one itself.
  expect(settingsIn('README.md')).toEqual(settingsIn('src/env.d.ts').filter((name) => name !== 'VITE_APP_BUILD_ID'))
})
