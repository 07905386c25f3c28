/** Speech into text through the host's plugin. One recognition runs at a time, whoever started it. */
import { defineStore } from 'pinia'
import { computed, ref } from 'vue'
import { confirmDialog, showToast } from '@/utils/dialog'
import { t, textsOf, sayIfKnown } from '@/utils/i18n'
import { callPlatform } from '@/utils/platform'
import './texts'

const say = textsOf('voiceInput')

interface HostResult {
  result?: string
  retcode?: number | string
  msg?: string
}
type Handler = (event: HostResult) => void
/** Depending on its version a handler is a property to set or a function that takes it. */
interface Manager {
  start: (options: object) => void
  stop: () => void
  [handler: string]: unknown
}
/** Only the WeChat host has it. */
declare const requirePlugin: ((name: string) => { getRecordRecognitionManager: () => Manager }) | undefined

export interface VoiceOptions {
  duration?: number
  lang?: string
  /** The microphone that was tapped. */
  button?: symbol
}

const LONGEST = 60_000
const USUAL = 30_000
const START_PATIENCE = 4000

export const useVoiceRecognitionStore = defineStore('voiceRecognition', () => {
  const available = ref(false)
  const unsupportedReason = ref('')
  const isRecording = ref(false)
  const partial = ref('')
  const finalText = ref('')
  /** The one that the words are meant for: pages further down may have one too. */
  const button = ref<symbol>()
  const lastError = ref('')
  const trace = ref<string[]>([])
  const hasResult = computed(() => !!finalText.value)

  let manager: Manager | undefined
  let hasStarted = false
  let watchdog: ReturnType<typeof setTimeout> | undefined

  const handlers: Record<string, Handler> = {
    onStart: () => {
      isRecording.value = true
      hasStarted = true
      lastError.value = ''
      clearTimeout(watchdog)
      trace.value.push('onStart')
    },
    onRecognize: ({ result }) => {
      partial.value = result || partial.value
      hasStarted = true
    },
    onStop: ({ result }) => {
      isRecording.value = false
      clearTimeout(watchdog)
      finalText.value = (result || partial.value).trim()
      trace.value.push(`onStop:${finalText.value ? 'ok' : 'empty'}`)
      if (!finalText.value) lastError.value = t('voiceErrors.empty-result')
    },
    onError: ({ retcode, msg }) => {
      isRecording.value = false
      clearTimeout(watchdog)
      const code = String(retcode ?? '')
      lastError.value = sayIfKnown(`voiceErrors.${code}`, say('failed', { reason: msg || code || say('unknown') }))
      trace.value.push(`onError:${code}`)
    },
  }

  function bind(target: Manager, name: string, handler: Handler) {
    try {
      // A method cannot be replaced, and a strict script would throw for trying.
      if (Reflect.set(target, name, handler) && target[name] === handler) return void trace.value.push(`${name}:prop`)
      ;(target[name] as (handler: Handler) => void)(handler)
      trace.value.push(`${name}:method`)
    } catch {
      trace.value.push(`${name}:fail`)
    }
  }

  function setup(): Manager | undefined {
    if (manager) return manager
    if (typeof requirePlugin !== 'function') {
      unsupportedReason.value = 'no-env'
      return undefined
    }
    try {
      manager = requirePlugin('WechatSI').getRecordRecognitionManager()
    } catch {
      unsupportedReason.value = 'no-plugin'
      return undefined
    }
    for (const [name, handler] of Object.entries(handlers)) bind(manager, name, handler)
    available.value = true
    return manager
  }

  /** True also when the platform cannot tell: the recognition itself will. */
  async function mayRecord(): Promise<boolean> {
    const settings = (await callPlatform('getSetting').catch(() => undefined)) as { authSetting?: Record<string, boolean> } | undefined
    if (!settings || settings.authSetting?.['scope.record']) return true
    if (
      await callPlatform('authorize', { scope: 'scope.record' }).then(
        () => true,
        () => false,
      )
    )
      return true
    unsupportedReason.value = 'no-permission'
    const isSure = await confirmDialog({
      title: say('micTitle'),
      note: say('micNote'),
      yes: say('toSettings'),
      no: say('keyboard'),
    })
    if (isSure) callPlatform('openSetting').catch(() => {})
    return false
  }

  function reset() {
    partial.value = ''
    finalText.value = ''
    lastError.value = ''
  }

  async function start({ duration, lang, button: tapped }: VoiceOptions = {}): Promise<boolean> {
    reset()
    button.value = tapped
    const found = setup()
    if (!found) {
      showToast(sayIfKnown(`voiceErrors.${unsupportedReason.value}`), { duration: 3000 })
      return false
    }
    if (!(await mayRecord())) return false
    const length = Math.min(Number(duration) || USUAL, LONGEST)
    hasStarted = false
    clearTimeout(watchdog)
    watchdog = setTimeout(() => {
      if (hasStarted || partial.value) return
      isRecording.value = false
      lastError.value = t('voiceErrors.not-started') + say('trail', { steps: trace.value.join(' / ') })
    }, START_PATIENCE)
    trace.value.push(`start:${length}`)
    try {
      found.start({ duration: length, lang: lang || 'zh_CN' })
      return true
    } catch (error) {
      clearTimeout(watchdog)
      lastError.value = say('startFailed', { reason: (error as Error)?.message || String(error) })
      return false
    }
  }

  /** Whoever ends it hears the words, also where a page below has begun it. */
  function stop(tapped = button.value) {
    if (!manager || !isRecording.value) return
    button.value = tapped
    try {
      manager.stop()
    } catch {
      isRecording.value = false
    }
  }

  async function toggle(options?: VoiceOptions): Promise<boolean> {
    if (!isRecording.value) return start(options)
    stop(options?.button)
    return false
  }

  return {
    available,
    unsupportedReason,
    isRecording,
    partial,
    finalText,
    button,
    lastError,
    trace,
    hasResult,
    setup,
    start,
    stop,
    toggle,
    reset,
  }
})
