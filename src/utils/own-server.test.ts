import { expect, it } from 'vitest'
import { siteRoot } from '@/utils/server-address'
import { isTrustedAddress, parseWebAddress } from './own-server'

it('trusts only our own server, whatever an address pretends to be', () => {
  expect(isTrustedAddress(`${siteRoot}/square/`)).toBe(true)
  const host = parseWebAddress(siteRoot)!.host
  for (const address of [
    `https://${host}.evil.cn/`,
    `https://evil.cn/?${siteRoot}`,
    `https://${host}@evil.cn/`,
    `https://evil.cn\\@${host}/`,
    `${siteRoot}1/`,
    'javascript:alert(1)',
    '',
    undefined,
  ])
    expect([address, isTrustedAddress(address)]).toEqual([address, false])
})
