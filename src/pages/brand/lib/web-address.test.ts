import { expect, it } from 'vitest'
import { siteRoot } from '@/utils/server-address'
import { brandWebAddress } from './web-address'

it.each([
  ['15', '/h5web/brand/15?from=miniprogram'],
  [undefined, '/h5web/brand?from=miniprogram'],
  ['../../login?x=', '/h5web/brand?from=miniprogram'],
])('shows for the number %s the page %s', (id, address) => {
  expect(brandWebAddress(id)).toBe(siteRoot + address)
})
