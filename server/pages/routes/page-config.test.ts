/*
 * Follows one layout of the home page from draft to published, with a visitor who isn't logged in.
 * Each step relies on the one before: the draft is the same row that is published later.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { openServer, type TestServer } from '../../testing'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

it('shows what is published, and a draft only to who has its link', async () => {
  const { db, visitor } = server
  const id = db.insert('page_layout', { page: 'home', version_no: 2, is_published: 0, preview_token: 'secret', content: '{"modules":[]}' })
  // The draft has the higher number, yet version 1 must still be shown.
  expect(await visitor.get('/page-config/home')).toMatchObject({
    version_no: 1,
    modules: expect.arrayContaining([expect.objectContaining({ module_code: 'hot_task', enabled: true })]),
  })
  expect(await visitor.get(`/page-config/home/draft-preview?version_id=${id}&token=secret`)).toEqual({ version_no: 2, modules: [] })
  await expect(visitor.get(`/page-config/home/draft-preview?version_id=${id}&token=guess`)).rejects.toMatchObject({ code: REFUSED.barred })

  // Both versions are published now, and the higher one wins without the older being withdrawn.
  db.update('page_layout', id, { is_published: 1 })
  expect(await visitor.get('/page-config/home/version')).toEqual({ version_no: 2 })
  await expect(visitor.get('/page-config/nowhere')).rejects.toMatchObject({ code: REFUSED.notThere })
})
