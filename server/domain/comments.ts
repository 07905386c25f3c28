/** What members answer to a post. Its comments are one thread, wherever they show. */
import { defineFamily } from '../family'

export default defineFamily({
  tables: `
    CREATE TABLE comment (
      id INTEGER PRIMARY KEY AUTOINCREMENT, post_id INTEGER NOT NULL, parent_id INTEGER NOT NULL DEFAULT 0, member_id INTEGER NOT NULL,
      content TEXT NOT NULL, images TEXT NOT NULL DEFAULT '[]', pinned INTEGER NOT NULL DEFAULT 0, created_at INTEGER NOT NULL);
    CREATE INDEX comment_post ON comment (post_id, created_at);
    CREATE TABLE comment_like (comment_id INTEGER NOT NULL, member_id INTEGER NOT NULL, PRIMARY KEY (comment_id, member_id));
  `,
})
