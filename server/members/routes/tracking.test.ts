import { expect, it } from 'vitest'
import { openServer } from '../../testing'

it('keeps only the latest of what visitors report, who could fill the disk, and leaves that of members alone', async () => {
  const { db, visitor, logIn, close } = await openServer()
  await logIn().post('/page-config/event', { name: 'mine' })
  db.run(`INSERT INTO page_event (event, created_at) WITH RECURSIVE c(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM c WHERE i < 50000)
    SELECT i, (SELECT created_at FROM page_event) FROM c`)
  await visitor.post('/page-config/event', { name: 'latest' })
  await visitor.post('/page-config/event', { name: 'x'.repeat(1000) })
  const countEvents = 'SELECT COUNT(*) FROM page_event WHERE member_id'
  expect([db.value(`${countEvents} IS NULL`), db.value(`${countEvents} = 1`)]).toEqual([50_000, 1])
  expect(db.value('SELECT event FROM page_event ORDER BY id DESC LIMIT 1')).toBe('{"name":"latest"}')
  await close()
})
