import type { Road } from './lib/world'

export default {
  async 'fill in a form of which a part did not load, and keep it when that part comes'({ member }) {
    const phone = await member()
    await phone.open('/pages/merchant/apply')
    await phone.tap('选省、市、区')
    await phone.tap('确定')
    await phone.tap('填公司资料', '.pk-bar')
    // In a browser, a page that was open once opens without a signal, too.
    await phone.tap('下一步')
    await phone.see('填上公司名称')
    await phone.back()

    await phone.signal(false)
    await phone.tap('填公司资料', '.pk-cells')
    await phone.see('有些内容没加载出来')
    await phone.fill('执照上的全称', '桥边小面')
    await phone.fill('18 位统一社会信用代码', '91330105MA2XXXXX1K')
    await phone.pick('公司类型')
    await phone.fill('万元', '10')
    await phone.pick('成立日期')
    await phone.signal(true)
    await phone.tap('重试')
    await phone.fill('街道和门牌号', '小河直街 8 号')
    await phone.fill('做什么生意，至少 10 个字', '面条、点心和饮料的制作与零售')
    await phone.tap('下一步')
    await phone.see('谁是法定代表人？')
  },
} satisfies Record<string, Road>
