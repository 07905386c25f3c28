import { beforeEach, expect, it, vi } from 'vitest'
import { fail, platform } from '@tests/platform'
import type { CampusChannelContext } from '@/api/modules/campus-channel'
import { campusEntries } from '@/components/campus/bottom-nav'
import { getCampusNavCacheKey } from '@/subjects/campus/campus-channel'
import { resolveCampusBottomNav } from './campus-nav'

const menu = (name: string) => [{ link_type: name, name, path: `/pages/${name}` }]
const context = (homepage = 0) =>
  ({
    partner: { id: 1, name: '' },
    school: { school_id: 2, name: '' },
    brand_homepage_id: homepage,
    navigation: menu('context'),
  }) as CampusChannelContext

beforeEach(() => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.spyOn(console, 'warn').mockImplementation(() => {})
})

it('takes the menu of the brand, then of the channel, then the last one that came', async () => {
  platform.api({ 'GET /brand/bottom-nav': { enabled: true, items: menu('brand') } })
  expect(await resolveCampusBottomNav({ context: context(5) })).toMatchObject({ items: menu('brand'), source: 'brand_config', schoolId: 2 })
  expect(platform.requests).toMatchObject([{ data: { homepage_id: 5, school_id: 2 } }])

  // The brand may have taken over the bar since: its last menu is nearer to that than the channel's.
  platform.api({ 'GET /brand/bottom-nav': fail(500, '', 500) })
  expect(await resolveCampusBottomNav({ context: context(5) })).toMatchObject({ items: menu('brand'), source: 'cache' })
  expect(await resolveCampusBottomNav({ context: context() })).toMatchObject({ items: menu('context'), source: 'context' })
  expect(await resolveCampusBottomNav({ partnerId: 1, schoolId: 2 })).toMatchObject({ items: menu('context'), source: 'cache' })
})

it('knows no menu where none ever came, and keeps none', async () => {
  expect(await resolveCampusBottomNav({ partnerId: 3 })).toMatchObject({ items: [], partnerId: 3, source: 'none' })
  expect(uni.getStorageSync(getCampusNavCacheKey(3, 0))).toBe('')
})

it('draws the seven entries of its own, or what the server names', () => {
  const ownEntries = campusEntries([{ key: 'brands', name: '品牌墙', path: '/pages/wall' }, { key: 'x' }], { partnerId: 1 })
  expect(ownEntries.map(({ key }) => key)).toEqual(['home', 'brands', 'cases', 'benefits', 'tasks', 'exchange', 'me'])
  expect([ownEntries[1]!.path, ownEntries[3]!.path]).toEqual(['/pages/wall', '/pages/campus/brand-wall?section=benefits&partner_id=1'])

  const menuEntries = campusEntries([...menu('campus_cases'), { key: 'web', url_mini: '/pages/mini' }, { key: 'gone' }], {})
  expect(menuEntries).toEqual([
    { key: 'campus_cases', name: 'campus_cases', path: '/pages/campus_cases', icon: 'star-filled' },
    { key: 'web', name: '菜单', path: '/pages/mini', icon: 'more-filled' },
  ])
})
