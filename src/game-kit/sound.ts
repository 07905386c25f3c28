/**
 * The sounds of games: a few notes each, made on the spot, without files. One switch holds for all games.
 * A device without an audio context plays games in silence.
 */
import { readStorageSafe, writeStorageSafe } from '@/utils/storage'

const KEY = 'game_sound'
let isOn: boolean | undefined

export const isGameSoundOn = (): boolean => (isOn ??= readStorageSafe<unknown>(KEY, true) !== false)

export function setGameSoundOn(on: boolean): void {
  isOn = on
  writeStorageSafe(KEY, on)
}

let context: AudioContext | null | undefined

/** The first string of each wave takes longer than a move may: it is made here, and never heard. */
function tune(audio: AudioContext | null): AudioContext | null {
  for (const wave of ['sine', 'triangle'] as const) if (audio) audio.createOscillator().type = wave
  return audio
}

/** Browsers let it sound only from a touch on, and phones interrupt it for calls: it is opened late and woken each time. */
export function openGameAudio(): AudioContext | undefined {
  try {
    const host = uni as unknown as { createWebAudioContext?: () => AudioContext }
    context ??= tune(host.createWebAudioContext?.() ?? (typeof AudioContext === 'undefined' ? null : new AudioContext()))
    if (context && context.state !== 'running') void context.resume?.()?.catch(() => {})
  } catch {
    context = null
  }
  return context ?? undefined
}

/** An open context keeps a phone's loudspeaker busy, even in silence. The next sound wakes it. */
export const restGameAudio = (): void => void context?.suspend?.()?.catch(() => {})

/** Pitch in Hz, when it begins and how long it rings, in seconds. */
type Note = [pitch: number, at: number, length: number]
interface Voice {
  wave?: OscillatorType
  volume?: number
}

function play(notes: Note[], { wave = 'triangle', volume = 0.16 }: Voice = {}): void {
  if (!isGameSoundOn()) return
  const audio = openGameAudio()
  if (!audio) return
  try {
    for (const [pitch, at, length] of notes) {
      const begin = audio.currentTime + at
      const string = audio.createOscillator()
      const loudness = audio.createGain()
      string.type = wave
      string.frequency.value = pitch
      // Without a soft beginning each note would click.
      loudness.gain.setValueAtTime(0.0001, begin)
      loudness.gain.exponentialRampToValueAtTime(volume, begin + 0.008)
      loudness.gain.exponentialRampToValueAtTime(0.0001, begin + length)
      string.connect(loudness)
      loudness.connect(audio.destination)
      string.start(begin)
      string.stop(begin + length)
    }
  } catch {
    /* a sound that fails must not stop a game */
  }
}

/** An accepted tap. */
export const playTapCue = (): void => play([[620, 0, 0.07]], { wave: 'sine', volume: 0.2 })

/** A tap that is refused. */
export const playErrorCue = (): void =>
  play([
    [233, 0, 0.09],
    [196, 0.08, 0.14],
  ])

/** Gains in quick succession climb this scale. */
const SCALE = [784, 880, 988, 1175, 1319, 1568, 1760]
const STREAK_MS = 4000
let step = 0
let lastGain = 0

/** Something gained. */
export function playCoinCue(): void {
  const now = Date.now()
  step = now - lastGain < STREAK_MS ? Math.min(step + 1, SCALE.length - 1) : 0
  lastGain = now
  const pitch = SCALE[step]!
  play([
    [pitch, 0, 0.1],
    [pitch * 1.5, 0.07, 0.28],
  ])
}

/** A round won. */
export const playWinCue = (): void =>
  play([
    [523, 0, 0.16],
    [659, 0.1, 0.16],
    [784, 0.2, 0.16],
    [1047, 0.3, 0.5],
    [1319, 0.3, 0.5],
  ])

/** A round lost or given up. */
export const playLoseCue = (): void =>
  play([
    [392, 0, 0.2],
    [330, 0.16, 0.2],
    [262, 0.32, 0.45],
  ])

export const playEndCue = (won: boolean): void => (won ? playWinCue() : playLoseCue())
