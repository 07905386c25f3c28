import { mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { platform } from '@tests/platform'
import SubscribeGuide from './SubscribeGuide.vue'

const guide = (props: object) => mount(SubscribeGuide, { props: { visible: true, scene: 'order.shipped', ...props } })
const host = (answer: object) => Object.assign(uni, { requestSubscribeMessage: vi.fn(({ success }) => success(answer)) })
const sent = (path: string) => platform.requests.filter((request) => request.path === path)
beforeEach(() =>
  platform.api({ 'GET /subscribe/templates': { list: [{ tmpl_id: 'a', type: 'order.shipped' }] }, 'POST /errors/report': {} }),
)

it('asks for the messages of its kind, once for two taps, and tells what came of it', async () => {
  host({ a: 'accept' })
  const card = guide({})
  const { handleSubscribe } = card.vm as unknown as { handleSubscribe: () => Promise<void> }
  await Promise.all([handleSubscribe(), handleSubscribe()])
  expect([platform.calls('requestSubscribeMessage').length, card.emitted('success')]).toMatchObject([1, [[{ accepted: ['a'] }]]])
  host({ b: 'reject' })
  await card.setProps({ templateIds: ['b'] })
  await handleSubscribe()
  expect([card.emitted('cancel'), sent('/subscribe/templates').length]).toMatchObject([[[{ declined: ['b'] }]], 1])
})

it('reports when there is nothing to ask for', async () => {
  const card = guide({ scene: 'level.changed', showCancel: true })
  await (card.vm as unknown as { handleSubscribe: () => Promise<void> }).handleSubscribe()
  expect(sent('/errors/report')[0]!.data).toEqual({ message: '未找到订阅消息模板', type: 'subscribe_error', scene: 'level.changed' })
  expect([card.emitted('fail')!.length, platform.calls('showToast').at(-1)!.title]).toEqual([1, '订阅失败，请重试'])
})

it('says what the kind brings, or what the page says', async () => {
  expect(guide({}).text()).toContain('包裹发货通知')
  const ownText = guide({ customFeatures: [{ icon: 'star', text: '只有这一条' }] }).text()
  expect([ownText.includes('只有这一条'), ownText.includes('包裹发货通知')]).toEqual([true, false])
  expect(guide({ visible: false }).text()).toBe('')
})
