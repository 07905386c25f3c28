import { existsSync } from 'node:fs'
import { expect, it } from 'vitest'
import { menuWays, pushWays } from '@/generated/entries'

it('leads to pages that are there', () => {
  const links = [...menuWays.map(({ link }) => link), ...Object.values(pushWays)]
  expect(links.filter((link) => !existsSync(`src${link}.vue`))).toEqual([])
})
