/*
 * Covers the two lists of a distributor: goods to recommend and the members of a team. Each test
 * sets the server's answers, opens the model and compares what it shows with the queries that were
 * sent. The session is saved anew before each test, and `flushPromises` lets loads that nobody
 * awaits settle first.
 */
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, it } from 'vitest'
import { openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { DISTRIBUTION_REFUSED } from '@/api/codes/distribution'
import { saveSession } from '@/utils/auth'
import { useGoods } from './products/useGoods'
import { useTeam } from './team/useTeam'

beforeEach(() => saveSession('token', { id: 1 }))

const queriesTo = (path: string) => platform.requests.filter((request) => request.path === path).map(({ data }) => data)

it('turns the order of prices around, and marks what is recommended once the server has it', async () => {
  platform.api({
    'GET /exchanges/products': {
      list: [
        { id: 1, name: '茶', price: 9 },
        { id: 2, name: '杯', price: 20 },
      ],
      categories: ['home', 'food'],
    },
    'POST /distribution/track': fail(500),
  })
  platform.answers('showModal', { confirm: true })
  const { model } = await openModel(useGoods)
  for (const sort of ['price', 'price', 'sales', 'price']) await model.chooseSort(sort)
  const orders = queriesTo('/exchanges/products').map((query) => (query as { sort_order: string }).sort_order)
  // Choosing the same sort again turns it around: price gives desc, then asc. Sales begins at
  // desc, and so does price when one comes back to it. Only the last four queries count, which
  // leaves out a load made on opening.
  expect(orders.slice(-4)).toEqual(['desc', 'asc', 'desc', 'desc'])
  // The server's answer has the cheaper good first each time, yet 20 stands before 9: the page
  // orders the goods itself. The categories change places too.
  expect([model.shown.value.map(({ id }) => id), model.categories.value]).toEqual([
    [2, 1],
    ['food', 'home'],
  ])

  const good = model.shown.value[0]!
  // Tracking fails here, so nothing is shared and the good stays unmarked. Both happen once the
  // same call succeeds.
  await model.promote(good)
  expect([model.shared.value, model.shown.value[0]!.isPromoted]).toEqual([undefined, false])
  platform.api({ 'POST /distribution/track': {} })
  await model.promote(good)
  expect([model.shared.value?.id, model.shown.value[0]!.isPromoted]).toEqual([2, true])
})

const openTeam = () =>
  openModel(() =>
    useTeam({
      texts: 'distributionTeamPage',
      labels: ['totalMembers', 'level1Label', 'level2Label'],
      levels: [1, 2],
      size: 2,
      sums: ['total_commission'],
    }),
  )

it('narrows the team while one types, and then shows whom the server has found', async () => {
  const people = [
    { user_id: 1, nickname: 'Bo', phone: '138****0001' },
    { user_id: 2, nickname: '小鹿', phone: '138****0002' },
    { user_id: 3, nickname: '阿宽', phone: '13800000003' },
  ]
  platform.api({ 'GET /distribution/team': { list: people }, 'GET /distribution/team-stats': { total_members: 2 } })
  const { model } = await openTeam()
  const shown = () =>
    model.narrow(model.items.value, ({ nickname, phone }) => [String(nickname), String(phone)]).map(({ user_id }) => user_id)
  // Case is ignored, so "bO" finds Bo. A full number also finds its masked form: 13800000002 fits
  // 138****0002 but not 138****0001. "x" fits nobody.
  const typed = ['bO', '13800000002', '13800000003', 'x'].map((keyword) => {
    model.keyword.value = keyword
    return shown()
  })
  expect(typed).toEqual([[1], [2], [3], []])
  await model.search()
  // After a search the server's rows are shown as they came, though none of them contains "x".
  // `size` goes out as `per_page`.
  expect([shown(), queriesTo('/distribution/team').at(-1)]).toEqual([[1, 2, 3], { page: 1, per_page: 2, level: 1, keyword: 'x' }])
})

it('knows who is no distributor, and takes an answer without a list for a failure', async () => {
  platform.api({
    'GET /distribution/team': fail(DISTRIBUTION_REFUSED.notDistributor),
    'GET /distribution/team-stats': fail(DISTRIBUTION_REFUSED.notDistributor),
  })
  const none = await openTeam()
  await flushPromises()
  // One refusal reads differently in the two parts: the figures are missing, the list is merely
  // empty.
  expect([none.model.figuresState.value, none.model.state.value]).toEqual(['missing', 'empty'])
  // A `list` that is text is no list, and must not pass for a team without members.
  platform.api({ 'GET /distribution/team': { list: 'x' } })
  const broken = await openTeam()
  await flushPromises()
  expect(broken.model.state.value).toBe('error')
})
