/** Ways to tell others: the chat app, the system's share sheet, the clipboard. None of them throws; each falls back to the next. */
import { API_BASE_URL, canUseNativeShare } from '@/utils/build-env'
import { copyText } from '@/utils/clipboard'
import { t, textsOf } from '@/utils/i18n'
import { getInviteCode } from '@/subjects/members/invite'
import { appendQuery } from '@/utils/query'
import { siteRoot } from '@/utils/server-address'
import { getDefaultShareTitle } from './brand'

const say = textsOf('share')

export interface ShareResult {
  success: boolean
  channel: 'wechat' | 'system' | 'system-image' | 'copy'
  reason?: string
  /** The chat could not be reached, so another way was taken. */
  pendingCredential?: boolean
}

interface ShareTarget {
  title?: string
  summary?: string
  /** Without an address of its own the link leads to this page, with the member's invitation. */
  path?: string
  inviteCode?: string
}
export interface ShareTextRequest extends ShareTarget {
  link?: string
}
export interface WechatShareRequest extends ShareTarget {
  href?: string
  imageUrl?: string
  scene?: 'WXSceneSession' | 'WXSceneTimeline'
}

type Settle = () => void
type Fail = (error?: { message?: string }) => void
interface ShareService {
  id: string
  send: (message: object, success: Settle, fail: Fail) => void
}
interface NativeShare {
  getServices?: (success: (services: ShareService[]) => void, fail: Fail) => void
  sendWithSystem?: (message: object, success: Settle, fail: Fail) => void
}

const nativeShare = () => (canUseNativeShare() ? (plus as unknown as { share: NativeShare }).share : undefined)
const reasonOf = (error: unknown, otherwise: string) => (error as { message?: string } | undefined)?.message || otherwise

/** An address that opens the page in any browser, with the member's invitation in it. */
export function buildShareLink(path = '/pages/home/index', inviteCode = getInviteCode()): string {
  if (/^https?:\/\//i.test(path)) return path
  const isInvited = !inviteCode || /[?&]invite_code=/.test(path)
  return siteRoot + (isInvited ? path : appendQuery(path, `invite_code=${encodeURIComponent(inviteCode)}`))
}

/** The picture of a code that opens the page. */
export const shareCodeImage = (path?: string) => `${API_BASE_URL}/qrcode/generate?code=${encodeURIComponent(buildShareLink(path))}&size=320`

export async function shareViaSystem({ title, summary = '', link, path, inviteCode }: ShareTextRequest): Promise<ShareResult> {
  const subject = title || getDefaultShareTitle()
  const href = link || buildShareLink(path, inviteCode)
  const text = [subject, summary, href].filter(Boolean).join('\n')
  let reason = 'system-share-unavailable'

  // #ifdef H5
  if (typeof navigator.share === 'function') {
    try {
      await navigator.share({ title: subject, text: summary, url: href })
      return { success: true, channel: 'system' }
    } catch (error) {
      if ((error as Error).name === 'AbortError') return { success: false, channel: 'system', reason: 'cancel' }
      reason = 'system-share-failed'
    }
  }
  // #endif
  const share = nativeShare()
  if (share?.sendWithSystem) {
    try {
      await new Promise<void>((resolve, reject) =>
        share.sendWithSystem!({ type: 'text', content: text, href, title: subject }, resolve, reject),
      )
      return { success: true, channel: 'system' }
    } catch {
      reason = 'system-share-failed'
    }
  }

  try {
    if (await copyText(text, '', t('common.share'))) {
      uni.showToast({ title: say('copiedForChat'), icon: 'none', duration: 2500 })
      return { success: true, channel: 'copy', reason }
    }
    return { success: false, channel: 'copy', reason: t('common.copyByHand') }
  } catch (error) {
    return { success: false, channel: 'copy', reason: reasonOf(error, reason) }
  }
}

/** A picture for the system's share sheet; the caller has a text to fall back on. */
export async function shareImageViaSystem(filePath: string): Promise<ShareResult> {
  const share = nativeShare()
  if (!share?.sendWithSystem) return { success: false, channel: 'system-image', reason: 'system-share-unavailable' }
  try {
    await new Promise<void>((resolve, reject) => share.sendWithSystem!({ type: 'image', pictures: [filePath] }, resolve, reject))
    return { success: true, channel: 'system-image' }
  } catch (error) {
    return { success: false, channel: 'system-image', reason: reasonOf(error, 'system-share-failed') }
  }
}

export type WechatService = { available: true; service: ShareService } | { available: false; reason: string }

export async function checkWechatShareService(): Promise<WechatService> {
  try {
    const share = nativeShare()
    const services = share?.getServices ? await new Promise<ShareService[]>((resolve, reject) => share.getServices!(resolve, reject)) : []
    const service = services.find(({ id }) => id === 'weixin')
    if (service) return { available: true, service }
  } catch {
    /* as if it were not installed */
  }
  return { available: false, reason: say('chatUnavailable') }
}

export async function shareToWechat(request: WechatShareRequest): Promise<ShareResult> {
  const found = await checkWechatShareService()
  if (!found.available) {
    const reason = found.reason || say('chatReplaced')
    uni.showToast({ title: reason, icon: 'none', duration: 3000 })
    return { ...(await shareViaSystem({ ...request, link: request.href })), pendingCredential: true, reason }
  }
  const { href, path, inviteCode, title, summary = '', imageUrl, scene = 'WXSceneSession' } = request
  const message = {
    type: 'web',
    href: href || buildShareLink(path, inviteCode),
    title: title || getDefaultShareTitle(),
    content: summary,
    thumbs: imageUrl ? [imageUrl] : [],
    pictures: [],
    extra: { scene },
  }
  try {
    await new Promise<void>((resolve, reject) => found.service.send(message, resolve, reject))
    return { success: true, channel: 'wechat' }
  } catch (error) {
    return { success: false, channel: 'wechat', reason: reasonOf(error, 'wechat-send-failed') }
  }
}
