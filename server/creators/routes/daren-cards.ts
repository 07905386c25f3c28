/** A creator's cards, each for an account on another platform. */
import { REFUSED } from '@/api/codes'
import type { darenCardApi } from '@/api/modules/daren-card'
import { currentPlatform, platformOf } from '@/subjects/creators/creator-platforms'
import { cardList, cardRecord, cardsOf } from '../daren-cards'
import { isWebLink } from '../delivered-work'
import { answerOnce } from '../../eggs/requests'
import { answers, defineFamily, refuse, type Input } from '../../family'
import { Input as Fields } from '../../input'
import { fen } from '@/utils/money'

const MOST_FANS = 1e9
const MOST_YUAN = 1e6

/**
 * Reads the body for both adding and changing. refuse ends the request at the first fault, in the
 * order platform, link, nickname.
 */
function fieldsOf(input: Input) {
  // The nested extra_data gets a reader of its own, so its fields are read with fallbacks just as
  // the outer ones are. Without it price is 0, tags are empty and description is ''.
  const extra = new Fields([input.record('extra_data', {})])
  const platform = currentPlatform(input.text('platform', ''))
  if (!platformOf(platform)) refuse(REFUSED.badEntry, '请选择平台')
  const card_url = input.text('card_url', '', 500) || refuse(REFUSED.badEntry, '请填写主页链接')
  // Brands open it: nothing but a page of the web.
  if (!isWebLink(card_url)) refuse(REFUSED.badEntry, '主页链接要以 http:// 或 https:// 开头')
  // A price out of range is moved to the nearest limit, not refused: -5 gives 0 and 9.9 gives 990
  // fen. The avatar key is there only when avatar_url was sent, so a change without it leaves the
  // stored picture.
  return {
    nickname: input.text('nickname', '', 50) || refuse(REFUSED.badEntry, '请填写昵称'),
    platform,
    platform_name: input.text('platform_name', platform, 30),
    card_url,
    fans_count: input.integer('fans_count', 0, 0, MOST_FANS),
    price: fen(Math.min(Math.max(extra.number('price', 0), 0), MOST_YUAN)),
    tags: extra.list('tags', [], 50).map((tag) => String(tag).slice(0, 100)),
    description: extra.text('description', '', 300),
    ...(input.has('avatar_url') && { avatar: input.picture('avatar_url') }),
  }
}

/**
 * A new card starts with an empty avatar that fieldsOf may replace. For a repeated wish, holds
 * decides whether the earlier card still counts; after a deletion it is added anew.
 */
export default defineFamily({
  routes: {
    'GET /daren-cards': answers<typeof darenCardApi.listDarenCards>(({ db, memberId }) => ({ list: cardsOf(db, memberId) })),
    'GET /daren-cards/:id': answers<typeof darenCardApi.getDarenCard>((call) => cardRecord(cardList.ownEntry(call))),
    'POST /daren-cards': answers<typeof darenCardApi.addDarenCard>((call) =>
      answerOnce(
        call,
        () => cardRecord(cardList.add(call, { avatar: '', ...fieldsOf(call.input) }, call.input.flag('is_default'))),
        (card) => cardList.holds(call, card),
      ),
    ),
    'PUT /daren-cards/:id': answers<typeof darenCardApi.updateDarenCard>((call) =>
      cardRecord(cardList.change(call, fieldsOf(call.input), call.input.flag('is_default'))),
    ),
    'POST /daren-cards/:id/default': answers<typeof darenCardApi.setDefaultDarenCard>((call) => cardRecord(cardList.makeDefault(call))),
    'DELETE /daren-cards/:id': answers<typeof darenCardApi.deleteDarenCard>((call) => cardRecord(cardList.remove(call))),
  },
})
