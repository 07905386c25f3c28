/** Where a task leads. Brands name it in many loose ways; here they become one answer that says how to open it. */
import type { TaskRecord } from '@/api/modules/task'
import { hasOwn, recordOf, textIn, textOf, type PlainRecord, type Foreign } from '@/utils/fields'
import { getGameMeta, GAME_REGISTRY } from '@/game-kit/catalogue'
import { normalizeGameCode, normalizeGameName } from '@/game-kit/codes'
import { canOpen } from '@/utils/navigation'
import { isOwnServerHost } from '@/utils/own-server'
import { decoded } from '@/utils/query'

export type TargetMode = 'native' | 'mini_program' | 'webview' | 'action' | 'unsupported' | 'missing'
export interface TaskTargetResolution {
  mode: TargetMode
  url: string
  source: string
  appId?: string
  path?: string
  extraData?: { task_id: string; source: string }
  external?: boolean
  action?: string
}

type LooseTask = Foreign<TaskRecord>

const FIELDS = {
  target: ['target_url', 'target_route', 'targetUrl'],
  appId: ['target_appid', 'target_app_id', 'targetMiniAppId', 'miniprogram_appid', 'mini_program_appid', 'target_mini_appid'],
  miniPath: ['target_mini_path', 'target_path', 'mini_path', 'targetMiniPath'],
  openMode: ['target_open_mode', 'open_mode'],
  type: ['task_type', 'taskType', 'type'],
  verifyMode: ['verify_mode', 'verifyMode', 'auto_verify_type'],
  title: ['title', 'name', 'task_name'],
}

/** The native page of each section of a brand's web pages. */
export const BRAND_H5_SECTION_ROUTES: Record<string, string> = {
  '': '/pages/venue/brand/index',
  home: '/pages/venue/brand/index',
  products: '/pages/venue/brand/products',
  mall: '/pages/venue/brand/products',
  activities: '/pages/venue/brand/activities',
  activity: '/pages/venue/brand/activities',
  topic: '/pages/venue/brand/topics',
  topics: '/pages/venue/brand/topics',
  stores: '/pages/venue/brand/map',
  store: '/pages/venue/brand/map',
  checkin: '/pages/ai/signin/index',
  voucher: '/pages/dining/voucher/index',
  tasks: '/pages/task/brand',
  profile: '/pages/user/profile',
  trial: '/pages/trial/index',
  trials: '/pages/trial/index',
  coupon: '/pages/venue/brand/benefit',
  coupons: '/pages/venue/brand/benefit',
  survey: '/pages/marketing/survey/index',
  'lucky-wheel': '/pages/game/detail?id=lucky_wheel',
  game: '/pages/game/index',
}

const positive = (value: unknown) => (Number(value) > 0 ? String(Number(value)) : '')

export function pickTaskField(task: LooseTask, names: string[]): string {
  return textOf(...[task, recordOf(task.task_config), recordOf(task.requirements)].map((source) => textIn(source as PlainRecord, ...names)))
}

function queryOf(text: string): Record<string, string> {
  const pairs = text
    .split('&')
    .filter(Boolean)
    .map((piece) => {
      const [name = '', ...value] = piece.split('=')
      return [decoded(name), decoded(value.join('='))] as const
    })
  return Object.fromEntries(pairs.filter(([name]) => name))
}

export interface ParsedTarget {
  hostname: string
  pathname: string
  query: Record<string, string>
}

export function parseTargetUrl(text: string): ParsedTarget | undefined {
  const match = text.startsWith('/') ? [text, '', text] : /^https?:\/\/([^/]*)(.*)$/is.exec(text)
  if (!match) return undefined
  const rest = match[2] ?? ''
  const [beforeFragment = ''] = match[1] ? rest.split('#') : [rest]
  const [pathname = '', ...queries] = beforeFragment.split('?')
  // A whole address may carry another one, with a query of its own.
  const query = match[1] ? queries.join('?') : (queries[0] ?? '')
  return { hostname: match[1]!.toLowerCase(), pathname: pathname || '/', query: queryOf(query.split('#')[0]!) }
}

export function buildTaskPageUrl(route: string, task: LooseTask, extra: PlainRecord = {}): string {
  const config = recordOf(task.task_config)
  const built: [string, string][] = [
    ['homepage_id', positive(task.homepage_id) || positive(task.homepageId) || positive(config.homepage_id)],
    ['brand_id', positive(task.brand_id) || positive(config.brand_id)],
    ['id', positive(task.merchant_id) || positive(config.merchant_id)],
    ['task_id', positive(task.id) || positive(task.task_id) || positive(task.platform_task_id)],
  ]
  const query = new Map(built.filter(([, value]) => value))
  for (const [name, value] of Object.entries(extra)) {
    if (textOf(value)) query.set(name, textOf(value))
  }
  const [path = '', ownQuery = ''] = route.split('?')
  for (const name of Object.keys(queryOf(ownQuery))) query.delete(name)
  const pairs = [
    ...(ownQuery ? [ownQuery] : []),
    ...[...query].map(([name, value]) => `${encodeURIComponent(name)}=${encodeURIComponent(value)}`),
  ]
  return pairs.length ? `${path}?${pairs.join('&')}` : path
}

const GAME_NAMES = ['game_id', 'gameId', 'game_type', 'gameType']
const GAME_FIELDS = ['game_id', 'gameId', 'game_code', 'gameCode', 'game_type', 'gameType']

function gameCodeOf(task: LooseTask, query: Record<string, string>): string {
  const candidates = [
    ...GAME_NAMES.map((name) => query[name]),
    ...[task, recordOf(task.task_config), recordOf(task.requirements)].flatMap((source) =>
      GAME_FIELDS.map((name) => textOf((source as PlainRecord)[name])),
    ),
  ]
  const code = candidates.map((candidate) => normalizeGameCode(candidate)).find((candidate) => candidate && getGameMeta(candidate))
  if (code) return code
  const title = normalizeGameName(pickTaskField(task, FIELDS.title))
  if (!title) return ''
  const likelyGames = Object.entries(GAME_REGISTRY)
    .map(([key, { name }]) => ({ key, name: normalizeGameName(name) }))
    .filter(({ name }) => name && (name.includes(title) || title.includes(name)))
  return (
    likelyGames.reduce<{ key: string; name: string } | undefined>(
      (best, entry) => (!best || entry.name.length > best.name.length ? entry : best),
      undefined,
    )?.key ?? ''
  )
}

const SECRETS = ['mp_token', 'token', 'refresh_token']

/** Web pages of our server that have a native twin. */
function nativeTwin(task: LooseTask, { pathname, query }: ParsedTarget): Pick<TaskTargetResolution, 'url' | 'source'> | undefined {
  const config = recordOf(task.task_config)
  const ownTask = /^\/square\/task\/(\d+)/.exec(pathname)
  if (ownTask) return { url: `/pages/square/task-detail?id=${ownTask[1]}`, source: 'platform_square_native' }
  const [, homepage, rawSection = ''] = /^\/h5web\/brand\/(\d+)(?:\/(.*))?$/i.exec(pathname) ?? []
  if (!homepage) return undefined
  const storeId = positive(query.store_id)
  if (pathname.includes('/poi-store/detail') && storeId)
    return {
      url: `/pages/square/store-detail?id=${storeId}&store_id=${storeId}${task.brand_id ? `&brand_id=${task.brand_id}` : ''}`,
      source: 'platform_store_mapped',
    }

  const section = rawSection.toLowerCase().replace(/\/+$/, '')
  const route = hasOwn(BRAND_H5_SECTION_ROUTES, section) ? BRAND_H5_SECTION_ROUTES[section]! : ''
  if (!route || !canOpen(route)) return undefined
  const extra: PlainRecord = Object.fromEntries(Object.entries(query).filter(([name]) => !SECRETS.includes(name)))
  if (section === 'lucky-wheel') {
    extra.brandId = extra.brandId || extra.brand_id || task.brand_id
    extra.source ??= 'brand'
  }
  if (section === 'game') {
    extra.game_type = extra.game_type || extra.game_id || config.game_type
    delete extra.game_id
  }
  if (section === 'voucher') extra.merchant_id = extra.merchant_id || task.merchant_id || config.merchant_id
  return { url: buildTaskPageUrl(route, { ...task, homepage_id: Number(homepage) }, extra), source: 'platform_h5_mapped' }
}

export function resolveTaskTarget(task: LooseTask): TaskTargetResolution {
  const target = pickTaskField(task, FIELDS.target)
  const appId = pickTaskField(task, FIELDS.appId)
  const path = pickTaskField(task, FIELDS.miniPath)
  const openMode = pickTaskField(task, FIELDS.openMode).toLowerCase()
  const wantsMiniProgram = ['mini_program', 'miniapp'].includes(openMode) || (!!appId && !!(path || target))
  const parsed = parseTargetUrl(target.startsWith('pages/') ? `/${target}` : target)

  if (!wantsMiniProgram) {
    const isGame =
      pickTaskField(task, FIELDS.type).toLowerCase() === 'game' || pickTaskField(task, FIELDS.verifyMode).toLowerCase() === 'game_auto'
    const code = isGame || parsed?.pathname === '/pages/game/play' ? gameCodeOf(task, parsed?.query ?? {}) : ''
    if (code)
      return {
        mode: 'native',
        url: buildTaskPageUrl('/pages/game/detail', task, { id: code, source: 'task' }),
        source: 'game_task_detail_mapped',
      }
  }
  if (/^\/?pages\//.test(target)) {
    const url = target.startsWith('/') ? target : `/${target}`
    return canOpen(url) ? { mode: 'native', url, source: 'native' } : { mode: 'unsupported', url, source: 'unregistered_native' }
  }
  if (wantsMiniProgram && appId)
    return {
      mode: 'mini_program',
      url: target,
      source: 'configured_mini_program',
      appId,
      path,
      extraData: { task_id: textOf(task.id ?? task.task_id), source: 'velquor_task' },
    }

  const twin = parsed && /^\/(h5web|square)\//.test(parsed.pathname) ? nativeTwin(task, parsed) : undefined
  if (twin) return { mode: 'native', ...twin }
  if (/^https?:\/\//i.test(target)) {
    const external = !isOwnServerHost(parsed?.hostname.replace(/:\d+$/, '') ?? '')
    return { mode: 'webview', url: target, external, source: external ? 'external_webview' : 'platform_webview' }
  }
  if (target.startsWith('native://'))
    return { mode: 'action', url: target, action: target.slice('native://'.length), source: 'native_action' }
  return { mode: target ? 'unsupported' : 'missing', url: target, source: 'unresolved' }
}
