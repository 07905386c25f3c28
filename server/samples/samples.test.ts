import { existsSync } from 'node:fs'
import { expect, it } from 'vitest'
import { openServer } from '../testing'

it('names only pictures that are drawn, and explains every balance', async () => {
  const { db, close } = await openServer()
  const tables = db.all<{ name: string }>("SELECT name FROM sqlite_master WHERE type = 'table'")
  const texts = tables.flatMap(({ name }) => db.all<Record<string, unknown>>(`SELECT * FROM ${name}`)).flatMap((row) => Object.values(row))
  const pictures = new Set(texts.flatMap((text) => (typeof text === 'string' ? (text.match(/\/static\/[\w./-]+/g) ?? []) : [])))
  expect([...pictures].filter((path) => !existsSync(new URL(`..${path}`, import.meta.url)))).toEqual([])

  expect(
    db.all(
      `SELECT id FROM ledger l WHERE balance <> (SELECT SUM(amount) FROM ledger b WHERE b.member_id = l.member_id AND b.account = l.account AND b.id <= l.id)`,
    ),
  ).toEqual([])
  await close()
})
