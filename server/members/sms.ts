/** One-time codes that prove a phone number. */
import { createHash, randomInt } from 'node:crypto'
import { isMobile } from '@/utils/phone'
import { defineFamily, devOnly, refuse, type Call, type Database } from '../family'

const LIFE = 5 * 60_000
const PAUSE = 60_000
const TRIES = 5
/** What one address may have sent: many members can share one, but nobody needs forty codes. */
const SENDER_MOST = 20
const SENDER_SPAN = 15 * 60_000
/** A new code gives new tries; without this limit somebody could go on guessing for days. */
const SENDER_GUESSES = 15

/** No message leaves this machine: while developing, the last ones can be read here. */
const outboxes = new WeakMap<Database, { phone: string; text: string }[]>()
export const outboxOf = (db: Database) => outboxes.get(db) ?? []

export function sendText(db: Database, phone: string, text: string): void {
  outboxes.set(db, [{ phone, text }, ...outboxOf(db)].slice(0, 20))
}

const hashOf = (phone: string, code: string) => createHash('sha256').update(`${phone}:${code}`).digest('base64url')

export function sendCode({ db, mode, now, ip }: Call, phone: string): void {
  if (!isMobile(phone)) refuse(80004, '请输入正确的手机号')
  const last = db.one<{ sent_at: number }>('SELECT sent_at FROM sms_code WHERE phone = :phone', { phone })
  if (last && now - last.sent_at < PAUSE) refuse(80003, '验证码已发送，请稍后再试')
  if (mode === 'production') refuse(80002, '短信服务暂未开通')
  const sent = db.value<number>('SELECT COUNT(*) FROM sms_sender WHERE ip = :ip AND sent_at > :since', {
    ip,
    since: now - SENDER_SPAN,
  })!
  if (sent >= SENDER_MOST) refuse(80003, '当前网络获取验证码太频繁，请15分钟后再试')
  db.insert('sms_sender', { ip, sent_at: now })
  const code = String(randomInt(1_000_000)).padStart(6, '0')
  db.run('INSERT OR REPLACE INTO sms_code (phone, hash, sent_at, tries) VALUES (:phone, :hash, :now, 0)', {
    phone,
    hash: hashOf(phone, code),
    now,
  })
  const text = `【Pembrik】验证码 ${code}，5 分钟内有效。`
  sendText(db, phone, text)
  if (mode === 'development') console.log(`SMS to ${phone}: ${text}`)
}

/** Accepts the code that was sent to this number once, then never again. Otherwise says what is wrong with it. */
export function codeProblem({ db, ip, now }: Pick<Call, 'db' | 'ip' | 'now'>, phone: string, code: string): string | undefined {
  const guesses = db.value<number>('SELECT COUNT(*) FROM sms_guess WHERE ip = :ip AND at > :since', {
    ip,
    since: now - SENDER_SPAN,
  })!
  if (guesses >= SENDER_GUESSES) return '错误次数太多，请15分钟后再试'
  const { changes } = db.run('DELETE FROM sms_code WHERE phone = :phone AND hash = :hash AND sent_at > :oldest AND tries < :TRIES', {
    phone,
    hash: hashOf(phone, code),
    oldest: now - LIFE,
    TRIES,
  })
  if (changes) return undefined
  db.insert('sms_guess', { ip, at: now })
  db.run('UPDATE sms_code SET tries = tries + 1 WHERE phone = :phone', { phone })
  const { tries = 0 } = db.one<{ tries: number }>('SELECT tries FROM sms_code WHERE phone = :phone', { phone }) ?? {}
  return tries < TRIES ? '验证码错误或已过期' : '错误次数太多，请重新获取验证码'
}

export default defineFamily({
  tables: `
    CREATE TABLE sms_code (phone TEXT PRIMARY KEY, hash TEXT NOT NULL, sent_at INTEGER NOT NULL, tries INTEGER NOT NULL);
    CREATE TABLE sms_sender (ip TEXT NOT NULL, sent_at INTEGER NOT NULL);
    CREATE INDEX sms_sender_ip ON sms_sender (ip, sent_at);
    CREATE TABLE sms_guess (ip TEXT NOT NULL, at INTEGER NOT NULL);
    CREATE INDEX sms_guess_ip ON sms_guess (ip, at);
  `,
  passTime(db, now) {
    db.run('DELETE FROM sms_sender WHERE sent_at <= :since', { since: now - SENDER_SPAN })
    db.run('DELETE FROM sms_guess WHERE at <= :since', { since: now - SENDER_SPAN })
  },
  siteRoutes: {
    'GET /dev/outbox': devOnly(({ db }) => outboxOf(db)),
  },
})
