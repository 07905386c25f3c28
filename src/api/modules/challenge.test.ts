import { expect, it } from 'vitest'
import { fail, platform } from '@tests/platform'
import { expectCalls } from '@tests/recording-client'
import { saveSession } from '@/utils/auth'
import { challengeApi } from './challenge'
import { rankApi } from './rank'

const record = { page: 2, name: 'x' }

it('calls rankings and challenges as agreed', async () => {
  await expectCalls(rankApi, {
    getRankEntries: [[record], 'GET /rank/entries', record],
    getRankBoards: [[], 'GET /rank/boards', {}, { silent401: true, silentBizError: true }],
    getCityRank: [[record], 'GET /rank/city', record],
    getSubjectRank: [[record], 'GET /rank/subject', record],
    getBrandRankSummary: [[7], 'GET /rank/brand/7/summary', {}, { silent401: true, silentBizError: true }],
    getRankPage: [['brand'], 'GET /rank/page', { code: 'brand' }, { silent401: true, silentBizError: true }],
  })
  await expectCalls(challengeApi, {
    recordChallengeRide: [[7, 3.2], 'POST /challenge/7/ride', { distance_km: 3.2, client_track_id: '' }],
    getMyChallenges: [[], 'GET /challenge/my'],
  })
})

it('shows challenges also to whoever has a session that is over', async () => {
  saveSession('old', {})
  platform.api({
    'GET /challenge/list': ({ header }: { header: Record<string, string> }) =>
      header.Authorization ? fail(401, 'expired', 401) : { list: [] },
  })
  expect(await challengeApi.getChallenges()).toEqual({ list: [] })
  expect(platform.requests.map(({ path, header }) => [path, !!header.Authorization])).toEqual([
    ['/challenge/list', true],
    ['/challenge/list', false],
  ])

  platform.api({ 'GET /challenge/list': fail(403, 'closed', 403) })
  await expect(challengeApi.getChallenges()).rejects.toMatchObject({ statusCode: 403 })
  expect(platform.requests).toHaveLength(3)
})
