import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { fail, platform } from '@tests/platform'
import { clearSession, saveSession } from '@/utils/auth'
import { shareQuery } from './useCardShare'
import { useReportCard, type CardQuery } from './useReportCard'

const card = {
  id: 5,
  user_id: 7,
  cash_amount: 12,
  points_amount: 0,
  redeemable_count: 0,
  share: { invite_code: 'A&B', inviter_user_id: 7 },
}
const askedPaths = () =>
  platform.requests.filter(({ path }) => path.startsWith('/consumer-report-cards')).map(({ path }) => path.slice(23).split('?')[0])

async function open(query: CardQuery, answers: Record<string, unknown>) {
  platform.api(Object.fromEntries(Object.entries(answers).map(([path, answer]) => [`GET /consumer-report-cards/${path}`, answer])))
  const page = useReportCard()
  await page.open(query)
  await flushPromises()
  return page
}

it('asks for the card of an order as one of the mall first, then as one of a shop', async () => {
  const kinds: unknown[] = []
  const answer = ({ data }: { data: { order_type: string } }) => {
    kinds.push(data.order_type)
    return data.order_type === 'merchant' ? card : fail(404, '')
  }
  expect((await open({ order_id: '7' }, { 'by-order/7': answer })).card.value?.id).toBe(5)
  expect(kinds).toEqual(['integral', 'merchant'])
})

it.each<[string, number, CardQuery, string[]]>([
  ['its member', 7, { id: '5', owner: '1' }, ['5', '5/receipt']],
  ['its member by the link that was shared', 7, { aid: '5', inviter: '7' }, ['5', '5/receipt']],
  ['a friend', 9, { aid: '5', inviter: '7' }, ['5/preview']],
])('opens for %s', async (_who, id, query, paths) => {
  saveSession('a.b.c', { id })
  await open(query, { 5: card, '5/preview': card, '5/receipt': { share_count: 1 } })
  expect(askedPaths()).toEqual(paths)
})

it('shows the preview where the full view is refused, and keeps for a visitor whose friend they are', async () => {
  saveSession('a.b.c', { id: 9 })
  const page = await open({ id: '5', owner: '1' }, { 5: fail(404, ''), '5/preview': card })
  expect([page.card.value?.id, page.isOwn.value, platform.storage.has('invite_code')]).toEqual([5, false, false])
  clearSession()
  await open({ aid: '5', inviter: '7' }, { '5/preview': card })
  expect(platform.storage.get('invite_code')).toBe('A&B')
})

it('names card and inviter in the link', () => {
  expect(shareQuery(card, 9, 'timeline')).toBe('atype=report_card&aid=5&channel=timeline&inviter=7&invite_code=A%26B')
  expect(shareQuery({ ...card, share: undefined }, 9, 'friend')).toBe('atype=report_card&aid=5&channel=friend&inviter=9')
  expect(shareQuery(undefined, 9, 'friend')).toBe('')
})
