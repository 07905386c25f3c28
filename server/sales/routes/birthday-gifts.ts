/** Gifts for a friend's birthday, and being reminded of the day. What is sent arrives: wishes, coupons, VIP days, parcels. */
import type { activityApi, BirthdayFriend } from '@/api/modules/activity'
import { REFUSED } from '@/api/codes'
import { claimCoupon, claimedCount, couponById, hasHadCoupon } from '../../coupons/coupons'
import { areFriends, FRIENDS } from '../../friends/follows'
import { book } from '../../eggs/ledger'
import { memberById, type Member } from '../../members/members'
import { notify } from '../../messages/notifications'
import { productById } from '../../products/products'
import { answerOnce } from '../../eggs/requests'
import { addVipDays } from '../../eggs/vip'
import { wrapGift } from '../../orders/wrapped-gifts'
import { answers, defineFamily, membersOnly, refuse, type Database } from '../../family'
import { BIRTHDAY_GIFTS, SAMPLE_BIRTHDAY_GIFTS, type BirthdayGift } from '../../samples/birthday-gifts'
import { DAY, dayText, isDay } from '../../time'
import { hasBlocked } from '../../friends/blocks'

const LONGEST_WISH = 100
const OWN_PAGE = '/pages/activity/birthday-gift'

/** Whoever was born on 29 February celebrates a day earlier in other years. */
function nextBirthday(birthday: string, today: string): string {
  const dayIn = (year: number) => (isDay(`${year}${birthday.slice(4)}`) ? `${year}${birthday.slice(4)}` : `${year}-02-28`)
  const year = Number(today.slice(0, 4))
  return dayIn(year) >= today ? dayIn(year) : dayIn(year + 1)
}

function birthdayOf(db: Database, memberId: number, { id, birthday }: Member, now: number): Partial<BirthdayFriend> {
  const today = dayText(now)
  return {
    birthday: birthday.slice(5),
    days_to_go: (Date.parse(nextBirthday(birthday, today)) - Date.parse(today)) / DAY,
    is_reminded: db.has('SELECT 1 FROM birthday_reminder WHERE member_id = :memberId AND friend_id = :id', { memberId, id }),
  }
}

/** A birthday is for friends to know. */
function friendRecord(db: Database, memberId: number | undefined, friendId: number, now: number): BirthdayFriend {
  const friend = memberById(db, friendId)
  if (friend.disabled_at) refuse(REFUSED.memberMissing, '用户不存在')
  const knows = memberId && friend.birthday && areFriends(db, memberId, friendId)
  return { id: friendId, nickname: friend.nickname, avatar: friend.avatar, ...(knows && birthdayOf(db, memberId, friend, now)) }
}

/** Whose birthday comes next, first. */
const friendsOf = (db: Database, memberId: number, now: number) =>
  db
    .all<{ id: number }>(`SELECT id FROM member WHERE id IN ${FRIENDS} AND birthday <> '' AND disabled_at IS NULL`, { memberId })
    .map(({ id }) => friendRecord(db, memberId, id, now))
    .sort((a, b) => a.days_to_go! - b.days_to_go!)
    .slice(0, 20)

/** Neither what is gone, nor a second coupon of a kind. */
function canHave(db: Database, friendId: number, { couponId, product }: BirthdayGift): boolean {
  if (couponId) return !hasHadCoupon(db, couponId, friendId) && claimedCount(db, couponId) < couponById(db, couponId).total
  return !product || productById(db, product.id).stock > 0
}
const priceOf = (db: Database, { product, points }: BirthdayGift) => (product ? productById(db, product.id).points : points)
const giftById = (id: number) => BIRTHDAY_GIFTS.find((gift) => gift.id === id) ?? refuse(REFUSED.notThere, '没有这份礼物')

/** Returns the token of what comes by post. Belongs into a transaction. */
function deliver(db: Database, sender: Member, friendId: number, gift: BirthdayGift, wish: string, now: number): string {
  if (gift.couponId) claimCoupon(db, gift.couponId, friendId, now)
  if (gift.vipDays) addVipDays(db, friendId, gift.vipDays, now)
  if (!gift.product) return ''
  const card = { cover: 'cv1', blessing: wish, sender_name: sender.nickname, receiver_id: friendId, sent_at: now }
  return wrapGift(db, sender.id, { productId: gift.product.id, skuName: gift.product.sku, quantity: 1 }, card, now).token
}

interface Receipt {
  id: number
  gift_id: number
  from_name: string
  wish: string
  token: string
}

export default defineFamily({
  noticeKinds: [{ category: 'interaction', type: 'birthday', name: '好友生日', note: '当天提醒你送祝福', place: 40, push: 'marketing' }],
  notices: { birthday: { kind: 'birthday' } },
  tables: `
    CREATE TABLE birthday_gift (
      id INTEGER PRIMARY KEY AUTOINCREMENT, member_id INTEGER NOT NULL, sender_id INTEGER NOT NULL, gift_id INTEGER NOT NULL, wish TEXT NOT NULL,
      token TEXT NOT NULL DEFAULT '', created_at INTEGER NOT NULL);
    CREATE INDEX birthday_gift_member ON birthday_gift (member_id, id);
    CREATE TABLE birthday_reminder (
      member_id INTEGER NOT NULL, friend_id INTEGER NOT NULL, told_on TEXT NOT NULL DEFAULT '', PRIMARY KEY (member_id, friend_id));
  `,
  personal: {
    birthday_gift(db, memberId) {
      db.run('DELETE FROM birthday_gift WHERE member_id = :memberId', { memberId })
      db.run("UPDATE birthday_gift SET wish = '' WHERE sender_id = :memberId", { memberId })
    },
    birthday_reminder: 'delete',
  },
  firstData: (now) => ({
    birthday_gift: SAMPLE_BIRTHDAY_GIFTS.map(({ gift, from, to, days, wish }) => ({
      member_id: to,
      sender_id: from,
      gift_id: gift,
      wish,
      created_at: now - days * DAY,
    })),
  }),
  spoken: { '/birthday/gifts': 'list.name gift_name' },
  passTime(db, now) {
    const today = dayText(now)
    for (const { member_id, friend_id } of db.all<{ member_id: number; friend_id: number }>(
      `SELECT r.* FROM birthday_reminder r JOIN member m ON m.id = r.friend_id WHERE r.told_on < :today AND SUBSTR(m.birthday, 6, 2) = SUBSTR(:today, 6, 2)`,
      { today },
    )) {
      const { nickname, birthday } = memberById(db, friend_id)
      if (nextBirthday(birthday, today) !== today || !areFriends(db, member_id, friend_id)) continue
      db.run('UPDATE birthday_reminder SET told_on = :today WHERE member_id = :member_id AND friend_id = :friend_id', {
        today,
        member_id,
        friend_id,
      })
      const route = `${OWN_PAGE}?user_id=${friend_id}`
      notify(
        db,
        member_id,
        {
          category: 'interaction',
          title: `今天是${nickname}的生日`,
          content: '送一份礼物，或者一句祝福。',
          route,
          bizType: 'birthday',
          from: friend_id,
        },
        now,
      )
    }
  },
  routes: {
    'GET /birthday/gifts': answers<typeof activityApi.getBirthdayGifts>(({ db, visitorId, input, now }) => {
      const askedId = input.integer('user_id', 0, 0)
      const friendId = askedId === visitorId ? 0 : askedId
      // Which coupons somebody has had is for friends to know.
      const isFriend = !!visitorId && areFriends(db, visitorId, friendId)
      const list = BIRTHDAY_GIFTS.filter((gift) => canHave(db, isFriend ? friendId : 0, gift)).map((gift) => ({
        id: gift.id,
        name: gift.name,
        icon: gift.icon,
        points: priceOf(db, gift),
        category: gift.category,
        is_hot: Number(gift.mark === 'hot'),
        is_new: Number(gift.mark === 'new'),
      }))
      if (friendId) return { list, friend: friendRecord(db, visitorId, friendId, now) }
      return { list, friends: visitorId ? friendsOf(db, visitorId, now) : [] }
    }),

    'GET /birthday/gifts/history': answers<typeof activityApi.getBirthdayGiftHistory>(
      membersOnly(({ db, memberId }) => ({
        list: db
          .all<Receipt>(
            `SELECT g.*, m.nickname AS from_name FROM birthday_gift g JOIN member m ON m.id = g.sender_id
            WHERE g.member_id = :memberId ORDER BY g.id DESC LIMIT 50`,
            { memberId },
          )
          .map(({ id, gift_id, from_name, wish, token }) => {
            const { name, icon } = giftById(gift_id)
            return { id, gift_name: name, gift_icon: icon, from_name, wish, ...(token && { gift_token: token }) }
          }),
      })),
    ),

    'POST /birthday/gifts/send': answers<typeof activityApi.sendBirthdayGift>(
      membersOnly((call) =>
        answerOnce(call, () => {
          const { db, memberId, input, now } = call
          const { id: friendId } = friendRecord(db, memberId, input.id('to_user_id'), now)
          const gift = giftById(input.id('gift_id'))
          const wish = input.text('wish', '', LONGEST_WISH)
          if (friendId === memberId) refuse(REFUSED.badRequest, '礼物要送给别人')
          if (hasBlocked(db, friendId, memberId) || hasBlocked(db, memberId, friendId)) refuse(REFUSED.badRequest, '暂时不能给 TA 送礼物')
          if (!canHave(db, friendId, gift)) refuse(REFUSED.soldOut, '这份礼物现在送不了，换一份吧')
          const sender = memberById(db, memberId)
          const token = deliver(db, sender, friendId, gift, wish, now)
          const id = db.insert('birthday_gift', {
            member_id: friendId,
            sender_id: memberId,
            gift_id: gift.id,
            wish,
            token,
            created_at: now,
          })
          // The order of a parcel has taken its eggs already.
          if (!gift.product)
            book(db, { memberId, amount: -gift.points, kind: 'exchange', title: gift.name, source: `birthday_gift:${id}` }, now)
          notify(
            db,
            friendId,
            {
              category: 'interaction',
              title: '收到一份生日礼物',
              content: `${sender.nickname}送你「${gift.name}」，祝你生日快乐。`,
              route: token ? `/pages/exchange/gift/receive?token=${token}` : OWN_PAGE,
              bizType: 'birthday_gift',
              bizId: id,
              from: memberId,
            },
            now,
          )
          return { id }
        }),
      ),
    ),

    'POST /birthday/reminders': answers<typeof activityApi.setBirthdayReminder>(
      membersOnly(({ db, memberId, input }) => {
        const friend = { memberId, friendId: input.id('user_id') }
        const is_reminded = input.flag('wanted')
        if (!is_reminded) db.run('DELETE FROM birthday_reminder WHERE member_id = :memberId AND friend_id = :friendId', friend)
        else if (!areFriends(db, memberId, friend.friendId)) refuse(REFUSED.badRequest, '互相关注以后才能提醒')
        else db.run('INSERT OR IGNORE INTO birthday_reminder (member_id, friend_id) VALUES (:memberId, :friendId)', friend)
        return { is_reminded }
      }),
    ),
  },
})
