import { expect, it } from 'vitest'
import { openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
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
