import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { callHook, openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { FORTUNE_BOXES } from '@/game-kit/rules/fortune-box'
import { useFortuneBox } from './useFortuneBox'
import './texts'

it('shows what the server drew, and says which box is free', async () => {
  vi.useFakeTimers()
  saveSession('token', { id: 1 })
  platform.api({
    'GET /game/stats': { available_boxes: 1, total_fortune: 50, opened_count: 2, free_chances: 0 },
    'POST /game/play/start': { session_id: 1, reward: 'prophecy' },
    'POST /game/play/finish': {},
  })
  const { page, model: game } = await openModel(useFortuneBox)
  await flushPromises()
  const open = async (lastStep = 'finish') => {
    void game.openBox()
    game.choose(FORTUNE_BOXES[0]!)
    await flushPromises()
    // Whoever leaves while it shakes has played the round.
    expect(platform.requests.at(-1)?.path).toBe(`/game/play/${lastStep}`)
    await vi.advanceTimersByTimeAsync(1500)
  }
  game.choose(FORTUNE_BOXES[3]!)
  await open()
  expect([game.reward.value?.code, game.available.value, game.fortune.value, game.opened.value]).toEqual(['prophecy', 1, 300, 3])
  expect(platform.requests.filter(({ path }) => path.startsWith('/game/play/')).map(({ data }) => data)).toMatchObject([
    { game_type: 'fortune_box', box_type: 4 },
    { score: 250 },
  ])
  expect(game.isFree.value).toBe(false)
  game.choose(FORTUNE_BOXES[0]!)
  expect(game.isFree.value).toBe(true)

  platform.api({ 'POST /game/play/start': { session_id: 2, reward: 'clover' } })
  await open()
  expect([game.isFree.value, game.available.value]).toEqual([false, 0])

  // Another server leaves the draw to the app, and sends its figures as text.
  platform.api({
    'GET /game/stats': { available_boxes: '1', total_fortune: '1000' },
    'POST /game/play/start': { session_id: 3 },
  })
  await callHook(page, 'show')
  await flushPromises()
  vi.spyOn(Math, 'random').mockReturnValue(0.999)
  await open()
  expect([game.reward.value?.code, game.fortune.value]).toEqual(['supreme', 1888])

  // A box that only the app has drawn can't be opened.
  platform.api({ 'GET /game/stats': { available_boxes: 2 }, 'POST /game/play/start': () => null })
  await callHook(page, 'show')
  await flushPromises()
  vi.spyOn(Math, 'random').mockReturnValue(0.994)
  await open('start')
  expect([game.reward.value?.code, game.available.value, game.isFree.value]).toEqual(['prophecy', 1, false])
})
