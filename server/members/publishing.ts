/** What members may publish at the moment. The back office closes a kind, or all, and says why. */
import { REFUSED } from '@/api/codes'
import { defineFamily, refuse, type Database } from '../family'

type Kind = 'community' | 'task_comment' | 'exchange_review' | 'trial_review'
type Config = Record<Kind | 'ugc_enabled', number> & { notice: string }

export const publishingConfig = (db: Database) =>
  db.one<Config>('SELECT ugc_enabled, community, task_comment, exchange_review, trial_review, notice FROM ugc_config')!

/** The app asks first, but may not have heard yet. */
export function needOpen(db: Database, kind: Kind): void {
  const config = publishingConfig(db)
  if (!config.ugc_enabled || !config[kind]) refuse(REFUSED.notOpen, config.notice || '发布功能暂未开放')
}

export default defineFamily({
  tables: `CREATE TABLE ugc_config (
    id INTEGER PRIMARY KEY, ugc_enabled INTEGER NOT NULL, community INTEGER NOT NULL, task_comment INTEGER NOT NULL,
    exchange_review INTEGER NOT NULL, trial_review INTEGER NOT NULL, notice TEXT NOT NULL)`,
  firstData: () => ({
    ugc_config: [{ id: 1, ugc_enabled: 1, community: 1, task_comment: 1, exchange_review: 1, trial_review: 1, notice: '' }],
  }),
})
