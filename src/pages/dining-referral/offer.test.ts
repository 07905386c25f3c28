import { expect, it, vi } from 'vitest'
import { openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import Commission from './commission.vue'
import Invite from './invite.vue'

it.each([
  ['invitation', Invite],
  ['commission', Commission],
])("the page of the %s promises nothing to the restaurant's own people", async (_, view) => {
  saveSession('a.b.c', { id: 1 })
  const open = async (enabled: boolean, words: string) => {
    platform.api({
      'GET /dining/referral/account': { enabled, available: 0, invite_code: 'MINE', rule: { rate: 5 } },
      'GET /dining/referral/invitees': { list: [] },
      'GET /dining/referral/records': { list: [] },
    })
    const page = await openPage(view, { merchant_id: '7' })
    await vi.waitFor(() => expect(page.text()).toContain(words))
    return page.text()
  }
  expect(await open(true, '5%')).toContain('申请提现')
  expect(await open(false, '没有佣金')).not.toMatch(/5%|MINE|申请提现/)
})
