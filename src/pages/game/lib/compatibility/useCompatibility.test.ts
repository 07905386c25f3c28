/*
 * Feeds stubbed records of several shapes to the composable and checks the rows it lists: the pair
 * may come from either of two fields, the day from a timestamp or a plain date.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { useCompatibility } from './useCompatibility'

it('lists what was told, by the day, and nothing of a reading that was broken off', async () => {
  saveSession('token', {})
  const list = [
    { pair: '小满 & 阿树', score: 79, played_at: '2026-07-04 23:30:00' },
    { title: '一帆 & 小满', score: 88, date: '2026/7/4' },
    { score: 0, cost_points: 10, played_at: '2026-07-03 10:00:00' },
    { pair: '阿树 & 一帆', score: 61 },
  ]
  platform.api({ 'GET /game/records': { list } })
  const { model } = await openModel(useCompatibility)
  // The records arrive through promises, so the history is read after those have settled.
  await flushPromises()
  // The third record has neither pair nor score and falls out.
  expect(model.history.value).toEqual([
    { pair: '小满 & 阿树', date: '2026/7/4', score: 79 },
    { pair: '一帆 & 小满', date: '2026/7/4', score: 88 },
    { pair: '阿树 & 一帆', date: '', score: 61 },
  ])
})
