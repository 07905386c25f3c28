import { expect, it } from 'vitest'
import { siteRoot } from '@/utils/server-address'
import { appendSessionParams, resolveLoginTarget, siteLoginAddress } from './web-address'

it.each([
  ['/login?redirect=%2Fsquare%2Fshop%3Fid%3D3', '/square/shop?id=3'],
  ['/square/login', '/square/'],
  ['/account/login.html#top', '/square/'],
  ['/loginhelp', '/loginhelp'],
  ['/login?redirect=//evil.cn', '/square/'],
  ['/login?redirect=%5C%5Cevil.cn', '/square/'],
])('%s leads to %s', (path, target) => {
  expect(resolveLoginTarget(siteRoot + path)).toBe(siteRoot + target)
})

it("leaves another site's login as it is", () => {
  expect(resolveLoginTarget('https://canal.example/login?redirect=/a')).toBe('https://canal.example/login?redirect=/a')
})

it("gives the session to our site's pages only, before the fragment", () => {
  expect(appendSessionParams(`${siteRoot}/a?x=1#sec`, { token: 'a.b' })).toBe(`${siteRoot}/a?x=1&token=a.b#sec`)
  expect(appendSessionParams(`${siteRoot}/h5web/brand/3`, { token: 'a.b' })).toBe(`${siteRoot}/h5web/brand/3?mp_token=a.b&token=a.b`)
  for (const address of ['https://evil.cn/a', siteRoot, `${siteRoot}/pages/exchange/gift/receive?token=9f`])
    expect(appendSessionParams(address, { token: 'a.b' })).toBe(address)
  expect(siteLoginAddress(`${siteRoot}//evil.cn`)).toBe(`${siteRoot}/square/login?redirect=%2Fsquare%2F`)
})
