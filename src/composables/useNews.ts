import { onHide, onShow, onUnload } from '@dcloudio/uni-app'
import { getTopRoute } from '@/utils/auth/navigation'
import { textOf } from '@/utils/fields'
import { ANSWER_LOST } from '@/utils/request/changes'

/** What a notice is about, as the live line brings it. */
export interface News {
  category?: string
  biz_type?: string
  biz_id?: number
  /** The page that shows more. */
  route?: string
}

/** Runs when something is told on one of these lines while the page is looked at. */
function hearWhileShown(lines: string[], callback: (news: News) => unknown): void {
  let isShown = true
  onShow(() => {
    isShown = true
  })
  onHide(() => {
    isShown = false
  })
  const hear = (news?: News) => void (isShown && callback(news ?? {}))
  lines.forEach((line) => uni.$on(line, hear))
  onUnload(() => lines.forEach((line) => uni.$off(line, hear)))
}

/** Runs when news of the member arrive while the page is open: what friends and shops do shows at once. Call it in the page's setup. */
export const onNews = (callback: (news: News) => unknown): void => hearWhileShown(['ws:notification', 'ws:user_message'], callback)

/** Runs when the answer to what the open page has sent got lost: what it shows may no longer be true. */
export const onLostAnswer = (callback: () => unknown): void => hearWhileShown([ANSWER_LOST], callback)

/** Runs when staff have accepted a code of the member, who may hold it out on this very page, or owes less by it. Stored value pays with one, too. */
export const onCodeAccepted = (callback: () => unknown): void =>
  onNews(({ biz_type = '' }) => ['verified_code', 'stored_value'].includes(biz_type) && callback())

/** Runs when anything but a chat is told: the real name may have been checked, or an application answered, while the page waits for it. */
export const onOwnNews = (callback: () => unknown): void => onNews(({ category }) => category !== 'chat' && callback())

/** Runs when the owner of a shop hears of a guest: something else waits there now. */
export const onShopNews = (callback: () => unknown): void => onNews(({ biz_type }) => biz_type === 'shop_order' && callback())

/** Runs when a notice arrives that leads to this very page: what it tells of stands here. */
export const onNewsHere = (callback: () => unknown): void =>
  onNews(({ route }) => textOf(route).split('?')[0] === `/${getTopRoute()}` && callback())

/** Runs when a day begins while the page is looked at. */
export const onNewDay = (callback: () => unknown): void => hearWhileShown(['day:begun'], callback)

/** Runs when the page comes back, and when a day begins while it is looked at: either may have brought new chances. */
export function onShowOrNewDay(callback: () => unknown): void {
  onShow(() => void callback())
  onNewDay(callback)
}
