import { randomBytes, scrypt, timingSafeEqual } from 'node:crypto'
import { promisify } from 'node:util'
import type { Database } from '../database'
import { waitingLine } from '../shared/waiting-line'
import { tryPassword } from './tries'

/** A member's id, or the address of whoever tries to log in: members don't wait behind those. */
type Asker = number | string
const [members, strangers] = [waitingLine(1, 10), waitingLine(1, 10)]
const hash = promisify(scrypt) as (password: string, salt: Buffer, length: number) => Promise<Buffer>
const derive = (who: Asker, password: string, salt: Buffer) =>
  (typeof who === 'number' ? members : strangers)(String(who), () => hash(password, salt, 32))

/** Salt and hash in one text. */
export async function hashPassword(who: Asker, password: string, salt = randomBytes(16)): Promise<string> {
  return `${salt.toString('base64url')}.${(await derive(who, password, salt)).toString('base64url')}`
}

/** Takes its time for an unknown member too, so that the time tells nothing. */
export async function isPassword(who: Asker, password: string, stored: string | null | undefined): Promise<boolean> {
  const [salt = '', storedHash = ''] = (stored ?? 'AAAAAAAAAAAAAAAAAAAAAA.').split('.')
  const found = await derive(who, password, Buffer.from(salt, 'base64url'))
  const expectedHash = Buffer.from(storedHash, 'base64url')
  return expectedHash.length === found.length && timingSafeEqual(expectedHash, found)
}

/**
 * For a change of the password. Whoever made it and never got the answer sends the former one once more: that the new one is right by now
 * proves them just as well. Each of the two counts as a try.
 */
export async function tryEach(db: Database, subject: string, memberId: number, passwords: string[], stored: string, now: number) {
  let passed: boolean | 'locked' = false
  for (const password of new Set(passwords)) passed ||= await tryPassword(db, subject, () => isPassword(memberId, password, stored), now)
  return passed
}
