/** The rows of a brand's home, read from whatever names the server used. */
import type { BrandNewsPost } from '@/api/modules/brand'
import type { VendingDeviceRecord } from '@/api/modules/device'
import { withoutTokens } from '@/utils/emoji/table'
import { flagIn, numberIn, textIn, type Foreign } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { sayAgo } from '@/utils/say-time'

export const brandDevice = (device: Foreign<VendingDeviceRecord>) => ({
  id: numberIn(device, 'id', 'device_id'),
  name: textIn(device, 'name', 'device_name'),
  address: textIn(device, 'address', 'device_addr', 'location'),
})

export const brandNews = (post: Foreign<BrandNewsPost>) => ({
  id: numberIn(post, 'id'),
  title: textIn(post, 'title') || t('venueBrandPage.untitled'),
  content: textIn(post, 'content'),
  content_text: withoutTokens(textIn(post, 'content_text')),
  is_html: flagIn(post, 'is_html'),
  author: textIn(post, 'author'),
  author_avatar: textIn(post, 'author_avatar'),
  time: sayAgo(textIn(post, 'created_at')),
  read: numberIn(post, 'view_count'),
  like_count: numberIn(post, 'like_count'),
  comment_count: numberIn(post, 'comment_count'),
})
