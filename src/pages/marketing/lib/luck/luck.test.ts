/*
 * Plays the scratch card, the flip cards and the slot machine against a platform that answers as
 * each test lays down. A test sets the answers, opens the game as a page model, acts as a player
 * would and then reads the refs and counts the requests. Answers set later in a test replace those
 * for the same route, while the others stay. Time is faked, so waiting for reels, for cards to
 * turn back or for a new day means moving the clock by hand.
 */
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { useFlipCard } from './useFlipCard'
import { useScratchCard } from './useScratchCard'
import { useSlotMachine } from './useSlotMachine'
import '../texts-luck'

/**
 * The flush lets answers that come at once settle, so that a test finds the first deal already
 * laid out.
 */
async function open<Model>(use: () => Model): Promise<Model> {
  const { model } = await openModel(use)
  await flushPromises()
  return model
}
const sent = (path: string) => platform.requests.filter((request) => request.path.endsWith(path))

beforeEach(() => {
  vi.useFakeTimers()
  // Without a token the card games would deal for a guest, and the slot machine would open the
  // login instead of spinning.
  saveSession('token', { id: 1 })
})

it('asks for the prize once, after the sixteenth movement, and again only where that failed', async () => {
  const prize = { type: 'points', value: 5, name: '5 枚金蛋', text: '+5金蛋' }
  platform.api({
    'GET /game/scratch-card/start': { session_id: 7, remaining_count: 2, prize, pool: [] },
    'POST /game/scratch-card/scratch': fail(500, ''),
  })
  const card = await open(() => useScratchCard(() => {}))
  for (let i = 0; i < 15; i++) card.scratched()
  expect(card.isRevealed.value).toBe(false)
  // The first of these five is the sixteenth movement and books; the other four meet a revealed
  // card and are ignored, hence one request.
  for (let i = 0; i < 5; i++) card.scratched()
  await flushPromises()
  expect([card.isRevealed.value, card.canClaim.value, sent('/scratch').length]).toEqual([true, false, 1])

  platform.api({ 'POST /game/scratch-card/scratch': { prize } })
  // The silver is gone after a failed booking, so `book` is called directly: further scratching
  // would do nothing.
  await card.book()
  expect(card.canClaim.value).toBe(true)
  card.claim()
  // The second claim must add no win; `toMatchObject` also checks the length of the list.
  card.claim()
  expect(card.wins.value).toMatchObject([{ desc: '+5金蛋' }])

  // An answer without a prize still books the card: the prize that was dealt stands.
  platform.api({ 'POST /game/scratch-card/scratch': {} })
  const other = await open(() => useScratchCard(() => {}))
  await other.book()
  expect(other.canClaim.value).toBe(true)

  // A refusal, unlike the 500 above, drops the card and deals another. Four starts in all: one for
  // each of the two pages, one for `deal` here and one after the refusal.
  platform.api({ 'POST /game/scratch-card/scratch': fail(40004, '这张卡过期了') })
  await other.deal()
  for (let i = 0; i < 16; i++) other.scratched()
  await flushPromises()
  expect([other.state.value, other.isRevealed.value, sent('/start').length]).toEqual(['ready', false, 4])
})

it('turns a pair back that nobody judged, and takes no chance for it', async () => {
  // One icon for all four, so the icons alone would make any two a pair; only the server's verdict
  // can tell them apart.
  const cards = ['a', 'b', 'a', 'b'].map((pair_key, id) => ({ id, icon: '🎁', pair_key }))
  platform.api({ 'GET /game/flip-card/start': { chances: 2, cards }, 'POST /game/flip-card/flip': fail(500, '') })
  const game = await open(useFlipCard)
  const up = () => game.cards.value.map(({ flipped, matched }) => (matched ? 'found' : flipped))
  const turn = async (...places: number[]) => {
    // The places are turned in one go, before any answer comes, so a third card meets a pair still
    // being judged and stays down.
    places.forEach(game.turn)
    await flushPromises()
  }
  await turn(0, 1, 2)
  expect(up()).toEqual([true, true, false, false])
  vi.advanceTimersByTime(800)
  expect(up()).toEqual([false, false, false, false])
  expect(game.line.value).toContain('2')

  platform.api({ 'POST /game/flip-card/flip': { is_match: true, result_text: '配对成功', chances: 1 } })
  await turn(0, 2)
  platform.api({ 'POST /game/flip-card/flip': { is_match: false, result_text: '不是一对', chances: 0 } })
  // Card 0 is already found and is passed over, so 1 and 3 make the pair that is judged.
  await turn(0, 1, 3)
  vi.advanceTimersByTime(800)
  expect(up()).toEqual(['found', false, 'found', false])
  // No chances are left: the card stays down and no fourth request goes out.
  await turn(1)
  expect([up()[1], sent('/flip').length]).toEqual([false, 3])
})

it('rests the reels on what the server drew, and spends nothing on a failed spin', async () => {
  platform.api({ 'GET /game/stats': { free_chances: 1 }, 'POST /game/slot-machine/spin': fail(500, '') })
  const slots = await open(useSlotMachine)
  const spin = async () => {
    // Not awaited yet, since the spin waits on the faked clock: 1400 ms for the first reel and
    // twice 300 ms for the others, 2000 in all, which the 2500 below cover.
    const spun = slots.spin()
    await vi.advanceTimersByTimeAsync(2500)
    await spun
  }
  await spin()
  expect([slots.chances.value, slots.turning.value]).toEqual([1, [false, false, false]])

  const symbols = Array.from({ length: 3 }, () => ['⭐', '💎', '🎁'])
  platform.api({ 'POST /game/slot-machine/spin': { symbols, prize: { type: 'jackpot', text: '三个一样', points: 88 }, chances: 0 } })
  await spin()
  expect(slots.reels.value).toEqual(symbols)
  expect([slots.chances.value, slots.wins.value.length]).toEqual([0, 1])
  // The last chance is spent, so this spin ends before it asks the server.
  await spin()
  expect(sent('/spin')).toHaveLength(2)

  // No count, no symbols and no prize type: the member gets the usual chances, the reels keep
  // their faces, and the points alone choose the star.
  platform.api({ 'GET /game/stats': {}, 'POST /game/slot-machine/spin': { prize: { points: 20 } } })
  const other = await open(useSlotMachine)
  const spun = other.spin()
  await vi.advanceTimersByTimeAsync(2500)
  await spun
  expect([other.result.value, other.wins.value.length]).toMatchObject([{ icon: 'star-filled', points: 20 }, 1])
})

it('deals what comes late, after the page has stopped waiting for it', async () => {
  // Answers after 8000 ms, which is later than the 6000 ms both games are willing to wait.
  const late =
    <Answer,>(answer: Answer) =>
    () =>
      new Promise<Answer>((resolve) => setTimeout(resolve, 8000, answer))
  platform.api({
    'GET /game/scratch-card/start': late({ remaining_count: 1, prize: { type: 'points', value: 5, text: '+5金蛋' } }),
    'GET /game/flip-card/start': late({ chances: 3, cards: [{ id: 1, icon: '🎁', pair_key: 'a' }] }),
  })
  const opening = Promise.all([open(() => useScratchCard(() => {})), open(useFlipCard)])
  await vi.advanceTimersByTimeAsync(6500)
  const [card, game] = await opening
  const shown = () => [card.state.value, game.practice.value, game.cards.value.length]
  // Twelve are the practice deck, six faces twice; the late deal then replaces it with its single
  // card.
  expect(shown()).toEqual(['error', 'offline', 12])
  await vi.advanceTimersByTimeAsync(3000)
  expect(shown()).toEqual(['ready', '', 1])
})

it("deals the new day's cards to whoever waits for them on the page", async () => {
  platform.api({ 'GET /game/scratch-card/start': { remaining_count: 0 }, 'GET /game/flip-card/start': { chances: 0, cards: [] } })
  const [card, game] = await Promise.all([open(() => useScratchCard(() => {})), open(useFlipCard)])
  expect([card.state.value, game.cards.value.length]).toEqual(['none', 0])
  platform.api({
    'GET /game/scratch-card/start': { remaining_count: 3, prize: { type: 'points', value: 5 } },
    'GET /game/flip-card/start': { chances: 3, cards: [{ id: 1 }] },
  })
  // Moves the date alone; the event below is what makes the games compare it with the day of their
  // deal.
  vi.setSystemTime(Date.now() + 24 * 3600_000)
  uni.$emit('day:begun')
  await flushPromises()
  expect([card.state.value, game.cards.value.length]).toEqual(['ready', 1])
  // A game that is under way is not taken away.
  game.turn(0)
  vi.setSystemTime(Date.now() + 24 * 3600_000)
  uni.$emit('day:begun')
  await flushPromises()
  expect(game.cards.value[0]!.flipped).toBe(true)
  // One that is over makes room.
  game.cards.value[0]!.matched = true
  // The date was moved on already, but the deck is still the earlier day's, so the event alone
  // brings a new deal.
  uni.$emit('day:begun')
  await flushPromises()
  expect(game.cards.value[0]!.matched).toBe(false)
})
