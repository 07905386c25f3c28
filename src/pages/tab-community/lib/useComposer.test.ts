import { beforeEach, expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { callHook, openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { clearSession, saveSession } from '@/utils/auth'
import { choosePlace } from '@/utils/location/place'
import { useComposer } from './useComposer'

vi.mock('@/utils/location/place', () => ({ choosePlace: vi.fn() }))

const config = { ugc_enabled: 1, community: 1, notice: '' }
const uploaded = (url: string) => ({ statusCode: 200, data: JSON.stringify({ code: 200, data: { url } }) })
const sent = () => platform.requests.filter(({ path }) => path === '/community/posts').map(({ data }) => data)
const toasts = () => platform.calls('showToast').map(({ title }) => title)

const published = vi.fn()
beforeEach(() => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  saveSession('token', { id: 1 })
  platform.api({ 'GET /ugc/config': config, 'POST /community/posts': { id: 9 } })
})

it('uploads in order, publishes once all have an address, and tries only the missing ones again', async () => {
  const { draft, isOpen, open, publish, addTag } = useComposer(published)
  await open()
  Object.assign(draft, {
    text: ' 晚风 ',
    pictures: [{ localPath: 'a' }, { localPath: 'b' }],
    place: '河边',
    related: { type: 'task', target_id: 1, title: '走走' },
  })
  addTag('# 散步 ')
  addTag('散步')

  platform.answers('uploadFile', ({ filePath }: { filePath: string }) => uploaded(filePath === 'a' ? '/a.png' : ''))
  await publish()
  expect([sent(), isOpen.value, draft.text, toasts()]).toEqual([[], true, ' 晚风 ', ['上传失败，请重试']])

  platform.answers('uploadFile', uploaded('/b.png'))
  await publish()
  expect(platform.calls('uploadFile').map(({ filePath }) => filePath)).toEqual(['a', 'b', 'b'])
  expect(sent()).toEqual([
    {
      title: '',
      content: '晚风',
      images: ['/a.png', '/b.png'],
      tags: ['散步'],
      location: '河边',
      related_content: '{"type":"task","target_id":1,"title":"走走"}',
      idempotency_key: expect.any(String),
    },
  ])
  expect(published).toHaveBeenCalled()
  expect([isOpen.value, draft]).toMatchObject([false, { text: '', pictures: [], tags: [], place: '', related: undefined }])
})

it('publishes once, however often it is tapped', async () => {
  const { draft, open, publish } = useComposer(published)
  await open()
  draft.text = '晚风'
  await Promise.all([publish(), publish()])
  expect(sent()).toHaveLength(1)
})

it('sends no empty post, and lets visitors log in first', async () => {
  const { publish, open, isOpen } = useComposer(published)
  await publish()
  expect([toasts(), sent()]).toEqual([['请输入内容'], []])
  clearSession()
  await open()
  expect([isOpen.value, platform.pages.at(-1)!.route]).toEqual([false, 'pages/login/index'])
})

it('keeps a draft for the member who wrote it', async () => {
  const { page, model } = await openModel(() => useComposer(published))
  await model.open()
  model.draft.text = '只写给自己'
  const returnAs = async (id: number) => {
    clearSession()
    saveSession('token', { id })
    await callHook(page, 'show')
    return model.draft.text
  }
  expect([await returnAs(1), await returnAs(2)]).toEqual(['只写给自己', ''])
})

it('keeps what is written when the page is left, until it is published', async () => {
  platform.answers('chooseImage', { tempFilePaths: ['a'] })
  const { draft, open, addPictures } = useComposer(published)
  await open()
  Object.assign(draft, { text: '晚风', related: { type: 'task', target_id: 1, title: '走走' } })
  await addPictures()
  draft.pictures.push({ localPath: 'gone with an earlier start' })
  await nextTick()
  const later = useComposer(published)
  await later.open()
  expect(toasts()).toEqual(['之前选的图片已不在，请重新添加'])
  expect(later.draft).toMatchObject({ text: '晚风', pictures: [{ localPath: 'a' }], related: { title: '走走' } })
  platform.answers('uploadFile', uploaded('/a.png'))
  await later.publish()
  const next = useComposer(published)
  await next.open()
  expect(next.draft).toMatchObject({ text: '', pictures: [] })
})

it.each([
  [{ errMsg: 'chooseLocation:fail cancel' }, undefined],
  [
    { errMsg: 'chooseLocation:fail api scope is not declared in the privacy agreement' },
    { title: expect.stringContaining('微信隐私指引'), duration: 3000 },
  ],
  [{ errMsg: '', errno: 112 }, { duration: 3000 }],
  [{ errMsg: 'chooseLocation:fail: no signal' }, { title: '无法获取位置：no signal', duration: 2500 }],
  [{}, { title: '无法获取位置：权限受限' }],
])('explains why no place was found: %j', async (failure, toast) => {
  vi.mocked(choosePlace).mockRejectedValue(failure)
  await useComposer(published).pickPlace()
  expect(platform.calls('showToast')).toMatchObject(toast ? [toast] : [])
})
