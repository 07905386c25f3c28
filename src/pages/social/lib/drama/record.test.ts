/*
 * Checks how records from the server become what pages show: dramas, lengths of episodes,
 * addresses of films and the ways to open an episode. Plain objects go straight into the
 * functions, so no page, storage or request is involved. The tables cover missing, blank and oddly
 * written fields.
 */
import { expect, it } from 'vitest'
import { siteRoot } from '@/utils/server-address'
import { dramaView, episodeView, mediaOf } from './record'

it('reads a drama by whatever name a thing has, and invents nothing', () => {
  // The ground follows from the id: 7 % 6 is 1, which picks the second pair of colours. A cover
  // that starts with a single slash is dropped.
  expect(
    dramaView({ id: 7, name: '掌灯人', intro: '灯', category: '古风', play_count: 12_560, update_status: '更新中', cover_image: '/a.png' }),
  ).toEqual({
    id: 7,
    title: '掌灯人',
    description: '灯',
    category: '古风',
    categoryKey: '古风',
    episodes: '更新中',
    plays: '1.3万',
    cover: '',
    ground: 'linear-gradient(135deg, #FB9DD7, #B655FC)',
    tag: '',
  })
  expect(dramaView({ id: 1, category: 'urban' }).category).toBe('都市')
  const drama = dramaView({ id: 1, category: 'urban', category_name: '都市', total_episodes: 48, cover_image: 'https://a.cn/b.png' })
  expect(drama).toMatchObject({ category: '都市', categoryKey: 'urban', episodes: '全48集', plays: '', cover: 'https://a.cn/b.png' })
})

// '20.5s' keeps 20.5 as its seconds, while the text is cut down to whole ones; a text with no
// number in it is shown unchanged.
it.each([
  [75, 75, '01:15'],
  ['20.5s', 20.5, '00:20'],
  ['abc', 0, 'abc'],
  [undefined, 0, '00:00'],
])('reads how long an episode of %s is', (duration, seconds, length) => {
  expect(episodeView({ duration }, 0, [])).toMatchObject({ no: 1, seconds, length })
})

// A blank video_url gives way to the next name. example.community passes, because only a port, a
// path, a query, a fragment or the end may follow example.com for a host to be refused.
it.each([
  [{ video_url: ' ', play_url: '//cdn.cn/a.mp4' }, 'https://cdn.cn/a.mp4'],
  [{ url: '/static/a.mp4' }, `${siteRoot}/static/a.mp4`],
  [{ video_url: 'HTTPS://me:x@WWW.example.com:81?x' }, ''],
  [{ video_url: 'https://example.community/a.mp4' }, 'https://example.community/a.mp4'],
  [{ video_url: 'a.mp4' }, ''],
])('finds the film of %o', (episode, address) => {
  expect(mediaOf(episode)).toBe(address)
})

it('opens what is free or unlocked, and tells how the others open', () => {
  // The empty record stands for a server that names no way: both are offered then, without a
  // price.
  const ways = [{ unlock_type: 1 }, { is_unlocked: 1, unlock_type: 2 }, { unlock_type: 2 }, { unlock_type: 3, unlock_points: 5 }, {}]
  const views = [...ways, { unlock_type: 'ad' }].map(episodeView)
  expect(views.map(({ isOpen, byVideo, byEggs, price }) => [isOpen, byVideo, byEggs, price])).toEqual([
    [true, false, false, undefined],
    [true, true, false, undefined],
    [false, true, false, undefined],
    [false, false, true, 5],
    [false, true, true, undefined],
    [false, true, false, undefined],
  ])
})
