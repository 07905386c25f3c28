/** What the assistant can answer about pop-up stores. */
import { page } from '../messages/assistant-topic'
import { defineFamily } from '../family'

export default defineFamily({
  topics: [
    {
      place: 610,
      asked: ['快闪店在哪里？', 'Where are the pop-up stores?'],
      named: /快闪|pop-?up (?:store|shop)|取货码|pick-?up code/,
      answer: [
        '“附近快闪店”里有开着的店和它们的商品。在那里下单，拿取货码到现场取；取货码在同一页的“我的取货单”里。',
        'Under "Pop-up stores" you see which ones are open and what they have. Order there and pick it up with your code, which stands under "My pickups" on the same page.',
      ],
      page: page('trade/popup-store/nearby', '附近快闪店', 'Pop-up stores'),
    },
  ],
})
