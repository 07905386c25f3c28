/**
 * Logins through the phone's host. Here a stand-in plays the host: it hands out codes for made-up accounts, and only
 * codes from its own hand are believed. A deployment without provider settings has no such login.
 */
import { randomBytes } from 'node:crypto'
import { defineFamily, devOnly, refuse, type Call, type Database } from '../family'

export type Host = 'wechat' | 'apple'
const LIFE = 5 * 60_000

/** The account for which the code was given out; a code counts once. */
export function takeHostAccount({ db, now, mode }: Pick<Call, 'db' | 'now' | 'mode'>, host: Host, code: string): string | undefined {
  if (mode === 'production') refuse(80002, host === 'wechat' ? '微信登录未配置' : 'Apple 登录未配置')
  const found = db.one<{ account: string }>('SELECT account FROM host_code WHERE code = :code AND host = :host AND ends_at > :now', {
    code,
    host,
    now,
  })
  db.run('DELETE FROM host_code WHERE code = :code OR ends_at <= :now', { code, now })
  return found?.account
}

export function giveHostCode(db: Database, host: Host, account: string, now: number): string {
  const code = randomBytes(24).toString('base64url')
  db.insert('host_code', { code, host, account, ends_at: now + LIFE })
  return code
}

export default defineFamily({
  tables: 'CREATE TABLE host_code (code TEXT PRIMARY KEY, host TEXT NOT NULL, account TEXT NOT NULL, ends_at INTEGER NOT NULL)',
  siteRoutes: {
    /** What the phone's own login dialog would do: `account` names who taps "allow". */
    'POST /dev/host-login': devOnly(({ db, input, now }) => ({
      code: giveHostCode(db, input.oneOf('host', ['wechat', 'apple']), input.text('account', 'local', 60), now),
    })),
  },
})
