/** A member's own short list, such as addresses, cards or contacts, in which one entry is the default. */
import { REFUSED } from '@/api/codes'
import { refuse, type Call, type Database, type Values } from '../family'

interface Entry {
  id: number
  is_default: number
}

/** `table` has the columns id, member_id and is_default. */
export function ownList<Row extends Entry>(
  table: string,
  words: { missing: string; full: string },
  most: number,
  missingCode: number = REFUSED.notThere,
) {
  const all = (db: Database, memberId: number) =>
    db.all<Row>(`SELECT * FROM ${table} WHERE member_id = :memberId ORDER BY is_default DESC, id DESC`, { memberId })
  const ownEntry = ({ db, memberId, input }: Call) => {
    const id = input.text('id')
    return all(db, memberId).find((row) => String(row.id) === id) ?? refuse(missingCode, words.missing)
  }
  const choose = (db: Database, memberId: number, id: number) =>
    db.run(`UPDATE ${table} SET is_default = (id = :id) WHERE member_id = :memberId`, { id, memberId })
  /** After the default entry the newest other one takes its place. An only one stays the default. */
  function passOn({ db, memberId }: Call, { id, is_default }: Row): void {
    const next = is_default && all(db, memberId).find((row) => row.id !== id)
    if (next) choose(db, memberId, next.id)
  }

  return {
    all,
    ownEntry,
    /** Whether it is still in the list: whoever has deleted it meanwhile, and adds the same again, wants it anew. */
    holds: ({ db, memberId }: Call, { id }: { id: unknown }): boolean => all(db, memberId).some((row) => row.id === Number(id)),
    /** The first entry is the default one, whatever was asked for. */
    add: ({ db, memberId }: Call, row: Values, isDefault: boolean): Row =>
      db.transaction(() => {
        const { length } = all(db, memberId)
        if (length >= most) refuse(REFUSED.badRequest, words.full)
        const id = db.insert(table, { ...row, member_id: memberId, is_default: 0 })
        if (isDefault || !length) choose(db, memberId, id)
        return all(db, memberId).find((entry) => entry.id === id)!
      }),
    change: (call: Call, row: Values, isDefault: boolean): Row =>
      call.db.transaction(() => {
        const entry = ownEntry(call)
        call.db.update(table, entry.id, row)
        if (isDefault) choose(call.db, call.memberId, entry.id)
        else passOn(call, entry)
        return ownEntry(call)
      }),
    makeDefault: (call: Call): Row => {
      choose(call.db, call.memberId, ownEntry(call).id)
      return ownEntry(call)
    },
    remove: (call: Call): Row =>
      call.db.transaction(() => {
        const row = ownEntry(call)
        passOn(call, row)
        call.db.run(`DELETE FROM ${table} WHERE id = :id`, { id: row.id })
        return row
      }),
  }
}
