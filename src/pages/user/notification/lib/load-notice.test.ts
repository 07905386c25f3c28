import { expect, it } from 'vitest'
import { platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { applyUnreadCounts, unreadCounts } from '@/utils/badges'
import { loadNotice } from './load-notice'

it('counts a notice as read once it is shown, wherever it was opened', async () => {
  saveSession('a.b.c', { id: 1 })
  applyUnreadCounts({ all: 2 })
  platform.api({ 'GET /notifications/7': { title: '你好', is_read: 0 }, 'POST /notifications/7/read': {} })
  await loadNotice(7)
  await expect.poll(() => unreadCounts.total).toBe(1)
  platform.api({ 'GET /notifications/7': { title: '你好', is_read: 1 } })
  await loadNotice(7)
  expect(platform.requests.filter(({ method }) => method === 'POST')).toHaveLength(1)
})
