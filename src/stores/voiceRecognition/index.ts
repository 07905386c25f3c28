/** Speech into text through the host's plugin. One recognition runs at a time, whoever started it. */
import { defineStore } from 'pinia'
import { computed, ref } from 'vue'
import { hasOwn } from '@/utils/fields'
import { callPlatform } from '@/utils/platform'

export const VOICE_ERROR_MESSAGES: Record<string, string> = {
  'no-env': '当前环境不支持语音识别（请在微信小程序内使用）',
  'no-plugin': '语音识别插件未启用：需在小程序后台添加「同声传译」插件',
  'no-permission': '需要麦克风权限，请在弹出的提示里选择“允许”',
  'not-started': '识别没能启动：请确认麦克风权限已允许、且小程序隐私保护指引里已声明“麦克风”',
  'empty-result': '没听清，再说一次试试',
  '-30001': '录音接口出错，请重试',
  '-30002': '录音被中断（可能去了后台）',
  '-30003': '音频传输失败，请检查网络后重试',
  '-30004': '识别结果查询失败，请重试',
  '-30005': '识别服务忙，请稍后重试',
  '-30006': '识别超时，说得短一点再试',
  '-30007': '识别启动参数错误',
  '-30008': '网络请求失败，请检查网络',
  '-30009': '鉴权失败',
  '-30010': '鉴权网络失败，请检查网络',
  '-30011': '正在识别中，请先等这次结束',
  '-30012': '当前没有进行中的识别',
  '-30013': '未知错误，请重试',
  '-40001': '说话太频繁，歇一下再试',
}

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
      if (!finalText.value) lastError.value = VOICE_ERROR_MESSAGES['empty-result']!
    },
    onError: ({ retcode, msg }) => {
      isRecording.value = false
      clearTimeout(watchdog)
      const code = String(retcode ?? '')
      lastError.value = hasOwn(VOICE_ERROR_MESSAGES, code) ? VOICE_ERROR_MESSAGES[code]! : `识别失败：${msg || code || '未知错误'}`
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
    const answer = await callPlatform('showModal', {
      title: '需要麦克风权限',
      content: '语音输入需要「录音」权限，点“去设置”打开后即可使用，也可继续用键盘输入。',
      confirmText: '去设置',
      cancelText: '用键盘',
    }).catch(() => undefined)
    if (answer?.confirm) callPlatform('openSetting').catch(() => {})
    return false
  }

  function reset() {
    partial.value = ''
    finalText.value = ''
    lastError.value = ''
  }

  async function start({ duration, lang }: VoiceOptions = {}): Promise<boolean> {
    reset()
    const found = setup()
    if (!found) {
      uni.showToast({ title: VOICE_ERROR_MESSAGES[unsupportedReason.value] ?? '当前环境不支持语音识别', icon: 'none', duration: 3000 })
      return false
    }
    if (!(await mayRecord())) return false
    const length = Math.min(Number(duration) || USUAL, LONGEST)
    hasStarted = false
    clearTimeout(watchdog)
    watchdog = setTimeout(() => {
      if (hasStarted || partial.value) return
      isRecording.value = false
      lastError.value = `${VOICE_ERROR_MESSAGES['not-started']}（绑定轨迹：${trace.value.join(' / ')}）`
    }, START_PATIENCE)
    trace.value.push(`start:${length}`)
    try {
      found.start({ duration: length, lang: lang || 'zh_CN' })
      return true
    } catch (error) {
      clearTimeout(watchdog)
      lastError.value = `启动识别失败：${(error as Error)?.message || error}`
      return false
    }
  }

  function stop() {
    if (!manager || !isRecording.value) return
    try {
      manager.stop()
    } catch {
      isRecording.value = false
    }
  }

  async function toggle(options?: VoiceOptions): Promise<boolean> {
    if (!isRecording.value) return start(options)
    stop()
    return false
  }

  return {
    available,
    unsupportedReason,
    isRecording,
    partial,
    finalText,
    lastError,
    trace,
    hasResult,
    errorText: VOICE_ERROR_MESSAGES,
    setup,
    start,
    stop,
    toggle,
    reset,
  }
})
