import { copyText } from '@/utils/clipboard'
import { textsOf } from '@/utils/i18n'
import { siteRoot } from '@/utils/server-address'

const say = textsOf('campusSupply')

/** What friends open: it leads to the goods, and names whose code it is. */
export const goodsLink = (code: string): string => `${siteRoot}/campus/goods.html?c=${encodeURIComponent(code)}`

export const copyLink = (link: string): Promise<boolean> => copyText(link, say('copied'))
