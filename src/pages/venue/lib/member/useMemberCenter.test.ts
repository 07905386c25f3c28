import { expect, it, vi } from 'vitest'
import { callHook, openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { useMemberCenter } from './useMemberCenter'

it('has a code for whoever left the page before the first one had come', async () => {
  saveSession('token', {})
  let answer: (pass: object) => void = () => {}
  platform.api({
    'GET /brand/member-center': { member: { is_member: true } },
    'GET /brand/member-pass': () => new Promise((resolve) => (answer = resolve)),
  })
  const { page, model: center } = await openModel(() => useMemberCenter(() => ({ brand_id: 7, homepage_id: 0 })))
  await center.open()
  await callHook(page, 'hide')
  void callHook(page, 'show')
  await vi.waitFor(() => {
    answer({ member_no: '8' })
    expect(center.pass.value.member_no).toBe('8')
  })
})

it('knows who has joined also when the page could not be read again', async () => {
  saveSession('token', {})
  platform.api({ 'GET /brand/member-center': { member: { is_member: 0 } }, 'GET /brand/member-pass': { member_no: '8' } })
  const { model: center } = await openModel(() => useMemberCenter(() => ({ brand_id: 7, homepage_id: 0 })))
  await center.open()
  platform.api({ 'POST /brand/member-join': {}, 'GET /brand/member-center': fail(500, '', 500) })
  await center.join()
  await vi.waitFor(() => expect([center.member.value.is_member, center.pass.value.member_no]).toEqual([true, '8']))
})
