import type { Road } from './lib/world'

export default {
  async 'follow a topic and write to it'({ member }) {
    const writer = await member()
    await writer.open('/pages/community/topic-square')
    await writer.tap('# 值得绕路的一杯')
    await writer.tap('关注话题')
    await writer.see('关注成功')
    await writer.tap('参与话题')
    await writer.takeRewards()
    await writer.fill('添加标题', '第三站的桂花')
    await writer.fill('从一个细节写起', '多走了三站，杯底还有一颗桂花。')
    await writer.tap('发布', '.pk-bar')
    await writer.see('多走了三站，杯底还有一颗桂花。')
    // The tag on the post leads back to its topic.
    await writer.tap('# 值得绕路的一杯')
    await writer.see('4 条内容 · 4 人参加')
    await writer.see('第三站的桂花')
  },

  async 'vote, and be paid once'({ member }) {
    const voter = await member()
    await voter.open('/pages/community/vote')
    await voter.tap('湖边')
    await voter.see('已投票，+5 枚金蛋')
    await voter.see('55%')
    await voter.open('/pages/community/vote')
    await voter.see('看结果')
    await voter.open('/pages/user/integral/detail')
    await voter.see('参与投票')
  },
} satisfies Record<string, Road>
