/** Which duck lives on the member's farm, and friends who feed it. */
import { REFUSED } from '@/api/codes'
import { LUCK_REFUSED } from '@/api/codes/luck'
import type { gameApi } from '@/api/modules/game'
import { book, isBooked } from '../../eggs/ledger'
import { answers, defineFamily, refuse, type Database } from '../../family'
import { isReturning } from '../../members/former-logins'
import { memberById } from '../../members/members'
import { notify } from '../../messages/notifications'
import { obstacle } from '../../refusal'
import { dayText } from '../../time'
import { farmOf, keepFarm } from '../duck-farm'
import { hasBlocked } from '../../friends/blocks'

const HELP_REWARD = 2
/** Farms that a member can feed a day. */
const HELPS_A_DAY = 3

const fedToday = (db: Database, memberId: number, day: string) =>
  db.value<number>('SELECT COUNT(*) FROM ledger WHERE member_id = :memberId AND source GLOB :source', {
    memberId,
    source: `farm-help:${memberId}:${day}:*`,
  })!

/** Answers what stands for it in the ledger, so that a duck is fed once a day. */
function checkHelp(db: Database, owner: number, memberId: number | undefined, now: number): string {
  if (owner === memberId) refuse(REFUSED.badRequest, '自己的小鸭不用喂')
  if (!farmOf(db, owner, now).adopted) refuse(REFUSED.notThere, '这里还没有小鸭')
  // Until they log in, nobody knows what else a visitor has fed.
  if (!memberId) return ''
  if (isReturning(db, memberId)) refuse(REFUSED.badRequest, '重新注册的账号没有喂养奖励')
  const day = dayText(now)
  const source = `farm-help:${memberId}:${day}:${owner}`
  if (isBooked(db, source)) refuse(LUCK_REFUSED.dayOver, '今天喂过它了，明天再来')
  if (fedToday(db, memberId, day) >= HELPS_A_DAY) refuse(LUCK_REFUSED.dayOver, '今天喂了三只小鸭，明天再来')
  return source
}

export default defineFamily({
  noticeKinds: [{ category: 'interaction', type: 'duck_farm', name: '小鸭农场', note: '谁喂了你的小鸭', place: 50 }],
  notices: { duck_farm: { kind: 'duck_farm' } },
  routes: {
    'GET /game/duck-farm/help': answers<typeof gameApi.getDuckFarmHelp>(({ db, visitorId, input, now }) => ({
      reason_text: obstacle(() => checkHelp(db, input.id('farm_owner'), visitorId, now)),
    })),

    'POST /game/duck-farm/select': answers<typeof gameApi.selectFarmDuck>(({ db, memberId, input, now }) => {
      const farm = farmOf(db, memberId, now)
      const species = farm.unlockedSpecies.find((code) => code === input.text('species')) ?? refuse(REFUSED.badRequest, '这只鸭子还没有来')
      keepFarm(db, memberId, { ...farm, selectedSpecies: species })
      return { species }
    }),

    'POST /game/duck-farm/help': answers<typeof gameApi.helpDuckFarm>(({ db, memberId, input, now }) => {
      const owner = input.id('farm_owner')
      return db.transaction(() => {
        const source = checkHelp(db, owner, memberId, now)
        book(db, { memberId, amount: HELP_REWARD, kind: 'game', title: '喂养朋友的小鸭', source, bound: true }, now)
        if (!hasBlocked(db, owner, memberId))
          notify(
            db,
            owner,
            {
              category: 'interaction',
              title: `${memberById(db, memberId).nickname}喂了你的小鸭`,
              content: '去鸭窝看看，有没有蛋可以收。',
              route: '/pages/game-extra/duck-farm/index',
              bizType: 'duck_farm',
              from: memberId,
            },
            now,
          )
        return { reward: HELP_REWARD }
      })
    }),
  },
})
