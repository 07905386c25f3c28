import { expect, it, vi } from 'vitest'
import { openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'

const { default: Security } = (await import('./security.vue?mp' as string)) as typeof import('./security.vue')

async function offersApple(has_apple: boolean) {
  platform.api({ 'GET /user/security-info': { has_apple } })
  return (await openPage(Security)).text().includes('Apple 账号')
}

it('offers to bind an Apple account on iPhones alone, and to let go of one anywhere', async () => {
  // The build takes it out of pages, but not here.
  vi.stubGlobal('definePage', () => {})
  saveSession('a', {})
  expect([await offersApple(false), await offersApple(true)]).toEqual([false, true])
  vi.stubGlobal('plus', { os: { name: 'iOS' } })
  expect(await offersApple(false)).toBe(true)
})
