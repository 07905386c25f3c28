import { expect, it } from 'vitest'
import { callHook, openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { useVote } from './useVote'

it.each([
  ['does not exist', fail(404, '这个投票已经不在了'), 'missing'],
  ['did not load', fail(500, '服务器开小差了'), 'error'],
])('tells a vote that %s from the other kind', async (_, answer, state) => {
  platform.api({ 'GET /vote/7': answer })
  const { model } = await openModel(useVote)
  await model.open('7')
  expect([model.state.value, model.isReal.value]).toEqual([state, false])
})

it('counts a vote of which the server only says that it was taken', async () => {
  saveSession('token', { id: 1 })
  const options = [1, 2].map((n) => ({ id: `tea-${n}`, name: `${n}`, votes: `${n}`, percent: 0 }))
  platform.api({ 'GET /vote/7': { id: 7, options }, 'POST /vote/7/submit': {} })
  const { model } = await openModel(useVote)
  await model.open('7')
  await model.vote(model.shown.value.options[0]!)
  expect(platform.requests.at(-1)!.data).toMatchObject({ option_id: 'tea-1' })
  expect(model.shown.value.options.map(({ votes, percent, voted }) => [votes, percent, !!voted])).toEqual([
    [2, 50, true],
    [2, 50, false],
  ])
})

it('stays with the poll that is shown, also where another one leads the list by the time a visitor has logged in', async () => {
  const poll = (id: number) => ({ id, status: 1, options: [{ id: id * 10, name: `${id}`, votes: 1 }] })
  platform.api({ 'GET /votes': { list: [{ id: 2 }] }, 'GET /vote/2': poll(2), 'GET /vote/3': poll(3) })
  const { page, model } = await openModel(useVote)
  await model.open('')
  saveSession('token', { id: 1 })
  platform.api({ 'GET /votes': { list: [{ id: 3 }] } })
  await callHook(page, 'show')
  expect(model.shown.value.options[0]!.id).toBe(20)
})
