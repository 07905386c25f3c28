import { expect, it } from 'vitest'
import { noticeOf } from './notice'

it.each([
  [{ content: '到了', created_at: '2026-01-02', is_read: 1 }, '到了', true],
  [{ body: '到了', create_time: '2026-01-02', is_read: '0' }, '到了', false],
  [{ summary: '到了', time: '2026-01-02' }, '到了', false],
  [{ description: '到了', created_at: '2026-01-02', isRead: true }, '到了', true],
])('reads the message %j', (record, content, is_read) => {
  expect(noticeOf({ id: 1, ...record } as never)).toMatchObject({ id: 1, content, created_at: '2026-01-02', is_read })
})
