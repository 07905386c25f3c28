import { flushPromises, mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import VoiceRecognition from '@/components/common/VoiceRecognition.vue'
import { useVoiceRecognitionStore } from '.'

const host = { start: vi.fn(), stop: vi.fn() } as Record<string, unknown> & { start: ReturnType<typeof vi.fn> }
const hear = (name: string, event = {}) => (host[name] as (event: object) => void)(event)

beforeEach(() => {
  setActivePinia(createPinia())
  vi.stubGlobal('requirePlugin', () => ({ getRecordRecognitionManager: () => host }))
  vi.useFakeTimers()
})
afterEach(() => {
  // In this order: the other way round the process is left without `setTimeout`.
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

it('turns speech into text, and says what went wrong', async () => {
  const voice = useVoiceRecognitionStore()
  expect(await voice.start({ duration: 90_000 })).toBe(true)
  expect(host.start).toHaveBeenCalledWith({ duration: 60_000, lang: 'zh_CN' })
  hear('onStart')
  hear('onRecognize', { result: '金蛋' })
  hear('onStop', { result: ' 金蛋没到账 ' })
  expect([voice.finalText, voice.isRecording]).toEqual(['金蛋没到账', false])

  await voice.start()
  hear('onStop', { result: '  ' })
  expect(voice.lastError).toBe('没听清，再说一次试试')
  hear('onError', { retcode: -30006 })
  expect(voice.lastError).toBe('识别超时，说得短一点再试')
})

it('notices a recognition that never starts, but not one that has failed already', async () => {
  const voice = useVoiceRecognitionStore()
  await voice.start()
  vi.advanceTimersByTime(4000)
  expect(voice.lastError).toContain('start:30000')

  await voice.start()
  hear('onError', { retcode: -30009 })
  vi.advanceTimersByTime(4000)
  expect(voice.lastError).toBe('鉴权失败')
})

it('tells the words to the microphone that was tapped, not to that of a page below', async () => {
  const [below, tapped] = [mount(VoiceRecognition), mount(VoiceRecognition)]
  await flushPromises()
  await tapped.find('.button').trigger('click')
  await flushPromises()
  hear('onStart')
  hear('onStop', { result: '我的茶还没到' })
  await flushPromises()
  expect([below.emitted('result'), tapped.emitted('result')]).toEqual([undefined, [['我的茶还没到']]])
})

it('tells them to the microphone that ends it, where the page that began it lies below or is gone', async () => {
  for (const end of ['.button', '.end']) {
    const below = mount(VoiceRecognition)
    await flushPromises()
    await below.find('.button').trigger('click')
    await flushPromises()
    hear('onStart')
    const above = mount(VoiceRecognition)
    await flushPromises()
    await above.find(end).trigger('click')
    hear('onStop', { result: '我的茶还没到' })
    await flushPromises()
    expect([below.emitted('result'), above.emitted('result')]).toEqual([undefined, [['我的茶还没到']]])
  }
})
