/*
 * Drives `songClock` with an audio clock and a wall clock that are both faked. `play` moves them
 * on frame by frame and reads the song's time after each, since the clock notices movement or a
 * standstill only when it is read.
 */
import { expect, it } from 'vitest'
import { songClock } from './song-clock'

/** Plays for `ms`, a frame at a time, and answers what time it is in the song then. */
function listen(outputLatency = 0, from = 0) {
  const audio = { currentTime: 7, outputLatency }
  let wall = 1000
  const clock = songClock(audio, from, () => wall)
  return {
    clock,
    play(ms: number, { pace = 1, jerk = 1, frame = 16 } = {}) {
      const start = audio.currentTime
      for (let passed = 0; passed < ms;) {
        const step = Math.min(frame, ms - passed)
        passed += step
        wall += step
        // A `pace` of 0 makes the audio clock stand. With a `jerk` of 50, it has moved only 50 ms
        // after 64.
        audio.currentTime = start + (Math.floor(passed / jerk) * jerk * pace) / 1000
        clock.read()
      }
      return clock.read()
    },
  }
}

it.each([0, 0.2])('tells what is heard, %s s after it was made', (late) => {
  const { clock, play } = listen(late, 500)
  const heard = play(2000)
  expect(heard).toBeCloseTo(2500 - 1000 * late, -1)
  // The page hangs, and the song has gone on.
  expect(play(500, { frame: 500 }) - heard).toBeCloseTo(500, -1)
  // The song began at 500 ms when the audio clock showed 7, so 4000 ms lies 3.5 s further on.
  expect(clock.soundsAt(4000)).toBeCloseTo(7 + 3.5, 2)
})

it('runs on evenly where the audio clock moves in jerks', () => {
  const { play } = listen()
  let last = play(400, { jerk: 50 })
  for (let frame = 0; frame < 100; frame++) {
    const now = play(16, { jerk: 16 })
    expect(now - last).toBeGreaterThan(8)
    expect(now - last).toBeLessThan(24)
    last = now
  }
})

it('goes on without an audio clock that stands, and takes the tones along when it moves again', () => {
  const { clock, play } = listen()
  const before = play(1000)
  expect(play(300, { pace: 0 }) - before).toBeCloseTo(300, -1)
  expect(clock.isAlone).toBe(false)
  const after = play(700, { pace: 0 })
  // It has now stood for 1000 ms, beyond the 400 allowed; after 300 it was not yet alone.
  expect([clock.isAlone, Math.round((after - before) / 10)]).toEqual([true, 100])
  expect(play(100) - after).toBeCloseTo(100, -1)
  expect(clock.isAlone).toBe(false)
  // The song is at about 2100 ms, but the audio clock has moved only 1.1 s.
  expect(clock.soundsAt(after + 100)).toBeCloseTo(7 + 1.1, 1)
})

it('waits a moment for the first tone', () => {
  const { play } = listen(0, 300)
  expect(play(350, { pace: 0 })).toBe(300)
  // After 400 ms without a tone the song sets off from 300 by itself.
  expect(play(550, { pace: 0 })).toBeGreaterThan(600)
})
