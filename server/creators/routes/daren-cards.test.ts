/*
 * Plays a member who keeps cards and contacts over HTTP, against one server that both tests share.
 * The first test runs once for each of the two paths and follows the entries from an empty list
 * through adding, changing and deleting to a second member's tries, so its steps must stay in this
 * order. The second looks at how a sent card differs from the one that is read.
 */
import { afterAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { POTTERY_ANALYST, TEA_HOUSE_MANAGER } from '../../samples/members'
import { openServer, uploaded } from '../../testing'

const server = await openServer()
afterAll(server.close)

const card = { nickname: '慢慢走', platform: 'tieba', card_url: 'https://example.com/me', extra_data: { price: 9.9, tags: ['茶'] } }
const contact = { name: '宋知予', phone: '13900000101' }

// The last two columns are the name of the picture field and a change that spoils the entry: a
// nickname of one space counts as none, and the phone starts with 2.
it.each([
  ['/daren-cards', card, 'avatar_url', { nickname: ' ' }],
  ['/contacts', contact, 'avatar', { phone: '23900000101' }],
])('keeps one default entry under %s, and each for its member alone', async (path, entry, picture, wrong) => {
  const member = server.logIn()
  const defaults = async () => (await member.get(path)).list.map(({ id, is_default }: Record<string, number>) => [id, !!is_default])
  expect(await member.get(path)).toEqual({ list: [] })
  const wish = { ...entry, [picture]: uploaded('https://site.example'), idempotency_key: 'a' }
  const first = await member.post(path, wish)
  // The answer got lost: the same wish gets it again.
  expect(await member.post(path, wish)).toEqual(first)
  const second = await member.post(path, { ...entry, is_default: 1 })
  expect(await defaults()).toEqual([
    [second.id, true],
    [first.id, false],
  ])

  // A body without a picture leaves the stored one.
  expect(await member.put(`${path}/${first.id}`, { ...entry, is_default: true })).toEqual({ ...first, is_default: first.is_default })
  await expect(member.put(`${path}/${first.id}`, { ...entry, ...wrong })).rejects.toMatchObject({ code: REFUSED.badEntry })
  await member.delete(`${path}/${first.id}`)
  expect(await defaults()).toEqual([[second.id, true]])
  // Deleted since, it is added anew, not only said to be there.
  const anew = await member.post(path, wish)
  expect(await defaults()).toContainEqual([anew.id, false])

  // The second entry still exists here, so it is its owner alone that makes these calls fail.
  const other = server.logIn(POTTERY_ANALYST)
  for (const call of [other.get, other.delete, (at: string) => other.put(at, entry), (at: string) => other.post(`${at}/default`)])
    await expect(call(`${path}/${second.id}`)).rejects.toMatchObject({ code: REFUSED.notThere })
})

it('reads a card as lists and forms do', async () => {
  const member = server.logIn(TEA_HOUSE_MANAGER)
  await expect(member.post('/daren-cards', { ...card, card_url: 'javascript:alert(1)' })).rejects.toThrow('http')
  // The sent platform tieba comes back as dianping, the fan count under two names, and the missing
  // description as ''. is_default is 1 although the body does not ask for it.
  expect(await member.post('/daren-cards', { ...card, fans_count: 1500 })).toMatchObject({
    platform: 'dianping',
    fans_count: 1500,
    followers: 1500,
    is_default: 1,
    extra_data: { price: 9.9, tags: ['茶'], description: '' },
  })
})
