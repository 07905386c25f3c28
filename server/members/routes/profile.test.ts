/*
 * Checks what the profile route accepts as birthday, email and nickname, using three different
 * sample members on one shared server. Changes stay in the database, and the email check relies on
 * this: the address saved by the first member is the one the second is refused.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { ACCOUNT_REFUSED } from '@/api/codes/account'
import { TEA_HOUSE_ANALYST, TEA_HOUSE_MANAGER, TEA_HOUSE_OWNER } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

it('keeps only what can be true in a profile', async () => {
  const member = server.logIn(TEA_HOUSE_MANAGER)
  // 2000 was a leap year, so 29 February is a real date; 31 February below is none, though it has
  // the right form.
  expect(await member.put('/user/profile', { birthday: '2000-02-29', email: 'zhixia@example.com' })).toMatchObject({
    birthday: '2000-02-29',
    email: 'zhixia@example.com',
  })
  await expect(member.put('/user/profile', { birthday: '2001-02-31' })).rejects.toMatchObject({ code: REFUSED.badEntry })
  const other = server.logIn(TEA_HOUSE_OWNER)
  const take = (email: string) => other.put('/user/profile', { email })
  // The same address in other capitals counts as taken.
  await expect(take('ZhiXia@example.com')).rejects.toMatchObject({ code: ACCOUNT_REFUSED.inUse })
  // Free or taken, each answer tells something.
  for (let i = 1; i < 5; i++) await take(`${i}@example.com`)
  // The refused address and the four accepted ones make five tries, so the sixth is over the
  // limit. Sending the current address again still passes, since it changes nothing.
  await expect(take('5@example.com')).rejects.toMatchObject({ code: REFUSED.overLimit })
  await take('4@example.com')
})

it('lets nobody pass for the app by their name', async () => {
  const member = server.logIn(TEA_HOUSE_ANALYST)
  const rename = async (nickname: string) => (await member.put('/user/profile', { nickname })).nickname
  // Variants in width, script, look-alike letters, spacing and invisible characters must all be
  // recognised. The name is given to `expect` as its message, so a failure tells which one got
  // through.
  for (const name of [
    'Pembrik 官方客服',
    '系统 通知',
    'ＰＥＭＢＲＩＫ',
    '官\u200b方·小鸭',
    '官\u3164方',
    '系統通知',
    'Pеmbrík',
    'PEMBRlK',
    'ᴘᴇᴍʙʀɪᴋ',
    '🅿embrik',
    'ᏢꭼᎷbrik',
    'P€mbrik',
    'Pembr!k',
    'Pe|mbrik',
  ])
    await expect(rename(name), name).rejects.toMatchObject({ code: REFUSED.badEntry })
  // Direction marks are removed instead of refused when the rest is an ordinary name.
  expect(await rename('\u202e小\u2066鸭')).toBe('小鸭')
})
