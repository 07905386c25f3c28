/*
 * Holds the generated menu and push entries against the page files on disk and the limit under
 * each heading.
 */
import { existsSync } from 'node:fs'
import { expect, it } from 'vitest'
import { menuWays, pushWays } from '@/generated/entries'

it('leads to pages that are there', () => {
  const links = [...menuWays.map(({ link }) => link), ...Object.values(pushWays)]
  expect(links.filter((link) => !existsSync(`src${link}.vue`))).toEqual([])
})

it('puts no more than ten small pictures under a heading', () => {
  const groups = menuWays.map((way) => ('group' in way ? way.group : ''))
  // Reports an entry once ten of its group precede it; rows have no group and drop out.
  expect(groups.filter((group, index) => group && groups.slice(0, index).filter((other) => other === group).length >= 10)).toEqual([])
})
