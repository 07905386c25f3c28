import { expect, it, vi } from 'vitest'
import './texts'
import { openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { useGeneralMember } from './useGeneralMember'

const OTHERS = { 'GET /user/levels': () => null, 'GET /user/privileges': () => null, 'GET /daren/info': () => null }

it('is there for whoever has no level yet, and fails with the level alone', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.spyOn(console, 'error').mockImplementation(() => {})
  platform.api({ ...OTHERS, 'GET /user/level': () => null, 'GET /daren/info': fail(403, '还不是达人') })
  const { model } = await openModel(useGeneralMember)
  await model.load()
  expect(model.member.value).toMatchObject({ growth: 0, targetGrowth: 100 })
  expect([model.brands.value, platform.calls('showToast')]).toEqual([[], []])

  platform.api({ ...OTHERS, 'GET /user/level': fail(500, '', 500) })
  const { model: failed } = await openModel(useGeneralMember)
  await failed.load()
  expect(failed.member.value).toBeUndefined()
})
