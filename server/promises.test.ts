import { afterAll, beforeAll, expect, it } from 'vitest'
import { openServer, type TestServer } from './testing'
import { DAY } from './time'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

type Member = ReturnType<TestServer['logIn']>
interface Listed {
  id: number
  block_reason?: string
  my_order?: { status: number } | null
  [field: string]: unknown
}
const words = { real_name: '阿青', phone: '13800000003', remark: '杯子' }
/** Whoever did not pay yet goes on with the same order. */
const isOnSale = ({ my_order, block_reason }: Listed) => (my_order ? my_order.status === 0 : !block_reason)

const LISTS: [path: string, isOffered: (row: Listed) => boolean, act: (member: Member, row: Listed) => Promise<unknown>][] = [
  ['/seckill/list?per_page=100', isOnSale, (member, { id }) => member.post(`/seckill/rush/${id}`)],
  [
    '/group-buy/list?per_page=100&status=all',
    isOnSale,
    (member, { id }) => member.post('/group-buy/order/create', { activity_id: id, quantity: 1 }),
  ],
  [
    '/activities?per_page=100',
    ({ time_status, is_full, has_joined }) => time_status === 'ongoing' && (!is_full || !!has_joined),
    (member, { id }) => member.post('/activity-registrations', { activity_id: id, ...words }),
  ],
  [
    '/activity-registrations?per_page=100',
    // Asked for twice, it is as wanted.
    ({ can_cancel, status }) => !!can_cancel || status === 1,
    (member, { id }) => member.post(`/activity-registrations/${id}/cancel`),
  ],
  ['/tasks?per_page=100', ({ can_participate }) => !!can_participate, (member, { id }) => member.post(`/tasks/${id}/claim`)],
  [
    '/daren/tasks?per_page=100',
    ({ status }) => status === 'available',
    (member, { id }) => member.post('/daren/tasks/claim', { task_id: id }),
  ],
  [
    '/trials/online?limit=50',
    ({ is_available, available_stock, has_applied }) => !!is_available && !!available_stock && !has_applied,
    async (member, { id }) => {
      const { specifications = [] } = await member.get(`/trial/product/detail?product_id=${id}`)
      const spec = specifications.find(({ stock }: { stock: number }) => stock)
      return member.post('/trial/apply', { trial_id: id, spec_id: spec?.id })
    },
  ],
  [
    '/coupons/list',
    ({ can_receive }) => !!can_receive,
    (member, { template_id }) => member.post(`/coupons/${template_id as number}/receive`),
  ],
]

it.each(LISTS)('does what %s offers, and refuses the rest, today and days later', async (path, isOffered, act) => {
  for (const days of [0, 3, 6]) {
    server.pass(days * DAY)
    for (const id of [1, 2, 4]) {
      const member = server.logIn(id)
      for (const { id: row } of (await member.get(path)).list as Listed[]) {
        // Each anew: what was done a moment ago changes the others.
        const listed = ((await member.get(path)).list as Listed[]).find((other) => other.id === row)!
        const outcome = await act(member, listed).then(
          () => '',
          ({ message }: Error) => message,
        )
        expect({ id, row, days, isOffered: isOffered(listed), outcome }).toMatchObject({ isOffered: !outcome })
      }
    }
  }
})
