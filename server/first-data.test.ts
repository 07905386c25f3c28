// @vitest-environment node
import { execFileSync } from 'node:child_process'
import { mkdtempSync, readdirSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { Database, type Values } from './database'
import { defineFamily, type Mode } from './family'
import { prepareTables } from './first-data'

let folder: string
let db: Database
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'first-data-'))
  db = new Database(join(folder, 'app.db'))
})
afterEach(() => {
  db.close()
  rmSync(folder, { recursive: true, force: true })
})

const NOTE = 'CREATE TABLE note (id INTEGER PRIMARY KEY AUTOINCREMENT, text TEXT NOT NULL); CREATE INDEX note_text ON note (text);'
const start = (rows: Values[], { tables = NOTE, mode = 'development' as Mode, now = 0, name = 'notes', books = [] as string[] } = {}) =>
  prepareTables(db, new Map([[name, defineFamily({ tables, books, firstData: () => ({ note: rows }) })]]), now, mode, folder)
const notes = () => db.all('SELECT * FROM note ORDER BY id').map((row) => Object.values(row as object).join(' '))

it('brings what members wrote into the new form of a table, and new samples beside it', () => {
  start([
    { id: 1, text: 'one' },
    { id: 2, text: 'two' },
    { id: 3, text: 'three' },
  ])
  db.run("UPDATE note SET text = 'mine now' WHERE id = 2")
  db.insert('note', { text: 'mine' })
  db.run('DELETE FROM note WHERE id = :id', { id: db.insert('note', { text: 'soon gone' }) })

  start(
    [{ id: 1, text: 'one, better' }, { id: 2, text: 'two, better' }, { id: 4, text: 'comes too late for this place' }, { text: 'new' }],
    { tables: NOTE.replace('NOT NULL)', "NOT NULL, title TEXT NOT NULL DEFAULT '-')"), mode: 'production', name: 'moved' },
  )
  // The id of the deleted one names nothing else later.
  expect(notes()).toEqual(['1 one, better -', '2 mine now -', '3 three -', '4 mine -', '6 new -'])
  expect(readdirSync(folder).filter((file) => file.startsWith('app-before'))).toEqual([])
})

it('corrects a sample that nobody changed also after its table has got a new form', () => {
  const tables = NOTE.replace('NOT NULL)', "NOT NULL, title TEXT NOT NULL DEFAULT '-')")
  start([{ id: 1, text: 'one' }])
  start([{ id: 1, text: 'one' }], { tables })
  db.insert('note', { text: 'mine' })
  start([{ id: 1, text: 'one, better' }], { tables })
  expect(notes()).toEqual(['1 one, better -', '2 mine -'])
})

it('loses nothing where a sample was deleted and rows must hold more than before', () => {
  start([{ text: 'a' }, { text: 'b' }])
  db.run("DELETE FROM note WHERE text = 'a'")
  db.insert('note', { text: 'mine' })
  const tables = NOTE.replace('NOT NULL)', 'NOT NULL, place TEXT NOT NULL, stars INTEGER NOT NULL)')
  start([{ text: 'b', place: 'here', stars: 5 }], { tables })
  expect(notes()).toEqual(['3 mine  0', '4 b here 5'])
})

it('starts where the source gives another row in the place of one that was removed', () => {
  const strictNotes = "CREATE TABLE note (id INTEGER PRIMARY KEY, text TEXT NOT NULL UNIQUE CHECK (text <> 'odd'))"
  start([{ id: 1, text: 'one' }, { id: 2, text: 'two' }, { text: 'last' }], { tables: strictNotes })
  db.run('DELETE FROM note WHERE id > 1')
  db.run("UPDATE note SET text = 'mine' WHERE id = 1")
  start([{ id: 1, text: 'one' }, { id: 2, text: 'two, better' }, { text: 'last, better' }, { text: 'odd' }], { tables: `${strictNotes};` })
  expect(notes()).toEqual(['1 mine', '4 last, better'])
})

it('fills a table anew to which only the source writes', () => {
  start([{ text: 'a' }, { text: 'b' }])
  start([{ text: 'b' }, { text: 'c' }])
  expect(db.all('SELECT text FROM note ORDER BY text')).toEqual([{ text: 'b' }, { text: 'c' }])
})

it('changes no book in which members have gone on writing', () => {
  const books = ['note']
  start([{ text: '3 eggs' }, { text: '2 more, 5 in all' }], { books })
  start([{ text: '4 eggs' }], { books })
  expect(notes()).toEqual(['3 4 eggs'])
  db.insert('note', { text: '1 more, 5 in all' })
  start([{ text: '9 eggs' }], { books })
  expect(notes()).toEqual(['3 4 eggs', '4 1 more, 5 in all'])
})

it('works running totals out anew from the rows that it carries over', () => {
  const tables = `${NOTE}
    CREATE TABLE note_total (id INTEGER PRIMARY KEY, notes INTEGER NOT NULL);
    CREATE TRIGGER note_added AFTER INSERT ON note BEGIN
      INSERT INTO note_total (id, notes) VALUES (1, 1) ON CONFLICT (id) DO UPDATE SET notes = notes + 1;
    END;`
  start([{ text: 'a' }], { tables })
  db.insert('note', { text: 'mine' })
  start([{ text: 'a' }, { text: 'b' }], { tables: tables.replace('NOT NULL)', "NOT NULL, title TEXT NOT NULL DEFAULT '-')") })
  expect([notes().length, db.value('SELECT notes FROM note_total')]).toEqual([3, 3])
})

it('keeps a copy and says where when rows fit no longer', () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})
  start([])
  db.insert('note', { text: 'mine' })
  start([], { tables: NOTE.replace('NOT NULL)', 'NOT NULL CHECK (length(text) > 9))') })
  const [copy = ''] = readdirSync(folder).filter((file) => file.startsWith('app-before'))
  expect(warn).toHaveBeenCalledWith(expect.stringContaining(copy))
  const copiedData = new Database(join(folder, copy))
  expect(copiedData.all('SELECT text FROM note')).toEqual([{ text: 'mine' }])
  copiedData.close()
})

it('loses nothing when another program looks into the data after a table has changed', () => {
  const look = "const db = new (require('libsql'))(process.argv[1]); console.log(db.prepare('SELECT * FROM note').all().length); db.close()"
  const seenElsewhere = () => Number(execFileSync(process.execPath, ['-e', look, join(folder, 'app.db')]))
  start([])
  start([], { tables: NOTE.replace('NOT NULL)', "NOT NULL, title TEXT NOT NULL DEFAULT '-')") })
  expect(seenElsewhere()).toBe(0)
  db.insert('note', { text: 'mine' })
  expect(seenElsewhere()).toBe(1)
})

it('fills a catalogue anew, also in data that does not say where its rows came from', () => {
  db.script("CREATE TABLE layout (text TEXT); INSERT INTO layout VALUES ('of an older version')")
  const family = defineFamily({
    tables: 'CREATE TABLE layout (text TEXT)',
    catalogues: ['layout'],
    firstData: () => ({ layout: [{ text: 'new' }] }),
  })
  prepareTables(db, new Map([['pages', family]]), 0, 'development', folder)
  expect(db.all('SELECT text FROM layout')).toEqual([{ text: 'new' }])
})

it('touches nothing where two families make the same table', () => {
  start([{ text: 'a' }])
  db.insert('note', { text: 'mine' })
  const rival = defineFamily({ tables: 'CREATE TABLE note (id INTEGER PRIMARY KEY, title TEXT)' })
  const families = new Map([
    ['notes', defineFamily({ tables: NOTE })],
    ['rival', rival],
  ])
  expect(() => prepareTables(db, families, 0, 'development', folder)).toThrow(
    "server/notes.ts and server/rival.ts both make a table 'note'",
  )
  expect(notes()).toEqual(['1 a', '2 mine'])
})
