import { expect, it, vi } from 'vitest'
import { openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import { sharePage } from '@/subjects/share/payload'
import RecordPage from './record.vue'

vi.mock('@/components/map/AppMap.vue', () => ({ default: { render: () => null } }))

it('invites friends to the challenge, where they can sign up', async () => {
  platform.pages.push({ route: 'pages/challenge/record', options: {} })
  await openPage(RecordPage, { challenge_id: '12', sport_type: 'ride' })
  expect(sharePage().path).toBe('/pages/challenge/detail?id=12')
})
