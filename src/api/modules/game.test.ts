import { expect, it, vi } from 'vitest'
import { expectCalls } from '@tests/recording-client'
import { saveSession } from '@/utils/auth'
import { requestClient } from '@/utils/request'
import { gameApi } from './game'

const record = { page: 2, name: 'x' }

it('calls games as agreed', async () => {
  saveSession('token', {})
  await expectCalls(gameApi, {
    startGamePlay: [[record], 'POST /game/play/start', record, { showLoading: false, silentBizError: true }],
    finishGamePlay: [[record], 'POST /game/play/finish', record, { showLoading: false, silentBizError: true, timeout: 7000 }],
    getGameTasks: [[record], 'GET /game/tasks', record],
    getGameBrandMaterials: [[record], 'GET /game/materials', record],
    getRecords: [[record], 'GET /game/records', record, { silent401: true }],
    getUserStats: [[record], 'GET /game/stats', record, { silent401: true }],
    getGameHallStats: [[record], 'GET /game/hall-stats', record, { silent401: true }],
    getGameFeed: [[record], 'GET /game/feed', record, { silent401: true, silentBizError: true }],
    getGameDetailStats: [[record], 'GET /game/detail-stats', record, { silent401: true }],
    getMyAchievements: [[record], 'GET /game/my-achievements', record, { silent401: true }],
    getFriendsBoard: [[record], 'GET /game/friends-board', record, { silent401: true }],
    getChallengeCandidates: [[record], 'GET /game/challenge-candidates', record, { silent401: true }],
    getRanking: [[record], 'GET /game/leaderboard', record],
    getGameRanking: [[record], 'GET /game/game-ranking', record],
    getLuckyRecords: [[record], 'GET /lucky-wheel/records', record],
    getLuckyStats: [[record], 'GET /game/lucky-stats', record],
    bindGameInvite: [[record], 'POST /game/invite/bind', record, { showLoading: false, silent401: true, silentFail: true, timeout: 7000 }],
    claimGameInvite: [[record], 'POST /game/invite/claim', record, { showLoading: false }],
    captureProfile: [[record], 'POST /game/profile/capture', record],
    createPkRoom: [[record], 'POST /game/pk/create-room', record],
    joinPkRoom: [[record], 'POST /game/pk/join-room', record],
    getQuizQuestions: [[record], 'GET /game/quiz/questions', record],
    drawZodiacTarot: [[record], 'POST /game/zodiac-tarot/draw', record, { silentBizError: true }],
    selectFarmDuck: [[record], 'POST /game/duck-farm/select', record, { showLoading: false }],
    helpDuckFarm: [[record], 'POST /game/duck-farm/help', record],
    getFortune: [[record], 'GET /game/fortune', record],
    getBirthdayFortune: [[record], 'GET /game/fortune/birthday', record],
    getCoupleMatch: [[record], 'GET /game/couple-match', record],
    spinSlotMachine: [[record], 'POST /game/slot-machine/spin', record, { showLoading: false }],
    getBlindBoxInfo: [[], 'GET /game/blind-box/info'],
    openBlindBox: [[record], 'POST /game/blind-box/open', record, { showLoading: false }],
    startFlipCard: [[], 'GET /game/flip-card/start', {}, { changes: true }],
    flipCard: [[record], 'POST /game/flip-card/flip', record, { showLoading: false }],
    startScratchCard: [[record], 'GET /game/scratch-card/start', record, { changes: true }],
    scratch: [[record], 'POST /game/scratch-card/scratch', record, { showLoading: false }],
  })
})

it('sends nothing for a visitor who has to log in first', async () => {
  const request = vi.spyOn(requestClient, 'request')
  await expect(gameApi.startGamePlay()).rejects.toMatchObject({ message: '请先登录后再开始游戏', needLogin: true })
  await expect(gameApi.drawZodiacTarot()).rejects.toMatchObject({ message: '请先登录后再抽牌', needLogin: true })
  expect(await gameApi.getRecords()).toEqual({ list: [], total: 0 })
  expect(await gameApi.getUserStats()).toBeNull()
  expect(request).not.toHaveBeenCalled()
})
