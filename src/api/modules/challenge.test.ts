import { expect, it } from 'vitest'
import { fail, platform } from '@tests/platform'
import { expectCalls } from '@tests/recording-client'
import { saveSession } from '@/utils/auth'
import { challengeApi, getChallengeJson } from './challenge'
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

it('reads challenges again without the token when the server refuses it', async () => {
  saveSession('old', {})
  let refusal = fail(401, 'expired', 401)
  platform.api({
    'GET /challenge/list': ({ header }: { header: Record<string, string> }) => (header.Authorization ? refusal : { list: [] }),
  })
  expect(await getChallengeJson('/challenge/list', { page: 1, keyword: '', city: null })).toEqual({ list: [] })
  expect(platform.requests.map(({ path, header }) => [path, !!header.Authorization])).toEqual([
    ['/challenge/list?page=1&city=null', true],
    ['/challenge/list?page=1&city=null', false],
  ])

  refusal = fail(403, 'closed', 403)
  await expect(getChallengeJson('/challenge/list')).rejects.toMatchObject({ message: 'closed', statusCode: 403 })
  expect(platform.requests).toHaveLength(3)
})
