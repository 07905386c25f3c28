/** The service desk of a brand: a guest asks, and the same conversation holds what its people say. */
import { REFUSED } from '@/api/codes'
import type { customerServiceApi, ServiceBrandProfile } from '@/api/modules/customer-service'
import type { sendCustomerServiceMessage } from '@/subjects/messages/api-data-adapter'
import { asksForEnglish } from '../../answer-language'
import { brandById, type Brand } from '../../brands/brands'
import { cardKind, thingOf } from '../chat-cards'
import { hasPeople, historyAt, seatAt, showingIn, type Seat } from '../chat'
import { askDesk, hotlineOf, offersOf, shownJustNow } from '../service-desk'
import { answers, defineFamily, refuse, type Call } from '../../family'

const MOST_WORDS = 500

/** Pages name a brand by whichever number they have, and send 0 for the others. */
function deskOf(call: Call): { brand: Brand; seat: Seat; language: 0 | 1 } {
  const { db, memberId, input, headers } = call
  const id = ['brand_id', 'merchant_id', 'homepage_id'].map((name) => input.integer(name, 0, 0)).find(Boolean)
  const brand = brandById(db, id ?? refuse(REFUSED.badRequest, '还没有选择和谁聊'))
  return { brand, seat: seatAt(db, memberId, { brandId: brand.id }), language: asksForEnglish(headers['accept-language']) ? 1 : 0 }
}

function around({ db, now }: Call, { brand, seat, language }: ReturnType<typeof deskOf>) {
  const { id, name, logo } = brand
  const phone = hotlineOf(db, id)
  const profile: ServiceBrandProfile = {
    merchant_id: id,
    name,
    logo,
    avatar: logo,
    has_people: hasPeople(db, id),
    suggested_questions: offersOf(db, brand, seat, now).map((offer) => ({ question: offer[language] })),
  }
  return { brand: profile, human_service: { available: !!phone, type: phone ? 'phone' : 'none', url: phone } }
}

export default defineFamily({
  spoken: { '/customer-service': 'extra_data.desc' },
  routes: {
    'GET /customer-service/brand-info': answers<typeof customerServiceApi.getBrandInfo>((call) => around(call, deskOf(call))),
    'GET /customer-service/messages': answers<typeof customerServiceApi.getMessages>((call) => {
      const desk = deskOf(call)
      const { list } = historyAt(call.db, desk.seat, call.input.page(50), call.now)
      return { list: list.map(({ from, ...message }) => ({ ...message, role: from === 'self' ? 'user' : 'brand' })), ...around(call, desk) }
    }),
    'POST /customer-service/chat': answers<typeof sendCustomerServiceMessage>((call) => {
      const { db, memberId, input, now } = call
      const desk = deskOf(call)
      const { brand, seat, language } = desk
      const [msg_type, sent] = [input.text('msg_type', 'text', 20), input.record('extra_data', {})]
      const content = input.text('message', '', MOST_WORDS).trim()
      if (msg_type === 'text' ? !content : !cardKind(msg_type))
        refuse(REFUSED.badRequest, msg_type === 'text' ? '写点什么再发' : '不能发这种消息')
      const card = msg_type === 'text' ? undefined : thingOf(db, msg_type, sent, showingIn(seat, { sender_id: memberId, side: 0 }, now))
      const shown = msg_type === 'product' && card ? shownJustNow(db, seat, card.id) : undefined
      if (shown) return { message_id: shown, status: 'received', ...around(call, desk) }

      const advice = typeof sent.tip_value === 'string' ? sent.tip_value : ''
      const key = input.text('idempotency_key', undefined, 200)
      const { id, answer, answerId, isPassedOn } = askDesk(db, brand, seat, { msg_type, content, extra: card, key, advice }, language, now)
      return {
        message_id: id,
        reply: answer,
        ...(answerId && { reply_message_id: answerId }),
        status: answer ? 'answered' : isPassedOn ? 'pending' : 'received',
        ...around(call, desk),
      }
    }),
  },
})
