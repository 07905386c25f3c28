import { expect, it } from 'vitest'
import { mergeSubscribeTopics } from './topics'

const rows = (...inputs: Parameters<typeof mergeSubscribeTopics>) =>
  mergeSubscribeTopics(...inputs).map(({ scene, tmpl_id, subscribed, quota }) => [scene, tmpl_id, subscribed, quota])

it('shows the known topics, all off, without templates', () => {
  const all = rows([{ tmpl_id: '', enabled: 1 }], [])
  expect(all).toHaveLength(15)
  expect(all[0]).toEqual(['order.paid', '', false, 0])
})

it('joins templates with what was saved, each once', () => {
  const templates = [
    { tmpl_id: ' a ', scene: 'order.paid' },
    { tmpl_id: 'a', scene: 'order.shipped' },
    { tmpl_id: 'b', scene: '', type: 'constructor' },
    { tmpl_id: 'c', scene: 'queue.called' },
    { scene: 'task.audit' },
    { scene: 'task.audit' },
    { tmpl_id: 'd' },
  ]
  const settings = [
    { tmpl_id: 'a', enabled: '1', quota: 5 },
    { tmpl_id: 'b', enabled: true },
    { tmpl_id: 'c', enabled: 2, quota: 3 },
  ]
  expect(rows(settings, templates)).toEqual([
    ['order.paid', 'a', true, 5],
    ['constructor', 'b', true, 0],
    ['queue.called', 'c', false, 3],
    ['task.audit', '', false, 0],
  ])
})
