import { expect, it } from 'vitest'
import { siteRoot } from '@/utils/server-address'
import { buildTaskPageUrl, resolveTaskTarget } from './target'

it.each([
  [
    { target_url: 'pages/home/index', task_config: { target_appid: 'wx1', target_path: 'a/b' } },
    { mode: 'native', url: '/pages/home/index' },
  ],
  [{ target_url: '/pages/nowhere/index' }, { mode: 'unsupported', source: 'unregistered_native' }],
  [
    { id: 9, task_config: { target_appid: 'wx1', target_path: 'a/b' } },
    { mode: 'mini_program', appId: 'wx1', path: 'a/b', extraData: { task_id: '9', source: 'velquor_task' } },
  ],
  [{ target_url: `${siteRoot}/somewhere` }, { mode: 'webview', external: false }],
  [{ target_url: 'https://other.cn/x' }, { mode: 'webview', external: true }],
  [{ target_url: '/h5web/brand/12/unknown' }, { mode: 'unsupported' }],
  [{ target_url: 'native://login-verify' }, { mode: 'action', action: 'login-verify' }],
  [{}, { mode: 'missing' }],
  [
    { id: 9, task_type: 'game', game_id: 'sokoban' },
    { mode: 'native', url: '/pages/game/detail?task_id=9&id=sokoban&source=task' },
  ],
])('%o', (task, expected) => {
  expect(resolveTaskTarget(task)).toMatchObject(expected)
})

it('keeps the route’s own parameters', () => {
  expect(
    buildTaskPageUrl('/pages/game/detail?id=lucky_wheel', { id: 9, merchant_id: 7, brand_id: 5 }, { source: 'brand', empty: '' }),
  ).toBe('/pages/game/detail?id=lucky_wheel&brand_id=5&task_id=9&source=brand')
})
