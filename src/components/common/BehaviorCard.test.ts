import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { cardKind, cardLook, walkOf } from './behavior-card'
import BehaviorCard from './BehaviorCard.vue'

const member = { user_id: 2, nickname: '阿栗', fans: 3, topics: 4 }
const game = { code: 'sudoku', name: '数独', played_count: 12000, reward_eggs: 24 }

it.each([
  [{ source_type: 'game_reward', game }, 'game'],
  [{ source_type: 'game_reward' }, undefined],
  [{ source_type: 'citywalk_photo', card: { kind: 'task' } }, 'citywalk'],
  [{ card: { kind: 'checkin' } }, 'checkin'],
  [{ card: { kind: 'coupon' }, user_card: member }, undefined],
  [{ card: {}, user_card: member }, 'user'],
] as const)('knows the kind of %j', (item, kind) => {
  expect(cardKind(item as never)).toBe(kind)
})

it.each([
  ['#abc', 'bi-shop-window', { color: '#abc', icon: 'shop', tint: 'rgba(170, 187, 204, 0.08)' }],
  ['red', 'bi-calendar2-week', { color: '#28A745', icon: 'calendar-filled' }],
  ['', 'BI-COIN', { icon: 'wallet-filled' }],
  ['', 'constructor', { icon: 'medal' }],
  ['', '', { icon: 'medal' }],
])('takes colour %j and icon %j of the server where they can be used', (color, icon_class, look) => {
  expect(cardLook('task', { color, icon_class })).toMatchObject(look)
})

it('names what a walk leads to', () => {
  expect(walkOf({ task_link: '/pages/citywalk/guide-detail?id=1', task_name: '运河' })).toEqual({
    image: '',
    title: '运河',
    sub: '城市商圈互动',
    action: '查看路书',
  })
  expect(walkOf({ card: { kind: 'citywalk', action_label: ' ', route: '/pages/citywalk/food-shop' } }).action).toBe('查看门店')
})

it('shows figures that are there, and hands on a tap', async () => {
  const item = { source_type: 'game_reward', game }
  const card = mount(BehaviorCard, { props: { item } })
  expect(card.text()).toContain('12,000 人玩过')
  await card.trigger('click')
  expect(card.emitted('go')).toEqual([[{ type: 'game', item }]])

  expect(mount(BehaviorCard, { props: { item: { card: { kind: 'task', title: '看书' } } } }).text()).not.toContain('得到')
  expect(mount(BehaviorCard, { props: { item: { source_type: 'user' } } }).text()).toBe('')
})
