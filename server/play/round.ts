/** A round of a game, as it is kept. */
import type { RowOf } from '../family'

export interface Round extends RowOf<typeof TABLES, 'game_round'> {
  /** As named when the round began: a harder one pays more. */
  difficulty: string
  /** The fixed deal or level, in games that pay once a day for each. */
  deal: string
  /**
   * Why it counts nowhere: given up, or a score that nobody can reach. An "unpaid" one was played like any other, but has no
   * place on boards and brings nothing: it was lost where only some results pay, or played by two on one phone.
   */
  mark: '' | 'left' | 'impossible' | 'unpaid'
  /** What was answered to its settlement; before that, what its start told beyond the usual. */
  answer: string
}

export const TABLES = `
  CREATE TABLE game_round (
    id INTEGER PRIMARY KEY AUTOINCREMENT, no TEXT NOT NULL, member_id INTEGER NOT NULL, game TEXT NOT NULL, difficulty TEXT NOT NULL DEFAULT '', deal TEXT NOT NULL DEFAULT '',
    key TEXT NOT NULL, started_at INTEGER NOT NULL, finished_at INTEGER, cost INTEGER NOT NULL DEFAULT 0, score INTEGER NOT NULL DEFAULT 0,
    reward INTEGER NOT NULL DEFAULT 0, mark TEXT NOT NULL DEFAULT '', answer TEXT NOT NULL DEFAULT '{}',
    UNIQUE (member_id, key));
  CREATE INDEX game_round_game ON game_round (game, score);
  CREATE INDEX game_round_member ON game_round (member_id, finished_at);
  CREATE INDEX game_round_own ON game_round (member_id, game);
  CREATE INDEX game_round_time ON game_round (finished_at, member_id);
`
