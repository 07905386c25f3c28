import { expect, it } from 'vitest'
import { campusActivityOf, campusClaimOf, campusTaskOf, channelHomeOf } from './records'

it.each<[string, object, object]>([
  [
    'a sample with its title alone',
    campusActivityOf({ id: '7', title: '试饮', rights_remain: null } as never),
    { id: 7, name: '试饮', status: 2 },
  ],
  ['an event that is settled', campusActivityOf({ id: 7, name: '试饮', status: '1' } as never), { status: 1 }],
  [
    'a task without a reward',
    campusTaskOf({ id: '3', reward: null, my_claimed: '0' } as never),
    { id: 3, reward: { text: '' }, my_claimed: false },
  ],
  [
    'a reward in plain words',
    campusTaskOf({ id: 3, reward: '30 金蛋', my_claimed: 1 } as never),
    { reward: { text: '30 金蛋' }, my_claimed: true },
  ],
  ['an empty home', channelHomeOf({ tasks: null } as never), { tasks: [], rights: [], activities: [], brands: [] }],
  [
    'a claim in text',
    campusClaimOf({ claim_id: '5', status: '2', pickup_code: 482106 }),
    { claim_id: 5, status: 2, pickup_code: '482106' },
  ],
])('reads %s', (_, read, record) => expect(read).toMatchObject(record))
