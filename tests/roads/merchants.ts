import type { Road } from './lib/world'

const CHECKED = 2 * 60_000

export default {
  async 'open a shop, from the guide to the workbench'({ member, pass }) {
    const phone = await member()
    // Whoever has no shop is led to the guide.
    await phone.open('/pages/merchant/index')
    await phone.tap('开始入驻')
    await phone.tap('选省、市、区')
    await phone.tap('确定')
    await phone.tap('填公司资料', '.pk-bar')

    await phone.fill('执照上的全称', '桥边小面')
    await phone.fill('18 位统一社会信用代码', '91330105MA2XXXXX1K')
    await phone.pick('公司类型')
    await phone.fill('万元', '10')
    await phone.pick('成立日期')
    await phone.fill('街道和门牌号', '小河直街 8 号')
    await phone.fill('做什么生意，至少 10 个字', '面条、点心和饮料的制作与零售')
    await phone.tap('下一步')
    await phone.fill('和身份证一致', '何知夏')
    await phone.fill('18 位', '330105199906061235')
    await phone.photograph('.side:nth-child(1)')
    await phone.photograph('.side:nth-child(2)')
    await phone.tap('下一步')
    await phone.fill('怎么称呼', '何知夏')
    await phone.fill('11 位手机号', '13900000000')
    await phone.fill('常用的邮箱', 'noodles@example.com')
    await phone.tap('保存，去上传资质')

    await phone.photograph('.is-needed')
    await phone.fill('填上联系人', '何知夏')
    await phone.fill('填上联系电话', '13900000000')
    await phone.tap('提交资质')

    await phone.tap('去签协议')
    await phone.tap('我已阅读并同意协议的全部条款')
    await phone.tap('我确认提交的资料真实有效')
    await phone.draw('.canvas')
    await phone.tap('提交申请')
    await phone.tap('看看进度')
    await phone.see('正在审核')

    pass(CHECKED)
    await phone.open('/pages/merchant/apply-status')
    await phone.tap('进入工作台')
    await phone.see('桥边小面')
  },
} satisfies Record<string, Road>
