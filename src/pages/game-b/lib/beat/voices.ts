/**
 * Tones for games that make music, on the one audio context of all games:
 *   const flute = openVoices(0.5)
 *   flute.ring([{ hz: midiToHz(69), ms: 300, volume: 0.2 }])       now, or at a time of the audio clock
 *   flute.hush()
 */
import { openGameAudio } from '@/game-kit/sound'

export interface Tone {
  hz: number
  /** Where the pitch glides to. */
  to?: number
  ms: number
  volume: number
  wave?: OscillatorType
  /** So many ms after the others. */
  after?: number
}

export const midiToHz = (note: number): number => 440 * 2 ** ((note - 69) / 12)

/** More at once are not told apart, and cost a cheap phone its pace. */
const MOST = 48
const SILENT = 0.0001

export function openVoices(volume: number) {
  let audio: AudioContext | undefined
  /** All of them pass here, so that they fade away together, without a click. */
  let out: GainNode | undefined
  let live: { string: OscillatorNode; end: number }[] = []

  function ringOne({ hz, to, ms, volume: loudest, wave = 'sine', after = 0 }: Tone, from: number) {
    if (!audio || !out) return
    const begin = from + after / 1000
    const end = begin + ms / 1000
    const string = audio.createOscillator()
    const loudness = audio.createGain()
    string.type = wave
    string.frequency.setValueAtTime(hz, begin)
    if (to) string.frequency.linearRampToValueAtTime(to, end)
    loudness.gain.setValueAtTime(SILENT, begin)
    loudness.gain.linearRampToValueAtTime(loudest, begin + Math.min(0.02, ms / 4000))
    loudness.gain.linearRampToValueAtTime(SILENT, end)
    string.connect(loudness)
    loudness.connect(out)
    string.start(begin)
    string.stop(end + 0.05)
    live.push({ string, end })
  }

  return {
    /** Answers whether the phone can make tones. */
    ring(tones: readonly Tone[], at?: number): boolean {
      audio = openGameAudio()
      if (!audio) return false
      try {
        if (!out) {
          out = audio.createGain()
          out.gain.value = volume
          out.connect(audio.destination)
        }
        const now = audio.currentTime
        live = live.filter(({ end }) => end > now)
        live.splice(0, live.length + tones.length - MOST).forEach(({ string }) => string.stop())
        for (const tone of tones) ringOne(tone, at ?? now)
        return true
      } catch {
        return false
      }
    },
    hush() {
      if (!audio || !out) return
      try {
        const now = audio.currentTime
        out.gain.setTargetAtTime(SILENT, now, 0.01)
        for (const { string } of live) string.stop(now + 0.06)
      } catch {
        /* it ends by itself */
      }
      live = []
      out = undefined
    },
  }
}
