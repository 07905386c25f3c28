import { expect, test } from 'vitest'
import { encodePath, pickImageUrl, resolveImageUrl, siteRoot } from './server-address'

test('no id leads to another path', () => {
  expect(encodePath`/tasks/${12}/x/${'a-B_9'}`).toBe('/tasks/12/x/a-B_9')
  expect(encodePath`/tasks/${'../me?a#b'}`).toBe('/tasks/..%2Fme%3Fa%23b')
  expect(() => encodePath`/tasks/${'..'}/verify`).toThrow()
})

test('pictures get a whole address', () => {
  expect(['//cdn.x/a.png', 'a.png', ' /a.png', 'HTTPS://x/a.png', '', null].map(resolveImageUrl)).toEqual([
    'https://cdn.x/a.png',
    `${siteRoot}/a.png`,
    `${siteRoot}/a.png`,
    'HTTPS://x/a.png',
    '',
    '',
  ])
  expect(pickImageUrl({ image: '', logo: 'l.png' })).toBe(`${siteRoot}/l.png`)
})
