/*
 * Drives the cues through one faked audio context, which the sound module keeps from the first cue
 * on, so the steps build on each other in this order.
 */
import { expect, it, vi } from 'vitest'
import { platform } from '@tests/platform'
import { isGameSoundOn, playCoinCue, playTapCue, playWinCue, setGameSoundOn } from './sound'

it('sounds while it is switched on, and stays silent where nothing can sound', () => {
  const part = () => ({
    connect: vi.fn(),
    start: vi.fn(),
    stop: vi.fn(),
    frequency: {},
    gain: { setValueAtTime: vi.fn(), exponentialRampToValueAtTime: vi.fn() },
  })
  const audio = {
    state: 'suspended',
    currentTime: 0,
    destination: {},
    resume: vi.fn(() => Promise.resolve()),
    createOscillator: vi.fn(part),
    createGain: vi.fn(part),
  }
  const host = uni as unknown as { createWebAudioContext?: () => unknown }
  host.createWebAudioContext = () => audio
  expect(isGameSoundOn()).toBe(true)
  playTapCue()
  // The fake stays suspended and each cue wakes it again, so a second tap before this check would
  // make it two.
  expect(audio.resume).toHaveBeenCalledOnce()
  // The first cue also made two unheard oscillators while opening: the count is 3 here, and 4
  // after the next tap.
  const { length } = audio.createOscillator.mock.calls
  playTapCue()
  expect(audio.createOscillator).toHaveBeenCalledTimes(length + 1)

  setGameSoundOn(false)
  playWinCue()
  expect([platform.storage.get('game_sound'), audio.createOscillator.mock.calls.length]).toEqual([false, length + 1])

  setGameSoundOn(true)
  // The context is already open, so this fails inside the note loop.
  audio.createOscillator.mockImplementation(() => {
    throw new Error('no more voices')
  })
  expect(playCoinCue).not.toThrow()
})
