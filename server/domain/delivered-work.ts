/** What creators hand in to a brand: the link of their work, a picture of it, or both. */
import { refuse, type Input } from '../family'

export interface DeliveredWork {
  url: string
  screenshot: string
}

export const isWebLink = (link: string) => /^https?:\/\/[^\s/]+\S*$/i.test(link)

export function workIn(input: Input): DeliveredWork {
  const [url, screenshot] = [input.text('content_url', '', 500), input.picture('content_screenshot')]
  // Brands open it: nothing but a page of the web.
  if (url && !isWebLink(url)) refuse(400, '请输入有效的作品链接')
  if (!url && !screenshot) refuse(400, '请填写作品链接或上传结果截图')
  return { url, screenshot }
}
