/*
 * Checks what the withdrawals page makes of two answers, the switch for taking out money and the
 * list of withdrawals. The first test opens a new model for each pair of answers; the second keeps
 * one model and loads it twice, since it is about what survives a reload.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { useWithdrawals } from './useWithdrawals'
import { stageOf } from './withdrawals'

const openWith = async (flag: unknown, list: unknown) => {
  platform.api({
    'GET /welfare/chest-status': flag as never,
    'GET /distribution/withdraw-list': list as never,
  })
  // `say` returns its key, so the expected method is a key and not a translated word.
  const { model } = await openModel(() => useWithdrawals({ say: (key) => key, failure: '', withBalance: true }))
  await flushPromises()
  return { state: model.state.value, isOpen: model.record.value?.isOpen, list: model.list.value }
}

it('tells a switch that is off from one that did not load, and an empty list from a failure', async () => {
  saveSession('a', {})
  const on = { cash_withdraw_enabled: '1' }
  // With the switch off the list isn't asked for, so its 500 changes nothing.
  expect(await openWith({ cash_withdraw_enabled: 0 }, fail(500))).toMatchObject({ state: 'ready', isOpen: false })
  expect(await openWith(fail(500), [])).toMatchObject({ state: 'error' })
  expect(await openWith(on, fail(500))).toMatchObject({ state: 'error' })
  expect(await openWith({ data: on }, { list: [] })).toMatchObject({ state: 'ready', isOpen: true, list: [] })
  // The record uses the other names: `time`, `withdraw_no` and `reject_reason`. Its missing amount
  // stays undefined and doesn't become 0.
  const { list } = await openWith(on, {
    data: { list: [{ id: 3, status: 2, time: '2026-05-01', withdraw_no: 'C3', reject_reason: '名字不对' }] },
  })
  expect(list).toMatchObject([{ amount: undefined, method: 'methodAlipay', createdAt: '2026-05-01', no: 'C3', reason: '名字不对' }])
  expect(stageOf(list[0]!)).toBe('rejected')
})

it('goes on showing them when the switch can not be read again', async () => {
  saveSession('a', {})
  const list = { list: [{ id: 3 }] }
  platform.api({ 'GET /welfare/chest-status': { cash_withdraw_enabled: 1 }, 'GET /distribution/withdraw-list': list })
  const { model } = await openModel(() => useWithdrawals({ say: (key) => key, failure: '' }))
  await flushPromises()
  // The refusal says nothing about the switch, so `isOpen` stays true from the first load and the
  // list is read again.
  platform.api({ 'GET /welfare/chest-status': fail(40001, '暂不可用'), 'GET /distribution/withdraw-list': list })
  await model.open()
  expect([model.record.value?.isOpen, model.list.value.length]).toEqual([true, 1])
})
