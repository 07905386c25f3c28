/*
 * Roads of people who write for brands: becoming a creator, doing a job, taking out earnings and
 * placing an order for creators. Much of it waits for somebody's decision, so the roads hand
 * something in, move the clock on with pass, and open the page again to see the result. The road
 * that places an order ends with a saved draft and needs no such wait.
 */
import { SAMPLE_MEMBER } from '../browser'
import { idNumberFor, logInBySms } from './lib/login'
import type { Road } from './lib/world'

/**
 * Three minutes, longer than any decision in these roads may take.
 */
const REVIEWED = 3 * 60_000

export default {
  async 'become a creator by invitation'({ stranger, codeSentTo, newNumber, pass }) {
    const phone = await stranger()
    await phone.open('/pages/user/daren/index')
    await phone.tap('立即登录')
    await logInBySms(phone, SAMPLE_MEMBER.phone, codeSentTo)
    await phone.tap('立即申请成为达人')
    await phone.tap('去认证')
    await phone.tap('.pk-check')
    await phone.fill('和身份证上一致', '林小满')
    // The birth date 1998-05-21 goes into the number, which is made from a fresh seed for each run
    // of the road.
    await phone.fill('18 位', idNumberFor(newNumber(), '19980521'))
    await phone.tap('提交认证')
    await phone.see('正在审核')

    await phone.takeRewards()
    // The identity has to be decided before the application is handed in, so the two waits can't
    // be joined into one.
    pass(REVIEWED)
    await phone.open('/pages/daren/apply')
    await phone.fill('写写你常分享什么，想和哪些品牌合作', '早市、河边和咖啡')
    await phone.tap('提交申请')
    await phone.see('申请已提交')

    pass(REVIEWED)
    await phone.open('/pages/user/daren/index')
    await phone.see('新芽达人')
  },

  // The job has two decisions by the brand: first on the person, then on the finished work. Both
  // show the same waiting text, so each needs its own pass before the next step is possible.
  async 'write for a brand, from the first card to the gold eggs'({ member, pass }) {
    const phone = await member()
    await phone.open('/pages/user/announcement/detail?id=5')
    await phone.tap('接单')
    await phone.tap('添加达人名片')
    await phone.fill('账号上的昵称', '阿桥')
    await phone.tap('小红书', '.platforms')
    await phone.fill('请粘贴主页链接', 'https://example.com/qiao')
    await phone.tap('添加名片')
    await phone.see(/^小红书 · /)
    // Taking the job led to adding a card first; with the card there, the application itself can
    // be sent.
    await phone.tap('报名')
    await phone.see('待品牌确认')

    pass(REVIEWED)
    await phone.open('/pages/user/announcement/my')
    await phone.tap('提交作品')
    await phone.fill('粘贴小红书、抖音等平台的公开作品链接', 'https://example.com/umbrella')
    await phone.tap('确认提交作品')
    await phone.see('待品牌确认')

    pass(REVIEWED)
    await phone.open('/pages/user/announcement/my')
    await phone.see('已完成', '.pk-card')
    await phone.open('/pages/user/integral-detail')
    // The entry in the account bears the title of the job, which shows that the eggs were paid for
    // it.
    await phone.see('下雨天，带着晴雨伞出门')
  },

  async 'take out what the work has earned'({ member, newNumber, pass }) {
    // The withdrawal needs money in the account, so this member starts with some instead of
    // earning it on the way.
    const phone = await member(0, 3000)
    await phone.open('/pages/daren/withdraw')
    await phone.tap('实名认证')
    await phone.tap('.pk-check')
    await phone.fill('和身份证上一致', '何知夏')
    await phone.fill('18 位', idNumberFor(newNumber()))
    await phone.tap('提交认证')
    await phone.see('正在审核')
    await phone.takeRewards()
    pass(REVIEWED)
    await phone.open('/pages/daren/withdraw')
    // Fills in the whole balance; the button with the amount, matched by its beginning, then sends
    // it.
    await phone.tap('全部提现')
    await phone.tap(/^提现 ¥/)
    await phone.see('已提交')
    await phone.open('/pages/daren/commission')
    await phone.see('提现到微信零钱，处理中')
  },

  async 'look for creators, and find the draft again'({ member }) {
    const phone = await member()
    await phone.open('/pages/user/announcement/publish')
    // With no title yet, the form must stay where it is and say what is lacking.
    await phone.tap('下一步')
    await phone.see('请填写需求标题')
    await phone.fill('如：素毛肚校园种草', '食堂新菜试吃')
    await phone.tap('下一步')
    // Raises the first and the last amount by one step each, through the button at the end of its
    // row.
    await phone.tap('.amount:first-child .side:last-child')
    await phone.tap('.amount:last-child .side:last-child')
    await phone.see(/就能提供金蛋/)
    await phone.tap('下一步')
    await phone.tap('保存草稿')
    await phone.see(/^草稿/)
    await phone.tap('食堂新菜试吃')
    await phone.tap('继续编辑')
    // The title must have survived the way through the draft into the editor.
    await phone.see('食堂新菜试吃', '.made')
  },
} satisfies Record<string, Road>
