import { beforeEach, expect, it, vi } from 'vitest'
import { serveRounds, settled } from '@tests/game-rounds'
import { callHook, openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { LOOK_REFUSED } from '@/api/codes/looks'
import { saveSession } from '@/utils/auth'
import { useDuckStyling } from './useDuckStyling'
import { useLookLibrary } from './useLookLibrary'
import { useLookRequest } from './useLookRequest'
import { useOwnLook } from './useOwnLook'
import './texts'

const SAVED = 'style2_look_v1'
serveRounds()
beforeEach(() => void platform.storage.delete(SAVED))
const pass = (ms = 0) => vi.advanceTimersByTimeAsync(ms)
const saved = () => platform.storage.get(SAVED)
const toast = () => platform.calls('showToast').at(-1)?.title
const sent = (path: string) => platform.requests.filter((request) => request.path === path)

async function open() {
  const { page, model } = await openModel(() => {
    const game = useDuckStyling()
    const ownLook = useOwnLook(game)
    const request = useLookRequest(game, ownLook)
    return { game, ownLook, request, library: useLookLibrary(game, ownLook, request) }
  })
  await model.game.play()
  return { page, ...model }
}
const WHOLE = { top: 'top', bottom: 'bottom', accessory: 'accessory', hat: 'hat' }

it('judges piece by piece, goes on to the next theme, and settles after the third', async () => {
  const { game } = await open()
  game.submit()
  expect([game.scored.value, game.slot.value]).toEqual([undefined, 'top'])
  for (const round of [1, 2, 3]) {
    game.wear(WHOLE)
    game.submit()
    await pass(780)
    expect([game.scored.value!.round, game.revealed.value]).toEqual([round, 3])
    await pass(260)
    if (round < 3) game.goOn()
  }
  await pass(1049)
  expect(game.phase.value).toBe('playing')
  await pass(1)
  expect([game.phase.value, game.summary.value!.completed_rounds]).toEqual(['over', 3])
  expect(settled()).toMatchObject([{ score: game.summary.value!.score, selection_count: 12, completed_rounds: 3 }])
})

it('pays whoever leaves for the looks that were judged', async () => {
  const { page, game } = await open()
  game.wear(WHOLE)
  game.submit()
  const { total } = game.scored.value!
  page.unmount()
  await pass()
  expect(settled()).toMatchObject([{ score: 4 * total, completed_rounds: 1 }])
})

it('keeps a look on the phone when the server misses it, and never an empty one', async () => {
  platform.api({ 'POST /user/style/looks': fail(500, '', 500) })
  const { game, ownLook } = await open()
  game.wear(WHOLE)
  await ownLook.saveLook()
  expect([saved(), toast()]).toMatchObject([{ v: 1, unlocked: 4, slots: { ...WHOLE, shoes: null } }, '形象已存本机，云端稍后同步'])
  game.submit()
  game.goOn()
  await ownLook.saveLook()
  expect([saved(), toast()]).toMatchObject([{ unlocked: 4 }, '本轮还没有穿上任何道具'])
  platform.api({ 'POST /user/style/looks': { id: 9, render_status: 0 } })
  game.wear({ top: 'top_02' })
  await ownLook.saveLook()
  expect(saved()).toMatchObject({ remote_id: 9, remote: true, unlocked: 1 })
})

it.each([{ look: { id: 4, slots: WHOLE } }, { id: 4, slots: WHOLE }])('shows what the member wears on other phones: %o', async (answer) => {
  saveSession('a', {})
  platform.api({ 'GET /user/style/looks/current': answer })
  const { page, ownLook } = await open()
  await callHook(page, 'show')
  await pass()
  expect(ownLook.saved.value).toMatchObject({ remote_id: 4, unlocked: 4 })
  expect(ownLook.saved.value!.score).toBeUndefined()

  // The server keeps the pieces alone; what they were worth is known where they were saved.
  platform.storage.set(SAVED, { v: 1, slots: { ...WHOLE, shoes: null }, score: 800, stars: 3 })
  const again = await open()
  await callHook(again.page, 'show')
  await pass()
  expect(again.ownLook.saved.value).toMatchObject({ remote_id: 4, score: 800, stars: 3 })
})

it('hands in whole outfits only, and shows what the library has already', async () => {
  const { game, request } = await open()
  for (const [outfit, words] of [
    [{ bottom: 'bottom' }, '请先选择上装'],
    [{ top: 'top' }, '请先选择下装'],
    [{ top: 'top', bottom: 'bottom' }, '至少选择 3 件单品（上装、下装，再至少 1 件）'],
  ] as const) {
    game.wear(outfit)
    await request.requestLookRender()
    expect(toast()).toBe(words)
  }
  expect(sent('/user/style/requests')).toEqual([])
  game.wear({ top: 'top', bottom: 'bottom', shoes: 'shoes' })
  platform.api({ 'POST /user/style/requests': { status: 4, library_code: 'winter', image_url: '/looks/top.png' } })
  await request.requestLookRender()
  expect([request.render.value, request.requestId.value, request.libraryCode.value]).toEqual(['library', undefined, 'winter'])
  platform.api({ 'POST /user/style/requests': fail(LOOK_REFUSED, '这套造型已经提交') })
  await request.requestLookRender()
  expect([request.render.value, toast()]).toEqual(['idle', '这套造型已经提交'])

  platform.api({
    'POST /user/style/requests': { status: 0, id: 3 },
    'GET /user/style/requests': { list: [{ id: 3, status: 2 }] },
  })
  await request.requestLookRender()
  await pass(10_000)
  expect(request.render.value).toBe('pending')
  // Whoever hands it in again meanwhile still sees it once it is drawn, also after a try that failed.
  for (const [answer, render] of [
    [fail(500), 'submitfail'],
    [fail(LOOK_REFUSED, '这套造型已经提交'), 'pending'],
  ] as const) {
    platform.api({ 'POST /user/style/requests': answer })
    await request.requestLookRender()
    expect(request.render.value).toBe(render)
  }
  platform.api({ 'GET /user/style/requests': { list: [{ id: 3, status: 2, render_image: '/looks/top.png' }] } })
  await pass(10_000)
  expect([request.render.value, saved()]).toMatchObject(['success', { render_image: '/looks/top.png', render_status: 3 }])
})

it('wears a look of the library, or keeps it in place of the member’s own', async () => {
  const slots = { top: 'top_04', hat: 'gone', shoes: 'shoes' }
  platform.api({
    'GET /style/looks/library': {
      list: [
        { code: 'b', sort_order: 2, slots, theme: 'sport', image_url: '/looks/b.png' },
        { sort_order: 0 },
        { code: 'a', sort_order: 1 },
      ],
    },
    'POST /user/style/looks': fail(500, '', 500),
  })
  const { game, ownLook, library } = await open()
  game.wear(WHOLE)
  await ownLook.saveLook()
  platform.api({ 'POST /user/style/looks': { id: 5 } })
  await library.loadLookLibrary()
  expect(library.looks.value.map(({ code }) => code)).toEqual(['a', 'b'])
  library.chosenCode.value = 'b'
  const before = game.state.value.selection_count
  library.wearLibraryLook()
  expect([game.state.value.picks, game.state.value.selection_count - before]).toMatchObject([
    { top: 'top_04', hat: null, bottom: null, shoes: 'shoes' },
    2,
  ])
  const { score, stars, item_names } = ownLook.saved.value!
  await library.setLibraryLookAsMine()
  expect(saved()).toMatchObject({
    score,
    stars,
    item_names,
    theme: 'sport',
    slots,
    unlocked: 3,
    render_status: 3,
    remote_id: 5,
    isUnsent: false,
  })
  expect(sent('/user/style/looks').at(-1)!.data).toEqual({ library_code: 'b' })
})
