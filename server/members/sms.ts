/** One-time codes that prove a phone number. */
import { createHash, randomInt, randomUUID } from 'node:crypto'
import { REFUSED } from '@/api/codes'
import { isMobile } from '@/utils/phone'
import { asksForEnglish } from '../answer-language'
import { defineFamily, devOnly, refuse, type Call, type Database } from '../family'

const LIFE = 5 * 60_000
const PAUSE = 60_000
const SPAN = 15 * 60_000
/** Wrong codes from one address for one number, so that nobody elsewhere locks its member out: for each code sent, and in all. */
const TRIES = 5
const GUESSES = 15
/** The same from all addresses, for each code: whoever has many of them could else guess it. */
const TRIES_OF_ALL = 20
/** What one address may have sent at once, or guess: a whole campus can share one. */
const SENDER_MOST = 300
/** Beyond that a code has to wait for its turn. One that is used gives its place back at once. */
const TURN = SPAN / SENDER_MOST

/** No message leaves this machine: while developing, the last ones can be read here. */
const outboxes = new WeakMap<Database, { phone: string; text: string }[]>()
export const outboxOf = (db: Database) => outboxes.get(db) ?? []

export function sendText(db: Database, phone: string, text: string): void {
  outboxes.set(db, [{ phone, text }, ...outboxOf(db)].slice(0, 20))
}

const FROM_HERE = 'ip = :ip AND phone = :phone'

const hashOf = (phone: string, code: string) => createHash('sha256').update(`${phone}:${code}`).digest('base64url')

export function sendCode({ db, mode, now, ip, headers }: Call, phone: string): void {
  if (!isMobile(phone)) refuse(REFUSED.badEntry, '请输入正确的手机号')
  const last = db.one<{ sent_at: number }>("SELECT sent_at FROM sms_code WHERE phone = :phone AND used_with = ''", { phone })
  if (last && now - last.sent_at < PAUSE) refuse(REFUSED.tooOften, '验证码已发送，请稍后再试')
  if (mode === 'production') refuse(REFUSED.notOpen, '短信服务暂未开通')
  const busyUntil = Math.max(now, db.value<number>('SELECT busy_until FROM sms_sender WHERE ip = :ip', { ip }) ?? 0) + TURN
  // One machine can ask for any number of codes. It is told to everybody alike: else it would learn whose number belongs to a member.
  if (busyUntil > now + SPAN) refuse(REFUSED.tooOften, '这个网络要的验证码太多了，过几秒再试，或者关掉 Wi-Fi 用流量')
  db.run('INSERT OR REPLACE INTO sms_sender VALUES (:ip, :busyUntil)', { ip, busyUntil })
  const code = String(randomInt(1_000_000)).padStart(6, '0')
  db.run('INSERT OR REPLACE INTO sms_code (phone, hash, sent_at) VALUES (:phone, :hash, :now)', {
    phone,
    hash: hashOf(phone, code),
    now,
  })
  const text = asksForEnglish(headers['accept-language'])
    ? `[Pembrik] Your code is ${code}. It works for 5 minutes.`
    : `【Pembrik】验证码 ${code}，5 分钟内有效。`
  sendText(db, phone, text)
  if (mode === 'development') console.log(`SMS to ${phone}: ${text}`)
}

/**
 * Accepts the code that was sent to this number once, then never again. Only the very same call may come again with it, as its answer may
 * have got lost: that is told by the call's own key. Otherwise says what is wrong with the code.
 */
export function codeProblem({ db, ip, now, input, address }: Call, phone: string, code: string): string | undefined {
  const ownCall = `${address} ${input.text('idempotency_key', '', 200) || randomUUID()}`
  const guesses = (where: string, since: number) =>
    db.value<number>(`SELECT COUNT(*) FROM sms_guess WHERE ${where} AND at >= :since`, { phone, ip, since })!
  const lately = now - SPAN + 1
  if (guesses(FROM_HERE, lately) >= GUESSES) return '错误次数太多，请15分钟后再试'
  // Where somebody guesses at many numbers, the others there still get in, if they type their code without a mistake.
  const isGuessing = guesses('ip = :ip', lately) >= SENDER_MOST
  const sent = db.one<{ hash: string; sent_at: number; used_with: string }>('SELECT * FROM sms_code WHERE phone = :phone', { phone })
  const isUsedUp = () =>
    !!sent && (guesses(FROM_HERE, sent.sent_at) >= (isGuessing ? 1 : TRIES) || guesses('phone = :phone', sent.sent_at) >= TRIES_OF_ALL)
  if (sent?.hash === hashOf(phone, code) && sent.sent_at > now - LIFE && ['', ownCall].includes(sent.used_with) && !isUsedUp()) {
    if (sent.used_with) return undefined
    db.run('UPDATE sms_code SET used_with = :ownCall WHERE phone = :phone', { phone, ownCall })
    db.run('UPDATE sms_sender SET busy_until = busy_until - :turn WHERE ip = :ip', { ip, turn: TURN })
    return undefined
  }
  if (sent || !isGuessing) db.insert('sms_guess', { ip, phone, at: now })
  return isUsedUp() ? '错误次数太多，请重新获取验证码' : '验证码错误或已过期'
}

export default defineFamily({
  tables: `
    CREATE TABLE sms_code (phone TEXT PRIMARY KEY, hash TEXT NOT NULL, sent_at INTEGER NOT NULL, used_with TEXT NOT NULL DEFAULT '');
    CREATE TABLE sms_sender (ip TEXT PRIMARY KEY, busy_until INTEGER NOT NULL);
    CREATE TABLE sms_guess (ip TEXT NOT NULL, phone TEXT NOT NULL, at INTEGER NOT NULL);
    CREATE INDEX sms_guess_ip ON sms_guess (ip, at);
    CREATE INDEX sms_guess_phone ON sms_guess (phone, at);
  `,
  passTime(db, now) {
    db.run('DELETE FROM sms_sender WHERE busy_until <= :now', { now })
    db.run('DELETE FROM sms_guess WHERE at <= :since', { since: now - SPAN })
    db.run('DELETE FROM sms_code WHERE sent_at <= :since', { since: now - SPAN })
  },
  siteRoutes: {
    'GET /dev/outbox': devOnly(({ db }) => outboxOf(db)),
  },
})
