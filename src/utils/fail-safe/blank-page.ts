/** Notices a page that drew nothing or broke while drawing, and opens it anew: by itself once, then by asking. */
import type { ComponentPublicInstance } from 'vue'
import { getTopRoute } from '@/utils/auth'
import { clearAppCache, getReloadTarget, logGuardEvent, registerStorageKeys } from '@/utils/diagnostics'
import { readStorageSafe, writeStorageSafe } from '@/utils/storage'
import { t } from '@/utils/i18n'
import { callPlatform } from '@/utils/platform'
import { lastRenderError } from './render-error'

const BLANK_HEAL_AT_KEY = 'blank_page_heal_at'
const BLANK_TIP_KEY = 'blank_page_tip'
registerStorageKeys({ keep: [BLANK_HEAL_AT_KEY, BLANK_TIP_KEY] })

const CHECK_DELAY = 4000
const BLANK_HEIGHT = 8
const CRASH_MEMORY = 15_000
const HEAL_PAUSE = 5 * 60_000
const TIP_PAUSE = 10 * 60_000

export interface BlankPageOptions {
  homePath?: string
  autoFix?: boolean
}

interface Box {
  height?: number
}

const drawn = new WeakSet<object>()

/** For the frame of each page: it lies in a component of its own, where the page's selectors find nothing. */
export const notePageDrawn = (frame: ComponentPublicInstance | null | undefined): void => {
  if (frame?.$root) drawn.add(frame.$root)
}

/** The heights of the screen and of the page's first element; none for an element that cannot be found. */
function measure(page: ComponentPublicInstance): Promise<(Box | null)[]> {
  return new Promise((resolve) => {
    const query = uni.createSelectorQuery().in(page)
    query.selectViewport().boundingClientRect(() => {})
    query.select('#app, .page, view').boundingClientRect(() => {})
    query.exec((boxes) => resolve(boxes as (Box | null)[]))
  })
}

type PageView = ComponentPublicInstance & { route?: string; $scope?: { route?: string } }

function isInFront(page: PageView, route: string): boolean {
  const pages = getCurrentPages()
  const top = pages[pages.length - 1] as unknown as { $vm?: unknown } | undefined
  return top === (page as unknown) || top?.$vm === page || (page.route ?? page.$scope?.route ?? '').replace(/^\//, '') === route
}

async function reload(homePath: string): Promise<void> {
  await callPlatform('reLaunch', { url: getReloadTarget('') || homePath })
}

async function heal(reason: string, homePath: string): Promise<void> {
  writeStorageSafe(BLANK_HEAL_AT_KEY, Date.now())
  const { removed } = clearAppCache(`blank-auto:${reason}`)
  logGuardEvent('blank_auto_heal', `${reason}|removed=${removed}`)
  await reload(homePath).catch(() => callPlatform('reLaunch', { url: homePath }))
}

async function ask(route: string, homePath: string): Promise<void> {
  const last = readStorageSafe<{ at?: number; route?: string }>(BLANK_TIP_KEY, {})
  if (last.route === route && Date.now() - (last.at ?? 0) < TIP_PAUSE) return
  writeStorageSafe(BLANK_TIP_KEY, { at: Date.now(), route })
  logGuardEvent('blank_tip', route)
  const { confirm } = await callPlatform('showModal', {
    title: t('blankPage.title'),
    content: t('blankPage.text'),
    confirmText: t('blankPage.reload'),
    cancelText: t('blankPage.clear'),
  })
  if (!confirm) clearAppCache('blank-manual')
  await reload(homePath)
}

async function check(page: PageView, { homePath = '/pages/home/index', autoFix = true }: BlankPageOptions): Promise<void> {
  const route = getTopRoute()
  // Another page of the same address may stand where this one was, as after a reload.
  if (page.$?.isUnmounted || !isInFront(page, route)) return
  const [viewport, root] = await measure(page)
  const vpH = viewport?.height ?? 0
  if (vpH <= 0) return
  const { at, route: brokenRoute } = lastRenderError
  const crashed = brokenRoute === route && Date.now() - at < CRASH_MEMORY
  if (!crashed && (root ? (root.height ?? 0) > BLANK_HEIGHT : drawn.has(page.$root ?? page))) return
  logGuardEvent('blank_detected', JSON.stringify({ route, rootH: root?.height ?? 0, vpH, crashed }))
  if (autoFix === false || Date.now() - readStorageSafe(BLANK_HEAL_AT_KEY, 0) < HEAL_PAUSE) await ask(route, homePath)
  else await heal(crashed ? 'render-error' : 'empty-root', homePath)
}

/** Only hosts with an update manager show the fault that this heals. */
export const blankPageGuardMixin = (options: BlankPageOptions = {}) => ({
  onReady(this: ComponentPublicInstance) {
    if (typeof uni.getUpdateManager === 'function') setTimeout(() => check(this, options).catch(() => {}), CHECK_DELAY)
  },
})
