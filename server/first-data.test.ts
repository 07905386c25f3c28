// @vitest-environment node
import { expect, it } from 'vitest'
import { Database } from './database'
import { defineFamily } from './family'
import { prepareTables } from './first-data'

const notes = defineFamily({ tables: 'CREATE TABLE note (text TEXT)', firstData: () => ({ note: [{ text: 'first' }] }) })

it('keeps what members wrote when a family moves to another file', () => {
  const db = new Database(':memory:')
  const start = (name: string) => prepareTables(db, new Map([[name, notes]]), 0, 'development')
  start('families/notes')
  db.run("INSERT INTO note VALUES ('mine')")
  start('domain/notes')
  start('domain/notes')
  expect(db.all('SELECT text FROM note')).toEqual([{ text: 'first' }, { text: 'mine' }])
})

it('makes a table anew that changed and moved at once', () => {
  const db = new Database(':memory:')
  const changed = defineFamily({ tables: 'CREATE TABLE note (text TEXT, title TEXT)' })
  prepareTables(db, new Map([['families/notes', notes]]), 0, 'development')
  prepareTables(
    db,
    new Map([
      ['families/notes', defineFamily({})],
      ['domain/notes', changed],
    ]),
    0,
    'development',
  )
  expect(db.all('SELECT text, title FROM note')).toEqual([])
})
