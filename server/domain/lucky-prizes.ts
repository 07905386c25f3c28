/** What members won in games of luck. */
import { defineFamily } from '../family'
import { BIG_PRIZE, SAMPLE_TRIES } from '../samples/luck'
import { DAY } from '../time'

/**
 * A row of `lucky_prize`. Only wins belong here, not every try.
 */
export interface LuckyPrize {
  id: number
  member_id: number
  game: string
  name: string
  /**
   * Stored as plain text; the table itself does not check for these two words.
   */
  level: 'big' | 'small'
  /** What of it came in eggs, see domain/ledger. */
  eggs: number
  created_at: number
}

export default defineFamily({
  tables: `
    CREATE TABLE lucky_prize (
      id INTEGER PRIMARY KEY, member_id INTEGER NOT NULL, game TEXT NOT NULL, name TEXT NOT NULL, level TEXT NOT NULL, eggs INTEGER NOT NULL DEFAULT 0, created_at INTEGER NOT NULL);
    CREATE INDEX lucky_prize_member ON lucky_prize (member_id, created_at);
  `,
  // Tries that won nothing have a prize of 0 and are left out. The rest keep the id of their try,
  // so the ids may have gaps. A prize of exactly `BIG_PRIZE` is already a big one.
  firstData: (now) => ({
    lucky_prize: SAMPLE_TRIES.filter(({ prize }) => prize).map(({ id, member_id, game, prize, days }) => ({
      id,
      member_id,
      game,
      name: `${prize} 枚金蛋`,
      level: prize >= BIG_PRIZE ? 'big' : 'small',
      eggs: prize,
      created_at: now - days * DAY,
    })),
  }),
})
