/**
 * Logins through the phone's host. Here a stand-in plays the host: it hands out codes for made-up accounts, and only
 * codes from its own hand are believed. A deployment without provider settings has no such login.
 */
import { randomBytes } from 'node:crypto'
import { REFUSED } from '@/api/codes'
import { defineFamily, devOnly, refuse, type Call, type Database } from '../family'

export type Host = 'wechat' | 'apple'
const LIFE = 5 * 60_000

/** Who logged in, and the key with which the host seals what it tells of them from then on. */
export interface HostLogin {
  account: string
  session_key: string
}

/** The login for which the code was given out; a code counts once. */
export function takeHostLogin({ db, now, mode }: Pick<Call, 'db' | 'now' | 'mode'>, host: Host, code: string): HostLogin | undefined {
  if (mode === 'production') refuse(REFUSED.notOpen, host === 'wechat' ? '微信登录未配置' : 'Apple 登录未配置')
  const found = db.one<HostLogin>('SELECT account, session_key FROM host_code WHERE code = :code AND host = :host AND ends_at > :now', {
    code,
    host,
    now,
  })
  db.run('DELETE FROM host_code WHERE code = :code OR ends_at <= :now', { code, now })
  return found
}

export const takeHostAccount = (call: Pick<Call, 'db' | 'now' | 'mode'>, host: Host, code: string): string | undefined =>
  takeHostLogin(call, host, code)?.account

/** What we know of the host on the member's phone, until its next login. */
export const keepHostSession = (db: Database, memberId: number, { account, session_key }: HostLogin) =>
  void db.run('INSERT OR REPLACE INTO host_session VALUES (:memberId, :account, :session_key)', { memberId, account, session_key })

export const hostSessionOf = (db: Database, memberId: number) =>
  db.one<HostLogin>('SELECT account, session_key FROM host_session WHERE member_id = :memberId', { memberId })

/** Each login brings a new key, which the host remembers by itself. */
export function giveHostCode(db: Database, host: Host, account: string, now: number): string {
  const [code, session_key] = [randomBytes(24).toString('base64url'), randomBytes(16).toString('base64')]
  db.insert('host_code', { code, host, account, session_key, ends_at: now + LIFE })
  if (host === 'wechat') db.run('INSERT OR REPLACE INTO host_key VALUES (:account, :session_key)', { account, session_key })
  return code
}

/** With what the stand-in seals what it tells of an account. */
export const hostKeyOf = (db: Database, account: string, now: number): string => {
  const read = () => db.value<string>('SELECT session_key FROM host_key WHERE account = :account', { account })
  return read() ?? (giveHostCode(db, 'wechat', account, now), read()!)
}

export default defineFamily({
  tables: `
    CREATE TABLE host_code (
      code TEXT PRIMARY KEY, host TEXT NOT NULL, account TEXT NOT NULL, ends_at INTEGER NOT NULL, session_key TEXT NOT NULL DEFAULT '');
    CREATE TABLE host_key (account TEXT PRIMARY KEY, session_key TEXT NOT NULL);
    CREATE TABLE host_session (member_id INTEGER PRIMARY KEY, account TEXT NOT NULL, session_key TEXT NOT NULL);
  `,
  personal: { host_session: 'delete' },
  siteRoutes: {
    /** What the phone's own login dialog would do: `account` names who taps "allow". */
    'POST /dev/host-login': devOnly(({ db, input, now }) => ({
      code: giveHostCode(db, input.oneOf('host', ['wechat', 'apple']), input.text('account', 'local', 60), now),
    })),
  },
})
