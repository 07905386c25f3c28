/**
 * Steps of a day. The phone's host counts them and seals them with the key of its login: the app only carries them, and
 * nothing that it says of them itself is believed.
 */
import { createCipheriv, createDecipheriv, randomBytes } from 'node:crypto'
import { STEPS_REFUSED } from '@/api/codes/steps'
import { defineFamily, refuse, type Database } from '../family'
import { hostKeyOf, hostSessionOf } from './host-accounts'
import { dayText, startOfDay } from '../time'

interface HostSteps {
  /** `timestamp` in seconds, some moment of the day. */
  stepInfoList: { timestamp: number; step: number }[]
}
export interface Sealed {
  encryptedData: string
  iv: string
}

const bytes = (text: string) => Buffer.from(text, 'base64')

function unseal(key: string, { encryptedData, iv }: Sealed): HostSteps['stepInfoList'] | undefined {
  try {
    const cipher = createDecipheriv('aes-128-cbc', bytes(key), bytes(iv))
    const { stepInfoList } = JSON.parse(cipher.update(encryptedData, 'base64', 'utf8') + cipher.final('utf8')) as Partial<HostSteps>
    return stepInfoList
  } catch {
    // Sealed with another key, or changed on the way.
    return undefined
  }
}

/** What the host would answer to the app, had its account walked so many steps today. */
export function sealSteps(db: Database, account: string, steps: number, now: number): Sealed {
  const iv = randomBytes(16)
  const cipher = createCipheriv('aes-128-cbc', bytes(hostKeyOf(db, account, now)), iv)
  const hostSteps: HostSteps = { stepInfoList: [{ timestamp: startOfDay(now) / 1000, step: steps }] }
  return { encryptedData: cipher.update(JSON.stringify(hostSteps), 'utf8', 'base64') + cipher.final('base64'), iv: iv.toString('base64') }
}

/** Undefined when none were synced on that day. */
export const stepsOn = (db: Database, memberId: number, day: string): number | undefined =>
  db.value<number | null>('SELECT MAX(steps) FROM day_steps WHERE member_id = :memberId AND day = :day', { memberId, day }) ?? undefined

export function takeSteps(db: Database, memberId: number, sealed: Sealed, now: number): number {
  const session = hostSessionOf(db, memberId)
  const hostSteps = session && unseal(session.session_key, sealed)
  if (!hostSteps) refuse(STEPS_REFUSED.sessionOver, '微信会话已过期，请再试一次')
  const day = dayText(now)
  const steps = hostSteps.find(({ timestamp }) => dayText(timestamp * 1000) === day)?.step
  if (steps === undefined) refuse(STEPS_REFUSED.notYet, '微信运动今天的步数尚未更新')
  // The steps of one phone bring something to one member.
  const { changes } = db.run(
    `INSERT INTO day_steps VALUES (:account, :day, :memberId, :steps)
    ON CONFLICT (account, day) DO UPDATE SET steps = MAX(steps, excluded.steps) WHERE member_id = :memberId`,
    { account: session!.account, day, memberId, steps },
  )
  if (!changes) refuse(STEPS_REFUSED.taken, '这个微信今天的步数已经记在另一个账号上')
  return stepsOn(db, memberId, day)!
}

export default defineFamily({
  tables: `
    CREATE TABLE day_steps (
      account TEXT NOT NULL, day TEXT NOT NULL, member_id INTEGER NOT NULL, steps INTEGER NOT NULL, PRIMARY KEY (account, day));
    CREATE INDEX day_steps_member ON day_steps (member_id, day);
  `,
  personal: { day_steps: 'delete' },
})
