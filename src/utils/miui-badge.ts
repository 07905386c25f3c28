/** The message count on launchers that show one only when the app tells them, or answers their question, by a broadcast. */
import { androidActivity, androidClass, callAndroid, type Activity } from '@/utils/android'
import { logger } from '@/utils/log'

const UPDATE = 'android.intent.action.APPLICATION_MESSAGE_UPDATE'
const QUERIES = ['android.intent.action.APPLICATION_MESSAGE_QUERY', 'miui.intent.action.APPLICATION_MESSAGE_QUERY']
const COMPONENT = 'android.intent.extra.update_application_component_name'
const TEXT = 'android.intent.extra.update_application_message_text'

interface Intent {
  putExtra: (name: string, value: string) => void
}
interface IntentFilter {
  addAction: (action: string) => void
}

/**
 * Shared by the app's own broadcasts and the answers to launchers. Setting it sends nothing; the
 * next broadcast carries it.
 */
let count = 0
let isRegistered = false

export const setLauncherCount = (value: number) => void (count = value)

/** Launchers count by the window with which an app starts. */
function launcherComponent(activity: Activity): string {
  // Gives the package and the class of the starting window, joined by a slash.
  const name = activity.getPackageName()
  const packages = callAndroid<object>(activity, 'getPackageManager')
  const start = callAndroid<object>(packages, 'getLaunchIntentForPackage', name)
  return `${name}/${callAndroid<string>(callAndroid<object>(start, 'getComponent'), 'getClassName')}`
}

/**
 * Logs a failure and answers false instead of throwing. Without `component` it looks up the app's
 * own starting window.
 */
export function sendMiuiBadgeUpdate(activity: Activity, component = ''): boolean {
  try {
    const intent = new (androidClass<Intent>('android.content.Intent'))(UPDATE)
    intent.putExtra(COMPONENT, component || launcherComponent(activity))
    // The extra is text, so a count of 5 goes out as '5'.
    intent.putExtra(TEXT, count ? String(count) : '')
    callAndroid(activity, 'sendBroadcast', intent)
    return true
  } catch (error) {
    logger.warn('[miui-badge] sendUpdate 失败', error)
    return false
  }
}

export function registerMiuiBadgeReceiver(): void {
  try {
    const activity = androidActivity()
    if (!activity || isRegistered) return
    // A launcher's question may name the window it asks about, and the answer then repeats that
    // name.
    const answer = (_: unknown, query: object) => {
      // This runs long after the outer `try` has ended, so it needs its own.
      try {
        sendMiuiBadgeUpdate(activity, callAndroid<string | null>(query, 'getStringExtra', COMPONENT) ?? '')
      } catch (error) {
        logger.warn('[miui-badge] onReceive 失败', error)
      }
    }
    const receiver = plus.android.implements('io.dcloud.feature.internal.reflect.BroadcastReceiver', { onReceive: answer } as never)
    const filter = new (androidClass<IntentFilter>('android.content.IntentFilter'))()
    QUERIES.forEach((action) => filter.addAction(action))
    callAndroid(activity, 'registerReceiver', receiver, filter)
    // Set only after the phone has taken the receiver, so a failed try can be repeated by the next
    // call.
    isRegistered = true
    // Tells the current count right away, without waiting for a launcher to ask.
    sendMiuiBadgeUpdate(activity)
  } catch (error) {
    logger.warn('[miui-badge] 注册接收器失败', error)
  }
}
