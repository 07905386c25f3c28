/** What the assistant can answer about bookings. */
import { page } from '../messages/assistant-topic'
import { defineFamily } from '../family'

export default defineFamily({
  topics: [
    {
      place: 320,
      asked: ['怎么预约门店？', 'How do I book a table?'],
      named:
        /预约|预定|订[座位桌]|订.{0,3}(?:包[间厢]|座位|位子)|排队|取号|\bbook (?:an?|my|the) (?:table|seat|room|visit)|\bbookings?\b|\breservations?\b|reserve an? |queue number/,
      unless: /试用|场地|球场|活动|回收|上门|trial|court|venue|event|pick ?up/,
      about: /预约|booking|reserv/,
      answer: [
        '在“预约排队”里选好门店，就能订位子，也能先取一个号。你的预约和排队号也在那里看，不去了可以取消。',
        'Choose a store under "Bookings" to book a table or take a queue number. Yours are shown there too, and can be cancelled.',
      ],
      page: page('tab-booking/index', '预约排队', 'Bookings'),
    },
  ],
})
