import { randomBytes, scrypt, timingSafeEqual } from 'node:crypto'
import { promisify } from 'node:util'
import { waitingLine } from '../shared/waiting-line'

const inLine = waitingLine(2, 100)
const hash = promisify(scrypt) as (password: string, salt: Buffer, length: number) => Promise<Buffer>
const derive = (password: string, salt: Buffer) => inLine(() => hash(password, salt, 32))

/** Salt and hash in one text. */
export async function hashPassword(password: string, salt = randomBytes(16)): Promise<string> {
  return `${salt.toString('base64url')}.${(await derive(password, salt)).toString('base64url')}`
}

/** Takes its time for an unknown member too, so that the time tells nothing. */
export async function isPassword(password: string, stored: string | null | undefined): Promise<boolean> {
  const [salt = '', kept = ''] = (stored ?? 'AAAAAAAAAAAAAAAAAAAAAA.').split('.')
  const found = await derive(password, Buffer.from(salt, 'base64url'))
  const wanted = Buffer.from(kept, 'base64url')
  return wanted.length === found.length && timingSafeEqual(wanted, found)
}
