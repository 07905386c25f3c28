import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import AppButton from '@/components/common/AppButton.vue'
import GameRound from '@/components/game/GameRound.vue'
import { serveRounds } from '@tests/game-rounds'
import { openPage } from '@tests/open-page'
import BlocksPage from './index.vue'

serveRounds()

it('hears one thumb while the other holds a key, which goes on', async () => {
  const page = await openPage(BlocksPage)
  document.body.append(page.element as Node)
  const touch = (type: string, pointerId: number, key = 'body') =>
    document.querySelector(key)!.dispatchEvent(new PointerEvent(type, { pointerId, bubbles: true }))
  async function place() {
    await flushPromises()
    return page
      .find('.is-falling')
      .element.parentElement!.style.transform.match(/\d+/g)!
      .map((part) => Number(part) / 100)
  }
  page.findComponent(AppButton).vm.$emit('tap')
  const [column, row] = (await place()) as [number, number]
  touch('pointerdown', 1, '[aria-label="左移"]')
  touch('pointerdown', 2, '[aria-label="快一点"]')
  touch('pointerup', 2)
  expect(await place()).toEqual([column - 1, row + 1])
  await vi.advanceTimersByTimeAsync(450)
  expect((await place())[0]).toBeLessThan(column - 1)

  // It still rests there as the round ends and its keys leave, and no key hears that it is lifted: in the next round all work.
  const game = page.findComponent(GameRound).props('game')
  while (game.phase.value === 'playing') {
    touch('pointerdown', 3, '[aria-label="落到底"]')
    touch('pointerup', 3)
  }
  game.changeLevel!()
  await flushPromises()
  touch('pointerup', 1)
  await game.play()
  const [next] = (await place()) as [number]
  touch('pointerdown', 4, '[aria-label="左移"]')
  expect((await place())[0]).toBe(next - 1)
})
