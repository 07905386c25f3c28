/** The birthday that games ask for. It stays between them and the member: friends see that of the profile alone. */
import { defineFamily, type Database } from '../family'
import { memberById } from '../members/members'

/** Empty for whoever has told none. */
export const birthdayOf = (db: Database, memberId: number): string =>
  memberById(db, memberId).birthday ||
  (db.value<string>('SELECT birthday FROM game_birthday WHERE member_id = :memberId', { memberId }) ?? '')

export default defineFamily({
  tables: 'CREATE TABLE game_birthday (member_id INTEGER PRIMARY KEY, birthday TEXT NOT NULL)',
  personal: { game_birthday: 'delete' },
})
