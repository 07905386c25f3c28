/** Fortunes are written in both languages where they are drawn. */
import { FORTUNE_WORDS } from '../play/fortunes'

export default {
  ...Object.fromEntries(FORTUNE_WORDS),
  分享今日运势: "Sharing today's fortune",
  第一次拆生日礼物: 'First birthday reading',
  没有这个生肖: 'There is no such animal',
}
