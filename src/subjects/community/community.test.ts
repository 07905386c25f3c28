import { expect, it } from 'vitest'
import { siteRoot } from '@/utils/server-address'
import { authorKey, countedByStats, figureOf, normalizeContentDetail } from './content'
import { normalizeCommunityImageUrl } from './images'
import { afterLike } from './like'
import { normalizeTopic, withoutMarkup } from './topic'

it.each([
  [undefined, ''],
  [' ../../uploads/a.png ', `${siteRoot}/uploads/a.png`],
  ['HTTP://old.test/h5web/static/a.png', `${siteRoot}/static/a.png`],
  ['http://cdn.test/a.png', 'https://cdn.test/a.png'],
  ['//cdn.test/a.png', 'https://cdn.test/a.png'],
  ['uploads/a.png', `${siteRoot}/uploads/a.png`],
])('finds the picture %j', (path, address) => {
  expect(normalizeCommunityImageUrl(path)).toBe(address)
})

it('reads a post with whatever it lacks', () => {
  expect(withoutMarkup('<p>Tea &amp; <b>bread</b></p>\n&nbsp;&lt;3 &#039;')).toBe("Tea & bread <3 '")
  expect([withoutMarkup('Tea [:pembrik_7:]'), normalizeContentDetail({ id: 1, content: 'Tea [:pembrik_7:]' } as never)?.content]).toEqual([
    'Tea 😂',
    'Tea 😂',
  ])
  expect(withoutMarkup('one <br>two<br/>\n&lt;b&gt;three')).toBe('one\ntwo\n<b>three')
  expect(
    normalizeTopic({ id: 3, _table_source: 'review_topics', _pinned: 1, latitude: '0', longitude: '120.1', images: ['a.png', ''] }),
  ).toMatchObject({
    _key: 'review_topics_3',
    _user_type: 'user',
    pinned: true,
    title: '',
    images: [`${siteRoot}/a.png`],
    latitude: undefined,
    longitude: 120.1,
    like_count: 0,
    source_type: 'user',
    card: undefined,
  })
  expect(
    normalizeTopic({ id: 4, source_type: 'citywalk_photo', source_label: '湖滨', task_link: '/pages/x', images: ['a.png'] })?.card,
  ).toMatchObject({
    kind: 'citywalk',
    title: '湖滨',
    sub: '湖滨',
    action_label: '查看详情',
    gallery_kind: 'landmark',
    image: `${siteRoot}/a.png`,
    route: '/pages/x',
    route_type: 'navigate',
  })
  expect(normalizeTopic({ id: 5, _grouped: 1, grouped_count: '3', _children: [null, { id: 6 }] })).toMatchObject({
    _grouped: true,
    _expanded: false,
    grouped_count: 3,
    _children: [{ _key: 'topics_6' }],
  })
})

it('reads a post in full, whoever names its author and figures', () => {
  expect(normalizeContentDetail(undefined)).toBeUndefined()
  expect(
    normalizeContentDetail({
      id: 1,
      user_nickname: '',
      summary: '<p>桥 <IMG width=9 src = \'../a.png\' style="width:900px"></p>',
      tags: ['桥'],
      task_name: '走走',
      latitude: 0,
      longitude: '31.2',
      like_count: 0,
      stats: { like_count: 9, comment_count: 3 },
    }),
  ).toMatchObject({
    author: { id: 0, nickname: '匿名用户', avatar: '' },
    user_id: 0,
    _user_type: 'user',
    content: `<p>桥 <img width=9 src="${siteRoot}/a.png" style="margin:4px 0;border-radius:4px"></p>`,
    topics: [{ id: 0, name: '桥' }],
    task_title: '走走',
    latitude: undefined,
    longitude: 31.2,
    related: [],
  })
  // A figure that is there counts, also when it is 0.
  const counted = { id: 1, like_count: 0, stats: { like_count: 9, comment_count: 3 }, shareCount: 2 }
  const figures = (post: Parameters<typeof figureOf>[0]) => (['like', 'comment', 'share'] as const).map((of) => figureOf(post, of))
  expect([figures(counted), figures(countedByStats(counted))]).toEqual([
    [0, 3, 2],
    [9, 3, 2],
  ])
})

it.each([
  [{ author_name: '阿栗', author: { id: 3, avatar: 'a.png' }, summary: '早安' }, 'user 3', '阿栗', '早安'],
  [{ user: { id: 4, nickname: '小满' }, content: '<b>晚安</b>' }, 'user 4', '小满', '晚安'],
  [{ author_id: 5, user_nickname: '老周' }, 'user 5', '老周', ''],
  [{ _user_type: 'brand', homepage_id: 12, user_id: 9, user_nickname: '茶铺' }, 'brand 12', '茶铺', ''],
  [{}, '', '', ''],
])('knows who wrote the post %j', (fields, key, name, words) => {
  const topic = normalizeTopic({ id: 1, ...fields })!
  expect([authorKey(topic), authorKey({ ...fields }), topic.user_nickname, topic.content]).toEqual([key, key, name, words])
})

it.each([
  [null, { is_liked: true, like_count: 5 }],
  [{}, { is_liked: true, like_count: 5 }],
  [{ data: { is_liked: 1, like_count: '12' } }, { is_liked: true, like_count: 12 }],
])('counts a like after the answer %j', (answer, likes) => {
  expect(afterLike({ is_liked: false, like_count: 4 }, answer)).toEqual(likes)
  expect(afterLike({ is_liked: true, like_count: 0 })).toEqual({ is_liked: false, like_count: 0 })
})

it('keeps the lines of plain words, and takes no sign for a tag', () => {
  expect(normalizeContentDetail({ id: 1, content: '一 < 二\n三 &amp; 四' })?.content).toBe('一 &lt; 二<br/>三 &amp; 四')
})
