import { expect, it } from 'vitest'
import { fail, platform } from '@tests/platform'
import { darenApi } from '@/api/modules/daren'
import { saveSession } from '@/utils/auth'
import { orTurnedAway } from './turned-away'

it.each([
  ['a server that has a number of its own for it', fail(40001, '您还不是达人'), undefined],
  ['a page that is not for everybody', fail(0, '', 403), undefined],
  ['an answer without a record', () => null, {}],
])('leads on from %s', async (_, answer, record) => {
  saveSession('token', { id: 2 })
  platform.api({ 'GET /daren/commission': answer })
  expect(await orTurnedAway(darenApi.getDarenCommission())).toEqual(record)
})

it('fails for whoever was served before: what they see stays', async () => {
  saveSession('token', { id: 2 })
  platform.api({ 'GET /daren/tasks': fail(40004, '没有更多了') })
  await expect(orTurnedAway(darenApi.getDarenTasks({ page: 2 }), true)).rejects.toThrow()
})

it.each([[fail(500, '系统繁忙')], [fail(80001, '维护中')], [fail(0, '', 502)]])('sends nobody away for %j', async (answer) => {
  saveSession('token', { id: 2 })
  platform.api({ 'GET /daren/commission': answer })
  await expect(orTurnedAway(darenApi.getDarenCommission())).rejects.toThrow()
})
