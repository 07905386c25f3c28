import { expect, it } from 'vitest'
import { openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import AppTabs from '@/components/common/AppTabs.vue'
import ChipRow from '@/components/common/ChipRow.vue'
import { sharePage } from '@/subjects/share/payload'
import Ranking from './ranking.vue'

it('shares the board that is shown, not the one with which it was opened', async () => {
  platform.api({ 'GET /game/leaderboard': { list: [{ user_id: 1, score: 9 }], my_rank: 1 } })
  await uni.navigateTo({ url: '/pages/game/ranking?game_type=quiz' })
  const page = await openPage(Ranking, { game_type: 'quiz' })
  page.getComponent(ChipRow).vm.$emit('change', 'link-game')
  page.getComponent(AppTabs).vm.$emit('change', 'weekly')
  expect(sharePage().path).toBe('/pages/game/ranking?period=weekly&game_type=link-game')
  page.getComponent(AppTabs).vm.$emit('change', 'friends')
  expect(sharePage().path).toBe('/pages/game/ranking')
})
