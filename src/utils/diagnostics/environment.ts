/** On what device and host the app runs, in the words of a support report. */
import { textOf } from '@/utils/fields'

interface Device {
  model: string
  system: string
  platform: string
  brand: string
  wechat: string
  sdk: string
  benchmark: string
  memory: string
  windowW: number
  windowH: number
}

type Facts = Record<string, unknown>

let device: Device | undefined

/** Newer hosts split their facts over three calls; older ones have a single one. */
function readFacts(): Facts {
  const platform = uni as unknown as Record<string, (() => Facts) | undefined>
  const parts = [platform.getAppBaseInfo, platform.getDeviceInfo, platform.getWindowInfo].filter((read) => typeof read === 'function')
  return parts.length ? (Object.assign({}, ...parts.map((read) => read!())) as Facts) : (uni.getSystemInfoSync() as unknown as Facts)
}

function readDevice(): Device {
  const facts = readFacts()
  return {
    model: textOf(facts.model ?? facts.deviceModel) || 'unknown',
    system: textOf(facts.system ?? facts.osName) || 'unknown',
    platform: textOf(facts.platform) || 'unknown',
    brand: textOf(facts.brand ?? facts.deviceBrand),
    wechat: textOf(facts.version),
    sdk: textOf(facts.SDKVersion),
    benchmark: String(facts.benchmarkLevel ?? ''),
    memory: textOf(facts.memorySize),
    windowW: Number(facts.windowWidth) || 0,
    windowH: Number(facts.windowHeight) || 0,
  }
}

/** Also when the phone tells nothing: the launch page shows it before it leads on. */
export function getDeviceSummary(): string {
  try {
    device ??= readDevice()
  } catch {
    return '设备信息不可用'
  }
  const { model, system, platform, wechat, sdk, benchmark } = device
  return [model, system, `平台:${platform}`, wechat && `微信:${wechat}`, sdk && `基础库:${sdk}`, benchmark && `性能等级:${benchmark}`]
    .filter(Boolean)
    .join(' | ')
}

/** A group of lines that cannot be read is left out; the report is made all the same. */
function guarded(read: () => string[]): string[] {
  try {
    return read()
  } catch {
    return []
  }
}

function systemLines(): string[] {
  const info = uni.getSystemInfoSync() as unknown as Facts
  const compiled = textOf(info.uniCompileVersion)
  const running = textOf(info.uniRuntimeVersion)
  const system = [textOf(info.osName || info.platform), textOf(info.osVersion || info.system)].filter(Boolean).join(' ')
  const model = textOf(info.deviceModel || info.model)
  const host = textOf(info.hostVersion)
  return [
    ...(system ? [`系统: ${system}`] : []),
    ...(model ? [`机型: ${model}`] : []),
    ...(host ? [`宿主版本: ${host}`] : []),
    `编译器: ${compiled || '?'} / 运行基座: ${running || '?'}${compiled && running && compiled !== running ? '  [不匹配]' : '  [一致]'}`,
  ]
}

function nativeLines(): string[] {
  if (typeof plus === 'undefined') return []
  const { version, innerVersion } = plus.runtime
  const agent = plus.navigator.getUserAgent() ?? ''
  const chrome = /Chrome\/([\d.]+)/.exec(agent)?.[1]
  return [`App: ${version}（基座 ${innerVersion}）`, chrome ? `WebView 内核: Chrome/${chrome}` : `WebView UA: ${agent.slice(0, 120)}`]
}

export const collectEnvironmentLines = (): string[] => [getDeviceSummary(), ...guarded(systemLines), ...guarded(nativeLines)]
