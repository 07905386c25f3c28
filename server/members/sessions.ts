/** Who is logged in: access tokens for the calls, refresh tokens for the next access token. Only their hashes are kept. */
import { createHash, randomBytes } from 'node:crypto'
import { REFUSED } from '@/api/codes'
import { defineFamily, devOnly, refuse, type Database, type Values } from '../family'
import { isMadeUp, type Member } from './members'
import { noteVisit } from './sample-members'

const ACCESS_LIFE = 7 * 24 * 3600
const REFRESH_LIFE = 60 * 24 * 3600
/** The app may refresh from several places at once: all of them must succeed. */
const USED_REFRESH_GRACE = 60

export interface Tokens {
  token: string
  refresh_token: string
  /** Seconds. */
  expires_in: number
}

const hashOf = (token: string) => createHash('sha256').update(token).digest('base64url')
const readable = (record: object) => Buffer.from(JSON.stringify(record)).toString('base64url')

/** Three parts with dots between, the shape by which the app knows a token; the last one is what cannot be guessed. */
function newAccessToken(memberId: number, now: number): string {
  const seconds = Math.floor(now / 1000)
  return [
    readable({ typ: 'JWT' }),
    readable({ sub: String(memberId), user_id: memberId, iat: seconds, exp: seconds + ACCESS_LIFE }),
    randomBytes(32).toString('base64url'),
  ].join('.')
}

/** `login` names the device's login, so that a logout ends all tokens that came from it. */
export function startSession(db: Database, memberId: number, now: number, login = randomBytes(12).toString('base64url')): Tokens {
  const token = newAccessToken(memberId, now)
  const refresh_token = randomBytes(32).toString('base64url')
  noteVisit(db, memberId, now)
  db.transaction(() => {
    // Longer than they are good for: a logout with a token that has ended still ends the login it came from.
    db.run('DELETE FROM session_token WHERE ends_at < :since', { since: now - REFRESH_LIFE * 1000 })
    db.insert('session_token', { hash: hashOf(token), kind: 'access', login, member_id: memberId, ends_at: now + ACCESS_LIFE * 1000 })
    db.insert('session_token', {
      hash: hashOf(refresh_token),
      kind: 'refresh',
      login,
      member_id: memberId,
      ends_at: now + REFRESH_LIFE * 1000,
    })
  })
  return { token, refresh_token, expires_in: ACCESS_LIFE }
}

interface TokenRow {
  login: string
  member_id: number
}

const findToken = (db: Database, token: string, kind: 'access' | 'refresh', now: number) =>
  db.one<TokenRow>('SELECT login, member_id FROM session_token WHERE hash = :hash AND kind = :kind AND ends_at > :now', {
    hash: hashOf(token),
    kind,
    now,
  })

export const memberOf = (db: Database, token: string, now: number): number | undefined => findToken(db, token, 'access', now)?.member_id

export function refreshSession(db: Database, refreshToken: string, now: number): Tokens & { memberId: number } {
  const found = findToken(db, refreshToken, 'refresh', now) ?? refuse(REFUSED.loginMissing, '登录已过期，请重新登录', 401)
  db.run('UPDATE session_token SET ends_at = MIN(ends_at, :grace) WHERE hash = :hash', {
    hash: hashOf(refreshToken),
    grace: now + USED_REFRESH_GRACE * 1000,
  })
  return { memberId: found.member_id, ...startSession(db, found.member_id, now, found.login) }
}

const loginOf = (db: Database, token: string) =>
  db.value<string>('SELECT login FROM session_token WHERE hash = :hash', { hash: hashOf(token) }) ?? ''

type Ended = (memberId: number) => void
const listeners = new WeakMap<Database, Ended>()

/** Tells at once when one of a member's sessions has ended, for what stays open longer than a call. */
export const onSessionEnd = (db: Database, tell: Ended) => void listeners.set(db, tell)

function end(db: Database, condition: string, values: Values): void {
  const ended = db.all<{ member_id: number }>(`DELETE FROM session_token WHERE ${condition} RETURNING member_id`, values)
  for (const memberId of new Set(ended.map(({ member_id }) => member_id))) listeners.get(db)?.(memberId)
}

export const endSession = (db: Database, token: string) => end(db, 'login = :login', { login: loginOf(db, token) })

/** After a change of the password only the device that made it stays logged in. */
export const endOtherSessions = (db: Database, memberId: number, token: string) =>
  end(db, 'member_id = :memberId AND login <> :login', { memberId, login: loginOf(db, token) })

/** The data may come from a time of developing, with logins of made-up members that would still be good. */
export function endMadeUpSessions(db: Database): void {
  const members = db.all<Pick<Member, 'id' | 'invite_code'>>(
    'SELECT id, invite_code FROM member WHERE id IN (SELECT member_id FROM session_token)',
  )
  for (const { id } of members.filter(isMadeUp)) end(db, 'member_id = :id', { id })
}

export default defineFamily({
  tables: `
    CREATE TABLE session_token (hash TEXT PRIMARY KEY, kind TEXT NOT NULL, login TEXT NOT NULL, member_id INTEGER NOT NULL, ends_at INTEGER NOT NULL);
    CREATE INDEX session_login ON session_token (login);
    CREATE INDEX session_member ON session_token (member_id);
  `,
  personal: { session_token: (db, memberId) => endOtherSessions(db, memberId, '') },
  siteRoutes: {
    /** Lets a test see what the app does when its access token is no longer good. */
    'POST /test/expire-tokens': devOnly(({ db, input, now }) => ({
      expired: db.run("UPDATE session_token SET ends_at = :now WHERE kind = 'access' AND member_id = :id", {
        id: input.id('member_id'),
        now,
      }).changes,
    })),
  },
})
