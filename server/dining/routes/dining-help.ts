/** Questions about a restaurant, and the forms with which guests ask it for more. */
import { REFUSED } from '@/api/codes'
import type { diningHelpApi } from '@/api/modules/dining-help'
import { brandById, storeById, storeRecord, type Store } from '../../brands/brands'
import { faqOf } from '../dining-faq'
import { addGroupMeal, addVisit } from '../dining-leads'
import { answerOnce } from '../../eggs/requests'
import { answers, defineFamily, refuse, type Input } from '../../family'
import { DAY, dayText, isDay, momentOf } from '../../time'

const PHONE = /^1\d{10}$/
const contactOf = (input: Input) => {
  const contact_phone = input.text('contact_phone')
  return {
    contact_name: input.text('contact_name', undefined, 20),
    contact_phone: PHONE.test(contact_phone) ? contact_phone : refuse(REFUSED.badRequest, '请填写正确的手机号'),
  }
}
function dayIn(input: Input, name: string, now: number, most: number, fallback?: string): string {
  const day = input.text(name, fallback)
  if (isDay(day) && day > dayText(now + most * DAY)) refuse(REFUSED.badRequest, '这个日期太远了，请选近一点的')
  return !day || (isDay(day) && day >= dayText(now)) ? day : refuse(REFUSED.badRequest, '请选择今天或以后的日期')
}

export default defineFamily({
  spoken: { '/dining/faq': 'title q a' },
  routes: {
    'GET /dining/faq': answers<typeof diningHelpApi.getFaq>(({ db, input }) => {
      const brand = brandById(db, input.id('merchant_id'))
      const storeId = input.integer('store_id', 0, 0)
      const stores = db.all<Store>('SELECT * FROM store WHERE brand_id = :id ORDER BY id', { id: brand.id })
      const store = stores.find(({ id }) => id === storeId)
      return {
        groups: faqOf(db, brand, store ? [store] : stores),
        store_name: store ? storeRecord(store, brand).store_name : brand.name,
      }
    }),
    'POST /dining/lead/group-meal/submit': answers<typeof diningHelpApi.askForGroupMeal>((call) => {
      const { db, input, memberId, now } = call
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
      if (momentOf(`${wish.meal_date} ${wish.meal_time}:00`) < now) refuse(REFUSED.badRequest, '这个时段已经过了，换一个')
      return answerOnce(call, () => ({ id: addGroupMeal(db, memberId, storeById(db, input.id('store_id')), wish, now) }))
    }),
    'POST /dining/lead/store-visit/submit': answers<typeof diningHelpApi.applyForVisit>((call) => {
      const { db, input, memberId, now } = call
      const wish = {
        ...contactOf(input),
        platform: input.oneOf('platform', ['xiaohongshu', 'douyin', 'dianping', 'other']),
        account_name: input.text('account_name', undefined, 50),
        account_url: input.text('account_url', '', 300),
        followers: input.integer('followers', 0, 0),
        content_plan: input.text('content_plan', undefined, 500),
        expect_date: dayIn(input, 'expect_date', now, 60, ''),
      }
      if ([...wish.content_plan].length < 10) refuse(REFUSED.badRequest, '内容计划至少 10 个字')
      return answerOnce(call, () => ({ id: addVisit(db, memberId, storeById(db, input.id('store_id')), wish, now) }))
    }),
  },
})
