/** Member 2 is a creator with work in every state. Places and budgets of the announcements count them. */
import { APPLICATION } from '@/api/codes/daren-announcement'

export interface SampleApplication {
  id: number
  announcement: number
  card_platform: string
  card_platform_name: string
  status: number
  /**
   * May be a fraction: 0.1 is a little over two hours ago, 2.5 is two and a half days.
   */
  daysAgo: number
  /** Yuan, the level's share included. */
  paid?: number
  remark?: string
  url?: string
  isVideo?: boolean
}

/**
 * Its keys type the card of applied, so a platform has to stand here before a row can name it.
 */
const CARDS = { xiaohongshu: '小红书', douyin: '抖音' }

/**
 * Takes the platform's key once and looks up its label, so that the two can't disagree. The extras
 * are spread last; a field left out of them is absent from the row, as paid is for application 6,
 * and not empty or 0.
 */
const applied = (
  id: number,
  announcement: number,
  card: keyof typeof CARDS,
  status: number,
  daysAgo: number,
  more: Partial<SampleApplication> = {},
): SampleApplication => ({ id, announcement, card_platform: card, card_platform_name: CARDS[card], status, daysAgo, ...more })

export const SAMPLE_APPLICATIONS: SampleApplication[] = [
  applied(1, 22, 'xiaohongshu', APPLICATION.confirmed, 10, { paid: 28.6, url: 'https://example.com/notes/postcards' }),
  applied(2, 11, 'xiaohongshu', APPLICATION.confirmed, 1, { paid: 60.5, url: 'https://example.com/notes/blanket' }),
  applied(3, 12, 'xiaohongshu', APPLICATION.refused, 2, { remark: '这次想找常写家居的账号，下次有合适的再请你' }),
  applied(4, 18, 'xiaohongshu', APPLICATION.accepted, 2.5, {
    remark: '照片有点暗，换两张白天拍的就好',
    url: 'https://example.com/notes/drip-coffee',
  }),
  applied(5, 7, 'douyin', APPLICATION.handedIn, 0.4, { url: 'https://example.com/videos/canal-ride', isVideo: true }),
  applied(6, 6, 'xiaohongshu', APPLICATION.accepted, 0.2),
  applied(7, 15, 'xiaohongshu', APPLICATION.applied, 0.1),
]
