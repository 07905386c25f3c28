import { expect, it } from 'vitest'
import { nextTick, reactive } from 'vue'
import { saveSession } from '@/utils/auth'
import { readPageFavorites, usePageFavorite } from './page-favorites'

it('keeps pages on the phone, the newest first, and lets go of them again', async () => {
  const page = reactive({ favoriteKey: 'citywalk:guide:1', title: '' })
  const { isFavorite, toggleFavorite } = usePageFavorite(() => page)
  expect([toggleFavorite(), isFavorite.value]).toEqual([true, true])

  Object.assign(page, { favoriteKey: 'citywalk:guide:2', title: '沿着运河走' })
  await nextTick()
  expect([isFavorite.value, toggleFavorite()]).toEqual([false, true])
  expect(readPageFavorites().map(({ title }) => title)).toEqual(['沿着运河走', '城市商圈工具'])
  expect([toggleFavorite(), readPageFavorites().length]).toEqual([false, 1])

  saveSession('token', { id: 1 })
  expect([toggleFavorite(), readPageFavorites().length]).toEqual([true, 2])
  saveSession('token', { id: 2 })
  expect(readPageFavorites().map(({ title }) => title)).toEqual(['城市商圈工具'])
  expect([toggleFavorite(), toggleFavorite()]).toEqual([true, false])
  saveSession('token', { id: 1 })
  expect(readPageFavorites()).toHaveLength(2)

  page.favoriteKey = ' '
  await nextTick()
  expect(toggleFavorite).toThrow('当前页面暂时无法收藏')
})
