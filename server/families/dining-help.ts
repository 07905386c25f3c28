/** Questions about a restaurant, and the forms with which guests ask it for more. */
import type { diningHelpApi, FaqGroup } from '@/api/modules/dining-help'
import { brandById, storeById, storeRecord, type Brand, type Store } from '../domain/brands'
import { SEATED } from '../domain/dining'
import { addGroupMeal, addVisit } from '../domain/dining-leads'
import { answerOnce } from '../domain/requests'
import { answers, defineFamily, refuse, type Input } from '../family'
import { DAY, dayText, isDay } from '../time'

/**
 * Extra questions by brand id, placed after the general ones in the first group. A brand without
 * an entry simply has none.
 */
const OWN: Record<number, FaqGroup['items']> = {
  7: [
    { q: '可以自己带茶叶吗？', a: '可以，茶师帮你泡，每位收 10 元茶位。' },
    { q: '后院的座位能留吗？', a: '能。提前一天预订，写上“后院”就行。' },
  ],
  13: [
    { q: '汤圆能带生的回家吗？', a: '能，冷冻的一盒 12 颗，冰袋免费。' },
    { q: '有不甜的吗？', a: '有鲜肉和荠菜两种咸的。' },
  ],
}

/**
 * Puts all stores into one answer, such as `A 09:00-21:00；B 10:00-22:00`.
 */
const hours = (stores: Store[]) => stores.map(({ name, opens, closes }) => `${name} ${opens}-${closes}`).join('；')

/** What is true of each restaurant, with the hours of the stores in question. */
const groupsOf = (brand: Brand, stores: Store[]): FaqGroup[] => [
  {
    key: 'visit',
    title: '营业和预订',
    items: [
      { q: '几点开门？', a: hours(stores) },
      { q: '要先预订吗？', a: '直接来就行。想留座位，在门店页预订；人多的时候先取号。' },
      ...(OWN[brand.id] ?? []),
    ],
  },
  {
    key: 'eggs',
    title: '积分和小票',
    items: [
      { q: '吃饭怎么得金蛋？', a: '7 天内上传小票，每消费 1 元返 1 金蛋，第一张小票双倍。' },
      { q: '金蛋怎么用？', a: '100 金蛋抵 1 元，可以换菜品，到店出示核销码。' },
    ],
  },
  {
    key: 'group',
    title: '团餐和探店',
    items: [
      { q: '多少人算团餐？', a: '6 人起。填好询价单，门店会打电话确认菜单和价格。' },
      { q: '可以来拍视频吗？', a: '可以。先报名，通过后会收到核销码，到店出示。' },
    ],
  },
  { key: 'invoice', title: '发票', items: [{ q: '能开发票吗？', a: '能。结账时告诉店员抬头和税号。' }] },
]

/**
 * Exactly eleven digits starting with 1. A country code, spaces or dashes make the number fail.
 */
const PHONE = /^1\d{10}$/
/**
 * Shared by both forms, so they ask for the same name and phone. A bad number ends the request
 * while the object is still being built.
 */
const contactOf = (input: Input) => {
  const contact_phone = input.text('contact_phone')
  return {
    contact_name: input.text('contact_name', undefined, 20),
    contact_phone: PHONE.test(contact_phone) ? contact_phone : refuse(400, '请填写正确的手机号'),
  }
}
/**
 * Accepts a day from today up to `most` days ahead, both ends included: with 60, the sixtieth day
 * passes and the next is refused. Days are compared as text, which depends on `dayText` writing
 * them in the same form the page sends. An empty day passes as well, which is how a form with the
 * fallback `''` makes it optional.
 */
function dayIn(input: Input, name: string, now: number, most: number, fallback?: string): string {
  const day = input.text(name, fallback)
  // Only a real day can be too far away. Other text skips this line and is refused below with the
  // other message.
  if (isDay(day) && day > dayText(now + most * DAY)) refuse(400, '这个日期太远了，请选近一点的')
  return !day || (isDay(day) && day >= dayText(now)) ? day : refuse(400, '请选择今天或以后的日期')
}

export default defineFamily({
  spoken: { '/dining/faq': 'title q a' },
  routes: {
    'GET /dining/faq': answers<typeof diningHelpApi.getFaq>(({ db, input }) => {
      const brand = brandById(db, input.id('merchant_id'))
      // 0 stands for no store and matches none of the rows.
      const storeId = input.integer('store_id', 0, 0)
      const stores = db.all<Store>('SELECT * FROM store WHERE brand_id = :id ORDER BY id', { id: brand.id })
      // Searched among this brand's stores only, so the id of another brand's store has the same
      // effect as sending none: the hours of all stores and the brand's own name.
      const store = stores.find(({ id }) => id === storeId)
      // A brand whose category is not in `SEATED` gets no questions, but still its name. With a
      // store named, the opening hours are those of that store alone.
      return {
        groups: SEATED.includes(brand.category) ? groupsOf(brand, store ? [store] : stores) : [],
        store_name: store ? storeRecord(store, brand).store_name : brand.name,
      }
    }),
    'POST /dining/lead/group-meal/submit': answers<typeof diningHelpApi.askForGroupMeal>((call) => {
      const { db, input, memberId, now } = call
      // The least party of 6 is also what the answer about group meals in `groupsOf` tells guests,
      // so the two have to change together. A budget left out is stored as 0.
      const wish = {
        ...contactOf(input),
        party_size: input.integer('party_size', undefined, 6, 1000),
        budget_per_person: input.integer('budget_per_person', 0, 0, 100_000),
        meal_date: dayIn(input, 'meal_date', now, 365),
        meal_time: input.text('meal_time', undefined, 10),
        meal_type: input.text('meal_type', undefined, 20),
        hall_type: input.text('hall_type', undefined, 20),
        requirement: input.text('requirement', '', 500),
      }
      // The fields are checked before `answerOnce` is entered. Finding the store and adding the
      // request happen inside it.
      return answerOnce(call, () => ({ id: addGroupMeal(db, memberId, storeById(db, input.id('store_id')), wish, now) }))
    }),
    'POST /dining/lead/store-visit/submit': answers<typeof diningHelpApi.applyForVisit>(({ db, input, memberId, now }) => {
      const wish = {
        ...contactOf(input),
        platform: input.oneOf('platform', ['xiaohongshu', 'douyin', 'dianping', 'other']),
        account_name: input.text('account_name', undefined, 50),
        account_url: input.text('account_url', '', 300),
        followers: input.integer('followers', 0, 0),
        content_plan: input.text('content_plan', undefined, 500),
        expect_date: dayIn(input, 'expect_date', now, 60, ''),
      }
      // Spreading counts whole characters: an emoji that takes two units in `length` counts as one
      // here.
      if ([...wish.content_plan].length < 10) refuse(400, '内容计划至少 10 个字')
      return { id: addVisit(db, memberId, storeById(db, input.id('store_id')), wish, now) }
    }),
  },
})
