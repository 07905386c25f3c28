import { expect, it } from 'vitest'
import { isRegisteredPage } from './registered-pages'

it.each([
  ['/pages/home/index', true],
  [' /pages/home/index/?from=share#top ', true],
  ['pages/home/index', false],
  ['/pages/home/index.vue', false],
  ['/pages/nowhere/index', false],
  ['https://example.com/pages/home/index', false],
  ['', false],
])('%s', (url, isKnown) => expect(isRegisteredPage(url)).toBe(isKnown))
