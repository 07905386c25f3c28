import { expect, it } from 'vitest'
import { usePersonalizationStore } from '@/stores/user/personalization'
import { useModuleLook } from './useModuleLook'

it('gives a part the look that the server wants, with its colours on light pages only', () => {
  const style = { title_color: '#8A5200', card_bg: '#FFF3DC', card_radius: 12, show_more_text: '看看全部' }
  const feed = { enabled: true, sort_order: 1, title: '', config: { style }, items: [] }
  const { lookOf, moreOf } = useModuleLook(() => ({ feed }))
  expect([lookOf('feed'), moreOf('feed')]).toEqual(['--sec-title:#8A5200;--theme-card:#FFF3DC;--radius-card:12rpx', '看看全部'])
  usePersonalizationStore().updateTheme('dark')
  expect([lookOf('feed'), lookOf('other'), useModuleLook(() => undefined).lookOf('feed')]).toEqual(['--radius-card:12rpx', '', ''])
})
