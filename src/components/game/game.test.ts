import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { computed, nextTick, ref } from 'vue'
import { callHook } from '@tests/open-page'
import { platform } from '@tests/platform'
import type { GamePhase } from '@/composables/useGameRound'
import { setGameSoundOn } from '@/game-kit/sound'
import GameHud from './GameHud.vue'
import GamePageHero from './GamePageHero.vue'
import GameResultModal from './GameResultModal.vue'
import GameRound from './GameRound.vue'
import GameSetup from './GameSetup.vue'
import GameSoundToggle from './GameSoundToggle.vue'
import IpCard from './IpCard.vue'

it('shows steps only to games that count them, 0 too', async () => {
  const hud = mount(GameHud)
  const counts = () => hud.find('.game-figures').text()
  expect([counts(), hud.find('.target').exists()]).toEqual(['得分0用时00:00', false])
  await hud.setProps({ steps: 0, target: '接住 30 个' })
  expect([counts(), hud.find('.target').text()]).toEqual(['得分0用时00:00步数0', '接住 30 个'])
  for (const button of hud.findAll('[role=button]')) await button.trigger('click')
  expect(Object.keys(hud.emitted()).filter((name) => name !== 'click')).toEqual(['pause', 'rules', 'restart'])
})

it('pauses for one finger while another holds a key, which brings no click, but not for a swipe that begins there', async () => {
  const hud = mount(GameHud)
  const key = hud.find('[aria-label="暂停"]')
  const at = (clientX: number) => ({ changedTouches: [{ clientX, clientY: 80 }] })
  await key.trigger('touchstart', at(330))
  await key.trigger('touchend', at(120))
  expect(hud.emitted('pause')).toBeUndefined()
  await key.trigger('touchstart', at(330))
  await key.trigger('touchend', at(333))
  expect(hud.emitted('pause')).toHaveLength(1)
})

it('turns the sound of all games on and off, and says only that it is on', async () => {
  setGameSoundOn(true)
  const [here, there] = [mount(GameSoundToggle), mount(GameSoundToggle)]
  await here.find('[role=button]').trigger('click')
  await callHook(there, 'show')
  expect(there.attributes('aria-label')).toBe('开启游戏音效')
  await here.find('[role=button]').trigger('click')
  expect(platform.calls('showToast')).toMatchObject([{ title: '游戏音效已开启', duration: 800 }])
})

it('tells how a round ended, and offers to send again only what was not booked', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const card = mount(GameResultModal)
  await card.setProps({ visible: true })
  expect(card.text()).toBe('')
  await vi.advanceTimersByTimeAsync(600)
  vi.useRealTimers()
  expect(card.text()).toBe('本局完成得分0奖励0最佳0再来一局返回大厅')
  await card.find('.scrim').trigger('click')
  await card.setProps({ reward: 24, rewardState: 'failed', best: null })
  expect(card.text()).toContain('金蛋还没入账再发一次')
  for (const button of card.findAll('button')) await button.trigger('click')
  expect(Object.keys(card.emitted()).filter((name) => name !== 'click')).toEqual(['close', 'sendAgain', 'restart', 'back'])
  await card.setProps({ refusal: '对局时长异常' })
  expect(card.text()).toMatch(/奖励–.*对局时长异常再来一局/)
  await card.setProps({ rewardState: 'credited', refusal: '' })
  expect(card.text()).toBe('本局完成得分0奖励24金蛋已经入账再来一局返回大厅')
})

it('takes no other level, map or song while the round is being opened', async () => {
  const setup = mount(GameSetup, { props: { busy: true }, slots: { more: '<i class="more" />' } })
  expect(setup.find('.pk-through .more').exists()).toBe(true)
  await setup.setProps({ busy: false })
  expect(setup.find('.pk-through .more').exists()).toBe(false)
})

it('keeps the canvas of a game when a round begins, and shows the rest of the round around it', async () => {
  const phase = ref<GamePhase>('setup')
  const reward = ref({ reward: 3, rewardState: 'credited' as const, beaten: 72 })
  const game = {
    phase,
    isBefore: computed(() => phase.value === 'setup'),
    busy: ref(false),
    reward,
    result: ref({}),
    pause() {},
    play() {},
    sendAgain() {},
  }
  const round = mount(GameRound, {
    props: { game, title: '接金蛋', setup: {}, figures: [], lives: 2, ending: { title: '时间到' } },
    slots: { default: '<canvas />', more: '<i class="more" />', counts: '<b class="count" />' },
  })
  const { element } = round.find('canvas')
  const shown = () => ['.more', '.count', '.lives'].map((part) => round.find(part).exists())
  expect(shown()).toEqual([true, false, false])
  phase.value = 'playing'
  await nextTick()
  expect([round.find('canvas').element === element, ...shown()]).toEqual([true, false, true, true])

  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  phase.value = 'over'
  await vi.advanceTimersByTimeAsync(600)
  vi.useRealTimers()
  expect(round.findComponent(GameResultModal).text()).toBe('时间到奖励3金蛋已经入账超过了 72% 的玩家再来一局返回大厅')
})

it("rests while the rules are read, also when the round is granted only then, and the phone's key leaves it", async () => {
  const phase = ref<GamePhase>('setup')
  const game = {
    phase,
    isBefore: computed(() => phase.value === 'setup'),
    busy: ref(true),
    asking: ref(false),
    reward: ref({ reward: 3 }),
    pause: vi.fn(),
    resume: vi.fn(),
    leave: vi.fn(() => false),
    play() {},
    sendAgain() {},
  }
  const round = mount(GameRound, {
    props: { game, title: '接金蛋', setup: {}, figures: [], rules: { text: '…' }, ending: { title: '时间到' }, reading: true },
  })
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  phase.value = 'playing'
  game.busy.value = false
  await nextTick()
  vi.runOnlyPendingTimers()
  vi.useRealTimers()
  expect(game.pause).toHaveBeenCalledOnce()

  await round.setProps({ reading: false })
  expect([game.resume.mock.calls.length, game.leave.mock.calls.length]).toEqual([1, 0])
  expect([await callHook(round, 'backPress', { from: 'backbutton' }), game.leave.mock.calls.length]).toEqual([true, 1])
})

const labels = (card: ReturnType<typeof mount>) => card.findAll('.label').map((label) => label.text())

it('shows cards with both corners, jokers with a tag, and a star for a face that does not come', async () => {
  const card = mount(IpCard, { props: { card: 10 } })
  expect(labels(card)).toEqual(['J', 'J'])
  expect(card.findAll('.suit').map((suit) => suit.attributes('src'))).toEqual(Array(2).fill(expect.stringContaining('duck_paw')))
  expect(card.find('.face').attributes('src')).toContain('card_rank_J')

  await card.find('.face').trigger('error')
  expect(card.find('.face').exists()).toBe(false)
  await card.setProps({ card: 11 })
  expect(card.find('.face').attributes('src')).toContain('card_rank_Q')

  await card.setProps({ joker: 'BIG' })
  expect([labels(card), card.find('.tag').text()]).toEqual([['★', '★'], '★'])
  await card.setProps({ card: undefined, joker: '', rank: 14 })
  expect([labels(card), card.find('.face').exists()]).toEqual([['14', '14'], false])
})

it('shows the game of the page, whatever else it is given, and names and colours the bar', async () => {
  platform.pages.push({ route: 'pages/game/link-game/index', options: {} })
  const hero = mount(GamePageHero, { props: { gameCode: 'guaguale' } })
  await callHook(hero, 'show')
  expect(hero.text()).toBe('游戏中心连连看')
  expect(platform.calls('setNavigationBarTitle').at(-1)).toMatchObject({ title: '连连看' })
  expect(platform.calls('setNavigationBarColor').at(-1)).toMatchObject({ frontColor: '#ffffff' })

  const cover = hero.find('.cover').attributes('src')
  await hero.find('.cover').trigger('error')
  expect(hero.find('.cover').attributes('src')).not.toBe(cover)
  while (hero.find('image.icon').exists()) await hero.find('image.icon').trigger('error')
  expect(hero.find('.icon-font').exists()).toBe(true)
})

it('shows nothing on a page of no known game, and leaves its bar alone', async () => {
  const hero = mount(GamePageHero, { props: { gameCode: 'no_such_game' } })
  await callHook(hero, 'show')
  expect([hero.text(), platform.calls('setNavigationBarTitle')]).toEqual(['', []])
})
