/*
 * Drives useLooks against a faked platform whose storage and answers each test sets, then reads
 * the refs and the recorded calls. The first test follows the look from device storage to a server
 * answer that replaces it. The second follows handed-in requests through loading, opening and
 * wearing, and counts what is posted.
 */
import { expect, it } from 'vitest'
import { platform } from '@tests/platform'
import { lookPictures, resolveLookImage } from '@/game-kit/look-pictures'
import { useLooks } from './useLooks'

const names = (pictures: string[]) => pictures.map((picture) => picture.split('/').at(-1))

it('shows the look of the server, else the one kept on this device', async () => {
  // No `of` is stored, so the look suits whichever member is signed in. The empty `bottom` is not
  // counted, which makes 2 of 8.
  platform.storage.set('style2_look_v1', { v: 1, slots: { hat: 'hat', top: 'top_02', bottom: null } })
  const { look, lookHint, loadLook } = useLooks()
  platform.api({ 'GET /user/style/looks/current': { look: null } })
  await loadLook()
  expect([names(lookPictures(look.value)), lookHint.value]).toEqual([
    ['base.png', 'layer_top_02.png', 'layer_hat.png'],
    '已保存在本机 · 当前穿搭 2/8 件',
  ])
  // An owner of 77 is not this member, and a successful answer assigns instead of filling a gap,
  // so the earlier look goes too.
  platform.storage.set('style2_look_v1', { v: 1, of: 77, slots: { hat: 'hat' } })
  await loadLook()
  expect(look.value).toBeUndefined()
  platform.api({ 'GET /user/style/looks/current': { look: { slots: {}, render_image: '/looks/top.png' } } })
  await loadLook()
  expect([names(lookPictures(look.value)), lookHint.value]).toEqual([['top.png'], '已保存的专属形象'])
  expect([resolveLookImage(' '), resolveLookImage('wxfile://tmp/1'), resolveLookImage('HTTPS://a.cn/1')]).toEqual([
    '',
    'wxfile://tmp/1',
    'HTTPS://a.cn/1',
  ])
})

it('tells the server once which news were seen, and never of what still waits', async () => {
  const request = (id: number, status: number, is_read = 0) => ({ id, status, is_read, render_image: '' })
  // Only 1 and 3 are news: 2 still waits with status 0, and 4 is already read.
  platform.api({
    'GET /user/style/requests': { list: [request(1, 2), request(2, 0), request(3, 3), request(4, 1, 1)], unread: 2 },
    'POST /user/style/requests/1/read': {},
    'POST /user/style/requests/3/read': {},
  })
  const { unread, requests, loadRequests, toggleRequests, wearRequest } = useLooks()
  await loadRequests()
  expect(unread.value).toBe(2)
  await toggleRequests()
  await toggleRequests()
  await toggleRequests()
  // Its status is 2 but its picture is empty, so it is refused before anything is posted.
  await wearRequest(requests.value[0]!)
  expect(platform.requests.filter(({ method }) => method === 'POST').map(({ path }) => path)).toEqual([
    '/user/style/requests/1/read',
    '/user/style/requests/3/read',
  ])
  expect([unread.value, platform.calls('showToast').at(-1)!.title]).toEqual([0, '当前造型还不能使用'])
})
