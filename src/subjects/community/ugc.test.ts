import { expect, it, vi } from 'vitest'
import { fail, platform } from '@tests/platform'
import { getUgcSwitch } from './ugc'

it('knows for half a minute what may be published, and allows all without an answer', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  platform.api({ 'GET /ugc/config': { ugc_enabled: '1', community: 0, trial_review: 1, notice: '社区维护中' } })
  expect(await getUgcSwitch('community')).toEqual({ on: false, notice: '社区维护中' })
  expect(await getUgcSwitch('trial_review')).toEqual({ on: true, notice: '社区维护中' })

  vi.setSystemTime(Date.now() + 30000)
  platform.api({ 'GET /ugc/config': fail(500, '', 500) })
  expect(await getUgcSwitch('community')).toEqual({ on: true, notice: '' })
  expect(await getUgcSwitch('task_comment')).toEqual({ on: true, notice: '' })
  expect(platform.requests).toHaveLength(2)
  expect(platform.calls('showToast')).toEqual([])
  vi.useRealTimers()
})
