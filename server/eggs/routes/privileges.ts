/** What a member may claim or simply has, by level and by the membership that was bought. */
import { REFUSED } from '@/api/codes'
import { UNLOCK_REFUSED } from '@/api/codes/level'
import type { levelApi, MemberPrivilegeRecord } from '@/api/modules/level'
import { book, hadReward } from '../ledger'
import { levelOf, LEVELS } from '../levels'
import { memberById } from '../../members/members'
import { VIP_PERKS } from '../vip'
import { answers, defineFamily, refuse, type Call } from '../../family'
import { dayAfter, dayText } from '../../time'

/** Eggs of the monthly gift, by level. */
const MONTHLY_GIFT = [0, 10, 20, 50, 80, 120]
/** Waits to be claimed, needs no claim or has been claimed, is not reached yet. */
const STATUS = { open: 0, given: 1, locked: 2 } as const

const lastDayOf = (month: string) => {
  const [year, number] = month.split('-').map(Number) as [number, number]
  return dayAfter(new Date(Date.UTC(year, number, 1)).toISOString().slice(0, 10), -1)
}
const firstLevelWith = (has: (level: (typeof LEVELS)[number]) => boolean) => LEVELS.find(has)!

/** What claiming it books; nothing for a privilege that simply holds. */
interface Gift {
  amount: number
  source: string
}

function privilegesOf({ db, memberId, now }: Pick<Call, 'db' | 'memberId' | 'now'>): { record: MemberPrivilegeRecord; gift?: Gift }[] {
  const { growth, vip_level } = memberById(db, memberId)
  const { level, privileges } = levelOf(growth)
  const month = dayText(now).slice(0, 7)

  const gift = (id: number, name: string, icon: string, amount: number, desc: string) => {
    const source = `privilege:${id}:${memberId}:${month}`
    const status = !amount ? STATUS.locked : hadReward(db, memberId, source) ? STATUS.given : STATUS.open
    return { record: { id, name, icon, desc, status, unlocked: amount > 0, expire_time_text: lastDayOf(month) }, gift: { amount, source } }
  }
  const lasting = (id: number, name: string, icon: string, unlocked: boolean, desc: string) => ({
    record: { id, name, icon, desc, unlocked, status: unlocked ? STATUS.given : STATUS.locked, expire_time_text: '' },
  })

  const monthly = MONTHLY_GIFT[level - 1]!
  const exclusive = firstLevelWith((step) => step.privileges.exclusive_product > 0)
  const bonus = firstLevelWith((step) => step.privileges.sign_bonus > 0)
  return [
    gift(1, '每月等级礼', 'gift', monthly, monthly ? `每月领 ${monthly} 枚金蛋` : `到${LEVELS[1]!.name}就能领`),
    gift(2, 'VIP 每月礼', 'vip', vip_level ? VIP_PERKS.monthlyGift : 0, `VIP 每月领 ${VIP_PERKS.monthlyGift} 枚金蛋`),
    lasting(3, '生日金蛋', 'cake', true, `生日当天送 ${privileges.birthday_integral} 枚`),
    lasting(4, '会员专享商品', 'cart', privileges.exclusive_product > 0 || vip_level > 0, `${exclusive.name}会员和 VIP 都能换`),
    lasting(5, '签到加成', 'calendar', privileges.sign_bonus > 0 || vip_level > 0, `${bonus.name}会员和 VIP 每次多得几枚`),
  ]
}

export default defineFamily({
  spoken: { '/user/privileges': 'name desc' },
  routes: {
    'GET /user/privileges': answers<typeof levelApi.getUserPrivileges>((call) => ({
      list: privilegesOf(call).map(({ record }) => record),
    })),
    'POST /user/privileges/:id/claim': answers<typeof levelApi.claimPrivilege>((call) => {
      const { db, memberId, input, now } = call
      return db.transaction(() => {
        const {
          record: { name, status },
          gift,
        } = privilegesOf(call).find(({ record }) => record.id === input.id()) ?? refuse(REFUSED.notThere, '权益不存在')
        if (!gift || status === STATUS.locked) return refuse(UNLOCK_REFUSED, gift ? '还没有解锁这项权益' : '这项权益不用领取')
        if (status === STATUS.given) refuse(UNLOCK_REFUSED, '这个月已经领过了')
        book(db, { memberId, kind: 'system', title: name, ...gift }, now)
        return { message: '领取成功', integral: gift.amount }
      })
    }),
  },
})
