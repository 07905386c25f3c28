/*
 * Mounts the shared widgets one by one and checks what they say, what they emit and which pages
 * they open. The platform double answers requests, holds storage and the page stack, and records
 * calls such as navigateTo, so a test sets these up before it mounts and reads the calls
 * afterwards. Widgets that ask the server need flushPromises before their text can be read. Where
 * time matters, the clock is faked, or a stored moment is reckoned back from the present.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { siteRoot } from '@/utils/server-address'
import AvatarFrame from './AvatarFrame.vue'
import BrandCard from './BrandCard.vue'
import DuckEgg from './DuckEgg.vue'
import { noticeHtml } from './notice'
import NoticeModal from './NoticeModal.vue'
import OaFollowGuide from './OaFollowGuide.vue'
import RankHonorBar from './RankHonorBar.vue'
import SmartHint from './SmartHint.vue'
import TaskRunningBar from './TaskRunningBar.vue'
import { unbroken } from '@tests/unbroken'

// Every page counts as registered, so a navigation here does not hang on the real list of pages.
vi.mock('@/utils/route-guard/registered-pages', () => ({ isRegisteredPage: () => true }))

// Two tests fake the clock; the later ones that reckon with Date.now need the real one back, also
// after a failure.
afterEach(() => vi.useRealTimers())
const NOW = Date.parse('2026-03-05T08:00:00Z')
const DAY = 86_400_000
/**
 * The addresses given to navigateTo so far in the test, oldest first; going back is counted apart.
 */
const opened = () => platform.calls('navigateTo').map(({ url }) => url)

it('shows the running task on its target page only, and counts what is left', async () => {
  // The clock starts at NOW because the task's startAt is reckoned from it: 5 of 15 seconds are
  // gone, which gives 33% and 10 seconds left.
  vi.useFakeTimers({ now: NOW })
  platform.api({ 'POST /tasks/3/verify': { verified: true } })
  const task = {
    taskId: 3,
    title: '逛逛慢渡',
    targetPath: 'pages/a/b',
    minSeconds: 15,
    startAt: NOW - 5000,
    returnUrl: '/pages/task/detail?id=3',
  }
  platform.storage.set('taskRunningContext', task)
  // Replaces the whole stack in place, since the platform double holds this very array. The top
  // page is not the target, so the bar stays empty.
  platform.pages.splice(0, Infinity, { route: 'pages/a/c', options: {} })
  expect(mount(TaskRunningBar).text()).toBe('')

  // The route has a leading slash here and the targetPath has none; both must count as the same
  // page.
  platform.pages.push({ route: '/pages/a/b', options: {} })
  const bar = mount(TaskRunningBar)
  await nextTick()
  expect(bar.text()).toContain('任务中 · 逛逛慢渡还需停留 10 秒返回任务 ›')
  expect(bar.find('.done').attributes('style')).toContain('33%')
  // Moves Date along with the timers: 5 + 10 seconds reach the 15 that are asked.
  await vi.advanceTimersByTimeAsync(10_000)
  expect(bar.text()).toContain('浏览时长已达标，可返回核验')
  await bar.find('.running').trigger('click')
  expect(opened()).toEqual([task.returnUrl])
  // Slips the task's page in just below the top one. A tap then goes back to it instead of opening
  // it a second time, so navigateTo stays at one call.
  platform.pages.splice(-1, 0, { route: 'pages/task/detail', options: { id: '3' } })
  await bar.find('.running').trigger('click')
  expect([opened().length, platform.calls('navigateBack').length]).toEqual([1, 1])

  // Who has stayed is paid there, and has nothing to go back for once that is told.
  await vi.advanceTimersByTimeAsync(1500)
  expect(platform.requests.at(-1)?.path).toContain('/3/')
  expect(bar.text()).toContain('返回任务')
  // Deleting the stored task does not tell the bar; the event that follows makes it look again.
  platform.storage.delete('taskRunningContext')
  uni.$emit('rewards:came', [])
  await nextTick()
  expect(bar.text()).toBe('')
  // Gone before the next bar is mounted, so that two bars do not work on the same stored task.
  bar.unmount()

  platform.pages.pop()
  // With no seconds to stay there is nothing to measure: no track, only word of the check that
  // runs by itself.
  platform.storage.set('taskRunningContext', { ...task, minSeconds: 0 })
  const open = mount(TaskRunningBar)
  await nextTick()
  expect([open.text().includes('正在自动核验'), open.find('.track').exists()]).toEqual([true, false])
})

it('closes a hint by itself, or after an act that does not ask to stay', async () => {
  vi.useFakeTimers()
  // Mounted hidden and shown afterwards, so the 3 seconds run from the change of the prop.
  const hint = mount(SmartHint, { props: { show: false, type: 'error', duration: 3000 } })
  await hint.setProps({ show: true })
  expect(hint.text()).toContain('发生错误')
  await vi.advanceTimersByTimeAsync(3000)
  // The text goes although the show prop is still true: the hint hides itself and tells its parent
  // once.
  expect([hint.text(), hint.emitted('close')?.length]).toEqual(['', 1])

  // Only an explicit false keeps the hint open; an action that does not say closes it.
  const actions = [{ text: '稍等', closeAfterAction: false }, { text: '好' }]
  const asking = mount(SmartHint, { props: { show: true, actions } })
  const [stay, leave] = asking.findAll('.action')
  await stay!.trigger('click')
  expect(asking.emitted('close')).toBeUndefined()
  await leave!.trigger('click')
  // Both taps hand over the whole action object, in the order of the taps, but just the second one
  // closes.
  expect([asking.emitted('action'), asking.emitted('close')?.length]).toEqual([actions.map((action) => [action]), 1])
})

// Plain text is escaped, its line breaks become br, and an address becomes a link that ends before
// the Chinese full stop. Content that has tags keeps them, and only its line breaks are changed.
it.each([
  ['见 https://a.cn/x?a=1&b=2。谢谢', '见 <a href="https://a.cn/x?a=1&amp;b=2">https://a.cn/x?a=1&amp;b=2</a>。谢谢'],
  ['a<b\n"c"', 'a&lt;b<br>&quot;c&quot;'],
  ['<P>满\n额</P>', '<P>满<br>额</P>'],
])('reads the notice %j', (content, html) => {
  expect(noticeHtml(content)).toBe(html)
})

it('shows when a notice was written, and closes with the link that is followed', async () => {
  const modal = mount(NoticeModal, {
    props: {
      visible: true,
      notice: { title: '公告', content: '<a href="/about">关于</a><a href="javascript:x()">x</a>', created_at: '2024-03-05 09:07:30' },
    },
  })
  expect(modal.text()).toContain(unbroken('2024 年 3 月 5 日 09:07'))
  // The parsed nodes are read from the inner component, because a tap on rich-text carries the
  // node that was hit. The order is that of the two links in the content.
  const [about, trap] = (modal.findComponent({ name: 'RichText' }).vm as unknown as { nodes: { name: string; attrs: object }[] }).nodes
  const text = modal.find('rich-text')
  await text.trigger('itemclick', { detail: { node: trap } })
  expect(modal.emitted('close')).toBeUndefined()
  await text.trigger('itemclick', { detail: { node: about } })
  expect(modal.emitted('close')).toHaveLength(1)
  // One entry proves that the javascript link opened nothing; the relative link is put behind the
  // site's root and encoded whole.
  expect(opened()).toEqual([`/pages/user/webview/index?url=${encodeURIComponent(`${siteRoot}/about`)}`])
  // Blank content counts as none, and a date that cannot be parsed is shown as it was written.
  await modal.setProps({ notice: { content: ' ', created_at: '昨天' } })
  expect(modal.text()).toMatch(/昨天.*暂无公告内容/)
})

it('stands in for a picture that does not come', async () => {
  // The address has spaces around it to be trimmed. The size is a name that plain objects inherit,
  // so a bare lookup in a table would find a function.
  const frame = mount(AvatarFrame, { props: { src: ' /uploads/a.png ', size: 'constructor', gold: true } })
  expect(frame.find('image').attributes('src')).toBe(`${siteRoot}/uploads/a.png`)
  expect(frame.find('.is-gold').exists()).toBe(true)
  await frame.find('image').trigger('error')
  expect(frame.text()).toContain('我')
  // A new address gets a new try after the failure, and a local file is not put behind the site's
  // root.
  await frame.setProps({ src: 'wxfile://tmp/1.png' })
  expect(frame.find('image').attributes('src')).toBe('wxfile://tmp/1.png')
})

// Each row gives the days since the guide was closed, the server's answer and what is shown. Six
// days are too few even to ask; eight are enough.
it.each([
  ['closed 6 days ago', 6, { qr_image: 'qr.png' }, ''],
  ['closed 8 days ago', 8, { qr_image: 'qr.png' }, `${siteRoot}/qr.png`],
  ['followed already', 8, { following: true, qr_image: 'qr.png' }, ''],
  ['without a code', 8, { reason: '暂不可用' }, '暂不可用'],
])('asks to follow the account: %s', async (_, days, answer, shown) => {
  saveSession('token', {})
  // The key ends in the scene that is mounted below, so closing counts for that scene.
  platform.storage.set('oag_dismiss_integral', Date.now() - days * DAY)
  platform.api({ 'GET /subscribe/oa/bind-qr': answer })
  const guide = mount(OaFollowGuide, { props: { scene: 'integral' } })
  await flushPromises()
  const code = guide.find('image')
  expect(code.exists() ? code.attributes('src') : guide.find('.reason').exists() ? guide.find('.reason').text() : '').toBe(shown)
  expect(platform.requests).toHaveLength(days === 6 ? 0 : 1)
})

it('leads to the homepage of a brand, and leaves following to the page', async () => {
  const card = mount(BrandCard, { props: { name: '慢渡咖啡', brandId: 5, homepageId: '12', followable: true } })
  // The button lies within the card, yet its tap must not open the card's page as well.
  await card.find('.follow').trigger('click')
  expect([card.emitted('toggle-follow')?.length, opened()]).toEqual([1, []])
  await card.trigger('click')
  await card.setProps({ homepageId: 0 })
  await card.trigger('click')
  await card.setProps({ brandId: 0 })
  await card.trigger('click')
  // Beyond what a number holds exactly: as a number it would be rounded, so it has to stay a
  // string up to the address.
  await card.setProps({ brandId: '90071992547409931' })
  await card.trigger('click')
  // Four taps on the card, three pages: without either id nothing opens.
  expect(opened()).toEqual(['homepage_id=12', 'id=5', 'id=90071992547409931'].map((query) => `/pages/venue/brand/index?${query}`))
})

it('speaks of the best rank, and shows the newest subject', async () => {
  // The best rank comes second, so taking the first row would fail.
  const rankings = [3, 1].map((rank_no) => ({
    board_code: `b${rank_no}`,
    board_name: '咖啡榜',
    scope_key: '杭州',
    rank_no,
    score: 92.25,
    dims: [
      { key: 'task', value: null },
      { key: 'speed', value: 87.6 },
    ],
  }))
  // Holds back the answer for subject 1 until subject 2 is shown.
  let answerFirst: (answer: object) => void = () => {}
  platform.api({
    'GET /rank/subject': ({ data }: { data: { id: number } }) =>
      data.id === 1
        ? new Promise((resolve) => {
            answerFirst = resolve
          })
        : { rankings },
    'GET /rank/page': { config: { collapsed: false } },
  })
  const bar = mount(RankHonorBar, { props: { subjectId: 1, page: 'brand' } })
  await flushPromises()
  await bar.setProps({ subjectId: '2' })
  await flushPromises()
  // The late answer for the former subject must not replace the newer one.
  answerFirst({ rankings: [], awards: [{ name: '旧' }] })
  await flushPromises()
  expect(bar.text()).toMatch(/^杭州咖啡榜第 1 名，共上 2 个榜92\.3.*speed 88/s)
  // Rows keep the server's order, so the second one is rank 1 on board b1.
  await bar.findAll('.row')[1]!.trigger('click')
  expect(opened()).toEqual([`/pages/rank/list?board=b1&scope=${encodeURIComponent('杭州')}`])
})

it('asks for no ranks without a subject, and leads from the stores of a brand to their board', async () => {
  const groups = [{ board_code: 'must_eat', board_name: '必吃榜', scope_key: '杭州', entries: [] }]
  platform.api({ 'GET /rank/brand/7/summary': { store_count: 5, on_list_count: 2, groups } })
  const none = mount(RankHonorBar, { props: { subjectId: 'abc' } })
  await flushPromises()
  // Read before the second mount, whose request would land in the same list.
  expect([none.text(), platform.requests]).toEqual(['', []])
  const brand = mount(RankHonorBar, { props: { mode: 'brand', subjectId: 7 } })
  await flushPromises()
  expect(brand.text()).toContain('5 家门店，2 家上榜')
  await brand.find('.line').trigger('click')
  await brand.find('.pk-below-16').trigger('click')
  expect(opened()).toEqual([`/pages/rank/list?board=must_eat&scope=${encodeURIComponent('杭州')}`])
})

it('tells of a tap on an egg only where one may give eggs', async () => {
  const taps = async (interactive: boolean) => {
    const egg = mount(DuckEgg, { props: { interactive, active: true } })
    await egg.find('.duck-egg').trigger('click')
    expect(egg.html()).toContain(`${siteRoot}/static/images/duck-egg-gold.png`)
    // Without a tap there is no list of events at all, which counts as 0.
    return egg.emitted('tap')?.length ?? 0
  }
  expect([await taps(false), await taps(true)]).toEqual([0, 1])
})
