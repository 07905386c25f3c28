import { expect, it } from 'vitest'
import { platform } from '@tests/platform'
import { pageQuery } from './page-query'
import { parseServerTime } from './server-time'

/** The router hands over what it has decoded; a "%" that was meant is then lost unless the address is read again. */
it.each([
  ['/pages/a/b?name=%25E6%2585%25A2', '慢'],
  ['/pages/a/b?name=%E6%85%A2', '慢'],
  ['/pages/a/b?name=100%25', '100%'],
  ['/pages/a/b?name=a%2526b', 'a&b'],
])('reads the name in %s as %s', (fullPath, name) => {
  platform.pages.push({ route: 'pages/a/b', options: {}, $page: { fullPath } })
  expect(pageQuery({ name: 'x' })).toEqual({ name })
})

it.each([
  ['2026-03-05 08:30:00', Date.parse('2026-03-05T08:30:00+08:00')],
  ['2026/3/5', Date.parse('2026-03-05T00:00:00+08:00')],
  ['2026-03-05T00:30:00.000Z', Date.UTC(2026, 2, 5, 0, 30)],
  [1772670600, 1772670600_000],
  ['1772670600000', 1772670600_000],
  ['soon', undefined],
  [null, undefined],
])('reads the time %s', (text, expected) => {
  expect(parseServerTime(text)).toBe(expected)
})
