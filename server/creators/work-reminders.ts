/** Who was reminded of work that is due soon: each due day is mentioned once, also when work came back and got another. */
import { defineFamily, type Database } from '../family'

/** Answers whether it is the first time. `since` tells the due days of one application apart. */
export const remindsFirst = (db: Database, applicationId: number, since: number): boolean =>
  !!db.run('INSERT OR IGNORE INTO work_reminder VALUES (:applicationId, :since)', { applicationId, since }).changes

export default defineFamily({
  tables: 'CREATE TABLE work_reminder (application_id INTEGER NOT NULL, since INTEGER NOT NULL, PRIMARY KEY (application_id, since))',
})
