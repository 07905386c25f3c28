/** Stands in for the host's rewarded videos in a browser during development: a panel that counts down, and can be left early. */
import { t } from '@/utils/i18n'

const SECONDS = 15

type Listener<T> = (value: T) => void

const LAYER =
  'position:fixed;inset:0;z-index:99999;display:flex;flex-direction:column;align-items:center;justify-content:center;gap:12px;padding:32px;background:#1c1916;color:#fff;text-align:center'
const BUTTON = 'margin-top:24px;padding:12px 28px;border:0;border-radius:24px;background:#fff;color:#171717;font-size:16px;font-weight:600'

function line(text: string, style: string): HTMLElement {
  const element = document.createElement('div')
  element.textContent = text
  element.style.cssText = style
  return element
}

/** Resolves when the panel is closed, with whether it had counted to its end. */
function showPanel(): Promise<boolean> {
  return new Promise((resolve) => {
    const layer = line('', LAYER)
    const clock = line('', 'font-size:20px;font-weight:600')
    const button = document.createElement('button')
    button.textContent = t('common.close')
    button.style.cssText = BUTTON
    layer.append(
      line(t('adSandbox.title'), 'font-size:28px;font-weight:600'),
      line(t('adSandbox.note'), 'font-size:14px;opacity:.72'),
      clock,
      button,
    )
    document.body.append(layer)

    const end = Date.now() + SECONDS * 1000
    const secondsLeft = () => Math.max(0, Math.ceil((end - Date.now()) / 1000))
    const tick = () => {
      clock.textContent = secondsLeft() ? t('adSandbox.left', { n: secondsLeft() }) : t('adSandbox.done')
    }
    tick()
    const timer = setInterval(tick, 250)
    const close = () => {
      clearInterval(timer)
      layer.remove()
      resolve(!secondsLeft())
    }
    button.onclick = close
    // Going back leaves the video with its page.
    window.addEventListener('popstate', close, { once: true })
  })
}

function createRewardedVideoAd() {
  const closed: Listener<{ isEnded: boolean }>[] = []
  const loaded: Listener<void>[] = []
  return {
    load: async () => loaded.forEach((listener) => listener()),
    show: async () => void showPanel().then((isEnded) => closed.forEach((listener) => listener({ isEnded }))),
    onLoad: (listener: Listener<void>) => void loaded.push(listener),
    onClose: (listener: Listener<{ isEnded: boolean }>) => void closed.push(listener),
    onError: () => {},
  }
}

export const installAdSandbox = () => void Object.assign(uni, { createRewardedVideoAd })
