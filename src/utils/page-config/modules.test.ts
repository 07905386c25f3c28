import { expect, it } from 'vitest'
import { platform } from '@tests/platform'
import { getModuleStyle, indexModulesByCode, isModuleEnabled, normalizeModuleItems } from './modules'

it('finds modules by their code, the last of a name', () => {
  const modules = indexModulesByCode([
    { module_code: ' feed ', enabled: 0 },
    { module_code: 'feed', enabled: 1, sort_order: '3', title: ' 动态 ', items: [{ id: 1 }], config: [] },
    { module_code: 'banner', enabled: '0' },
    { module_code: '' },
    'nonsense',
  ])
  expect(modules).toEqual({
    feed: { enabled: true, sort_order: 3, title: '动态', config: {}, items: [{ id: 1 }] },
    banner: { enabled: false, sort_order: undefined, title: '', config: {}, items: [] },
  })
  expect(['feed', 'banner', 'constructor'].map((code) => isModuleEnabled(modules, code))).toEqual([true, false, false])
  expect(indexModulesByCode(undefined)).toEqual({})
})

it.each([
  ['Page', 'pages/task/detail?id=1', '/pages/task/detail?id=1'],
  ['page', './pages/task/detail', '/pages/task/detail'],
  ['page', '/pages/task/detail#top', ''],
  ['page', '/user/settings', ''],
  ['url', '/pages/task/detail', ''],
])('an item of type %s leads from %s to "%s"', (link_type, link_value, link) => {
  expect(normalizeModuleItems([{ link_type, link_value }])[0]?.link).toBe(link)
})

it('orders the visible items and gives them the shape that a page draws', () => {
  const items = [{ id: 'last', sort_order: 3 }, { extra: { visible: '0' } }, { title: '二', image: 'a.png' }, null, { id: 9, title: '三' }]
  expect(normalizeModuleItems(items).map(({ id, sortOrder }) => [id, sortOrder])).toEqual([
    ['config-1', 1],
    [9, 2],
    ['last', 3],
  ])
  expect(normalizeModuleItems(items, 'nav_grid')[0]).toMatchObject({ label: '二', imageUrl: 'a.png', linkUrl: '' })
  expect(normalizeModuleItems(items, { name: 'title', icon: 'image' })[0]).toEqual({ name: '二', icon: 'a.png' })
})

it('reads the style of a module, at last from any cached layout', async () => {
  const style = { title_color: '#FF8800', card_bg: '#fff', card_radius: 40, show_more_text: '看看全部' }
  expect(getModuleStyle({ feed: { config: { style } } }, 'feed')).toEqual({ titleColor: '#FF8800', showMoreText: '看看全部' })
  expect(getModuleStyle({ feed: { style: { card_radius: 20, show_more_text: '<b>更多' } } }, 'feed')).toEqual({ cardRadius: 20 })

  platform.storage.set('page_config_task', { data: { modules: [{ module_code: 'feed', style }] }, ts: 0 })
  const modules = indexModulesByCode([{ module_code: 'feed' }])
  expect(getModuleStyle(modules, 'feed')).toMatchObject({ titleColor: '#FF8800' })
  platform.storage.clear()
  expect(getModuleStyle(modules, 'feed')).toMatchObject({ titleColor: '#FF8800' })
  await Promise.resolve()
  expect(getModuleStyle({}, 'feed')).toEqual({})
})
