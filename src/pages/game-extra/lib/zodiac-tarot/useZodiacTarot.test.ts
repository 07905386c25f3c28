/*
 * Follows one visit through useZodiacTarot, from no birthday to a drawn, kept and failed card, and
 * reads records with drawRecord. The platform stub answers the requests and notes them, so the
 * tests can tell what was sent and how often. The texts are imported for their effect, as the rows
 * are compared in Chinese.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { createPinia, setActivePinia } from 'pinia'
import { openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { drawRecord } from './signs'
import { useZodiacTarot } from './useZodiacTarot'
import './texts'

// A new store for each test, and a quiet console, as a failing draw is part of the test.
beforeEach(() => {
  setActivePinia(createPinia())
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.spyOn(console, 'error').mockImplementation(() => {})
})

const CARD = { card: { number: 'XIX', name: '太阳', icon: 'fire', image: '', affinity: '' }, sign: { name: '蛇' }, orientation: 'reversed' }

it('draws for the animal of the birthday, and tells the round what came', async () => {
  saveSession('token', {})
  platform.api({
    'GET /game/records': { list: [], total: 0 },
    'POST /game/profile/capture': { birthday: '1990-02-03', zodiac: '蛇', birthday_written: true },
    'POST /game/play/start': { session_id: 7 },
    'POST /game/play/finish': { reward_points: 0 },
    'POST /game/zodiac-tarot/draw': CARD,
  })
  const { model: page } = await openModel(useZodiacTarot)
  // Without a birthday there is no animal, and so no request for a card.
  await page.drawZodiacCard()
  expect(platform.requests.some(({ path }) => path.includes('/draw'))).toBe(false)

  page.applyZodiacBirthday('1990-02-03')
  // The day still counts to the snake of the year before, though 1990 is a year of the horse.
  expect(page.zodiac.value?.name).toBe('蛇')
  // Two taps at once must lead to a single draw, which is counted below.
  await Promise.all([page.drawZodiacCard(), page.drawZodiacCard()])
  expect(page.card.value).toMatchObject(CARD)
  // The round is settled without being awaited, so its request may come after the draw has
  // returned.
  await vi.waitFor(() =>
    expect(platform.requests.find(({ path }) => path.includes('/finish'))?.data).toMatchObject({ zodiac: '蛇', card_name: '太阳' }),
  )
  expect(platform.requests.filter(({ path }) => path.includes('/draw'))).toHaveLength(1)

  page.keepCard()
  expect([page.isKept.value, page.keptCard.value?.card]).toEqual([true, '太阳'])

  platform.api({ 'POST /game/play/start': { session_id: 8 }, 'POST /game/zodiac-tarot/draw': fail(500, '没有牌了') })
  await page.redrawZodiacCard()
  // The old card went down before the draw failed, so none is left. The record list came back
  // empty, so the samples still stand.
  expect([page.card.value, page.isExample.value]).toEqual([undefined, true])
})

it.each([
  [
    { zodiac: '龙', card_name: '恋人', orientation: 'REVERSED', played_at: '12-25' },
    { icon: 'zodiac_dragon', name: '龙 · 恋人', result: '正位' },
  ],
  [
    { zodiac_name: '马', cardName: '战车', orientation: 'reversed' },
    { icon: 'zodiac_horse', name: '马 · 战车', result: '逆位', time: '' },
  ],
  [{}, { icon: 'star-filled', name: '生肖塔罗 · 抽签结果' }],
])('reads the record %j', (record, row) => {
  // Compares only the fields named in the row; the rest of the record may be anything.
  expect(drawRecord(record)).toMatchObject(row)
})
