/*
 * Plays whole races through `useDuckRace`: `open` seats a game and starts it, `play` lets seconds
 * pass, and the tests then read what came of it. To get quickly to the moment they need, they
 * write into `game.state.race`, so they depend on the fields of `Race`. After another
 * `game.play()` the race is read from the state anew.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { nextTick } from 'vue'
import { seat, serveRounds, settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { readStorageSafe } from '@/utils/storage'
import { useDuckRace } from './useDuckRace'

serveRounds()

async function open() {
  const { page, model: game } = await openModel(useDuckRace)
  const play = await seat(game)
  await game.play()
  return { page, game, play }
}
const at = (x: number) => [{ x, y: 300 }, 1] as const

it('steers once for a swipe or a tap, and drifts as long as the key is held', async () => {
  const { game, play } = await open()
  const { player } = game.state.race
  // No box lies on the way.
  game.state.race.random = () => 0.999
  const { start, move, end } = game.touch
  const asideAfter = (seconds: number) => {
    const before = player.lateral
    play(seconds)
    const moved = player.lateral - before
    return Math.abs(moved) < 0.01 ? 'nowhere' : moved < 0 ? 'left' : 'right'
  }
  // A swipe to the left on the right half: lifting the finger there steers no more.
  start!(...at(280))
  // 40 px are too few for a swipe, 60 in all are enough.
  move!(...at(240))
  expect(asideAfter(0.3)).toBe('nowhere')
  move!(...at(220))
  expect(asideAfter(0.3)).toBe('left')
  // Lets the sideways move die away, or the rest of it would count as steering by the lifted
  // finger.
  play(2)
  end!(...at(220))
  expect(asideAfter(0.5)).toBe('nowhere')
  start!(...at(280))
  end!(...at(280))
  expect(asideAfter(0.5)).toBe('right')

  game.keys.hold(1, ['drift'])
  play(0.7)
  expect(game.seen.value.status).toBe('Charged')
  // The key is not let go by hand: the pause has to drop it, which then counts as the one release.
  game.pause()
  await nextTick()
  game.resume()
  play(0.1)
  expect(player.drift_releases).toBe(1)
})

it('settles a finished race with its place, and keeps where the best one was', async () => {
  const { game, play } = await open()
  Object.assign(game.state.race.player, { travelled: game.state.race.track.length * 3 - 20, lap: 2, checkpoint_index: 11 })
  // The prize for the place is never more than the points won without boxes, so a score near 0
  // would shrink it.
  game.state.race.score = 1100
  play(2)
  await flushPromises()
  expect(settled()).toMatchObject([{ result: 'win', exit_reason: 'finish', player_place: 1, laps: 3, difficulty: 'novice' }])
  const best = game.best.value
  expect(settled()).toMatchObject([{ score: best }])

  game.trackId.value = 'river-s'
  await game.play()
  // The time limit itself, so the next steps end the race by timeout.
  game.state.race.clock = 75
  play(0.2)
  expect([game.phase.value, game.best.value, game.result.value?.exit_reason]).toEqual(['over', best, 'timeout'])
  expect(JSON.parse(readStorageSafe('duck_race_best_record', ''))).toEqual({
    best_score: best,
    best_track_id: 'sunny-loop',
    best_difficulty: 'novice',
    runs: 2,
    improved: false,
  })
})
