import { nativeRuntime } from '@/utils/build-env'

/** The version of the installed app, empty where the platform knows none. */
export function readAppVersion(): string {
  const native = nativeRuntime<{ runtime?: { version?: string } }>()?.runtime?.version?.trim()
  if (native) return native
  try {
    const version = String((uni.getAppBaseInfo?.() ?? uni.getSystemInfoSync()).appVersion ?? '').trim()
    return version === '0' ? '' : version
  } catch {
    return ''
  }
}
