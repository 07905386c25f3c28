/*
 * Checks the sentences, labels and merging of the square's events, as plain calls on literal
 * items.
 */
import { expect, it } from 'vitest'
import './texts-finds'
import { buildDynamicSentence, dynamicRow, gathered } from './dynamics'

const brand = { id: 1, name: '慢渡咖啡', logo: '' }

it.each([
  [{ type: 'exchange', brand, action: '换到了', title: '茶壶' }, '有用户换到了「茶壶」'],
  [{ type: 'community_topic', user: { nickname: '阿栗' }, action: '聊起了' }, '有品牌聊起了「」'],
  [{ type: 'sale', brand, action: '开始', name: '周末' }, '慢渡咖啡 开始 周末'],
  [undefined, ''],
])('tells %j as "%s"', (item, sentence) => expect(buildDynamicSentence(item)).toBe(sentence))

it('names events of a kind that it does not know as the server does', () => {
  // Every object inherits a 'constructor', so a plain lookup in the table of kinds would find
  // something here.
  expect(dynamicRow({ type: 'constructor' })).toMatchObject({ label: 'constructor', icon: 'list' })
  expect(dynamicRow({ type: '' }).label).toBe('广场动态')
})

it('tells what happened often once, but not for two people', () => {
  const tea = { type: 'exchange', action: '换到了', title: '茶壶' }
  const [one, other] = [{ id: 1 }, { id: 2 }].map((user) => ({ ...tea, user }))
  expect(gathered([tea, one!, tea, other!]).map(({ times }) => times)).toEqual([2, 1, 1])
})
