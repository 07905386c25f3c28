/** What creators send to take part in an announcement, and what came of it, as it is kept. */
import type { RowOf } from '../family'

export interface Application extends RowOf<typeof TABLES, 'announcement_application'> {
  /** What the creator wrote about themselves, and the card they chose, as JSON. */
  message: string
  /** Set aside in the announcement's budget, in fen. */
  held: number
  /** What came of it in money, in fen, with the level's share. */
  paid: number
  /** Why it was refused, or what the work still lacks. */
  remark: string
  /** 1 pictures and text, 2 video, 0 before the work is there. */
  content_type: number
  /** How often the writer has sent the work back. */
  sent_back: number
  /** When the brand will have decided, while it must. */
  due_at: number | null
}

export const TABLES = `
  CREATE TABLE announcement_application (
    id INTEGER PRIMARY KEY AUTOINCREMENT, announcement_id INTEGER NOT NULL, member_id INTEGER NOT NULL,
    card_platform TEXT NOT NULL, card_platform_name TEXT NOT NULL, message TEXT NOT NULL DEFAULT '{}', status INTEGER NOT NULL,
    held INTEGER NOT NULL, paid INTEGER NOT NULL DEFAULT 0, remark TEXT NOT NULL DEFAULT '', content_url TEXT NOT NULL DEFAULT '',
    content_screenshot TEXT NOT NULL DEFAULT '', content_type INTEGER NOT NULL DEFAULT 0, sent_back INTEGER NOT NULL DEFAULT 0, due_at INTEGER,
    created_at INTEGER NOT NULL, changed_at INTEGER NOT NULL, UNIQUE (member_id, announcement_id));
  CREATE INDEX announcement_application_of ON announcement_application (announcement_id);
  CREATE INDEX announcement_application_due ON announcement_application (due_at) WHERE due_at IS NOT NULL;
`
