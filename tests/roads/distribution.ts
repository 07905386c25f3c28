/*
 * Three ways to earn by bringing somebody else: as a distributor, as a student with a link for
 * goods, and as a seller with a code. Each road copies a link on one phone, follows it on another,
 * lets that one buy, and then looks for the earnings on the first. Links that can't be walked in
 * an app are marked with closedIn, whose reason is printed in place of the walk. The clock moves
 * on for decisions, delivery and the time until money is free.
 */
import { DAY, HOUR } from '../../server/time'
import { addAddress } from './lib/address'
import { joinBySms, logInBySms } from './lib/login'
import type { Phone } from './lib/phone'
import { closedIn, type Road } from './lib/world'

/**
 * Three minutes, enough for the application to be accepted before the invitation is opened.
 */
const DECIDED = 3 * 60_000

/** The server leads on from it, in a browser. */
const SITE_LINK = 'its link opens the web app'

/** Something that costs ¥59 and no eggs. */
async function buyHeadphones(phone: Phone): Promise<void> {
  // Needs a phone that is logged in, and pays at once. The price matters to the callers, as the
  // commission is reckoned from these ¥59.
  await phone.open('/pages/marketing/seckill/index')
  await phone.tap('头戴式蓝牙耳机（云白）')
  await phone.tap('马上抢')
  await phone.fill('谁来收', '小河')
  await phone.fill('快递联系用', '13900000000')
  await phone.fill('省市区、街道和门牌', '和平里 1 号')
  await phone.tap('付款 ¥59')
  await phone.answer('支付成功')
  await phone.see('支付成功')
}

export default {
  'earn by a friend who came by the link': closedIn({ mp: SITE_LINK }, async (world) => {
    const { member, stranger, newNumber, pass } = world
    const distributor = await member()
    await distributor.open('/pages/distribution/index')
    await distributor.tap('去申请')
    await distributor.fill('和身份证上一样', '林小满')
    await distributor.fill('11 位手机号', newNumber())
    await distributor.fill('方便联系你', 'xiaoman')
    await distributor.tap('.agreement .pk-check')
    await distributor.tap('提交申请')
    await distributor.see('申请正在审核')
    pass(DECIDED)
    await distributor.open('/pages/distribution/invite')
    await distributor.tap('复制链接')

    const friend = await stranger()
    await friend.follow(await distributor.copied())
    // The friend changes pages before joining, so who sent the link must be remembered until there
    // is an account.
    await friend.tap('社区')
    await friend.open('/pages/login/index')
    await joinBySms(friend, world)
    await friend.takeRewards()
    await buyHeadphones(friend)
    await distributor.open('/pages/distribution/commission')
    // 5% of ¥59 is ¥2.95, listed as soon as the order is paid.
    await distributor.see('+¥2.95')

    // Three hours bring the order far enough to be confirmed as received.
    pass(3 * HOUR)
    await friend.open('/pages/trade/order/list')
    await friend.tap('确认收货')
    await friend.see('东西到手了再确认')
    // The first tap opens a question and this one answers it.
    await friend.tap('确认收货')
    await friend.see('写评价')
    // A week from when the parcel has travelled, however early somebody confirms it.
    pass(9 * DAY)
    // The amount now has to stand in the balance that can be withdrawn, not merely in the list of
    // commissions.
    await distributor.open('/pages/daren/withdraw')
    await distributor.see(/^¥2\.95$/)
  }),

  'earn by goods that a friend buys through a member’s link': closedIn({ mp: SITE_LINK, app: SITE_LINK }, async ({ member }) => {
    const student = await member()
    await student.open('/pages/campus/supply-items')
    await student.tap('领取推广码')
    await student.see('推广码已生成，链接已复制')

    // This friend is a member from the start and has 1000 eggs, since the goods cost eggs as well
    // as money.
    const friend = await member(1000)
    await friend.follow(await student.copied())
    await friend.tap('立即兑换')
    await friend.tap('提交订单')
    await addAddress(friend)
    // The first attempt stops for lack of an address; once it is added, the order is sent again.
    await friend.tap('提交订单')
    await friend.tap('付款 ¥15.00')
    await friend.answer('支付成功')
    await friend.see('兑换成功')
    await student.open('/pages/campus/my-earnings')
    await student.see('待结算')
    // 3% of ¥15.00 is ¥0.45, still waiting to be settled.
    await student.see('¥0.45')
  }),

  'keep a customer who scanned the code before joining': closedIn({ mp: SITE_LINK }, async (world) => {
    const seller = await world.stranger()
    await seller.open('/pages/login/index')
    await logInBySms(seller, '13800000009', world.codeSentTo)
    await seller.takeRewards()
    await seller.see('社区')
    await seller.open('/pages/salesman/qrcode')
    await seller.tap('复制')

    const guest = await world.stranger()
    await guest.follow(await seller.copied())
    // As above, the guest looks around before joining, and must still end up among the seller's
    // customers.
    await guest.tap('社区')
    await guest.open('/pages/login/index')
    await joinBySms(guest, world)
    await guest.takeRewards()
    await buyHeadphones(guest)

    await seller.open('/pages/salesman/customers')
    // A new member who gave no name is listed under one that begins like this.
    await seller.tap(/^鸭友/)
    await seller.see('客户详情')
    await seller.open('/pages/salesman/commission')
    await seller.see('新客奖励', '.pk-cells')
    await seller.see(/^客户: 鸭友/)
  }),
} satisfies Record<string, Road>
