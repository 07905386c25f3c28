import { expect, it, vi } from 'vitest'
import { openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { useCityArchive } from './useCityArchive'

it('leaves what a member does private after their no, also where the server does not repeat it', async () => {
  saveSession('token', { id: 8 })
  platform.api({ 'GET /citywalk/mine': () => ({ ugc: [] }), 'POST /citywalk/sync-settings': {} })
  const { model } = await openModel(useCityArchive)
  await model.show()
  expect(model.isShared.value).toBe(true)
  model.share(false)
  await vi.waitFor(() => expect(model.isSaving.value).toBe(false))
  await model.show()
  expect(model.isShared.value).toBe(false)
})
